/*
 * Decides from stored and live facts whether the first purchase offer has started and whether its
 * window is due. Two pieces of state are shared: a settings key, where only its presence counts,
 * and a daily gate. UpdateFirstPayCondition1State creates the key and records the start, the
 * ShowFirstPay checks read both, and SetDayDateCondition closes the gate and removes the key.
 */
#include "garage/home/first_pay_conditions.h"

#include "app/menus/gate.h"
#include "app/requests/tutorial_records.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/offers/pack_offer_prompt.h"
#include "commerce/offers/personal/first_purchase.h"
#include "engine/storage/settings.h"
#include "garage/home/garage_home.h"
#include "garage/troop/tank_slot_build_factory_manager.h"
#include "profile/local_profile.h"
#include "tutorial/tutorial_steps.h"
#include "ui/screen_manager.h"

namespace App {
namespace {

constexpr std::string_view FirstPayCondition1Key = "FirstPayCondition1Key";

Gate FirstPayGate() { return Gate("FirstPayWindow"); }

}  // namespace

// Tests presence, not value, so the stored 0 counts as true.
bool FirstPayStartCondition1() { return Service<Settings>().HasKey(FirstPayCondition1Key); }

// Slots count from zero, so 1 is the second slot. A status other than Locked and CanUnlock meets
// the condition.
bool FirstPayStartCondition2() {
  const TankSlotStatus status = ::TankSlotBuildFactoryManager::GetTankSlotStatus(1);
  return status != TankSlotStatus::Locked && status != TankSlotStatus::CanUnlock;
}

// Two battles are not enough; the third meets it.
bool FirstPayStartCondition3() { return UserProfile().Stats().Battles > 2; }

bool FirstPayStart() {
  // The recorded step keeps the start true after SetDayDateCondition has deleted the key.
  return FirstPayStartCondition1() || FirstPayStartCondition2() || FirstPayStartCondition3() ||
         GetTutorialsDate(TutorialType::FristPayStart, 1);
}

void UpdateFirstPayCondition1State() {
  // Goes on only if the victory gift is on record, the start is not, and isPaying() is false. Once
  // the start is on record, a deleted key is not created again.
  if (!GetTutorialsDate(TutorialType::VictoryGift, 1) ||
      GetTutorialsDate(TutorialType::FristPayStart, 1) || isPaying()) {
    return;
  }
  Service<Settings>().SetInt(FirstPayCondition1Key, 0);
  RecordTutorialStepDateResponse(TutorialType::FristPayStart, 1);
}

bool ShowFirstPayCondition1() {
  const GameScreen::ScreenManager* screens = ScreenManager();
  // No screen manager means the home is not free, so only a window that is already showing can
  // pass the next test.
  const bool isHomeFree =
      screens && !screens->HasWindowSchedule() && screens->IsActiveScreen(Screens::GarageHome);
  return ((CanShowFirstPayWindow() && isHomeFree) || IsFirstPayWindowShowing()) && isPaying() &&
         FirstPayGate().IsOpen();
}

bool ShowFirstPayCondition2() {
  // The key alone is enough here, even with the gate closed or for a paying player.
  return (!isPaying() && FirstPayGate().IsOpen() && FirstPayStart()) || FirstPayStartCondition1();
}

// Both steps are needed: with the key left in place, ShowFirstPayCondition2 would stay true in
// spite of the closed gate.
void SetDayDateCondition() {
  FirstPayGate().CloseForToday();
  Service<Settings>().DeleteKey(FirstPayCondition1Key);
}

}  // namespace App
