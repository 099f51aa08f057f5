// The heavy steps of getting the game data. They need no world, so that a worker can take them.
#pragma once

#include <filesystem>

#include "metagame/game_data/game_data_settings.h"
#include "metagame/game_data/metagame_file.h"

struct GameData {
  // Fails for an object without the main sections too: that is an error page, not game data.
  static Expected<GameData> Parse(std::string_view text, std::string hash);
  // A hash becomes a file's name and the end of an address: 1 to 128 letters, digits, "-" and "_".
  static Expected<> CheckHash(std::string_view hash);

  std::string hash;
  std::shared_ptr<const HandlerResponses::Metagame::Document> document;
};

struct GameDataStore {
  Expected<GameData> ReadCache(const std::string& hash) const;
  Expected<std::string> Decrypt(std::string_view text) const;

  struct Taken {
    GameData data;
    Expected<> cached;
  };
  // Reads a download, the document itself or its envelope with a hash of its own. It is cached only
  // once it has proved good.
  Expected<Taken> Take(std::string text, std::string hash) const;

  GameDataSettings settings;
  std::filesystem::path folder;
};
