#include "garage/home/store_news.h"

#include "app/catalogue.h"
#include "app/shared/show_rules.h"
#include "commerce/offers/offer_controllers.h"
#include "commerce/offers/personal/war_aid_manager.h"
#include "data/activity/activity.h"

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

bool HasUnseenOffers() { return App::CheckNewOffers() || App::CheckSoftHardNotifition(); }

}  // namespace StoreNews
