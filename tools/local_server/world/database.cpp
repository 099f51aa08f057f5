/*
 * Keeps players' records and features' state as paths in one journaled JSON file. A real player's
 * record lies under his id, while a made-up one is generated, overlaid with its stored changes and
 * cached in `_madeUp`. `SetRecord` writes only the members that differ, and the cache has to
 * follow the file, so `TakeBack` empties it.
 */
#include "local_server/world/database.h"

#include "local_server/players/made_up_players.h"

namespace LocalServer {
namespace {

JournaledFile::Path PathOf(UniqueId owner, std::string_view key) {
  if (owner.IsEmpty()) return {"shared", std::string(key)};
  return {"private", owner.ToString(), std::string(key)};
}

}  // namespace

Expected<Database> Database::Open(std::filesystem::path file) {
  auto opened = JournaledFile::Open(std::move(file), [](const Json& read) {
    // Every top-level member must be an object, since players and the shared sections alike are
    // looked into by key.
    return std::ranges::all_of(read.Members(), &Json::IsObject, &JsonMember::value);
  });
  if (!opened) return std::unexpected(opened.error());
  Database database;
  database._file = std::move(*opened);
  return database;
}

const Json* Database::Record(UniqueId player) {
  if (!IsMadeUp(player)) return Data().Find(player.ToString());
  if (const auto made = _madeUp.find(player); made != _madeUp.end()) return &made->second;
  Json record = MadeUpRecord(player);
  // Stored members replace the generated ones, and a stored null stands for a member that was
  // removed.
  for (const auto& [key, value] : Data()["madeUp"][player.ToString()].Members())
    record.Set(key, value);
  return &(_madeUp[player] = std::move(record));
}

void Database::SetRecord(UniqueId player, Json record) {
  const Json* old = Record(player);
  if (!old) return _file->Set({player.ToString()}, std::move(record));
  if (*old == record) return;

  const bool madeUp = IsMadeUp(player);
  // The changes are gathered before the first `Set`, because `old` may point into the file's data
  // and is good only until then.
  std::vector<std::pair<std::string, std::optional<Json>>> changes;
  for (const auto& [key, value] : old->Members()) {
    if (record.Contains(key)) continue;
    // A null hides what the made-up record has.
    changes.emplace_back(key, madeUp ? std::optional(Json()) : std::nullopt);
  }
  for (const auto& [key, value] : record.Members()) {
    const Json* before = old->Find(key);
    if (!before || value != *before) changes.emplace_back(key, value);
  }
  for (auto& [key, value] : changes) {
    JournaledFile::Path path{player.ToString(), std::move(key)};
    if (madeUp) path.insert(path.begin(), "madeUp");
    _file->Set(std::move(path), std::move(value));
  }
  if (madeUp) _madeUp[player] = std::move(record);
}

std::vector<UniqueId> Database::Players() const {
  std::vector<UniqueId> players;
  for (const auto& [key, record] : Data().Members()) {
    // Section names such as "madeUp" are no ids and drop out here.
    if (const auto id = UniqueId::TryParse(key)) players.push_back(*id);
  }
  return players;
}

const Json& Database::State(UniqueId owner, std::string_view key) const {
  return (owner.IsEmpty() ? Data()["shared"] : Data()["private"][owner.ToString()])[key];
}

void Database::SetState(UniqueId owner, std::string_view key, Json value) {
  _file->Set(PathOf(owner, key), std::move(value));
}

void Database::RemoveState(UniqueId owner, std::string_view key) {
  JournaledFile::Path path = PathOf(owner, key);
  if (State(owner, key).IsNull()) return;
  // With his last key the player's whole entry goes: {"private", id, key} is cut to {"private",
  // id}. So `OwnersOf` has no empty entries to walk through.
  if (!owner.IsEmpty() && Data()["private"][path[1]].Members().size() == 1) path.pop_back();
  _file->Set(std::move(path), std::nullopt);
}

std::vector<UniqueId> Database::OwnersOf(std::string_view key) const {
  std::vector<UniqueId> owners;
  for (const auto& [owner, states] : Data()["private"].Members())
    if (states.Contains(key)) owners.push_back(UniqueId::ParseOrEmpty(owner));
  return owners;
}

void Database::TakeBack(size_t left) {
  _file->TakeBack(left);
  // Cached records may contain changes that have just been taken back. They are made again from
  // the file at their next use.
  _madeUp.clear();
}

}  // namespace LocalServer
