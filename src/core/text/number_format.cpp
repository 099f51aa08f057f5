/*
 * Writes numbers by a standard or a picture format, with the separators of a given style.
 * `NumberToString` settles NaN, infinity and the general format first, then hands a letter format
 * to `WriteStandard` and the rest to `PictureLayout`. Apart from hexadecimal and Roman numbers,
 * both lead to a `Layout`, which `Write` applies to a `Decimal`. A format that does not fit the
 * number gives none, which callers must expect.
 */
#include "core/text/number_format.h"

#include <unicode/dcfmtsym.h>

#include "core/fwd.h"
#include "core/text/amount_texts.h"
#include "engine/base/strings.h"
#include "engine/world/world.h"

namespace {

// A finite number as decimal digits, so that scaling and rounding are exact.
struct Decimal {
  bool negative = false;
  std::string digits;
  int point = 0;  // How many of the digits stand before the point; may lie outside them.

  explicit Decimal(Number number) {
    // `fmt` writes the shortest digits that give the same value in the type held, so a float of
    // 0.1 is "0.1" and not the longer double. 12.5 becomes digits "125" with point 2; "1e-05"
    // becomes "1" with point 1 - 5 = -4.
    const std::string text =
        std::visit([](auto value) { return fmt::format("{}", value); }, number);
    const size_t exponent = std::min(text.find('e'), text.size());
    negative = text[0] == '-';
    digits = text.substr(negative, exponent - negative);
    point = static_cast<int>(std::min(digits.find('.'), digits.size()));
    std::erase(digits, '.');
    if (exponent < text.size()) point += std::stoi(text.substr(exponent + 1));
  }

  // Leaves exactly `decimals` digits after the point.
  void Round(int decimals) {
    // Zeros in front bring a negative point back into the digits, and one more takes the last
    // carry, so that the loop below ends within the string.
    const int padding = std::max(0, -point) + 1;  // With room for a carry.
    digits.insert(0, padding, '0');
    point += padding;
    // Keeps one digit more than asked, which alone decides the rounding. 9.995 to 2 decimals is
    // "09995" with point 2; the 5 is dropped and carries through the nines to "1000", or 10.00.
    digits.resize(point + decimals + 1, '0');
    bool carry = digits.back() >= '5';
    digits.pop_back();
    for (auto digit = digits.rbegin(); carry; ++digit) {
      carry = *digit == '9';
      *digit = carry ? '0' : *digit + 1;
    }
    // What has rounded to zero loses its sign, so -0.001 gives "0.00" and not "-0.00".
    if (digits.find_first_not_of('0') == digits.npos) negative = false;
  }
};

// What every format but the hexadecimal one comes down to.
struct Layout {
  int minDigits = 1, minDecimals = 0, maxDecimals = 0, powerOfTen = 0;
  bool grouped = false;
  std::string_view prefix, suffix;
};

std::string Write(Decimal number, const Layout& layout, const NumberStyle& style) {
  // Scaling only moves the point and has to precede the rounding, since the decimals are those of
  // the scaled number.
  number.point += layout.powerOfTen;
  number.Round(layout.maxDecimals);

  std::string whole = number.digits.substr(0, number.point),
              fraction = number.digits.substr(number.point);
  // For zero this erases all the digits, and `minDigits` alone decides what is shown: "0.0" writes
  // 0.5 as "0.5", "#.#" writes it as ".5".
  whole.erase(0, whole.find_first_not_of('0'));
  whole.insert(0, std::max(0, layout.minDigits - static_cast<int>(whole.size())), '0');
  while (std::ssize(fraction) > layout.minDecimals && fraction.back() == '0') fraction.pop_back();

  return fmt::format("{}{}{}{}{}{}", number.negative ? "-" : "", layout.prefix,
                     layout.grouped ? GroupDigits(whole, style.groupSeparator) : whole,
                     fraction.empty() ? "" : style.decimalSeparator, fraction, layout.suffix);
}

std::optional<Layout> PictureLayout(std::string_view picture) {
  constexpr std::string_view kDigits = "0#";
  if (picture.find_first_of(kDigits) == picture.npos) return std::nullopt;
  // The first run of these signs is the number. What stands before and after it is written as it
  // is, through views into `picture`, which must outlive the layout.
  const size_t start = picture.find_first_of("0#.");
  const size_t end = std::min(picture.find_first_not_of("0#,.", start), picture.size());
  const std::string_view body = picture.substr(start, end - start);
  std::string_view whole = body.substr(0, body.find('.')), fraction = body.substr(whole.size());

  Layout layout{.prefix = picture.substr(0, start), .suffix = picture.substr(end)};
  if (picture.contains('%')) layout.powerOfTen = 2;
  // Each comma at the end of the whole part divides by a thousand: "#,,.#" shows 1,200,000 as
  // "1.2". They have to go before the next line, which takes a comma that is left, as in "#,0",
  // for grouping.
  for (; whole.ends_with(','); whole.remove_suffix(1)) layout.powerOfTen -= 3;
  layout.grouped = whole.contains(',');
  layout.minDigits = static_cast<int>(std::ranges::count(whole, '0'));
  layout.minDecimals = static_cast<int>(std::ranges::count(fraction, '0'));
  layout.maxDecimals = layout.minDecimals + static_cast<int>(std::ranges::count(fraction, '#'));
  return layout;
}

std::optional<std::string> WriteStandard(Number number, char letter, std::optional<int> precision,
                                         const NumberStyle& style) {
  const int64_t* whole = std::get_if<int64_t>(&number);
  // The same number means decimals for F, N and P, but least digits for D and X, hence the two
  // defaults.
  const int decimals = precision.value_or(2), width = precision.value_or(1);
  Layout layout{.minDecimals = decimals, .maxDecimals = decimals};
  switch (letter | 0x20) {
    case 'f':
      break;
    case 'n':
      layout.grouped = true;
      break;
    case 'p':
      layout.grouped = true;
      layout.powerOfTen = 2;
      layout.suffix = "%";
      break;
    case 'd':
      if (!whole) return std::nullopt;
      // Replaces the whole layout, so that the decimals set above are gone. "D0" still writes one
      // digit for zero.
      layout = {.minDigits = std::max(width, 1)};
      break;
    case 'x': {
      if (!whole) return std::nullopt;
      // A negative number is written as its 64-bit two's complement: -1 gives sixteen times "f".
      const std::string hex = fmt::format("{:0{}x}", static_cast<uint64_t>(*whole), width);
      return letter == 'X' ? ToUpper(hex) : hex;
    }
    case 'r':
      if (!whole) return std::nullopt;
      return Utils::IntToRoman(static_cast<int>(*whole));
    default:
      return std::nullopt;
  }
  return Write(Decimal(number), layout, style);
}

// A float shows 7 digits and a double 15, which hides the noise of their arithmetic.
std::string WriteGeneral(Number number, const NumberStyle& style) {
  if (const int64_t* whole = std::get_if<int64_t>(&number)) return std::to_string(*whole);
  const float* single = std::get_if<float>(&number);
  // At 15 digits 0.1 + 0.2 reads "0.3". Very large or small values come with an exponent, as `G`
  // does.
  const std::string text =
      single ? fmt::format("{:.7G}", *single) : fmt::format("{:.15G}", std::get<double>(number));
  return text == "-0" ? "0" : Replace(text, ".", style.decimalSeparator);
}

}  // namespace

