#include "local_server/players.h"

#include "engine/storage/files.h"

namespace LocalServer {
namespace {

// The least from which a profile can be built, with the tutorials skipped.
Json NewPlayer(UniqueId id, UniqueId tank, DateTime now) {
  const Json none = Json::Array{}, nothing = Json::Object{}, fourFree = Json::Array(4);
  const Json tankEntry = Json::Object{{"tankId", tank}, {"partsLevels", nothing}};
  return Json::Object{
      {"id", id},
      {"publicId", UniqueId::Generate()},
      {"name", "Player"},
      {"createdAt", now},
      {"nextLeagueReset", now.AddDays(7)},
      {"tanks", Json::Array(1, tankEntry)},
      {"equippedTanks", std::vector{tank}},
      {"equippedTankIndex", 0},
      {"equippedDecals", std::vector{UniqueId::Empty}},
      {"equippedPatterns", std::vector{UniqueId::Empty}},
      {"decals", none},
      {"patterns", none},
      {"drones", none},
      {"trails", none},
      {"battleDeck", fourFree},
      {"cardCollection", nothing},
      {"chestSlots", fourFree},
      {"pendingOrders", none},
      {"extendRecord", nothing},
      {"tutorials", Json::Object{{"skipTutorials", none}}},
      {"energy", 10},
      {"softCurrency", 1000},
      {"hardCurrency", 100},
  };
}

}  // namespace

Expected<Players> Players::Open(std::filesystem::path file, UniqueId starterTank) {
  Players players;
  players._file = file;
  players._starterTank = starterTank;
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
  if (record.IsNull()) record = NewPlayer(id, _starterTank, now);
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
