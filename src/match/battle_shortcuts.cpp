// The ways into a battle that pass by the garage's button.
#include "app/root/app_root.h"
#include "app/scenes.h"
#include "app/session.h"
#include "battle/session/tank_network_manager.h"
#include "data/catalogue.h"
#include "data/gear/power_up_card_data.h"
#include "data/modes/play_data.h"
#include "engine/base/pending.h"
#include "platform/ab_tests/ab_tests.h"
#include "profile/local_profile.h"

namespace App {
namespace {

TankNetwork::MatchInfo MatchOf(std::string_view play) {
  return TankNetwork::MatchInfo(IdOf(Catalogue::Current().Find<PlayData>(play)));
}

}  // namespace

void GoToOnboardingBattle() {
  Session().StartOfflineClient(MatchOf(AppRoot::Get().offlinePlays.onboarding));
}

void GoToOfflineBattle() {
  using namespace ABTestManager;
  const bool brief = GetConfig<OfflineMatchConfig>(Test::OfflineMatch).ShortMatch;
  User::Profile::Deck cards =
      OfflineItemLimit() ? UserProfile().BattleDeck() : User::Profile::Deck();
  std::erase(cards, nullptr);
  const AppRoot::OfflinePlays& plays = AppRoot::Get().offlinePlays;
  Session().StartOfflineClient(MatchOf(brief ? plays.brief : plays.full), std::move(cards));
}

void GoToOfflineFreeMode() { GoToDeathMatchMode(); }
void GoToOfflineFreeFoAllMode() { Pending("the mode selection"); }
void GoToDeathMatchMode() { Pending("the mode selection"); }
void GoToConquestMode() { Pending("the mode selection"); }
void OpenModeSelectScrrenSelectBountyWar() { Pending("the mode selection"); }

}  // namespace App
