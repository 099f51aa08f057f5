/*
 * Links a battle to its HUD panels: it hands them the rules, the local tank, the commanders and
 * the input state, and answers queries about these. Creation puts the panels into their waiting
 * state, `SetGameRules` then sets up what depends on the mode, and `SetLocalPlayer` records the
 * tank, its id and its team. The queries read these stored values. The rules have to come before
 * `SetLocalPlayer`, which chooses by mode whether the integral panel begins. After that, each
 * frame arranges the energy bars and steps the chat cool-down.
 */
#include "match/hud/game_hud.h"

#include "app/requests/rankings.h"
#include "app/scenes.h"
#include "app/session.h"
#include "app/shell/quality.h"
#include "battle/audio/battle_audio.h"
#include "battle/battle_host.h"
#include "battle/input/input_controller.h"
#include "battle/records/battle_profile.h"
#include "battle/session/tank_network_manager.h"
#include "battle/tank/tank_controller.h"
#include "core/behaviours/render_switches.h"
#include "data/modes/play_data.h"
#include "data/progress/flag_data.h"
#include "data/progress/rank_data.h"
#include "data/tokens/commander_data.h"
#include "data/tunables/user_local_profile_data.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/graphics/image.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/camera_effects.h"
#include "engine/world/component_class.h"
#include "match/deck/gameplay_battle_deck.h"
#include "match/deck/skill_panel.h"
#include "match/hud/ammo/ammo_selector.h"
#include "match/hud/bars/energy_bar.h"
#include "match/hud/bars/local_life_bar.h"
#include "match/hud/league_player.h"
#include "match/hud/status/game_time_panel.h"
#include "match/hud/status/integral_panel.h"
#include "match/minimap/power_up_placement.h"
#include "match/respawn/revenge_hud.h"
#include "metagame/records/competition/rankings.h"
#include "profile/local_profile.h"
#include "tutorial/tutorial_steps.h"
#include "ui/wiring.h"

// The first operation is bound to `ReadInputStatus`, not to the method of the same name, because
// its argument arrives as text.
REGISTER_COMPONENT(GameHud)
    .Operation("SetLocalPlayerInputStatus", &GameHud::ReadInputStatus)
    .Operation("StopBattleCameraAnime", &GameHud::StopBattleCameraAnime);

namespace {

constexpr int kBattlesWithAimHint = 10;

}  // namespace

// The HUD's parts take over this layer. It tells the controls that a touch has hit the HUD and not
// the battlefield.
void GameHud::Defaults() { Object().layer = Layers::UI; }

// The three panels must be bound by now, since their events are reached through them here.
void GameHud::Wire(Wiring& w) {
  w.On(_gameTimePanel->ScorePressed, &GameHud::ToggleBattleStatus);
  w.On(_gameTimePanel->ChatPressed, &GameHud::ChatButtonPressed);
  w.On(_powerUpPlacement->Confirmed, &GameHud::ActivateCardPowerUpWithPosition);
  w.On(_ammoSelector->DrawerMoved, &GameHud::OnAmmoDrawerMoved);
}

void GameHud::OnCreated() {
  // Comes first, so that whatever the later steps call can already reach this HUD as the current
  // one.
  CurrentImplementation<BattleHud>::Set(*this);
  _battleAudio = &BattleAudio::CreateUnder(Object());
  App::isWaiting() = true;
  PrepareStatusPanel();
  WatchConnection();
  WatchForResults();
  HideBattleStatus();
  HideGameTime();
  UpdateTeamsScore(0, 0);
  _battleDeck->SetActive(BattleHost::Current().OfflineItemLimit() ||
                         App::GetTutorialsDate(TutorialType::TutorialChestRewars, 4));
  const User::LocalProfile& player = App::UserProfile();
  // Both conditions must hold; finishing the ammunition tutorial alone does not show the selector.
  _ammoSelector->SetActive(player.AmmoTutorialDone() && player.UnlockedAmmoFilterVIP());
}

void GameHud::OnEnabled() {
  if (!App::GetTutorialsDate(TutorialType::TutorialRewards, 1)) _techContent->SetActive(false);
  // A failed or empty answer leaves `LocalLeaguePlayer` null, so the next enabling asks again; a
  // stored one is kept.
  if (!LocalLeaguePlayer && App::IsValid()) Start(FetchLeaguePlayer());
  _blurBg->SetActive(false);
  ShowEquippedSkills();
}

void GameHud::OnStart() {
  FindChat();
  StartSettings();
  _started = true;
  battles = App::UserProfile().Stats().Battles;
  // A newcomer's lesson tells it in its own words.
  const bool inLesson = !App::GetTutorialsDate(TutorialType::TutorialRewards, 1);
  // Outside the lesson, a player with 9 battles keeps the hint and one with 10 loses it.
  if (inLesson || battles >= kBattlesWithAimHint) _aimHint->SetActive(false);
  Start(AwaitLoadingBar());
}

// Only one map uses a bloom, and only at quality levels that allow it.
void GameHud::SetUpBloom() {
  constexpr UniqueId kMapWithBloom = "c4ea0176-2b4f-441f-bb6c-8fc274cc8b33"_id;
  const Camera* camera = Camera::Main();
  if (!camera) return;
  const Def<PlayData>& play = Session().PlayData();
  const auto& profile =
      Quality::LevelOf(Service<QualityLevel>().CurrentLevelNumber()).postProcessingProfile;
  // Reuses an effect that the camera already has, so a repeated call does not stack a second one.
  // On other maps the effect is still present, but disabled.
  auto& bloom = camera->Object().GetOrAddComponent<BloomEffect>();
  bloom.threshold = profile.bloomThreshold;
  bloom.intensity = profile.bloomIntensity;
  bloom.SetEnabled(play && play->MapSceneId() == kMapWithBloom && profile.bloomIntensity > 0);
}

