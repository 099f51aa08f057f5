/*
 * Splits a text into bare characters and one style for each. The scan looks for angle brackets,
 * and each recognized tag changes the set of open tags. The text before a tag is appended with the
 * style that held until then. Plain text goes through the same appending step with a single style.
 */
#include "engine/canvas/text/markup.h"

#include "engine/base/strings.h"
#include "engine/canvas/text/unicode.h"

namespace engine {
namespace {

constexpr int kLargestSize = 500;

constexpr std::pair<std::string_view, uint32_t> kColorNames[] = {
    {"black", 0x000000},   {"blue", 0x0000FF},   {"brown", 0xA52A2A},  {"cyan", 0x00FFFF},
    {"gray", 0x808080},    {"green", 0x008000},  {"grey", 0x808080},   {"lime", 0x00FF00},
    {"magenta", 0xFF00FF}, {"orange", 0xFFA500}, {"purple", 0x800080}, {"red", 0xFF0000},
    {"silver", 0xC0C0C0},  {"white", 0xFFFFFF},  {"yellow", 0xFFFF00}};

std::optional<Color> ParseColor(std::string_view value) {
  for (const auto& [name, rgb] : kColorNames) {
    if (value == name) return Color::Rgb(rgb);
  }
  // Up to four digits are a short form in which each is doubled: "#f80" becomes "#ff8800".
  if (!value.starts_with('#') || value.size() > 5) return Color::Parse(value);
  std::string doubled = "#";
  for (char digit : value.substr(1)) doubled.append(2, digit);
  return Color::Parse(doubled);
}

std::string_view Unquoted(std::string_view value) {
  // The length check matters for a lone quotation mark, which is both front and back; taking 2
  // from its length would wrap around.
  const bool quoted =
      value.size() >= 2 && value.front() == value.back() && (value[0] == '"' || value[0] == '\'');
  return quoted ? value.substr(1, value.size() - 2) : value;
}

CharacterStyle StyleOf(FontStyle style) {
  const bool both = style == FontStyle::BoldItalic;
  return {both || style == FontStyle::Bold, both || style == FontStyle::Italic};
}

void Append(StyledText& text, std::string_view plain, const CharacterStyle& style) {
  text.characters += DecodeUtf8(plain);
  // Grows by decoded characters, not bytes, and fills just the new places, so both sequences stay
  // equally long.
  text.styles.resize(text.characters.size(), style);
}

// Each kind of tag nests on its own, so "<b><i></b></i>" does what its writer meant.
class OpenTags {
 public:
  explicit OpenTags(FontStyle base) : _base(StyleOf(base)) {}

  CharacterStyle Style() const {
    return {_base.bold || _bold > 0, _base.italic || _italic > 0,
            _sizes.empty() ? 0 : _sizes.back(),
            _colors.empty() ? std::nullopt : std::optional(_colors.back())};
  }

  // `tag` is what stands between the brackets, in lower case. False if it is no tag.
  bool Apply(std::string_view tag) {
    if (tag == "b") return ++_bold;
    if (tag == "i") return ++_italic;
    // The old count is the result, and it is above zero here, so closing an open tag gives true.
    if (tag == "/b") return _bold > 0 && _bold--;
    if (tag == "/i") return _italic > 0 && _italic--;
    if (tag == "/size") return Close(_sizes);
    if (tag == "/color") return Close(_colors);
    // Without an equals sign, npos + 1 wraps to 0 and the value is the whole tag; the prefix
    // checks below then turn it away.
    const std::string_view value = Unquoted(Trim(tag.substr(tag.find('=') + 1)));
    if (tag.starts_with("color=")) return Open(_colors, ParseColor(value));
    if (!tag.starts_with("size=")) return false;
    // The lower bound keeps a written 0 from meaning the text's own size; 900 becomes 500.
    return Open(_sizes, ParseNumber<float>(value).transform(
                            [](float size) { return Clamp(RoundToInt(size), 1, kLargestSize); }));
  }

 private:
  template <class T>
  static bool Open(std::vector<T>& open, std::optional<T> value) {
    if (value) open.push_back(*value);
    return value.has_value();
  }
  template <class T>
  static bool Close(std::vector<T>& open) {
    if (open.empty()) return false;
    open.pop_back();
    return true;
  }

  CharacterStyle _base;
  // Depths rather than flags: after "<b><b></b>" the text is still bold.
  int _bold = 0, _italic = 0;
  std::vector<int> _sizes;
  std::vector<Color> _colors;
};

}  // namespace

StyledText StyledText::Plain(std::string_view text, FontStyle style) {
  StyledText plain;
  Append(plain, text, StyleOf(style));
  return plain;
}

StyledText StyledText::FromMarkup(std::string_view text, FontStyle style) {
  StyledText styled;
  OpenTags tags(style);
  size_t done = 0;
  for (size_t open = text.find('<'); open != text.npos; open = text.find('<', open + 1)) {
    const size_t close = text.find_first_of("<>", open + 1);
    // In "a < b <i>" the first bracket meets another opening one before a closing one, so it stays
    // text and the search goes on.
    if (close == text.npos || text[close] == '<') continue;
    // Taken before the tag is applied, since the text in front of it keeps the old style.
    const CharacterStyle before = tags.Style();
    // `done` stays where it is for an unknown tag, so its characters go out with the next piece.
    if (!tags.Apply(ToLower(text.substr(open + 1, close - open - 1)))) continue;
    Append(styled, text.substr(done, open - done), before);
    done = close + 1;
  }
  Append(styled, text.substr(done), tags.Style());
  return styled;
}

}  // namespace engine
