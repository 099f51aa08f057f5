// The steps from an accepted join to the player's tank.
#include "battle/battle_host.h"
#include "battle/cameras/spectator_controller.h"
#include "battle/drones/drone_controller.h"
#include "battle/hud.h"
#include "battle/modes/capture_the_flag_controller.h"
#include "battle/modes/conquest_controller.h"
#include "battle/modes/game_status.h"
#include "battle/powerups/skill_controller_base.h"
#include "battle/session/tank_network_manager.h"
#include "battle/tank/tank_controller.h"
#include "data/competitions/tournament_data.h"
#include "data/modes/play_data.h"
#include "data/tanks/tank_data.h"
#include "engine/base/enum_names.h"
#include "metagame/records/competition/tournament.h"
#include "profile/local_profile.h"

namespace {

constexpr float kBountyWarPanelDelay = 3;

void StartClientSideOfMode(GameMode mode) {
  if (mode == GameMode::Conquest) World::Current().FindFirst<ConquestController>()->InitClient();
  if (mode == GameMode::CaptureTheFlag)
    World::Current().FindFirst<CaptureTheFlagController>()->ActivateClient();
}

void CountTournamentMatch(const TournamentData& tournament) {
  const auto& records = User::LocalProfile::Current()->Tournaments();
  if (!records) return;
  for (HandlerResponses::UserTournament& record : records->tournaments)
    record.matchesStarted += record.tournamentId == tournament.UniqueId();
}

}  // namespace

Routine TankNetworkManager::StartMatch(TankNetwork::MatchInfo info, ConnectionPtr connection) {
  const Def<::PlayData> play = SetupMatch(std::move(info));
  co_await BattleHost::Current().GoToBattle(play);
  // The connection may have been lost while the map was loading, or the match may have ended, and
  // the menus that listened for that are gone.
  if (connection != ClientConnection()) {
    if (!ClientConnection()) BattleHost::Current().MatchStartFailed();
    co_return;
  }
  if (!World::Current().FindFirst<GameStatus>(Search::IncludeInactive)) {
    FailConnection({ClientError::ErrorType::Error, ErrorMatchNotReady}, ErrorMatchNotReady);
    co_return BattleHost::Current().MatchStartFailed();
  }

  const TankNetwork::GameRulesInfo& rules = play->Rules();
  _conquestArea = World::Current().FindTag(Tags::ConquestController);
  StartClientSideOfMode(rules.Mode());
  RegisterEntries(*play);
  SetModeText(*play);
  if (play->Mode()->WaitTimeSeconds() > 0) SetUpWaitingPanel(*play);
  Hud().SetGameRules(rules);
  if (!IsBountyWarMode())
    Hud().ShowAccoladeRoutine(KillAccolades::BattleObjective, 0, play->BattleObjectiveMessage(), 0);

  Ready();
  if (std::exchange(_comeback, Comeback::None) == Comeback::Entering)
    AddRejoiningPlayer();
  else if (!SpectatorMode)
    AddPlayer();
  else if (auto* spectator = World::Current().FindFirst<SpectatorController>())
    spectator->InitSpectator();
  Log::Info("Game Rules: time: {} mode: {}", rules.TimeSeconds(), EnumName(rules.Mode()));
}

void TankNetworkManager::RegisterEntries(const ::PlayData& play) {
  const bool isPaid = _clientState->Started;  // Paid by an earlier run of the program.
  User::LocalProfile& player = *User::LocalProfile::Current();
  const int gems = player.HardCurrency();
  const Def<TournamentData> tournament = Tournament();
  if (tournament && !isPaid) CountTournamentMatch(*tournament);
  BountyWarChampionshipEntry = BattleHost::Current().RegisterPlayerBountyWarScore(play.Mode());
  ChampionshipEntry = BattleHost::Current().RegisterPlayerScore(play.Mode());
  if (isPaid) player.SetHardCurrency(gems);  // The match was paid for when it began.
}

void TankNetworkManager::SetModeText(const ::PlayData& play) {
  const Def<ModeData>& mode = play.Mode();
  if (ChampionshipEntry) {
    Hud().SetModeTitle(BattleHost::Current().ChampionshipTitle(*ChampionshipEntry));
  } else if (mode->Tournament()) {
    Hud().SetModeTitle(mode->Tournament()->Title());
  } else if (mode->ClanWarSyncBattle()) {
    Hud().SetModeTitle(Hud().ClanBattleTitle());
  } else {
    Hud().SetUpWaitingPanel(mode);
    Hud().SetModeTitle(mode->Title());
  }
}

void TankNetworkManager::SetUpWaitingPanel(const ::PlayData& play) {
  const Def<ModeData>& mode = play.Mode();
  if (BountyWarChampionshipEntry) {
    Invoke("BountyWarWaitingPanel", kBountyWarPanelDelay, [this] { BountyWarWaitingPanel(); });
    Hud().SetupBountyWarDoubleBattleInfo(
        BattleHost::Current().IsDoubleBattle(*BountyWarChampionshipEntry));
  } else if (ChampionshipEntry) {
    Hud().WaitForChampionship(*ChampionshipEntry);
  } else if (mode->Tournament()) {
    Hud().SetUpWaitingPanel(*mode->Tournament());
  } else if (mode->ClanWarSyncBattle()) {
    Hud().WaitForClanWar();
  } else {
    Hud().SetUpWaitingPanel(mode);
  }
}

void TankNetworkManager::BountyWarWaitingPanel() {
  if (BountyWarChampionshipEntry) Hud().WaitForBountyWar(*BountyWarChampionshipEntry);
}

NetworkObject* TankNetworkManager::SpawnHandler(Vector3 position, const Def<TankData>& data) {
  TankController& tank = TankController::Create(*data, position);
  tank.EventInitialized.Bind(this, &TankNetworkManager::TankInitializedClient);
  _spawnedOnClient.push_back(&tank);
  Start(LoadTankVisual(position, &tank, data));
  return &tank;
}

void TankNetworkManager::UnspawnHandler(NetworkObject& object) {
  Log::Info("Unspawned {}", object.Object().name);
  auto& tank = static_cast<TankController&>(object);
  const bool known = std::erase(_spawnedOnClient, Ref(&tank)) > 0;
  // When the client itself disconnects, all tanks are removed, but no player has left the match.
  if (known && tank.UserProfile() && ClientConnection()) Hud().BattleLogJoinedLeft(tank, false);
  _visualRequests.erase(object.Object().InstanceId());
  // The HUD survives a lost connection, so the skills that blind this tank or bar its cards must be
  // ended here.
  tank.ClearSkill(SkillClassify::Tech);
  if (tank.DroneController) tank.DroneController->ClearSkill();  // The drone leaves by itself.
  // Behind the verdict, the field looks as it did in the last moment.
  if (_isMatchOver) tank.LeaveVisual();
  object.Object().Destroy();
}
