// The ways into a battle that pass by the garage's button.
#include "app/root/app_root.h"
#include "app/scenes.h"
#include "app/session.h"
#include "data/catalogue.h"
#include "data/gear/power_up_card_data.h"
#include "data/modes/play_data.h"
#include "engine/base/pending.h"
#include "match/battle_session.h"
#include "platform/ab_tests/ab_tests.h"
#include "profile/local_profile.h"

namespace App {
namespace {

// Looks in the current catalogue on each call, so a newly installed one takes effect at once.
Def<PlayData> PlayNamed(std::string_view name) { return Catalogue::Current().Find<PlayData>(name); }

}  // namespace

void GoToOnboardingBattle() {
  BattleSession::StartOfflineClient(PlayNamed(AppRoot::Get().offlinePlays.onboarding));
}

// The test's configuration picks the brief or the full play. The player's own cards come along
// only when OfflineItemLimit() holds; otherwise the deck is empty.
void GoToOfflineBattle() {
  using namespace ABTestManager;
  const bool brief = GetConfig<OfflineMatchConfig>(Test::OfflineMatch).ShortMatch;
  User::Profile::Deck cards =
      OfflineItemLimit() ? UserProfile().BattleDeck() : User::Profile::Deck();
  // Empty slots of the deck are null, and the battle gets only the cards that are there. This
  // works on a copy, so the profile's deck keeps its slots.
  std::erase(cards, nullptr);
  const AppRoot::OfflinePlays& plays = AppRoot::Get().offlinePlays;
  BattleSession::StartOfflineClient(PlayNamed(brief ? plays.brief : plays.full), std::move(cards));
}

void GoToOfflineFreeMode() { GoToDeathMatchMode(); }
void GoToOfflineFreeFoAllMode() { Pending("the mode selection"); }
void GoToDeathMatchMode() { Pending("the mode selection"); }
void GoToConquestMode() { Pending("the mode selection"); }
void OpenModeSelectScrrenSelectBountyWar() { Pending("the mode selection"); }

}  // namespace App
