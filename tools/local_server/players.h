#pragma once

#include <filesystem>

#include "core/types/unique_id.h"
#include "engine/storage/stored_file.h"
#include "engine/time/date_time.h"

namespace LocalServer {

// Every player's record, in the form in which "getUser" answers with it.
class Players {
 public:
  // Without a file they last as long as the server. It fails when the file cannot be read.
  static Expected<Players> Open(std::filesystem::path file);

  // All of a new record but its ids and dates.
  void SetNewPlayer(Json record) { _newPlayer = std::move(record); }

  // An unknown id becomes a new player. The reference is good until the next one does.
  Json& Get(UniqueId id, DateTime now);
  // The first whose record has this value under `key`, or null.
  Json* Find(std::string_view key, const Json& value);

  // Writes the file, if anything has changed or the last write has failed.
  void Save();

 private:
  Players() = default;

  StoredFile _file;
  Json _newPlayer;
  Json _records = Json::Object{}, _saved = _records;
  bool _touched = false;
};

}  // namespace LocalServer
