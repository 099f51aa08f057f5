// Decides when a beginner gets which tip.
#include "app/requests/tutorial_records.h"
#include "app/services.h"
#include "app/session.h"
#include "battle/session/tank_network_manager.h"
#include "battle/tank/tank_controller.h"
#include "data/gear/ammo_data.h"
#include "data/modes/game_rules.h"
#include "engine/base/enum_names.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/text/text.h"
#include "engine/storage/settings.h"
#include "match/deck/gameplay_battle_deck.h"
#include "match/deck/skill_panel.h"
#include "match/hud/ammo/ammo_selector.h"
#include "match/hud/game_hud.h"
#include "match/hud/guns/gun_controls.h"
#include "match/hud/status/game_time_panel.h"
#include "match/hud/tips/battle_tips.h"
#include "match/minimap/minimap_controller.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"
#include "tutorial/tutorial_steps.h"
#include "ui/screen_manager.h"

namespace {

// For `DeathMatch` the key is "DeathMatch_totals_", so renaming a mode would lose its count.
std::string CounterOf(GameMode mode) { return EnumName(mode) + "_totals_"; }

// True for 0, 1 and 2; the -1 of a mode that has no counter yet is refused.
bool IsBeginnersCount(int battles) { return battles >= 0 && battles < 3; }

bool HasSpecialShells() {
  const User::LocalProfile& player = App::UserProfile();
  return std::ranges::any_of(player.EquippedAmmos(), [&](const auto& ammo) {
    // Empty slots are skipped, and a special shell that has run out does not count.
    return ammo && !ammo->Data()->Standard() && player.Inventory().GetAmount(ammo) > 0;
  });
}

}  // namespace

int GameHud::FinishedBattles(GameMode mode) {
  // -1 tells a missing counter from one at 0.
  return Service<Settings>().GetInt(CounterOf(mode), -1);
}

void GameHud::TotalModeBattles(GameMode mode) {
  // A missing counter becomes 0, and 0 becomes 1. `ScheduleTips` creates the counter at 0, so that
  // the first battle counts.
  Service<Settings>().SetInt(CounterOf(mode), FinishedBattles(mode) + 1);
}

void GameHud::ScheduleTips() {
  if (std::exchange(_tipsScheduled, true)) return;
  const GameMode mode = _gameRules->Mode();
  // Comes before the counts are read below, so the mode being played is at least 0 there, while
  // another may still be -1. Spectators get the counter too.
  if (FinishedBattles(mode) < 0) Service<Settings>().SetInt(CounterOf(mode), 0);
  if (Session().SpectatorMode) return;

  const int allBattles = App::UserProfile().Stats().Battles;
  const int deathMatches = FinishedBattles(GameMode::DeathMatch);
  const int conquests = FinishedBattles(GameMode::Conquest);
  const bool inDeathMatch = mode == GameMode::DeathMatch, inConquest = mode == GameMode::Conquest;
  if (!App::GetTutorialsDate(TutorialType::TutorialRewards, 1)) return;
  if (mode == GameMode::FreeForAll) {
    // With a total of 1 both tips come, 15 seconds apart; with 0 or 2 just this one.
    if (allBattles <= 2) ShowTipIn(30, BattleTip::CriticalHit);
    if (allBattles == 1) ShowTipIn(45, BattleTip::Score, &_scoresButton->Object());
  }
  if (inDeathMatch && IsBeginnersCount(deathMatches))
    ShowTipIn(30, BattleTip::NearTeammate, &_mapRevenge->Object());
  // One fresh counter is enough: with 5 death matches and 0 conquests the tip comes in both modes.
  // A counter at -1 is not 0 and does not bring it.
  if ((inDeathMatch || inConquest) && (deathMatches == 0 || conquests == 0))
    ShowTipIn(30, BattleTip::Message);  // A hand below the chat's button would cover the kill feed.
  if (inConquest && IsBeginnersCount(conquests))
    ShowTipIn(10, BattleTip::Map, &_mapRevenge->Object());
  if (Session().OfflineMode() && allBattles == 0)
    ShowTipIn(static_cast<float>(_gameRules->WaitTimeSeconds()), BattleTip::MoveJoystick,
              _joystick.Get());
}

// A tip that comes due while the player is dead waits for his next life.
void GameHud::ShowTipIn(float seconds, BattleTip tip, SceneObject* control) {
  constexpr float kPause = 1;
  // Tried again each second while the player is dead: due at 30 s, with him alive again at 33.5 s,
  // the tip comes at about 34 s. A `Ref` holds the control over the wait instead of a raw pointer.
  Invoke(EnumName(tip), seconds, [this, tip, control = Ref(control)] {
    if (_localPlayer && _localPlayer->IsDead()) return ShowTipIn(kPause, tip, control.Get());
    _battleTips->Show(tip, control.Get());
  });
}

