// The search for a battle, whose entry is paid with the seat, and the report of an offline one.
#include "data/catalogue.h"
#include "data/modes/offline_limits.h"
#include "data/modes/play_data.h"
#include "local_server/economy/battle_pay.h"
#include "local_server/features/commanders/campaign.h"
#include "local_server/features/points_war/points_war.h"
#include "local_server/options.h"

namespace LocalServer {
namespace {

Json GetRoomServer(Call& call) {
  if (!call.host.options.rooms) return Json::Object{{"success", false}};
  Ledger& ledger = call.PlayerLedger();
  const Plays plays = PlaysFor(ledger, IdIn(call.body["modeId"]), IdIn(call.body["mapId"]));
  const ModeData& mode = *plays.front()->Mode();
  if (mode.ClanWarSyncBattle()) throw Refusal{"its lobby leads into this battle"};
  Seating seating;
  if (mode.GameMode() == TankNetwork::GameMode::IntegralWar) seating = SeatingForWarBattle(ledger);
  if (mode.GameMode() == TankNetwork::GameMode::PVEBattle)
    seating = SeatingForCampaign(ledger, IdIn(call.body["commanderId"]));
  return SendToBattle(ledger, plays, std::move(seating));
}

// A report whose answer was lost comes again, over the next connection.
struct PaidReports {
  static constexpr char kKey[] = "offlineReports";
  static constexpr size_t kMostKept = 16;

  std::vector<UniqueId> ids;
  FIELDS(ids)
};

bool IsPaidAlready(Ledger& ledger, UniqueId reportId) {
  if (reportId.IsEmpty()) return false;
  std::vector<UniqueId>& paid = ledger.State<PaidReports>().ids;
  if (std::ranges::count(paid, reportId) > 0) return true;
  if (paid.size() >= PaidReports::kMostKept) paid.erase(paid.begin());
  paid.push_back(reportId);
  return false;
}

// What a sound client reports stays as it is.
Json WithinLimits(Json results) {
  constexpr int kMost = 1'000'000;  // More than any battle brings, and sums of it don't overflow.
  for (auto& [key, value] : results.MakeObject())
    if (value.AsDouble() > kMost) value = kMost;
  const auto limit = [&results](std::string_view key, int most) {
    results.Set(key, Clamp(results[key].AsInt(), 0, most));
  };
  for (const char* packs : {"softPacks", "hardPacks", "gasPacks", "scorePacks"})
    limit(packs, OfflineLimits::kMostPickUps);
  limit("deaths", OfflineLimits::kMostDeaths);
  limit("score", OfflineLimits::kHighestScore);
  limit("kills", 0);
  limit("integral", 0);  // Only a points war has these.
  return results;
}

// The report names no play, and that of a device's first battle no player: he had no account yet.
Json OfflineMatchEnded(Ledger& ledger, const Json& body) {
  const Json& report = body["result"];
  const Def<ModeData> mode = Catalogue::Current().Find<ModeData>("Offline");
  if (!mode || !report["results"].IsObject() || IsPaidAlready(ledger, IdIn(report["reportId"])))
    return {};
  const Json results = WithinLimits(report["results"]);
  EndBattle(ledger, {*mode, results});
  return {};
}

const Routes kBattleRoutes("metagame.metagameHandler",
                           {{"getRoomServer", Once(GetRoomServer)},
                            {"offlineMatchEnded", Booked(OfflineMatchEnded)}});

}  // namespace
}  // namespace LocalServer
