#include "local_server/world/database.h"

#include "local_server/players/made_up_players.h"

namespace LocalServer {

Expected<Database> Database::Open(std::filesystem::path file) {
  Database database;
  database._file = StoredFile(std::move(file));
  Expected<Json> data = database._file.Read([](const Json& read) {
    return std::ranges::all_of(read.Members(), &Json::IsObject, &JsonMember::value);
  });
  if (!data) return std::unexpected(data.error());
  database._data = std::move(*data);
  return database;
}

const Json* Database::Record(UniqueId player) {
  if (!IsMadeUp(player)) return _data.Find(player.ToString());
  if (const auto made = _madeUp.find(player); made != _madeUp.end()) return &made->second;
  Json record = MadeUpRecord(player);
  for (const auto& [key, value] : _data["madeUp"][player.ToString()].Members())
    record.Set(key, value);
  return &(_madeUp[player] = std::move(record));
}

void Database::SetRecord(UniqueId player, Json record) {
  const Json* old = Record(player);
  if (old && *old == record) return;
  _changed = true;
  if (!IsMadeUp(player)) return void(_data.Set(player.ToString(), std::move(record)));

  Json& changes = _data.Member("madeUp").Member(player.ToString());
  for (const auto& [key, value] : old->Members()) {
    if (!record.Contains(key)) changes.Set(key, nullptr);
  }
  for (const auto& [key, value] : record.Members()) {
    if (value != (*old)[key]) changes.Set(key, value);
  }
  _madeUp[player] = std::move(record);
}

std::vector<UniqueId> Database::Players() const {
  std::vector<UniqueId> players;
  for (const auto& [key, record] : _data.Members()) {
    if (const auto id = UniqueId::TryParse(key)) players.push_back(*id);
  }
  return players;
}

const Json& Database::State(UniqueId owner, std::string_view key) const {
  return (owner.IsEmpty() ? _data["shared"] : _data["private"][owner.ToString()])[key];
}

void Database::SetState(UniqueId owner, std::string_view key, Json value) {
  _changed = true;
  (owner.IsEmpty() ? _data.Member("shared") : _data.Member("private").Member(owner.ToString()))
      .Set(key, std::move(value));
}

// The file logs a failure and lists it for the player.
void Database::Save() {
  (void)(std::exchange(_changed, false) ? _file.Write(_data) : _file.Retry());
}

}  // namespace LocalServer