void GameHud::ShowClockTips(int secondsLeft) {
  // The clock may stand above the battle's length; no tip comes until it is down to that.
  if (secondsLeft > _gameRules->TimeSeconds()) return;
  const int allBattles = App::UserProfile().Stats().Battles;
  if ((allBattles == 1 || allBattles == 2) && _localPlayer)
    _localPlayer->EnergyChanged.Bind(this, &GameHud::LocalPlayerTankEnergyChanged);
  if (_localPlayer && _localPlayer->IsDead()) return;

  const int deathMatches = FinishedBattles(GameMode::DeathMatch);
  const int conquests = FinishedBattles(GameMode::Conquest);
  // The lesser count decides: 7 and 1 let the tip come, 7 and 3 do not. A tie is treated like
  // being behind. Repeated calls do not bring the card back, since `BattleTips::Show` remembers
  // what was told.
  if (secondsLeft <= 60 && secondsLeft > 0 && std::min(deathMatches, conquests) < 3 &&
      (IsMode(GameMode::DeathMatch) || IsMode(GameMode::Conquest)) && _alliesScore <= _enemiesScore)
    _battleTips->Show(BattleTip::HurryUp, &_gameTimePanel->Clock().Object());
  if (_localPlayer && _localPlayer->InSide) _battleTips->Show(BattleTip::EnterPoint);
  if (Session().OfflineMode() && allBattles == 0 && secondsLeft < 84)
    _battleTips->Show(BattleTip::Scope, &_gunControls->ScopeButton().Object());
}

// A tank that was repaired needs no card any more.
void GameHud::LocalPlayerTankEnergyChanged(TankController& tank) {
  if (tank.FullEnergy()) _battleDeck->UpdatePowerUpCardTips(-1);
}

void GameHud::HideAllTutorials() {
  // The ammunition cards are left out: `StartAmmosTutorial` waits until its card is closed.
  for (const BattleTip tip : {BattleTip::Score, BattleTip::NearTeammate, BattleTip::Message,
                              BattleTip::Scope, BattleTip::Map})
    _battleTips->Hide(tip);
}

void GameHud::AmmosTip(const Def<AmmoData>& ammo, int number, bool isFire) {
  // Passes for 1 and 0; `isFire`, not the number, chooses between the two texts.
  if (ammo && number < 2) _battleTips->AmmosTip(*ammo, isFire);
}

void GameHud::InitAmmoTutorial() {
  if (AmmoSelector::CanCloseAmmosBar() && _ammoSelector->ActiveInHierarchy() && HasSpecialShells())
    Start(StartAmmosTutorial());
}

// `guard` holds the player in place. It is released with the routine, however that ends.
Routine GameHud::StartAmmosTutorial() {
  co_await NextFrame{};
  GameScreen::ScreenManager* screens = App::ScreenManager();
  const GameScreen::DismissGuard guard =
      screens ? screens->ForbidDismiss(*this) : GameScreen::DismissGuard();
  _battleTips->Show(BattleTip::Ammo, &_ammoSelector->Object());
  // Ends at a click on the card, or when `SetUpAmmoTutorial` hides it. If the tip was told before
  // and its card is closed, `Show` does nothing and this ends at once.
  co_await WaitWhile([this] { return _battleTips->Has(BattleTip::Ammo); });
}

void GameHud::SetUpAmmoTutorial(const AmmoData& ammo) {
  // Only a choice of the player ends the hint, and not the ammunition that the tank starts with.
  if (!_hudPanel->ActiveInHierarchy() || !HasSpecialShells()) return;
  _battleTips->Hide(BattleTip::Ammo);
  // Standard ammunition brings the second hint until a special one has been chosen; after that the
  // flag keeps it away.
  if (ammo.Standard() && !_showCommonAmmoTips) {
    _battleTips->Show(BattleTip::CommonAmmo, &_ammoSelector->Object());
  } else if (!ammo.Standard()) {
    _showCommonAmmoTips = true;
    _battleTips->Hide(BattleTip::CommonAmmo);
  }
}

void GameHud::StartTechTutorial() {
  if (!_techRoutine) _techRoutine = Start(InitTechTutorial());
}

void GameHud::ClearTechTutorial() {
  if (_techRoutine) _techRoutine->Stop();
}

Routine GameHud::InitTechTutorial() {
  constexpr std::string_view kSeen = "ShowTechTutorialFirst";
  if (!App::IsEnableTutorial(kSeen)) co_return;
  co_await WaitUntil([this] { return _techContent->ActiveInHierarchy(); });
  co_await Seconds{10};
  // Recorded after the waits, so a routine that is stopped earlier leaves the tutorial for another
  // time.
  App::RecordTutorialDate(kSeen);
  _techContent->Teach();
}
