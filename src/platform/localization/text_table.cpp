/*
 * Looks up texts by language and name, filling a language's map from its folder on first access.
 * Find and Set both go through Of(), so the files are read before Set puts its text on top.
 * Unreadable files and entries are logged and skipped.
 */
#include "platform/localization/text_table.h"

#include "engine/json/json.h"
#include "engine/storage/files.h"
#include "engine/world/world.h"

namespace fs = std::filesystem;

const std::string* TextTable::Find(std::string_view language, const std::string& name) {
  const Texts& texts = Of(language);
  const auto found = texts.find(name);
  return found == texts.end() ? nullptr : &found->second;
}

void TextTable::Set(std::string_view language, std::string name, std::string text) {
  Of(language)[std::move(name)] = std::move(text);
}

TextTable::Texts& TextTable::Of(std::string_view language) {
  if (const auto known = _languages.find(language); known != _languages.end()) return known->second;
  Texts& texts = _languages[std::string(language)];
  // The language becomes a folder name, so an unfit one gets an empty map, which is kept and not
  // tried again.
  if (!IsPlainFileName(language)) return texts;

  std::error_code noFolder;
  const fs::directory_iterator folder(Service<Folders>().assets / "texts" / language, noFolder);
  // The set sorts the paths, as directory order is unspecified; a name in both a.json and b.json
  // keeps the text of a.json.
  for (const fs::path& file : std::set<fs::path>(begin(folder), end(folder))) {
    if (file.extension() == ".json") Read(file, texts);
  }
  return texts;
}

void TextTable::Read(const fs::path& file, Texts& texts) {
  const Expected<std::string> bytes = ReadFile(file);
  const Expected<Json> json = bytes ? Json::Parse(*bytes) : std::unexpected(bytes.error());
  if (!json || !json->IsObject()) {
    Log::Error("Cannot read the texts of {}: {}", file.string(),
               json ? "expected an object" : json.error());
    return;
  }
  for (const auto& [name, text] : json->Members()) {
    if (!text.IsString())
      Log::Error("{}: \"{}\" is no text", file.string(), name);
    else if (!texts.emplace(name, text.AsString()).second)
      Log::Error("{}: \"{}\" has a text already", file.string(), name);
  }
}
