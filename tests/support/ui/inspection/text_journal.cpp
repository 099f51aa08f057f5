/*
 * Remembers which key and parameters produced each text, so that a text on the screen can be
 * traced back, translated or checked for a missing translation. A witness on `TextTable` feeds
 * `Note`. `PiecesOf` then cuts a text into the longest known pieces, and both `Translate` and
 * `MissingKeyIn` go through these and descend into parameters that are texts themselves.
 */
#include "support/ui/inspection/text_journal.h"

#include "engine/base/strings.h"
#include "engine/world/world.h"
#include "platform/localization/text_table.h"

namespace ui {
namespace {

// Windows are filled long before a test inspects them, so every world keeps a journal.
[[maybe_unused]] const bool kJournalsAreKept = [] {
  TextTable::witness = [](const LocalizationKey& key, const FormatArguments& parameters,
                          const std::string& text) {
    // The journal is looked up at every call and not captured once, so a note goes to the one in
    // service at that moment.
    Service<TextJournal>().Note(key, parameters, text);
  };
  return true;
}();

// A piece begins and ends anywhere but inside a word or a number.
std::vector<size_t> PieceBorders(std::string_view text) {
  // Bytes from 0x80 up count as letters, so a UTF-8 character is never cut in two.
  const auto isLetter = [](unsigned char c) { return c >= 0x80 || std::isalpha(c); };
  const auto isDigit = [](unsigned char c) { return std::isdigit(c) != 0; };
  std::vector<size_t> borders;
  // Both ends are borders too: "Lv 12" gives 0, 2, 3 and 5.
  for (size_t i = 0; i <= text.size(); ++i) {
    const bool inside = i > 0 && i < text.size() &&
                        ((isLetter(text[i - 1]) && isLetter(text[i])) ||
                         (isDigit(text[i - 1]) && isDigit(text[i])));
    if (!inside) borders.push_back(i);
  }
  return borders;
}

// The parameters that are texts and not numbers or dates; they alone ignore a format.
bool IsText(const FormatArgument& parameter) {
  // A number changes under the format, as 5 becomes "5.000", while a text stays as it was.
  return parameter.TryFormat("N3", {}) == parameter.ToString();
}

}  // namespace

void TextJournal::Note(const LocalizationKey& key, const FormatArguments& parameters,
                       const std::string& text) {
  // A key like "{0}" adds nothing, and must not hide where its parameter came from.
  const auto isWhole = [&](const FormatArgument& given) { return given.ToString() == text; };
  if (text.empty() || std::ranges::any_of(parameters, isWhole)) return;
  // The latest origin of a text wins. The capitals are added only for a new text, and never
  // replace a text that was noted in capitals itself.
  if (_origins.insert_or_assign(text, Origin{key, parameters}).second)
    _origins.try_emplace(ToUpper(text), Origin{key, parameters, true});
}

// From left to right, the longest first.
std::vector<TextJournal::Piece> TextJournal::PiecesOf(const std::string& text) const {
  std::vector<Piece> pieces;
  const std::vector<size_t> borders = PieceBorders(text);
  for (size_t first = 0; first + 1 < borders.size(); ++first) {
    for (size_t last = borders.size() - 1; last > first; --last) {
      const size_t start = borders[first], length = borders[last] - start;
      const auto found = _origins.find(text.substr(start, length));
      if (found == _origins.end()) continue;
      pieces.push_back({start, length, found->second});
      // The loop's own step then brings `first` to `last`, so the next piece starts where this one
      // ends and pieces never overlap.
      first = last - 1;
      break;
    }
  }
  return pieces;
}

std::string TextJournal::Translate(const std::string& text, std::string_view language) {
  std::string result;
  size_t done = 0;
  for (auto& [start, length, origin] : PiecesOf(text)) {
    for (FormatArgument& parameter : origin.parameters) {
      // Only a parameter shorter than its piece is followed, so the recursion must end. The pieces
      // are copies, and the journal keeps the old parameters.
      if (IsText(parameter) && parameter.ToString().size() < length)
        parameter = Translate(parameter.ToString(), language);
    }
    const std::string piece = origin.key.GetLocalizedWithLanguage(language, origin.parameters);
    // What lies between the pieces, such as punctuation, is carried over unchanged.
    result += text.substr(done, start - done) + (origin.capitals ? ToUpper(piece) : piece);
    done = start + length;
  }
  return result + text.substr(done);
}

std::string TextJournal::MissingKeyIn(const std::string& text, std::string_view language) const {
  for (const auto& [start, length, origin] : PiecesOf(text)) {
    const std::vector<ZRV::Modules::LanguageValuePair> texts = origin.key.Translations();
    const auto isOwn = [&](const auto& pair) { return pair.Language == language && pair.Text; };
    // The first piece without a text in this language ends the search; its parameters are looked
    // at only when the piece itself has one.
    if (std::ranges::none_of(texts, isOwn)) return origin.key ? origin.key.Name() : "(no key)";
    for (const FormatArgument& parameter : origin.parameters) {
      if (!IsText(parameter) || parameter.ToString().size() >= length) continue;
      if (std::string key = MissingKeyIn(parameter.ToString(), language); !key.empty()) return key;
    }
  }
  return {};
}

}  // namespace ui
