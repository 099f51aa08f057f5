// Everything that the server keeps, in one file, so that a change to several things is saved wholly
// or not at all. Features reach it through a `Transaction`. The file is one JSON object:
//   "<private id>"  a player's record, in the form in which "getUser" answers with it
//   "madeUp"        for each made-up player, the members of his record that have changed
//   "private"       for each player, the features' own state by key
//   "shared"        the features' state that belongs to no single player, by key
#pragma once

#include <filesystem>
#include <map>

#include "core/types/unique_id.h"
#include "engine/json/json.h"
#include "engine/storage/journaled_file.h"

namespace LocalServer {

class Database {
 public:
  // Without a file the data lasts as long as the server.
  static Expected<Database> Open(std::filesystem::path file);

  // Null for an unknown id. What the getters answer with is good until the next setter is called.
  const Json* Record(UniqueId player);
  void SetRecord(UniqueId player, Json record);
  // The real players, without the made-up ones.
  std::vector<UniqueId> Players() const;

  // With an empty `owner` the state is shared. It is null until it has been set.
  const Json& State(UniqueId owner, std::string_view key) const;
  void SetState(UniqueId owner, std::string_view key, Json value);
  void RemoveState(UniqueId owner, std::string_view key);
  // Who has a state with this key.
  std::vector<UniqueId> OwnersOf(std::string_view key) const;

  // Stores what has changed, as `JournaledFile` tells.
  Expected<> Save() { return _file->Save(); }
  size_t CountUnsaved() const { return _file->CountUnsaved(); }
  void TakeBack(size_t left);

 private:
  Database() = default;
  const Json& Data() const { return _file->Root(); }

  std::unique_ptr<JournaledFile> _file;
  std::map<UniqueId, Json> _madeUp;  // Whole records, each made at its first use.
};

}  // namespace LocalServer
