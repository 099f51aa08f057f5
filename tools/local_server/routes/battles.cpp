// The search for a battle, whose entry is paid with the seat, and the report of an offline one.
#include "data/catalogue.h"
#include "data/modes/play_data.h"
#include "local_server/economy/battle_pay.h"
#include "local_server/features/commanders/campaign.h"
#include "local_server/features/points_war/points_war.h"
#include "local_server/options.h"

namespace LocalServer {
namespace {

// Unless a map is asked for, it is one that the player has unlocked. It changes with the minute, so
// that players who search together meet.
Def<PlayData> ChoosePlay(Call& call) {
  const UniqueId mode = IdIn(call.body["modeId"]), map = IdIn(call.body["mapId"]);
  std::vector<Def<PlayData>> plays;
  const auto& levels = Catalogue::Current().playerLevels;
  const int level = levels.IndexOf(levels.Get(call.PlayerLedger().user.levelId, levels[0]));
  for (const Def<PlayData>& play : Catalogue::Current().playDatas) {
    const bool isOpen = levels.IndexOf(play->MapSceneData()->UnlockedLevel()) <= level;
    if (play->ModeId() == mode && (map.IsEmpty() ? isOpen : play->MapSceneId() == map))
      plays.push_back(play);
  }
  if (plays.empty()) throw Refusal{"no such mode on this map"};
  return plays[call.now.Minute() % plays.size()];
}

Json GetRoomServer(Call& call) {
  if (!call.host.options.rooms) return Json::Object{{"success", false}};
  const Def<PlayData> play = ChoosePlay(call);
  Ledger& ledger = call.PlayerLedger();
  if (play->Mode()->GameMode() == TankNetwork::GameMode::IntegralWar) SpendWarBattle(ledger);
  const bool isCampaign = play->Mode()->GameMode() == TankNetwork::GameMode::PVEBattle;
  return SendToBattle(
      ledger, play,
      isCampaign ? SeatingForCampaign(ledger, IdIn(call.body["commanderId"])) : Seating());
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

// The report names no play, and that of a device's first battle no player: he had no account yet.
Json OfflineMatchEnded(Ledger& ledger, const Json& body) {
  const Json& report = body["result"];
  const Def<ModeData> mode = Catalogue::Current().Find<ModeData>("Offline");
  if (mode && report["results"].IsObject() && !IsPaidAlready(ledger, IdIn(report["reportId"])))
    EndBattle(ledger, {*mode, report["results"]});
  return {};
}

const Routes kBattleRoutes("metagame.metagameHandler",
                           {{"getRoomServer", Once(GetRoomServer)},
                            {"offlineMatchEnded", Booked(OfflineMatchEnded)}});

}  // namespace
}  // namespace LocalServer
