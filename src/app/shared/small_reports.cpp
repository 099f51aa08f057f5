#include "app/shared/small_reports.h"

#include <algorithm>

#include "app/catalogue.h"
#include "app/session.h"
#include "data/activity/activity.h"
#include "data/packs/pack_item_data.h"
#include "data/store/order.h"
#include "data/tunables/user_local_profile_data.h"
#include "engine/base/pending.h"
#include "engine/storage/settings.h"
#include "metagame/session/metagame_handler_client.h"
#include "profile/local_profile.h"

namespace App {
namespace {

bool IsFirstReportOf(std::string_view time, std::string_view list) {
  const std::string key = fmt::format("{}{}{}", time, list, UserProfile().PublicId().ToString());
  Settings& settings = Service<Settings>();
  if (!settings.GetString(key).empty()) return false;
  settings.SetString(key, key);
  return true;
}

}  // namespace

void AddNoviceRewardTotalBattles() {
  if (Activity().NoviceActivityRunning()) GetMetagameHandlerClient().AddNoviceRewardTotalBattles();
}

TaskPtr<bool> SetVipPublicInformation(bool isVipHide) {
  return GetMetagameHandlerClient().VipPublicInformation(isVipHide);
}

DiscountOffer::DiscountOpenCondition GetDiscountOpenCondition(const StoreOrder& order) {
  using Condition = DiscountOffer::DiscountOpenCondition;
  const IBuyable* item = order.Buyable().get();
  if (const auto* discounted = dynamic_cast<const PackDiscountItem*>(item)) {
    const auto& original = discounted->OriginalPackItem();
    if (!original) return Condition::All;
    return Condition{UserProfile().GetDiscountOpenCondition("pack", original->UniqueId())};
  }
  const auto* pack = dynamic_cast<const PackItem*>(item);
  return pack ? UserProfile().GetDiscountOpenCondition(pack->Category()) : Condition::All;
}

int GetRound(UniqueId eid, int round) {
  const auto& offers = UserProfileData().OfferDatas();
  std::vector<UniqueId> visited{eid};
  for (;; ++round) {
    const auto offer =
        std::ranges::find(offers, visited.back(), &HandlerResponses::Metagame::OfferData::eventId);
    if (offer == offers.end()) return round;
    const UniqueId before = offer->winAndKill.frontId;
    if (before.IsEmpty() || std::ranges::count(visited, before) > 0) return round;
    visited.push_back(before);
  }
}

void KillTaskAnalytics(bool isClaim) { Pending("the victory gift"); }

bool AnalyNormalNewMissions(std::string_view time) { return IsFirstReportOf(time, "Normal_43_1"); }
bool AnalySeniorNewMissions(std::string_view time) { return IsFirstReportOf(time, "Senior_43_1"); }

}  // namespace App
