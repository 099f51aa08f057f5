/*
 * Decides whether popups, buttons and marks for new offers may be shown, from gates, the profile,
 * the store and the local settings. For offers the work is split in two: CheckNewOffers compares
 * the present offers with the stored list and remembers the ids it passed, and RegisterOffersSeen
 * later stores these as seen. The ids in between live in the CheckedOffers service.
 */
#include "app/shared/show_rules.h"

#include <algorithm>

#include "app/catalogue.h"
#include "app/clock.h"
#include "app/menus/gate.h"
#include "app/session.h"
#include "commerce/offers/offer_controllers.h"
#include "commerce/offers/remote/remote_offers_manager.h"
#include "commerce/offers/user_offers_manager.h"
#include "commerce/store/purchase_state.h"
#include "commerce/store/store.h"
#include "data/activity/activity.h"
#include "data/packs/remote_offer_data.h"
#include "engine/base/strings.h"
#include "engine/storage/settings.h"
#include "garage/left_panel/garage_left_panel.h"
#include "metagame/records/store/user_offers.h"
#include "platform/ab_tests/ab_tests.h"
#include "profile/local_profile.h"

namespace App {
namespace {

constexpr std::string_view kOfferViewsKey = "OfferViews";

// The offers that the last check has passed; none before the first check.
struct CheckedOffers {
  // No value and an empty list differ: RegisterOffersSeen leaves the stored list alone in the
  // first case and overwrites it with an empty one in the second.
  std::optional<std::vector<std::string>> keys;
};

void ResetCheckBox(std::string_view key, std::string_view popupType) {
  Service<Settings>().SetInt(key, 0);
  Log::Debug("<color=#ff0000>NextPopupLimit.{},已重置isOn</color>", popupType);
}

}  // namespace

// A gate that is open but still has a closing time was closed earlier and has run out. Only then
// is the checkbox of the two tip popups reset; a gate that was never closed returns before that.
bool IsEnable(std::string_view key, NextPopupLimit popupType) {
  const Gate gate(key);
  if (!gate.IsOpen()) return false;
  if (!gate.ClosedUntil()) return true;
  if (popupType == NextPopupLimit::BountyWar) ResetCheckBox(BountyWarTipSaveKey(), "BountyWar");
  if (popupType == NextPopupLimit::ChampionshipTipPop)
    ResetCheckBox(ChampionshtipTipSaveKey(), "ChampionshipTipPop");
  return true;
}

void SetDayDate(std::string_view key, int day) { Gate(key).CloseForDays(day); }

// The public id in the key gives each player on a shared device a checkbox of his own.
std::string ChampionshtipTipSaveKey() {
  return "ChampionshipTipPopup_isOn" + UserProfile().PublicId().ToString();
}

std::string BountyWarTipSaveKey() {
  return "BountyWarTipPopup_isOn" + UserProfile().PublicId().ToString();
}

bool CanShowFaceBookButton() {
  const User::LocalProfile& profile = UserProfile();
  return GarageLeftPanel::FBUnlocked() && !profile.ConcernFb() &&
         profile.ConcernFbRewardEndDate() > ServerTime();
}

// False after 0 or 1 battles, true from the second on.
bool CanShowNotications() { return UserProfile().Stats().Battles > 1; }

bool CheckNewOffers() {
  using ABTestManager::OffersConfig;
  const std::string views = Service<Settings>().GetString(kOfferViewsKey);
  const auto seen = Split(views, '|');
  // Starts a fresh list, so the ids of an earlier check are dropped.
  auto& keys = Service<CheckedOffers>().keys.emplace();
  // Besides answering, this records the id, so each call also decides what RegisterOffersSeen will
  // store.
  const auto isNew = [&](UniqueId id) {
    keys.push_back(id.ToString());
    return std::ranges::find(seen, keys.back()) == seen.end();
  };

  const auto config = ABTestManager::GetConfig<OffersConfig>(ABTestManager::Test::Offers);
  bool found = false;
  for (const auto& [id, offer] : RemoteOffersManager().Offers()) {
    const auto item = offer->CreateRemoteOfferItem();
    // Offers that can't be shown or bought are passed over without being recorded.
    if (!config.CanShowRemoteOffer(item->UniqueId()) || !Store().CanBuy(*item)) continue;
    // Stops at the first new offer. If A is seen and A, B, C are on sale, only A and B are
    // recorded, and C is still new at the next check.
    if ((found = isNew(item->UniqueId()))) break;
  }
  const auto* own = UserOffersManager().ActiveOffer();
  // The player's own offer is tested first because the call also records it; with `found` in
  // front, a new remote offer would skip that.
  return (own && isNew(own->packId)) || found;
}

// Replaces the whole stored list, joined by the same sign at which CheckNewOffers splits it. The
// event is raised even if no check has run.
void RegisterOffersSeen() {
  if (const auto& keys = Service<CheckedOffers>().keys)
    Service<Settings>().SetString(kOfferViewsKey, fmt::to_string(fmt::join(*keys, "|")));
  OffersSeen().Raise();
}

// Needs at least one running promotion, and gives false when the world holds no controller for
// them.
bool CheckSoftHardNotifition() {
  if (!Activity().IsActiviteHardPromotion() && !Activity().IsActiviteSoftPromotion()) return false;
  const auto* promotions = Find<DoubleActivityController>();
  return promotions && promotions->HasHardSoftNotifition();
}

}  // namespace App