NumberStyle NumberStyle::Of(const std::string& locale) {
  using Symbols = icu::DecimalFormatSymbols;
  UErrorCode status = U_ZERO_ERROR;
  const Symbols symbols(icu::Locale(locale.c_str()), status);
  if (U_FAILURE(status)) return {};
  // Both start empty because `toUTF8String` appends; the defaults would otherwise stay in front of
  // the symbols.
  NumberStyle style{"", ""};
  symbols.getSymbol(Symbols::kGroupingSeparatorSymbol).toUTF8String(style.groupSeparator);
  symbols.getSymbol(Symbols::kDecimalSeparatorSymbol).toUTF8String(style.decimalSeparator);
  return style;
}

const NumberStyle& NumberStyle::OfPlayer() {
  static const NumberStyle kDefault;
  return World::HasCurrent() ? Service<NumberStyle>() : kDefault;
}

std::optional<std::string> NumberToString(Number number, std::string_view format,
                                          const NumberStyle& style) {
  // Serves only to find NaN and infinity, which `Decimal` cannot read. The digits are taken from
  // `number` itself, as a double cannot hold every 64-bit integer.
  const double value = std::visit([](auto held) { return static_cast<double>(held); }, number);
  if (std::isnan(value)) return "NaN";
  if (std::isinf(value)) return value < 0 ? "-Infinity" : "Infinity";
  if (format.empty() || format == "G") return WriteGeneral(number, style);

  const bool letterFirst = (format[0] | 0x20) >= 'a' && (format[0] | 0x20) <= 'z';
  const std::optional<uint8_t> precision = ParseNumber<uint8_t>(format.substr(1));
  // A letter alone or with nothing but a number after it is a standard format, like "N2". Other
  // formats that begin with a letter are pictures with that letter in their prefix.
  if (letterFirst && (format.size() == 1 || precision))
    return WriteStandard(number, format[0], precision, style);

  const std::optional<Layout> layout = PictureLayout(format);
  if (!layout) return std::nullopt;
  return Write(Decimal(number), *layout, style);
}

std::string GroupDigits(std::string_view digits, std::string_view separator) {
  std::string grouped;
  for (size_t i = 0; i < digits.size(); ++i) {
    // Counts from the right: in "1234567" separators go before the digits at 1 and 4, where 6 and
    // 3 are left. The check of `i` keeps "123456" from starting with one. A sign would be counted
    // as a digit.
    if (i > 0 && (digits.size() - i) % 3 == 0) grouped += separator;
    grouped += digits[i];
  }
  return grouped;
}
