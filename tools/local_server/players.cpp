/*
 * Holds all records in memory as one JSON object keyed by player id, and writes them as a whole.
 * `Get` and `Find` hand out records that the caller may change, so they can only note that
 * something was touched. `Save` then compares with the last copy to learn whether anything did
 * change.
 */
#include "local_server/players.h"

namespace LocalServer {

Expected<Players> Players::Open(std::filesystem::path file) {
  Players players;
  players._file = StoredFile(std::move(file));
  const Expected<Json> records = players._file.Read([](const Json& read) {
    return std::ranges::all_of(read.Members(), &Json::IsObject, &JsonMember::value);
  });
  if (!records) return std::unexpected(records.error());
  players._records = players._saved = *records;
  return players;
}

Json& Players::Get(UniqueId id, DateTime now) {
  _touched = true;
  Json& record = _records.Member(id.ToString());
  if (!record.IsNull()) return record;
  record = Json::Object{{"id", id},
                        {"publicId", UniqueId::Generate()},
                        {"createdAt", now},
                        {"nextLeagueReset", now.AddDays(7)}};
  for (const auto& [key, value] : _newPlayer.Members()) record.Set(key, value);
  return record;
}

Json* Players::Find(std::string_view key, const Json& value) {
  _touched = true;
  for (auto& [id, record] : _records.MakeObject()) {
    // A null value matches nobody, whatever the records hold.
    if (!value.IsNull() && record[key] == value) return &record;
  }
  return nullptr;
}

void Players::Save() {
  // The comparison walks through all the records, so it is made only after a touch.
  if (!std::exchange(_touched, false) || _records == _saved) return void(_file.Retry());
  (void)_file.Write(_records);
  // The copy is renewed whether or not the write succeeded, since `Retry` in a later call takes
  // care of a failed one.
  _saved = _records;
}

}  // namespace LocalServer
