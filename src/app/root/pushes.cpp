/*
 * Takes the messages that the server sends unasked and leads each to its receiver. The route's
 * name is looked up in a table; its handler either raises an event with the raw JSON, or reads a
 * record from it and hands that to the state, a manager or the connect loop. The events stand at
 * the end, and features bind to them without knowing the routes.
 */
#include "app/overlays/app_overlays.h"
#include "app/per_world.h"
#include "app/push_events.h"
#include "app/root/app_root.h"
#include "app/services.h"
#include "app/session.h"
#include "app/sync/clan_sync.h"
#include "core/analytics/events/competition.h"
#include "data/catalogue.h"
#include "data/modes/play_data.h"
#include "engine/fields/mapping.h"
#include "metagame/records/clans/clan.h"
#include "metagame/records/clans/clan_war.h"
#include "metagame/records/common/chest_rewards.h"
#include "metagame/records/competition/battle_history.h"
#include "metagame/session/metagame_handler_client.h"
#include "metagame/session/room_info.h"
#include "social/clans/clan_gift_manager.h"
#include "social/clans/clan_help_manager.h"
#include "social/clans/clan_state.h"

namespace App {
namespace {

namespace Records = HandlerResponses;

// A malformed push changes nothing; the client logs the error.
template <class T>
T Read(const Json& json) {
  Expected<T> record = FromJson<T>(json);
  if (!record) throw FormatError("Cannot read the push: " + record.error());
  return std::move(*record);
}

// Takes the accessor and not the event itself, so the event is fetched anew at each push. It suits
// only events that carry the JSON unchanged.
template <Event<const Json&>& (*kEvent)()>
void PassOn(const Json& push) {
  kEvent().Raise(push);
}

void OnChestDelivered(const Json& push) {
  Log::Info("Received a chest by push!");
  // The record is the push itself here, while several other handlers read it from "action".
  HandleChestDeliveredByPush().Raise(Read<Records::ChestDeliveredByPush>(push));
}

void OnClanMatch(const Json& push) {
  auto war = Read<std::shared_ptr<Records::Clans::ClanWarResult>>(push["clanWar"]);
  // Both records are read before either is stored: an error in the dates throws before this
  // assignment, and the war is still only a local value. A bad push therefore cannot leave new
  // dates beside an old war.
  ClanWarDate() = Read<std::shared_ptr<Records::ClanWarDate>>(push);
  SetClanWar(std::move(war));  // The listeners also need the new dates.
}

void OnParticipation(const Json& push) {
  // A missing value, or one that is not a bool, is passed over silently and does not throw as Read
  // does.
  if (push["participating"].IsBool()) SetClanWarParticipation(push["participating"].AsBool());
}

void OnSyncBattleUpdate(const Json& push) {
  ApplySyncBattleChanges(Read<Records::Clans::ClanWarSyncBattleState>(push["action"]));
}

void OnClanNotice(const Json& push) {
  UpdatePlayerClanNotice(Read<Records::Clans::ClanLogNotice>(push["action"]));
}

void OnBattleStart(const Json& push) {
  const MetagameRoomInfo room = MetagameRoomInfo::Read(push["action"]);
  Analytics::SendBountyWarRoomInfo(room);
  BattleStart().Raise(room);
}

void OnSingleLifeBattleEnded(const Json& push) {
  const auto battle = Read<std::optional<Records::ConnectingAfterBattle>>(push["action"]);
  // Without a battle in the push, null is handed on. FetchResult still connects anew then, only
  // without a battle to show meanwhile.
  AppRoot::Get().Connection().FetchResult(battle ? Catalogue::Current().playDatas.Get(battle->mapId)
                                                 : nullptr);
}

// A plain function pointer is enough, as none of the lambdas in the table captures anything. That
// lets the whole table be a constant.
struct Route {
  std::string_view name;
  void (*handle)(const Json& push);
};

// The case counts: the server has both "syncBattle" and "syncbattle".
constexpr Route kRoutes[] = {
    {"party.update", PassOn<PartyUpdated>},
    {"team.update", PassOn<TeamUpdated>},
    {"syncBattle.start", PassOn<SyncBattleStart>},
    {"gashapon.prize", PassOn<GashaponPrizeUpdated>},
    {"gashapon.prize.luck", PassOn<GashaponPrizeUpdatedForLuck>},
    {"championship.msg", PassOn<ChampionshipUpdated>},
    {"web.pay", PassOn<WebPayUpdated>},
    {"game.newVersion", [](const Json&) { ResyncServer(); }},
    {"clan.clanChestReceived", [](const Json& push) { ClanGiftManager().ProcessChestPush(push); }},
    {"clan.clanGiftReceived", [](const Json& push) { ClanGiftManager().ProcessGiftPush(push); }},
    {"clan.clanHelpChange", [](const Json& push) { ClanHelpManager().ProcessPush(push); }},
    {"chest.deliver", OnChestDelivered},
    {"clan.match", OnClanMatch},
    {"clanwar.setParticipation", OnParticipation},
    {"syncbattle.update", OnSyncBattleUpdate},
    {"clan.notice", OnClanNotice},
    {"clan.update", [](const Json&) { UpdatePlayerClan(); }},
    {"team.startBattle", [](const Json&) { TeamStartBattle().Raise(); }},
    {"battle.start", OnBattleStart},
    {"singleLifeBattle.ended", OnSingleLifeBattleEnded},
};

}  // namespace

void OnServerPushReceived(const std::string& route, const Json& json) {
  Log::Info("push route received {}", route);
  // The raw JSON may hold secrets, so the client strips them before it is logged.
  Log::Debug("push json received {}", GetMetagameHandlerClient().WithoutSecrets(json.ToString()));
  // Names are compared whole, so "gashapon.prize" does not catch "gashapon.prize.luck".
  const auto found = std::ranges::find(kRoutes, route, &Route::name);
  // A route that this client does not know is logged and otherwise ignored.
  if (found == std::end(kRoutes)) return Log::Error("Unknown push route received: {}", route);
  // An error thrown by a handler is not caught here but goes on to the client that raised the
  // push.
  found->handle(json);
}

// Each accessor names itself as the key, so events of the same type stay apart. A copied line that
// keeps the old key would share the other event.
Event<const Json&>& PartyUpdated() { return PerWorld<PartyUpdated>(); }
Event<const Json&>& TeamUpdated() { return PerWorld<TeamUpdated>(); }
Event<const Json&>& SyncBattleStart() { return PerWorld<SyncBattleStart>(); }
Event<const Json&>& GashaponPrizeUpdated() { return PerWorld<GashaponPrizeUpdated>(); }
Event<const Json&>& GashaponPrizeUpdatedForLuck() {
  return PerWorld<GashaponPrizeUpdatedForLuck>();
}
Event<const Json&>& ChampionshipUpdated() { return PerWorld<ChampionshipUpdated>(); }
Event<const Json&>& WebPayUpdated() { return PerWorld<WebPayUpdated>(); }
// Carries the room already read from the push, so listeners need not know the JSON.
Event<const MetagameRoomInfo&>& BattleStart() { return PerWorld<BattleStart>(); }
Event<>& TeamStartBattle() { return PerWorld<TeamStartBattle>(); }
Event<const HandlerResponses::ChestDeliveredByPush&>& HandleChestDeliveredByPush() {
  return PerWorld<HandleChestDeliveredByPush>();
}
Event<int>& SyncBattleStartInSeconds() { return PerWorld<SyncBattleStartInSeconds>(); }

}  // namespace App
