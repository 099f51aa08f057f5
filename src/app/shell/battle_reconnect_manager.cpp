/*
 * Keeps two records in the settings: the address, start and length of the last battle, and the
 * place in a battle whose end the player has not seen. Loading a battle scene writes them, and
 * FollowBattle updates and clears them as the match goes on. Loading the menus reads the first
 * record and announces a battle that may still run. Both phases share the handle _waiting, so each
 * stops the routine of the other before it starts its own.
 */
#include "app/shell/battle_reconnect_manager.h"

#include "app/clock.h"
#include "app/scenes.h"
#include "app/session.h"
#include "battle/session/tank_network_manager.h"
#include "data/modes/mode_data.h"
#include "data/modes/play_data.h"
#include "engine/fields/mapping.h"
#include "engine/storage/settings.h"
#include "match/hud/game_hud.h"
#include "profile/local_profile.h"

LIVES_WITH_APPLICATION(BattleReconnectManager);

namespace {

constexpr int kUsualBattleSeconds = 180, kNoPort = -1;
// For loading the map, and for a room that waits for players who are cut off.
constexpr double kMostDelay = 120;

std::string UnseenBattleKey() { return BattleReconnectManager::KeyOf("unseenBattle"); }

void StoreUnseenBattle(const TankNetwork::KeptPlace& place) {
  Service<Settings>().SetString(UnseenBattleKey(), WriteJson(place).ToString());
  Service<Settings>().Save();
}

void StoreBattle(std::string_view host, int port, DateTime start) {
  Settings& settings = Service<Settings>();
  settings.SetInt(BattleReconnectManager::GetLastBattlePortKey(), port);
  settings.SetString(BattleReconnectManager::GetLastBattleHostKey(), host);
  settings.SetString(BattleReconnectManager::GetLastBattleTimestampKey(), start.ToString());
  settings.Save();
}

}  // namespace

std::string BattleReconnectManager::KeyOf(std::string_view name) {
  return fmt::format("{}-{}", App::UserProfile().PublicId().ToString(), name);
}

void BattleReconnectManager::OnCreated() {
  App::BattleSceneLoaded().Bind(this, &BattleReconnectManager::OnBattleSceneLoaded);
  App::MenusLoaded().Bind(this, &BattleReconnectManager::OnMenusLoaded);
}

// The order matters: the older unseen battle is forgotten before the offline return, so it can't
// outlive the start of an offline battle. Spectators get an address record but no unseen battle.
void BattleReconnectManager::OnBattleSceneLoaded(const Def<PlayData>& data) {
  Stop(_waiting);
  _waiting = Start(FollowBattle());
  const ModeData& mode = *data->Mode();
  Settings& settings = Service<Settings>();
  settings.SetInt(GetLastBattleSecsDurationKey(), mode.Rules().BattleTimeSeconds());
  const TankNetworkManager& session = Session();
  ForgetUnseenBattle();
  // In an offline battle the session still has the address of an earlier one.
  if (session.OfflineMode()) return StoreBattle("", kNoPort, App::ServerTime());
  TankNetwork::KeptPlace place = session.PlaceToKeep();
  // With a wait of 30 seconds and a battle of 180, the place is kept until 330 seconds from now.
  place.endsBy = App::ServerTime().AddSeconds(mode.WaitTimeSeconds() +
                                              mode.Rules().BattleTimeSeconds() + kMostDelay);
  if (!session.SpectatorMode) StoreUnseenBattle(place);
  StoreBattle(session.NetworkAddress(), session.NetworkPort(), App::ServerTime());
}

// The HUD is built only when the map has loaded.
Routine BattleReconnectManager::FollowBattle() {
  GameHud* hud = nullptr;
  co_await WaitUntil([&] { return (hud = GameHud::Find()) != nullptr; });
  hud->PlayerWithdrewBattle.Bind(this, &BattleReconnectManager::OnPlayerWithdraw);
  co_await WaitUntil([] { return Session().IsMatchOver() || Session().HasDriven(); });
  // A match that ends while the map is loading shows its player no results.
  if (!Session().HasDriven() && UnseenBattle()) co_return;
  if (auto place = UnseenBattle()) {
    place->hasDriven = true;
    StoreUnseenBattle(*place);
  }
  co_await WaitUntil([] { return Session().IsMatchOver(); });
  OnPlayerWithdraw();
  ForgetUnseenBattle();
}

// Text that is not valid JSON, or doesn't fit KeptPlace, counts as no unseen battle.
std::optional<TankNetwork::KeptPlace> BattleReconnectManager::UnseenBattle() const {
  const auto json = Json::Parse(Service<Settings>().GetString(UnseenBattleKey()));
  const auto place = json ? FromJson<TankNetwork::KeptPlace>(*json) : std::unexpected(json.error());
  return place ? std::optional(*place) : std::nullopt;
}

std::string BattleReconnectManager::RoomOfLastBattle() const {
  const Settings& settings = Service<Settings>();
  const std::string host = settings.GetString(GetLastBattleHostKey());
  return host.empty() ? host : fmt::format("{}:{}", host, settings.GetInt(GetLastBattlePortKey()));
}

void BattleReconnectManager::ForgetUnseenBattle() {
  Service<Settings>().DeleteKey(UnseenBattleKey());
  Service<Settings>().Save();
}

// Overwrites the address with values that ThereIsOnGoingBattle rejects: an empty host, a port
// below 1 and a start one hour back. The unseen battle stays, so callers that want it gone must
// also call ForgetUnseenBattle.
void BattleReconnectManager::OnPlayerWithdraw() {
  StoreBattle("", kNoPort, App::ServerTime().AddHours(-1));
}

// The age must be below the stored length: with 180 seconds, a start 179 seconds ago still counts
// and one 180 seconds ago doesn't. A start that can't be parsed means no battle.
bool BattleReconnectManager::ThereIsOnGoingBattle() const {
  const Settings& settings = Service<Settings>();
  const auto start = DateTime::Parse(settings.GetString(GetLastBattleTimestampKey()));
  return start && !settings.GetString(GetLastBattleHostKey()).empty() &&
         settings.GetInt(GetLastBattlePortKey(), kNoPort) > 0 &&
         (App::ServerTime() - *start).TotalSeconds() <
             settings.GetInt(GetLastBattleSecsDurationKey(), kUsualBattleSeconds);
}

void BattleReconnectManager::OnMenusLoaded() {
  // Also ends FollowBattle when the player leaves early, so its last step can't erase the unseen
  // battle from the menus.
  Stop(_waiting);
  if (ThereIsOnGoingBattle()) _waiting = Start(Announce());
}

Routine BattleReconnectManager::Announce() {
  co_await WaitUntil([this] { return BattleReconnectEvent.HasHandlers(); });
  // Asked again because the battle may have run out while no listener was there.
  if (ThereIsOnGoingBattle()) BattleReconnectEvent.Raise(RoomOfLastBattle());
}
