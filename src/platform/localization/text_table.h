#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <unordered_map>

#include "core/fwd.h"
#include "platform/localization/localization_key.h"

// The texts that ship with the game; a service. A language is read at its first use, from all files
// of assets/texts/LANGUAGE/, each an object of texts by name. A name that stands twice in a
// language is logged as an error.
class TextTable {
 public:
  // Called for every text that a key gives, in all worlds. Only tests set it.
  static inline void (*witness)(const LocalizationKey& key, const FormatArguments& parameters,
                                const std::string& text) = nullptr;

  // Null when the language has no text of that name.
  const std::string* Find(std::string_view language, const std::string& name);
  // Replaces a text of the files.
  void Set(std::string_view language, std::string name, std::string text);

 private:
  using Texts = std::unordered_map<std::string, std::string>;

  Texts& Of(std::string_view language);
  static void Read(const std::filesystem::path& file, Texts& texts);

  std::map<std::string, Texts, std::less<>> _languages;
};
