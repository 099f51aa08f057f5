#include "app/shell/battle_reconnect_manager.h"

#include "app/clock.h"
#include "app/scenes.h"
#include "app/session.h"
#include "battle/session/tank_network_manager.h"
#include "data/modes/mode_data.h"
#include "data/modes/play_data.h"
#include "engine/storage/settings.h"
#include "match/hud/game_hud.h"
#include "profile/local_profile.h"

LIVES_WITH_APPLICATION(BattleReconnectManager);

namespace {

constexpr int kUsualBattleSeconds = 180, kNoPort = -1;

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

void BattleReconnectManager::OnBattleSceneLoaded(const Def<PlayData>& data) {
  Stop(_waiting);
  _waiting = Start(FollowHud());
  Service<Settings>().SetInt(GetLastBattleSecsDurationKey(),
                             data->Mode()->Rules().BattleTimeSeconds());
  // In an offline battle the session still has the address of an earlier one.
  if (const TankNetworkManager& session = Session(); session.OfflineMode())
    StoreBattle("", kNoPort, App::ServerTime());
  else
    StoreBattle(session.NetworkAddress(), session.NetworkPort(), App::ServerTime());
}

// The HUD is built only when the map has loaded.
Routine BattleReconnectManager::FollowHud() {
  GameHud* hud = nullptr;
  co_await WaitUntil([&] { return (hud = dynamic_cast<GameHud*>(&Hud())) != nullptr; });
  hud->PlayerWithdrewBattle.Bind(this, &BattleReconnectManager::OnPlayerWithdraw);
}

void BattleReconnectManager::OnPlayerWithdraw() {
  StoreBattle("", kNoPort, App::ServerTime().AddHours(-1));
}

bool BattleReconnectManager::ThereIsOnGoingBattle() const {
  const Settings& settings = Service<Settings>();
  const auto start = DateTime::Parse(settings.GetString(GetLastBattleTimestampKey()));
  return start && !settings.GetString(GetLastBattleHostKey()).empty() &&
         settings.GetInt(GetLastBattlePortKey(), kNoPort) > 0 &&
         (App::ServerTime() - *start).TotalSeconds() <
             settings.GetInt(GetLastBattleSecsDurationKey(), kUsualBattleSeconds);
}

void BattleReconnectManager::OnMenusLoaded() {
  Stop(_waiting);
  if (ThereIsOnGoingBattle()) _waiting = Start(Announce());
}

Routine BattleReconnectManager::Announce() {
  co_await WaitUntil([this] { return BattleReconnectEvent.HasHandlers(); });
  if (!ThereIsOnGoingBattle()) co_return;
  const Settings& settings = Service<Settings>();
  BattleReconnectEvent.Raise(fmt::format("{}:{}", settings.GetString(GetLastBattleHostKey()),
                                         settings.GetInt(GetLastBattlePortKey())));
}
