// Ways into a battle that don't begin with the garage's battle button.
#include "app/root/app_root.h"
#include "app/scenes.h"
#include "app/services.h"
#include "app/session.h"
#include "battle/session/tank_network_manager.h"
#include "data/catalogue.h"
#include "data/gear/power_up_card_data.h"
#include "data/modes/play_data.h"
#include "garage/level_select/level_select_controller.h"
#include "garage/modes/mode_select_window.h"
#include "platform/ab_tests/ab_tests.h"
#include "profile/local_profile.h"
#include "ui/screen_manager.h"

namespace App {
namespace {

TankNetwork::MatchInfo MatchOf(std::string_view play) {
  return TankNetwork::MatchInfo(IdOf(Catalogue::Current().Find<PlayData>(play)));
}

// The test's lesson counts only if the test is enabled and `otherLessons` has an entry for it;
// otherwise the standard onboarding play is used. The result is a reference, so it must not point
// into the local `test`.
const std::string& OnboardingPlay() {
  const AppRoot::OfflinePlays& plays = AppRoot::Get().offlinePlays;
  const auto test =
      ABTestManager::GetConfig<ABTestManager::OnboardingConfig>(ABTestManager::Test::Onboarding);
  const std::string* other = test.Enabled ? plays.otherLessons.Find(test.Lesson) : nullptr;
  return other ? *other : plays.onboarding;
}

void OpenLevelSelection(ModeCardType type) {
  const Ref<ModeSelectWindow> modes = ui::Get<ModeSelectWindow>();
  const ModeEntryPtr entry = modes->GetModeItemData(type);
  // Without an entry for the mode, the selection stays as it was and no level selection opens.
  if (!entry) return;
  modes->SetCurrentSelectedData(entry);
  ui::Get<LevelSelectController>()->OpenSingle(entry->PlayingMode());
}

}  // namespace

void GoToOnboardingBattle() { Session().StartOfflineClient(MatchOf(OnboardingPlay())); }

void GoToOfflineBattle() {
  using namespace ABTestManager;
  const bool brief = GetConfig<OfflineMatchConfig>(Test::OfflineMatch).ShortMatch;
  // The player's own deck goes along only under `OfflineItemLimit`; otherwise the match gets an
  // empty one.
  User::Profile::Deck cards =
      OfflineItemLimit() ? UserProfile().BattleDeck() : User::Profile::Deck();
  // Empty slots are null. Removing them closes the gaps and keeps the order: {A, null, B} becomes
  // {A, B}.
  std::erase(cards, nullptr);
  const AppRoot::OfflinePlays& plays = AppRoot::Get().offlinePlays;
  Session().StartOfflineClient(MatchOf(brief ? plays.brief : plays.full), std::move(cards));
}

// Opens the same level selection as the team deathmatch, and starts no offline client itself.
void GoToOfflineFreeMode() { GoToDeathMatchMode(); }
void GoToOfflineFreeFoAllMode() { OpenLevelSelection(ModeCardType::FreeForAll); }
void GoToDeathMatchMode() { OpenLevelSelection(ModeCardType::TeamDeathmacth_Individual); }
void GoToConquestMode() { OpenLevelSelection(ModeCardType::Conquest_Individual); }

// Stops at the mode selection with the entry chosen, and opens no level selection.
void OpenModeSelectScrrenSelectBountyWar() {
  ScreenManager()->ShowScreen(Screens::SelectionMode);
  const Ref<ModeSelectWindow> modes = ui::Get<ModeSelectWindow>();
  modes->LaterShowBountyWar();
  modes->SetCurrentSelectedData(modes->GetModeItemData(ModeCardType::BountyWar));
}

}  // namespace App
