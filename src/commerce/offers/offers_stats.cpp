#include "commerce/offers/offers_stats.h"

#include "app/clock.h"
#include "app/session.h"
#include "data/packs/pack_item_data.h"
#include "engine/base/pending.h"
#include "engine/storage/settings.h"
#include "engine/world/world.h"
#include "profile/local_profile.h"

namespace OffersStatsController {
namespace {

std::string KeyOf(const PackItemData& pack, std::string_view suffix) {
  return fmt::format("{}{}{}", App::UserProfile().PublicId().ToString(), pack.UniqueId().ToString(),
                     suffix);
}

}  // namespace

std::string GetExpirationKey(const PackItemData& pack) { return KeyOf(pack, "Expiration"); }
std::string GetSeenKey(const PackItemData& pack) { return KeyOf(pack, "Seen"); }

bool PackHasExpired(const PackItemData& pack) {
  const auto end = DateTime::Parse(Service<Settings>().GetString(GetExpirationKey(pack)));
  return end && *end < App::ServerTime();
}

bool PackCanBuy(const PackItemData&) {
  Pending("the pack offers");
  return false;
}

bool PackSeen(const PackItemData& pack) {
  return Service<Settings>().GetInt(GetSeenKey(pack)) != 1;
}

Def<PackItemData> GetLastExpiredPack() {
  Pending("the pack offers");
  return nullptr;
}

}  // namespace OffersStatsController
