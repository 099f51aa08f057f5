/*
 * Turns cached or downloaded text into a parsed document paired with its hash. Both ways end in
 * the same parse, so a cached file must pass the checks that a fresh one passes. A download is
 * written to the cache folder under its hash, which is also the name by which it is read back.
 */
#include "metagame/game_data/game_data_store.h"

#include "core/crypto/aes.h"
#include "core/save/save_file.h"
#include "metagame/records/game_data/document.h"
#include "metagame/records/mapping.h"

using ZRV::Core::SaveFile;

Expected<GameData> GameData::Parse(std::string_view text, std::string hash) {
  const auto document = std::make_shared<HandlerResponses::Metagame::Document>();
  const Expected<> read = JsonView::Parse(text, [&](JsonView root) -> Expected<> {
    for (const char* section : {"game", "battle", "store"}) {
      if (!root[section].IsObject()) return Failure("there is no section \"{}\"", section);
    }
    return HandlerResponses::ReadGameData(*document, root);
  });
  if (!read) return Failure("[Metagame] Bad game data: {}", read.error());
  return GameData{std::move(hash), document};
}

Expected<> GameData::CheckHash(std::string_view hash) {
  auto plain = [](unsigned char c) {
    // `std::isalnum` follows the C locale and may accept bytes from 0x80 up; the first test keeps
    // names to ASCII. The `unsigned char` parameter keeps the argument in the range that function
    // is defined for.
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

Expected<GameDataStore::Taken> GameDataStore::Take(std::string text, std::string hash) const {
  const Expected<> opened = JsonView::Parse(text, [&](JsonView root) -> Expected<> {
    // Without a "shasum" the text is the document itself and the caller's hash stands. An
    // envelope's own hash replaces it, so it needs its own check before it names a file.
    if (root["shasum"].IsNull()) return {};
    hash = root["shasum"].ToJson().AsString();
    Expected<std::string> content = Decrypt(root["metagameJson"].ToJson().AsString());
    if (!content) return std::unexpected(content.error());
    text = std::move(*content);
    return GameData::CheckHash(hash);
  });
  if (!opened) return std::unexpected(opened.error());

  Expected<GameData> data = GameData::Parse(text, hash);
  if (!data) return std::unexpected(data.error());
  // A failed write does not fail the call: it is reported in `cached`, beside data that can still
  // be used.
  return Taken{std::move(*data), SaveFile(hash, folder).Write(settings.cachePassword, text)};
}
