#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "core/text/format.h"
#include "engine/base/ordered_map.h"

namespace ZRV::Modules {

struct LanguageValuePair {
  std::string Language;
  std::optional<std::string> Text;
  bool operator==(const LanguageValuePair&) const = default;
};

// The key of one message in all languages. It is cheap to copy, and stored as its name. Its texts
// are listed under that name in assets/texts/LANGUAGE/*.json, or were given to `Create`. A name
// without any text reads as itself, followed by its parameters: "_tierKey(3)".
class LocalizationKey {
 public:
  static constexpr std::string_view kMissing = "<MISSING LOCALIZATION>";

  // An empty key, which is shown as `kMissing`.
  LocalizationKey() = default;
  LocalizationKey(std::nullptr_t) {}
  LocalizationKey(std::string name) : _name(std::move(name)) {}
  LocalizationKey(const char* name) : _name(name) {}
  LocalizationKey(std::string name, std::vector<LanguageValuePair> translations);

  // A key with a pair for each configured language, out of a server's texts by language code;
  // English stands in for a missing one. Without any text the key is empty.
  template <class Map = OrderedMap<std::string, std::string>>
  static LocalizationKey Create(std::string name, const Map& texts) {
    std::vector<LanguageValuePair> pairs;
    for (const auto& [language, text] : texts) pairs.push_back({language, text});
    return CreateFromPairs(std::move(name), std::move(pairs));
  }

  const std::string& Name() const { return _name; }
  explicit operator bool() const { return !_name.empty(); }
  bool operator==(const LocalizationKey&) const = default;

  // The first is the base translation, which stands in for a missing language.
  std::vector<LanguageValuePair> Translations() const;
  std::string BaseTranslation() const;

  // The parameters fill the text's placeholders (see format.h). They may also come as one vector.
  template <class... Args>
  std::string GetLocalized(const Args&... parameters) const {
    return Localize(CurrentLanguage(), Gather(parameters...));
  }
  template <class... Args>
  std::string GetLocalizedWithLanguage(std::string_view language, const Args&... parameters) const {
    return Localize(language, Gather(parameters...));
  }
  template <class... Args>
  std::string GetLocalizedCn(const Args&... parameters) const {
    return Localize("zh-CN", Gather(parameters...));
  }
  std::string ToString() const { return GetLocalized(); }

  // Strips the tags and gives digits the form of the script before them. Joining and ordering the
  // letters is left to whoever draws them.
  static std::string ParseRTL(std::string_view text);

  void ReadJson(const Json& json, Reading& reading);
  Json ToJson() const;

 private:
  static LocalizationKey CreateFromPairs(std::string name, std::vector<LanguageValuePair> given);
  static const std::string& CurrentLanguage();

  template <class... Args>
  static FormatArguments Gather(const Args&... parameters) {
    return {FormatArgument(parameters)...};
  }
  template <class T>
  static FormatArguments Gather(const std::vector<T>& parameters) {
    return FormatArguments(parameters.begin(), parameters.end());
  }

  const std::string* FindText(std::string_view language) const;
  std::string Localize(std::string_view language, const FormatArguments& parameters) const;

  std::string _name;
  std::shared_ptr<const std::vector<LanguageValuePair>>
      _translations;  // Only in a key made at run time.
};

}  // namespace ZRV::Modules

using ZRV::Modules::LocalizationKey;
