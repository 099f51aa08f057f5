/*
 * Finds a message's text and makes it ready to show. Localize asks FindText, which looks in the
 * key's own list if it was made with one, else in the shared TextTable, and takes another language
 * when the asked one has no text. What is found gets its line breaks, then its parameters and, for
 * a right-to-left language, goes through ParseRTL. CreateFromPairs builds keys with their own
 * list.
 */
#include "platform/localization/localization_key.h"

#include <unicode/unistr.h>
#include <unicode/ushape.h>

#include "engine/base/strings.h"
#include "platform/localization/localization_data.h"
#include "platform/localization/localization_manager.h"
#include "platform/localization/text_table.h"

namespace ZRV::Modules {
namespace {

using LocalizationModule::LocalizationData;
using Pairs = std::vector<LanguageValuePair>;

const std::string* TextIn(const Pairs& pairs, std::string_view language) {
  const auto pair = std::ranges::find(pairs, language, &LanguageValuePair::Language);
  return pair != pairs.end() && pair->Text ? &*pair->Text : nullptr;
}

const std::string* FirstText(const Pairs& pairs) {
  for (const LanguageValuePair& pair : pairs) {
    if (pair.Text) return &*pair.Text;
  }
  return nullptr;
}

// Cuts out each stretch from a '<' to the next '>': "a<b>c</b>" gives "ac". Without a '<', or
// without a '>' after it, close is npos and the rest is kept as it stands, as in "1 < 2".
std::string WithoutTags(std::string_view text) {
  std::string plain;
  while (true) {
    const size_t open = text.find('<'), close = text.find('>', open);
    if (close == text.npos) return plain.append(text);
    plain += text.substr(0, open);
    text.remove_prefix(close + 1);
  }
}

}  // namespace

// A key without a name counts as empty, so one that is given texts needs a name in any case.
LocalizationKey::LocalizationKey(std::string name, Pairs translations)
    : _name(name.empty() ? "LocalizationKey" : std::move(name)),
      _translations(std::make_shared<const Pairs>(std::move(translations))) {}

LocalizationKey LocalizationKey::CreateFromPairs(std::string name, Pairs given) {
  if (given.empty()) return {};
  Pairs pairs;
  for (const auto& language : LocalizationData::Data().Languages) {
    const std::string* text = TextIn(given, language.languageKey);
    // With en and fr configured and only en given, fr gets the English text.
    if (!text) text = TextIn(given, "en");
    pairs.push_back({language.languageKey, text ? std::optional(*text) : std::nullopt});
  }
  // If there is no text in the player's language, one in another language is better than none.
  return {std::move(name), FirstText(pairs) ? std::move(pairs) : std::move(given)};
}

const std::string& LocalizationKey::CurrentLanguage() {
  return LocalizationManager::CurrentLanguage();
}

Pairs LocalizationKey::Translations() const {
  if (_translations) return *_translations;
  Pairs pairs;
  for (const auto& language : LocalizationData::Data().Languages) {
    if (const std::string* text = Service<TextTable>().Find(language.languageKey, _name))
      pairs.push_back({language.languageKey, *text});
  }
  return pairs;
}

std::string LocalizationKey::BaseTranslation() const {
  const std::string* text = FindText({});
  return text ? *text : Localize({}, {});
}

const std::string* LocalizationKey::FindText(std::string_view language) const {
  if (_translations) {
    const std::string* text = TextIn(*_translations, language);
    return text ? text : FirstText(*_translations);
  }
  TextTable& table = Service<TextTable>();
  if (const std::string* text = table.Find(language, _name)) return text;
  for (const auto& other : LocalizationData::Data().Languages) {
    if (const std::string* text = table.Find(other.languageKey, _name)) return text;
  }
  return nullptr;
}

std::string LocalizationKey::Localize(std::string_view language,
                                      const FormatArguments& parameters) const {
  const std::string* found = FindText(language);
  std::string text(kMissing);
  if (found) {
    // Comes before the parameters, so that a backslash and n inside a parameter are left alone.
    text = Replace(*found, "\\n", "\n");
    if (!parameters.empty()) text = FormatWith(text, parameters);
    // Comes after the parameters, so that digits they bring in are converted too. The asked
    // language decides, even when the text found is in another one.
    if (LocalizationData::Data().IsRightToLeft(language)) text = ParseRTL(text);
  }
  if (TextTable::witness) TextTable::witness(*this, parameters, text);
  return text;
}

std::string LocalizationKey::ParseRTL(std::string_view text) {
  const std::string plain = WithoutTags(text);
  const icu::UnicodeString source = icu::UnicodeString::fromUTF8(plain);
  // Digits are replaced one for one, so the source's length is enough. The missing room for a
  // closing null gives only a warning, which U_FAILURE does not count.
  std::u16string shaped(source.length(), 0);
  UErrorCode status = U_ZERO_ERROR;
  // A 5 after an Arabic letter becomes U+0665; digits at the start or after a Latin letter stay as
  // they are.
  u_shapeArabic(source.getBuffer(), source.length(), shaped.data(), source.length(),
                U_SHAPE_DIGITS_ALEN2AN_INIT_LR, &status);
  if (U_FAILURE(status)) return plain;
  std::string result;
  return icu::UnicodeString(shaped.data(), source.length()).toUTF8String(result);
}

void LocalizationKey::ReadJson(const Json& json, Reading& reading) {
  // A string replaces the whole key, and drops any texts given at run time; other values are
  // reported and leave the key unchanged.
  if (json.IsString())
    *this = json.AsString();
  else
    reading.Mismatch("the name of a text", json);
}

Json LocalizationKey::ToJson() const { return *this ? Json(_name) : Json(); }

}  // namespace ZRV::Modules
