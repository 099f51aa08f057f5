#include "core/text/player_texts.h"

#include <unicode/locid.h>
#include <unicode/normalizer2.h>
#include <unicode/uchar.h>
#include <unicode/uscript.h>
#include <unicode/uspoof.h>

#include <algorithm>
#include <array>
#include <memory>

#include "engine/canvas/text/unicode.h"

namespace Utils {
namespace {

constexpr size_t kShortestName = 3, kLongestName = 32;
constexpr char32_t kNonJoiner = 0x200C, kJoiner = 0x200D, kPictureStyle = 0xFE0F;

bool Has(char32_t character, UProperty property) {
  return u_hasBinaryProperty(character, property);
}

bool IsLineBreak(char32_t c) {
  return (c >= U'\n' && c <= U'\r') || c == 0x85 || c == 0x2028 || c == 0x2029;
}

bool IsUnseen(char32_t c) {
  // Symbols and signs that are blank, though Unicode counts them among the visible ones.
  constexpr std::u32string_view kBlanks = U"\u2800\uFFFC\U0001D159\U00013441\U00013442";
  const int type = u_charType(c);
  return type == U_CONTROL_CHAR || Has(c, UCHAR_DEFAULT_IGNORABLE_CODE_POINT) ||
         (type == U_FORMAT_CHAR && !Has(c, UCHAR_PREPENDED_CONCATENATION_MARK)) ||
         kBlanks.contains(c);
}

// Whether the letter is written together with its neighbours, as Arabic ones are.
bool JoinsNeighbours(char32_t c) {
  const int type = u_getIntPropertyValue(c, UCHAR_JOINING_TYPE);
  return type != U_JT_NON_JOINING && type != U_JT_JOIN_CAUSING;
}

// Persian and Indian words, rare ideographs and many emoji need characters that are not seen
// themselves, but change what stands beside them.
bool ShapesNeighbours(char32_t last, char32_t c, char32_t next) {
  constexpr int kVirama = 9;
  const bool followsPicture = Has(last, UCHAR_EXTENDED_PICTOGRAPHIC);
  if (Has(c, UCHAR_VARIATION_SELECTOR)) {
    UErrorCode error = U_ZERO_ERROR;
    return followsPicture || Has(last, UCHAR_IDEOGRAPHIC) ||
           uscript_getScript(last, &error) == USCRIPT_MONGOLIAN;
  }
  if (c != kNonJoiner && c != kJoiner) return false;
  if (c == kJoiner && Has(next, UCHAR_EXTENDED_PICTOGRAPHIC))
    return followsPicture || last == kPictureStyle || Has(last, UCHAR_EMOJI_MODIFIER);
  return u_getCombiningClass(last) == kVirama || (JoinsNeighbours(last) && JoinsNeighbours(next));
}

// Two marks fit above and below a letter. Syllables like "မြို့" are built of more, each once, and
// all of one script.
bool CanBear(char32_t letter, std::u32string_view marks, char32_t mark) {
  constexpr size_t kMost = 2, kMostInSyllable = 4;
  UErrorCode error = U_ZERO_ERROR;
  const bool buildsSyllable =
      u_getIntPropertyValue(mark, UCHAR_INDIC_SYLLABIC_CATEGORY) != U_INSC_OTHER &&
      uscript_hasScript(mark, uscript_getScript(letter, &error));
  return marks.size() < kMost ||
         (buildsSyllable && marks.size() < kMostInSyllable && !marks.contains(mark));
}

bool IsMark(char32_t c) { return U_GET_GC_MASK(c) & (U_GC_MN_MASK | U_GC_ME_MASK); }

// The marks that a letter like "ế" has by itself.
std::u32string OwnMarksOf(char32_t letter) {
  UErrorCode error = U_ZERO_ERROR;
  icu::UnicodeString parts;
  std::u32string marks;
  if (!icu::Normalizer2::getNFDInstance(error)->getDecomposition(letter, parts)) return marks;
  for (int i = 0; i < parts.length(); i = parts.moveIndex32(i, 1))
    if (IsMark(parts.char32At(i))) marks += parts.char32At(i);
  return marks;
}

std::u32string Composed(std::string_view text) {
  UErrorCode error = U_ZERO_ERROR;
  std::string composed;
  icu::StringByteSink<std::string> sink(&composed);
  icu::Normalizer2::getNFCInstance(error)->normalizeUTF8(0, text, sink, nullptr, error);
  return DecodeUtf8(U_SUCCESS(error) ? composed : text);
}

struct Cleaned {
  std::u32string text;
  bool hadUnseen = false, wasCrowded = false;
};

Cleaned Clean(std::string_view text) {
  const std::u32string all = Composed(text);
  Cleaned cleaned;
  char32_t letter = 0;   // The last one in this word.
  std::u32string marks;  // Those of this letter.
  for (size_t i = 0; i < all.size(); ++i) {
    const char32_t c = all[i], next = i + 1 < all.size() ? all[i + 1] : U'\0';
    const char32_t last = cleaned.text.empty() ? U'\0' : cleaned.text.back();
    if (u_isUWhiteSpace(c)) {
      letter = 0;
      if (c == U'\r' && next == U'\n') continue;
      cleaned.text += IsLineBreak(c) ? U'\n' : c == U'\t' ? U' ' : c;
    } else if (IsUnseen(c)) {
      if (ShapesNeighbours(last, c, next))
        cleaned.text += c;
      else
        cleaned.hadUnseen = true;
    } else if (IsMark(c)) {
      if (letter != 0 && CanBear(letter, marks, c)) {
        cleaned.text += c;
        marks += c;
      } else {
        cleaned.wasCrowded = true;
      }
    } else {
      cleaned.text += c;
      marks = OwnMarksOf(c);
      letter = c;
    }
  }
  return cleaned;
}

// What most texts are, and nothing has to be done to.
bool IsPlain(std::string_view text) {
  return std::ranges::all_of(text, [](char c) { return (c >= ' ' && c <= '~') || c == '\n'; });
}

std::u32string OnOneLine(std::u32string_view text) {
  std::u32string line;
  for (const char32_t c : text) {
    if (!u_isUWhiteSpace(c))
      line += c;
    else if (!line.empty() && line.back() != U' ')
      line += U' ';
  }
  if (line.ends_with(U' ')) line.pop_back();
  return line;
}

// "E" for "ᴇ", which Unicode counts neither among the capitals nor among what looks like one.
char32_t FullCapital(char32_t c) {
  constexpr std::string_view kSmallCapital = "LATIN LETTER SMALL CAPITAL ";
  char name[128];
  UErrorCode error = U_ZERO_ERROR;
  const std::string_view found(name, u_charName(c, U_UNICODE_CHAR_NAME, name, 128, &error));
  const bool isOne = found.size() == kSmallCapital.size() + 1 && found.starts_with(kSmallCapital);
  return isOne ? found.back() : c;
}

// The name as it is, in small letters and in capitals.
std::array<icu::UnicodeString, 3> CasesOf(std::string_view name) {
  UErrorCode error = U_ZERO_ERROR;
  const auto text = icu::UnicodeString::fromUTF8(icu::StringPiece(name.data(), name.size()));
  const icu::UnicodeString plain = icu::Normalizer2::getNFKCInstance(error)->normalize(text, error);
  icu::UnicodeString capitals;
  for (int i = 0; i < plain.length(); i = plain.moveIndex32(i, 1))
    capitals += static_cast<UChar32>(FullCapital(plain.char32At(i)));
  return {plain, icu::Normalizer2::getNFKCCasefoldInstance(error)->normalize(text, error),
          capitals.toUpper(icu::Locale::getRoot())};
}

}  // namespace

std::string CleanText(std::string_view text) {
  return IsPlain(text) ? std::string(text) : EncodeUtf8(Clean(text).text);
}

std::string CleanName(std::string_view name) {
  const std::u32string line = OnOneLine(Clean(name).text);
  return line.empty() && !name.empty() ? "?" : EncodeUtf8(line);
}

NameFault FaultOf(std::string_view name) {
  const Cleaned cleaned = Clean(name);
  const size_t letters = OnOneLine(cleaned.text).size();
  return cleaned.hadUnseen || cleaned.text.contains(U'\n') ? NameFault::Unseen
         : cleaned.wasCrowded                              ? NameFault::Crowded
         : letters < kShortestName                         ? NameFault::TooShort
         : letters > kLongestName                          ? NameFault::TooLong
                                                           : NameFault::None;
}

// Capitals can look alike where small letters do not, as those of "Bob" and "Вов" do, and the other
// way round.
bool ReadAlike(std::string_view a, std::string_view b) {
  UErrorCode error = U_ZERO_ERROR;
  static const icu::LocalUSpoofCheckerPointer checker(uspoof_open(&error));
  const auto first = CasesOf(CleanName(a)), second = CasesOf(CleanName(b));
  for (size_t i = 0; i < first.size(); ++i) {
    if (uspoof_areConfusableUnicodeString(checker.getAlias(), first[i], second[i], &error) != 0)
      return true;
  }
  return false;
}

std::string KeepDirection(std::string text) {
  const auto runsLeft = [](char32_t c) {
    const UCharDirection direction = u_charDirection(c);
    return direction == U_RIGHT_TO_LEFT || direction == U_RIGHT_TO_LEFT_ARABIC;
  };
  if (IsPlain(text) || std::ranges::none_of(DecodeUtf8(text), runsLeft)) return text;
  return "\u2068" + text + "\u2069";
}

}  // namespace Utils
