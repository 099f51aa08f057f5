/*
 * Holds two windows shown around the end of a tutorial battle. The first tells the player how far
 * the next goal is, chosen by `SetUpPhase`, and either hides itself after a few seconds or leads
 * on through the battle results. The second shows the currency reward for the tutorial and leaves
 * the battle when the player continues.
 */
#include "tutorial/windows/tutorial_window.h"

#include "app/links.h"
#include "app/menu_flags.h"
#include "app/offline.h"
#include "core/analytics/sinks.h"
#include "data/catalogue.h"
#include "data/tanks/tank_data.h"
#include "data/tunables/user_local_profile_data.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/tank_list/tank_facts.h"
#include "match/hud/game_hud.h"
#include "match/leave_battle.h"
#include "ui/garage_audio.h"
#include "ui/kit/reward_tile.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(TutorialWindow);
REGISTER_COMPONENT(TutorialRewardWindow);

namespace {

// One buyable tank is enough; an empty catalogue gives false.
bool CanGetTank() {
  return std::ranges::any_of(Catalogue::Current().tanks, [](const Def<TankData>& tank) {
    return Standing(tank) == TankStanding::Buyable;
  });
}

}  // namespace

void TutorialWindow::Wire(Wiring& w) {
  // The battle button has two handlers, one for the analytics event and one that moves on.
  w.Click(_battleButton, &TutorialWindow::LogEventNewTutorial);
  w.Click(_battleButton, &TutorialWindow::ShowModeSeletScreen);
}

void TutorialWindow::SetUpPhase(TutroialWindowPhase phase) {
  // Kept even if no message is found, since the analytics event is named after it.
  currentPhase = phase;
  const auto message =
      std::ranges::find(TutorialWindowMessages, phase, &TutorialWindowMessage::phase);
  // A phase without a message hides the window instead of showing old texts.
  if (message == TutorialWindowMessages.end()) return SetActive(false);
  // The player's rank may have opened one in this very battle.
  const bool isOpen = phase == TutroialWindowPhase::GetNewTank && CanGetTank();
  // When a tank can be bought already, the title, the text and the full bar replace those of the
  // message; the button text and the picture still come from the message.
  _title->SetText((isOpen ? _tankOpenKey : message->TitleKey).GetLocalized());
  _content->SetText((isOpen ? _tankOpenHowKey : message->ContentKey).GetLocalized());
  _battleButtonText->SetText(message->ButtonKey.GetLocalized());
  _rewardImage->SetSprite(message->RewardSprite);
  _progressFill->SetFillAmount(isOpen ? 1 : message->Progress);
}

void TutorialWindow::OnEnabled() { Start(CloseLater()); }

// The time runs from the moment the window is enabled. The battle results, if there are any, are
// told before the window hides.
Routine TutorialWindow::CloseLater() {
  constexpr float kSeconds = 7;
  co_await Seconds{kSeconds};
  if (_battleResultsWindow) _battleResultsWindow->IsTutorialRewardClose();
  SetActive(false);
}

void TutorialWindow::ShowModeSeletScreen() {
  // Set before `ContinuePressed`, so that whatever it sets off already finds the wish for another
  // battle.
  App::WantsNextBattle() = true;
  ui::Sounds().PlayBottomBarButtons();
  if (_battleResultsWindow) _battleResultsWindow->ContinuePressed(true);
}

void TutorialWindow::LogEventNewTutorial() {
  // For the phase `GetNewTank` the event is `Tank_GetNewTankTutorial`, so renaming a phase also
  // renames its event.
  Analytics::LogEventNewTutorial(fmt::format("Tank_{}Tutorial", EnumName(currentPhase)));
}

void TutorialRewardWindow::Wire(Wiring& w) {
  // These are looked up by name, so the strings must match the controls of the layout.
  w.Control("Continue", &TutorialRewardWindow::Continue);
  w.Control("Facebook", &TutorialRewardWindow::OpenFacebookPlatform);
  w.Control("Discord", &TutorialRewardWindow::OpenDiscordPlatform);
}

void TutorialRewardWindow::Show() {
  SetActive(true);
  App::KeepFirstLesson();
  const CurrencyChange& pay = Catalogue::Current().userProfileData->TutorialCurrencyRewards();
  _softReward->Show({.picture = "ui/icons/coin", .amount = pay.SoftCurrency()});
  _hardReward->Show(
      {.picture = "ui/icons/gem", .amount = pay.HardCurrency(), .rarity = ui::Rarity::Rare});
  ui::Sounds().PlayPopUpOpen();
  PlaySound();
}

void TutorialRewardWindow::Continue() {
  // Logged before leaving, while the battle's HUD can still be found. Without a HUD the event is
  // skipped, but the player still leaves.
  if (GameHud* hud = GameHud::Find()) hud->LogEventOffline();
  LeaveBattle();
}

void TutorialRewardWindow::PlaySound() { ui::Sounds().PlayRewardSound(); }

void TutorialRewardWindow::OpenFacebookPlatform() { App::OpenLink("facebook"); }

void TutorialRewardWindow::OpenDiscordPlatform() { App::OpenLink("discord"); }
