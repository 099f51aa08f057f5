/*
 * Answers yes or no for the store's marks by combining current answers from the activity, the
 * offer controllers, the gift manager and the show rules. It keeps no state, so a caller has to
 * ask again after a change.
 */
#include "garage/home/store_news.h"

#include "app/catalogue.h"
#include "app/shared/show_rules.h"
#include "commerce/offers/offer_controllers.h"
#include "commerce/offers/personal/war_aid_manager.h"
#include "commerce/store/free_item_manager.h"
#include "commerce/store/window/store_window.h"
#include "data/activity/activity.h"
#include "tutorial/tutorial_steps.h"

namespace StoreNews {

bool PromotionRuns() {
  const User::Activity& activity = App::Activity();
  return activity.IsActiviteHardPromotion() || activity.IsActiviteSoftPromotion() ||
         activity.IsActiviteAmmoPromotion() || activity.IsActiviteChestPromotion();
}

bool OtherOfferWaits() {
  return App::WarAidManager().HasNotifition() ||
         App::Get<FullLevelTankController>().HasNotifition() ||
         App::Get<SpecialOfferController>().HasTankOfferNotifition();
}

bool FreeGiftWaits() {
  // An unclaimed gift alone is not enough: step 4 of the chest lesson must be on record or the
  // daily deal must have an alert.
  return App::FreeItemManager().HasUnclaimedFreeItem() &&
         (App::GetTutorialsDate(TutorialType::TutorialChestRewars, 4) ||
          StoreWindow::HasDailyDealAlert());
}

bool HasUnseenOffers() { return App::CheckNewOffers() || App::CheckSoftHardNotifition(); }

}  // namespace StoreNews