void GameHud::OnFrame() {
  ArrangeEnergyBars();
  StepChatCoolDown();
}

void GameHud::OnDestroyed() {
  DestroyGiveUp();
  StopSpectating();
  // The host is asked only while the app is valid, as the HUD can also be destroyed when it no
  // longer is.
  if (App::IsValid()) BattleHost::Current().RememberAmmoCount();
}

Routine GameHud::FetchLeaguePlayer() {
  const auto standing = App::GetPlayerInLeague(App::UserProfile().SubLeague());
  co_await standing;
  // The fault is checked before the result is read. Either case ends the routine with
  // `LocalLeaguePlayer` unchanged.
  if (standing->IsFaulted() || !standing->Result()) co_return;
  // Read after the wait, so name, flag and rank are those at the time of the answer. A missing
  // flag or rank becomes an empty asset.
  const User::LocalProfile& player = App::UserProfile();
  LocalLeaguePlayer = std::make_shared<LeaguePlayer>(
      LeaguePlayer{.position = standing->Result()->position,
                   .score = standing->Result()->score,
                   .name = player.Nickname(),
                   .flag = player.CountryFlag() ? player.CountryFlag()->Sprite() : Asset<Sprite>(),
                   .rank = player.Rank() ? player.Rank()->Sprite() : Asset<Sprite>(),
                   .isPrime = player.IsPrime()});
}

// False until the rules are stored, so callers may ask at any time without checking for null.
bool GameHud::IsMode(GameMode mode) const { return _gameRules && _gameRules->Mode() == mode; }
bool GameHud::HaveTeam() const { return _gameRules && _gameRules->IsTeams(); }
TankController* GameHud::LocalPlayer() const { return _localPlayer.Get(); }
Canvas& GameHud::EndMatchLayer() const { return *_endMatchLayer; }
// Usable only from `OnCreated` on, which sets `_battleAudio`.
BattleAudio& GameHud::Audio() const { return *_battleAudio; }

// Searches the spawned tanks by the stored id instead of using `_localPlayer`, so the two can
// differ. Empty references in the list are skipped.
TankController* GameHud::LocalPlayerTank() const {
  for (const Ref<TankController>& tank : Session().SpawnedOnClient()) {
    if (tank && tank->UserId() == _localPlayerId) return tank.Get();
  }
  return nullptr;
}

// `_currentMatchTime` holds the time still left: with 300 seconds in the rules and 240 left, this
// gives 60. Without rules it gives 0.
int GameHud::CurrentTime() const {
  return _gameRules ? _gameRules->TimeSeconds() - _currentMatchTime : 0;
}

void GameHud::SetGameRules(const TankNetwork::GameRulesInfo& rules) {
  // Keeps a copy, so the caller's object need not outlive the call. It is stored first because
  // `IsMode` below would otherwise answer false.
  _gameRules = std::make_shared<TankNetwork::GameRulesInfo>(rules);
  ShowModePanels();
  InitScoreboards();
  SetUpBloom();
  ScheduleTips();
  if (IsMode(GameMode::BountyWarMatch)) ShowBountyWarChatFeed();
  if (IsMode(GameMode::BountyWarMatch) || IsMode(GameMode::IntegralWar))
    _revengeHUD->SetKillFeedRoot(false);
}

void GameHud::Setup(TankController& tank, SceneObject& aim) {
  SetupGuns(tank, aim);
  SetupDeck(tank);
  SetupScoreboard(tank);
  SetupTankSwitching(tank);
  SetupSettings(tank);
}

void GameHud::SetLocalPlayer(TankController& tank) {
  _localPlayerTeam = tank.Team();
  // Must be set before the energy bar is looked up by this id. A player without a bar leaves the
  // name on the life bar as it was.
  _localPlayerId = tank.UserId();
  _localPlayer = &tank;
  if (const EnergyBar* bar = EnergyBarOf(_localPlayerId))
    _localLifeBar->SetName(bar->GetUserNick());
  RefreshSubWeaponAmmoAmout();
  if (IsMode(GameMode::IntegralWar)) _integralPanel->Begin(tank);
}

void GameHud::SetCommanderInfos(
    std::span<const HandlerResponses::Metagame::CommanderRoleResult> commanders) {
  if (Session().IsBountyWarMode()) return;
  CommanderRoles roles;
  for (const auto& role : commanders) {
    // An id without a commander in the data is skipped.
    const Def<CommanderData> commander = User::Profile::Data().CommanderDatas().Get(role.roleId);
    if (!commander) continue;
    // A repeated commander keeps his first place but takes the later result: A, B, A gives two
    // entries, with A first and pointing to the third result. The entries point into `commanders`
    // and hold no copies.
    const auto known = std::ranges::find(roles, commander, &CommanderRoles::value_type::first);
    (known == roles.end() ? roles.emplace_back() : *known) = {commander, &role};
  }
  InitCommanderIcons(roles);
}

void GameHud::SetLocalPlayerInputStatus(bool enabled) {
  // Without a tank nothing happens at all, not even to the icons.
  if (!_localPlayer) return;
  if (const auto& input = _localPlayer->InputController()) input->SetJoystickEnabled(enabled);
  // The flag is inverted: `enabled` false pauses the icons. Icons and the tank's power-ups are
  // switched together, even when the tank has no input controller.
  PausePowerUpIcons(!enabled);
  enabled ? _localPlayer->ResumeRelatedPowerUps() : _localPlayer->PauseRelatedPowerUps();
}

void GameHud::Hide() {
  HideBattleStatus();
  HideGameTime();
  HideSightAim();
  HideRespawnWindow();
  HideAllEnergyBars();
}
