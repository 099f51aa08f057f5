// The marks on the store's tabs: promotions, and what is new or free.
#include "app/catalogue.h"
#include "app/session.h"
#include "commerce/offers/remote/remote_offers_manager.h"
#include "commerce/store/free_item_manager.h"
#include "commerce/store/window/store_botton_button.h"
#include "commerce/store/window/store_window.h"
#include "data/activity/activity.h"
#include "data/gear/ammo_data.h"
#include "engine/storage/settings.h"
#include "engine/world/world.h"
#include "garage/inventory/inventory_notification.h"
#include "metagame/records/store/user_offers.h"
#include "profile/local_profile.h"

namespace {

constexpr std::array kNewChestPacks{"96367aa5-d803-a2b4-d8b4-b3cac37e17e9"_id};  // "DiamondChest"

// Holds both the player and the deal, so a new deal, or another player on the same device, brings
// the alert back.
std::string DailyDealSeenKey(const HandlerResponses::DailyDealOfferData& deal) {
  return fmt::format("{}_{}", App::UserProfile().PublicId().ToString(), deal.id.ToString());
}

}  // namespace

bool StoreWindow::HasDailyDealAlert() {
  const auto* deal = App::RemoteOffersManager().DailydealofferData();
  // Claimed or seen, either one ends the alert. A missing `claimedAt` is read as a default
  // `DateTime`.
  return deal && !deal->claimedAt.value_or(DateTime()).IsSet() &&
         !Service<Settings>().HasKey(DailyDealSeenKey(*deal));
}

void StoreWindow::MarkDailyDealSeen() {
  const auto* deal = App::RemoteOffersManager().DailydealofferData();
  if (!deal) return;
  // Only the presence of the key is ever checked; the value just repeats it.
  Service<Settings>().SetString(DailyDealSeenKey(*deal), DailyDealSeenKey(*deal));
  SetDiscountTag();
}

std::vector<Def<PackItemData>> StoreWindow::NewTipPackItems() {
  std::vector<Def<PackItemData>> packs;
  for (const UniqueId id : kNewChestPacks) {
    // An id that the catalogue does not know is skipped, so callers get no null entries.
    if (const auto pack = App::Packs().Get(id)) packs.push_back(pack);
  }
  return packs;
}

// A pack counts as seen once `InventoryNotification` has a value under its id.
bool StoreWindow::HasUnseenChestPack() {
  return std::ranges::any_of(NewTipPackItems(), [](const Def<PackItemData>& pack) {
    return !App::InventoryNotification().TryGetUidValue(pack->UniqueId());
  });
}

// Works out the marks of four tabs from the current state, so it can be called after any change
// and in any order. Offers and subscriptions are not marked here.
void StoreWindow::SetDiscountTag() {
  using Promotion = HandlerResponses::Metagame::DoubleDisocuntType;
  const User::Activity& activity = App::Activity();
  const auto mark = [&](StoreSection section, bool promoted, int percent, bool alert) {
    // The percentage is the whole amount received, and the tag shows what is extra: 200 becomes
    // 1.0 and 150 becomes 0.5.
    const SimpleDiscount bonus((percent - 100) / 100.0f);
    // The pointer is to a local, valid only during this call.
    Tab(section).SetupDiscountTag(promoted ? &bonus : nullptr);
    Tab(section).SetAlert(alert);
  };
  constexpr int kTwiceAsMany = 200;
  const bool hasFreeItem = App::FreeItemManager().HasUnclaimedFreeItem();
  mark(StoreSection::Hard, activity.IsActiviteHardPromotion(),
       activity.GetDoubleDiscount(Promotion::Hard), HasDailyDealAlert());
  mark(StoreSection::Soft, activity.IsActiviteSoftPromotion(),
       activity.GetDoubleDiscount(Promotion::Soft), false);
  mark(StoreSection::Ammo, activity.IsActiviteAmmoPromotion(), kTwiceAsMany,
       std::ranges::any_of(Catalogue::Current().ammo, &AmmoData::NewShells));
  // A free item takes the place of the promotion tag: the tab then shows the alert alone.
  mark(StoreSection::Chests, activity.IsActiviteChestPromotion() && !hasFreeItem, kTwiceAsMany,
       hasFreeItem || HasUnseenChestPack());
}

void StoreWindow::SetNewShellsState() {
  for (const Def<AmmoData>& ammo : Catalogue::Current().ammo) {
    // Writes only where the mark is set, so a repeated call changes no ammunition.
    if (ammo->NewShells()) ammo->SetNewShells(false);
  }
  RefreshNewShellsState();
}
