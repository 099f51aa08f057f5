/*
 * Drives the popup of the first payment bonus, which either promises the bonus and leads to the
 * store or offers to collect it. CanCollect chooses between the two from the profile.
 * ReceiveButton sends the claim with one step that books the bonus in the local profile and
 * another that closes the popup and shows the reward. The ViewPurchaseRewardDone flag ties these
 * together: once it is set, the bonus is neither offered nor booked again.
 */
#include "commerce/first_pay/first_iap_bonus_popup.h"

#include "app/catalogue.h"
#include "app/menus/claim.h"
#include "app/requests/tutorial_records.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/offers/personal/first_purchase.h"
#include "data/customs/tank_customs_data.h"
#include "data/rewards/first_payment_bonus.h"
#include "data/tunables/user_local_profile_data.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/bottom_bar/garage_botton_bar.h"
#include "garage/rewards/claims/reward_display.h"
#include "garage/rewards/items/reward_looks.h"
#include "garage/toasts/game_events_controller.h"
#include "metagame/session/metagame_handler_client.h"
#include "profile/local_profile.h"
#include "tutorial/tutorial_steps.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(FirstIapBonusPopup);

void FirstIapBonusPopup::Wire(Wiring& w) {
  w.Click(_collectButton, &FirstIapBonusPopup::ReceiveButton);
  w.Click(_goStoreButton, &FirstIapBonusPopup::GoToShop);
}

bool FirstIapBonusPopup::CanCollect() {
  return App::UserProfile().Paying() && !App::UserProfile().ViewPurchaseRewardDone();
}

bool FirstIapBonusPopup::IsOffered() {
  // The promise needs a record of the BattleField tutorial and a player whom both payment tests
  // call unpaid. A paid player gets here only through CanCollect.
  const bool promised = App::GetTutorialsDate(TutorialType::BattleField, 1) && !App::isPaying() &&
                        !App::isOldPaying();
  return CanCollect() || (promised && !App::UserProfile().ViewPurchaseRewardDone());
}

void FirstIapBonusPopup::Show() {
  Window::Show();
  App::RememberFirstPayWindow();
  const UserLocalProfileData& rules = App::UserProfileData();
  // Both buttons go by the same test, so exactly one of them is active.
  _collectButton->SetActive(CanCollect());
  _goStoreButton->SetActive(!CanCollect());
  _story->SetText(
      LocalizationKey(CanCollect() ? "firstIap.thanks" : "firstIap.story").GetLocalized());
  _firstIapBonusHCText->SetText(Format("x{0:N0}", rules.FirstIapBonusHC()));
  _firstIapBonusSCText->SetText(Format("x{0:N0}", rules.FirstIapBonusSC()));
  // The pattern is optional. Without one, its picture, title and time are left untouched.
  if (const Def<TankPatternData>& pattern = rules.FirstIapBonusPattern()) {
    _patternth->SetSprite(pattern->Thumbnail());
    _patternTitle->SetText(pattern->Title());
    _time->SetText(Rewards::HoursText(Rewards::WholeHoursOf(*pattern)));
  }
}

// The server and the client each book the bonus when it is collected. Both do so only once.
void FirstIapBonusPopup::ReceiveButton() {
  // Built once and copied into both steps below, so the reward shown is the one that was booked.
  const LocalAnnex bonus = FirstPaymentBonus();
  App::Claim<bool>(
      this, {.id = "first payment",
             .button = _collectButton,
             .forbidDismiss = true,
             .request = [] { return App::GetMetagameHandlerClient().ViewPurchaseReward(); },
             .pay =
                 [bonus](const bool&) {
                   // This step captures only the bonus, not the popup, so the booking does not
                   // depend on the window.
                   User::LocalProfile& profile = App::UserProfile();
                   // The flag is tested and set before the bonus is applied. If it was already set
                   // by the time the answer comes, nothing is added a second time.
                   if (profile.ViewPurchaseRewardDone()) return;
                   profile.SetViewPurchaseRewardFinished(true);
                   profile.ApplyEmailAnnex(bonus, {}, true, false, "FirstIapBonus");
                 },
             .reveal =
                 [this, bonus](const bool&) {
                   App::ScreenManager()->Close(this);
                   App::GameEventsController().PlainTextPrompt(_collectSuccess.GetLocalized());
                   App::ShowAnnex(bonus, {});
                 }});
}

void FirstIapBonusPopup::GoToShop() {
  App::ScreenManager()->Close(this);
  ui::Get<GarageBottonBar>()->ShowStoreScreen();
}
