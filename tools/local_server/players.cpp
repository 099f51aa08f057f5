#include "local_server/players.h"

#include "engine/storage/files.h"

namespace LocalServer {

Expected<Players> Players::Open(std::filesystem::path file) {
  Players players;
  players._file = file;
  if (std::error_code ignored; !exists(file, ignored)) return players;

  const Expected<Json> records = Json::Parse(ReadFile(file).value_or(""));
  // The parser's message would name the path to the flaw, which begins with a private id.
  if (!records || !records->IsObject())
    return Failure("{} cannot be read as a list of players", file.string());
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
    if (!value.IsNull() && record[key] == value) return &record;
  }
  return nullptr;
}

void Players::Save() {
  if (!std::exchange(_touched, false) || _file.empty() || _records == _saved) return;
  const Expected<> written = WriteFile(_file, _records.ToPrettyString());
  if (!written) return Log::Error("[LocalServer] {}", written.error());
  _saved = _records;
}

}  // namespace LocalServer
