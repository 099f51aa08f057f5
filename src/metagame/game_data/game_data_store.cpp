#include "metagame/game_data/game_data_store.h"

#include "core/crypto/aes.h"
#include "core/save/save_file.h"
#include "metagame/records/game_data/document.h"
#include "metagame/records/mapping.h"

namespace {

using HandlerResponses::Metagame::Document;
using ZRV::Core::SaveFile;

Expected<GameData> Map(const Json& json, std::string hash) {
  for (const char* section : {"game", "battle", "store"}) {
    if (!json[section].IsObject()) return Failure("The game data has no section \"{}\"", section);
  }
  auto document = std::make_shared<Document>();
  if (Expected<> read = HandlerResponses::ReadGameData(*document, json); !read)
    return Failure("Bad game data: {}", read.error());
  return GameData{std::move(hash), std::move(document)};
}

}  // namespace

Expected<GameData> GameData::Parse(std::string_view text, std::string hash) {
  const Expected<Json> json = Json::Parse(text);
  if (!json) return std::unexpected(json.error());
  return Map(*json, std::move(hash));
}

Expected<> GameData::CheckHash(std::string_view hash) {
  auto plain = [](unsigned char c) {
    return c < 0x80 && (std::isalnum(c) || c == '-' || c == '_');
  };
  if (!hash.empty() && hash.size() <= 128 && std::ranges::all_of(hash, plain)) return {};
  return Failure("[Metagame] The server's hash is not a plain name");
}

Expected<GameData> GameDataStore::ReadCache(const std::string& hash) const {
  const Expected<std::string> text = SaveFile(hash, folder).Read(settings.cachePassword);
  if (!text) return std::unexpected(text.error());
  return GameData::Parse(*text, hash);
}

Expected<std::string> GameDataStore::Decrypt(std::string_view text) const {
  return AesTool::Decrypt(text, settings.key, settings.iv);
}

Expected<GameDataStore::Taken> GameDataStore::Take(const std::string& text,
                                                   const std::string& announcedHash) const {
  const Expected<Json> json = Json::Parse(text);
  if (!json) return std::unexpected(json.error());
  const bool enveloped = json->Contains("shasum");
  const std::string& hash = enveloped ? (*json)["shasum"].AsString() : announcedHash;
  if (Expected<> checked = GameData::CheckHash(hash); !checked)
    return std::unexpected(checked.error());

  const Expected<std::string> content =
      enveloped ? Decrypt((*json)["metagameJson"].AsString()) : text;
  if (!content) return std::unexpected(content.error());
  Expected<GameData> data = enveloped ? GameData::Parse(*content, hash) : Map(*json, hash);
  if (!data) return std::unexpected(data.error());
  return Taken{std::move(*data), SaveFile(hash, folder).Write(settings.cachePassword, *content)};
}
