/*
 * Fills the placeholders of a text with arguments. `FormatWith` scans for braces and hands what
 * stands between them to `Fill`, which splits it into index, width and format, and lets
 * `FormatArgument::TryFormat` write the value. None from either of them makes `FormatWith` give
 * back the whole text unfilled, even if earlier placeholders had worked.
 */
#include "core/text/format.h"

#include "core/text/player_texts.h"
#include "engine/base/strings.h"

namespace {

// Takes what follows `mark` off the end of `text`.
std::string_view CutAt(std::string_view& text, char mark) {
  const size_t at = text.find(mark);
  if (at == text.npos) return {};
  return std::exchange(text, text.substr(0, at)).substr(at + 1);
}

std::optional<std::string> Fill(std::string_view placeholder,
                                std::span<const FormatArgument> arguments,
                                const NumberStyle& style) {
  // The format has to come off first, as it may hold commas itself: in "0:#,0" the comma belongs
  // to the picture and is no width. Only the first colon counts, so "0:HH:mm" keeps "HH:mm".
  const std::string_view format = CutAt(placeholder, ':');
  const std::string_view widthText = Trim(CutAt(placeholder, ','));
  const std::optional<size_t> index = ParseNumber<size_t>(Trim(placeholder));
  const std::optional<int8_t> width = ParseNumber<int8_t>(widthText.empty() ? "0" : widthText);
  if (!index || *index >= arguments.size() || !width) return std::nullopt;

  std::optional<std::string> text = arguments[*index].TryFormat(format, style);
  if (!text || *width == 0) return text;
  // Counts characters, not bytes: the later bytes of a UTF-8 character have the form 10xxxxxx and
  // are passed over, so "é" takes one place.
  const auto startsCharacter = [](char c) { return (c & 0xc0) != 0x80; };
  const ptrdiff_t missing = std::abs(*width) - std::ranges::count_if(*text, startsCharacter);
  // "7" with width 3 gets two blanks in front, with width -3 two behind. A text longer than its
  // width is not cut.
  if (missing > 0) text->insert(*width > 0 ? 0 : text->size(), missing, ' ');
  return text;
}

}  // namespace

std::optional<std::string> FormatArgument::TryFormat(std::string_view format,
                                                     const NumberStyle& style) const {
  if (const auto* text = std::get_if<std::string>(&_value)) return *text;
  if (const auto* number = std::get_if<Number>(&_value))
    return NumberToString(*number, format, style);

  const std::string pattern = Replace(format, "\\", "");
  if (const auto* date = std::get_if<DateTime>(&_value))
    return format.empty() ? date->ToString() : date->Format(pattern);
  const TimeSpan span = std::get<TimeSpan>(_value);
  if (format.empty()) return span.ToString();
  // The days go in as digits, because the day of a date is one of a calendar month and not a
  // count. "dd" must be replaced before "d", or 3 days would read "33" instead of "03".
  const std::string clock =
      Replace(Replace(pattern, "h", "H"), "dd", fmt::format("{:02}", std::abs(span.Days())));
  // The clock is read from a date that lies as many ticks from zero as the span is long, so a
  // negative span is written without its sign.
  return DateTime::FromTicks(std::max(span, -span).Ticks())
      .Format(Replace(clock, "d", std::to_string(std::abs(span.Days()))));
}

std::string FormatWith(std::string_view text, std::span<const FormatArgument> arguments,
                       const NumberStyle& style) {
  std::string result;
  for (size_t i = 0; i < text.size(); ++i) {
    const char c = text[i];
    if (c != '{' && c != '}') {
      result += c;
    } else if (i + 1 < text.size() && text[i + 1] == c) {
      result += text[++i];
    } else {
      const size_t close = text.find('}', i);
      // A single "}" or a "{" that is never closed makes the text malformed.
      if (c == '}' || close == text.npos) return std::string(text);
      std::optional<std::string> filled = Fill(text.substr(i + 1, close - i - 1), arguments, style);
      if (!filled) return std::string(text);
      // The direction marks are added after the padding, so they do not count towards the width.
      // The value is not scanned again, and braces in it stay as they are.
      result += Utils::KeepDirection(std::move(*filled));
      i = close;
    }
  }
  return result;
}
