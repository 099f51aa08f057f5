// The search for a battle, whose entry is paid with the seat, and the report of an offline one.
#include "data/catalogue.h"
#include "data/modes/play_data.h"
#include "local_server/economy/battle_pay.h"

namespace LocalServer {
namespace {

// Unless a map is asked for, it changes with the minute: who searches together, meets.
Def<PlayData> ChoosePlay(const Call& call) {
  const UniqueId mode = IdIn(call.body["modeId"]), map = IdIn(call.body["mapId"]);
  std::vector<Def<PlayData>> plays;
  for (const Def<PlayData>& play : Catalogue::Current().playDatas) {
    if (play->ModeId() == mode && (map.IsEmpty() || play->MapSceneId() == map))
      plays.push_back(play);
  }
  if (plays.empty()) throw Refusal{"no such mode on this map"};
  return plays[call.now.Minute() % plays.size()];
}

Json GetRoomServer(Call& call) {
  if (!call.rooms) return Json::Object{{"success", false}};
  const Def<PlayData> play = ChoosePlay(call);
  Json paid = call.Player();
  Book(paid, call.now, [&](Ledger& ledger) { PayEntry(ledger, *play->Mode()); });
  const Expected<int> port = call.rooms->Seat(IdOf(play), paid);
  if (!port) return Refusal{port.error()};

  call.Player() = std::move(paid);
  call.Push("battle.start", Json::Object{{"action", Json::Object{{"host", "127.0.0.1"},
                                                                 {"port", *port},
                                                                 {"mapId", play->MapSceneId()},
                                                                 {"modeId", play->ModeId()}}}});
  return Json::Object{{"success", true}, {"jid", UniqueId::Generate()}};
}

// The report names no play, and that of a device's first battle no player: he had no account yet.
Json OfflineMatchEnded(Call& call) {
  if (call.signedIn.IsEmpty()) return Refusal{"not signed in"};
  const Json& results = call.body["result"]["results"];
  const Def<ModeData> mode = Catalogue::Current().Find<ModeData>("Offline");
  if (!mode || !results.IsObject()) return {};
  Book(call.players.Get(call.signedIn, call.now), call.now,
       [&](Ledger& ledger) { PayForMatch(ledger, *mode, results); });
  return {};
}

const Routes kBattleRoutes("metagame.metagameHandler",
                           {{"getRoomServer", Once(GetRoomServer)},
                            {"offlineMatchEnded", Once(OfflineMatchEnded)}});

}  // namespace
}  // namespace LocalServer
