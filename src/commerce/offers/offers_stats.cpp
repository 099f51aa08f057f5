/*
 * Keeps the history of each offer pack in the local settings and picks from it which pack to
 * offer. The keys join the player's id, the pack's id and a suffix, so two players on one device
 * do not share a history. Most questions first check that the pack is in the player's group. An
 * offer runs until its stored end, and `CheckShouldReshowOffer` clears that end to let a pack have
 * another turn.
 */
#include "commerce/offers/offers_stats.h"

#include "app/catalogue.h"
#include "app/clock.h"
#include "app/session.h"
#include "commerce/store/store.h"
#include "data/packs/offer_group_data.h"
#include "engine/base/log.h"
#include "engine/base/type_name.h"
#include "engine/storage/settings.h"
#include "engine/world/world.h"
#include "platform/ab_tests/ab_tests.h"
#include "profile/local_profile.h"

namespace OffersStatsController {
namespace {

using PackDef = Def<PackItemData>;

std::string KeyOf(const PackItemData& pack, std::string_view suffix) {
  return fmt::format("{}{}{}", App::UserProfile().PublicId().ToString(), pack.UniqueId().ToString(),
                     suffix);
}

// Empty while no readable end is stored, which the callers take as an offer that has not ended.
std::optional<DateTime> OfferEnd(const PackItemData& pack) {
  return DateTime::Parse(Service<Settings>().GetString(EndKeyOf(pack)));
}

// A pack without an end gets the largest span, so it counts as ended longest ago. An offer that
// still runs gives a negative span.
TimeSpan SinceExpiration(const PackDef& pack) {
  const auto end = OfferEnd(*pack);
  return end ? App::ServerTime() - *end : TimeSpan::FromTicks(std::numeric_limits<int64_t>::max());
}

bool IsUnlockedFor(const User::LocalProfile& profile, const PackDef& pack) {
  return profile.IsRankUnlocked(pack.get()) &&
         profile.IsPackUnlockedTournamentMedal(*pack->CreatePackItem());
}

// Leaves the "Shown" count alone, because `CheckShouldReshowOffer` compares these counts to let
// the packs take turns.
void ResetStats(const PackItemData& pack) {
  Settings& settings = Service<Settings>();
  settings.DeleteKey(EndKeyOf(pack));
  settings.SetInt(KeyOf(pack, "Seen"), 0);
  settings.SetInt(KeyOf(pack, "PopUp"), 0);
  settings.Save();
}

// Compares addresses, so a copy of a pack's data would not count as a member of the group.
bool IsInGroup(const PackItemData& pack) {
  return std::ranges::any_of(Offers(), [&](const PackDef& one) { return one.get() == &pack; });
}

}  // namespace

std::vector<PackDef> Offers() {
  const auto groups = Catalogue::Current().AllOf(TypeName<OfferGroupData>());
  if (groups.empty()) return {};
  const auto test =
      ABTestManager::GetConfig<ABTestManager::OffersConfig>(ABTestManager::Test::Offers);
  // A group outside the list falls back to the first. With three groups, 2 picks the last, while 3
  // gives 0, and so does -1, which becomes a huge number in the cast.
  const auto group = static_cast<size_t>(test.PacksGroup());
  return static_cast<OfferGroupData*>(groups[group < groups.size() ? group : 0])->Packs();
}

std::string EndKeyOf(const PackItemData& pack) { return KeyOf(pack, "Expiration"); }

bool HasEnded(const PackItemData& pack) {
  const auto end = OfferEnd(pack);
  return end && *end < App::ServerTime();
}

std::string GetExpirationKey(const PackItemData& pack) {
  return IsInGroup(pack) ? EndKeyOf(pack) : "";
}

std::string GetSeenKey(const PackItemData& pack) {
  return IsInGroup(pack) ? KeyOf(pack, "Seen") : "";
}

bool PackHasExpired(const PackItemData& pack) { return IsInGroup(pack) && HasEnded(pack); }

bool PackCanBuy(const PackItemData& pack) {
  if (!IsInGroup(pack)) return false;
  const auto item = const_cast<PackItemData&>(pack).CreatePackItem();
  return static_cast<bool>(App::Store().CanBuy(*item, Currency::Iap));
}

bool PackSeen(const PackItemData& pack) {
  return IsInGroup(pack) && Service<Settings>().GetInt(KeyOf(pack, "Seen")) != 1;
}

bool PackPopUp(const PackItemData& pack) {
  return IsInGroup(pack) && Service<Settings>().GetInt(KeyOf(pack, "PopUp")) == 1;
}

void SetPackPopUp(const PackItemData& pack, bool seen) {
  if (!IsInGroup(pack)) return;
  Service<Settings>().SetInt(KeyOf(pack, "PopUp"), seen);
  Service<Settings>().Save();
}

int GetTimesShown(const PackItemData& pack) {
  return Service<Settings>().GetInt(KeyOf(pack, "Shown"));
}

// Adds to the stored count and does not replace it: 2 with a `plus` of 1 becomes 3.
void SetTimesShown(const PackItemData& pack, int plus) {
  if (!IsInGroup(pack)) return;
  Service<Settings>().SetInt(KeyOf(pack, "Shown"), GetTimesShown(pack) + plus);
  Service<Settings>().Save();
}

PackDef GetLastExpiredPack() {
  PackDef last;
  for (const PackDef& pack : Offers()) {
    // The smallest span since the end wins: of packs that ended 5 and 2 days ago, the second is
    // returned. Without a match the result stays null.
    if (PackHasExpired(*pack) && PackCanBuy(*pack) &&
        (!last || SinceExpiration(pack) < SinceExpiration(last)))
      last = pack;
  }
  return last;
}

std::vector<PackDef> GetAllAvaiableOffer() {
  std::vector<PackDef> offers = Offers();
  std::erase_if(offers, [](const PackDef& pack) {
    return PackHasExpired(*pack) || !PackCanBuy(*pack) || !IsUnlockedFor(App::UserProfile(), pack);
  });
  return offers;
}

void CheckShouldReshowOffer() {
  constexpr int kDaysOfRest = 7;
  std::vector<PackDef> offers = Offers();
  // A pack that was shown before and has no end now is still waiting for its turn, as after
  // `ResetStats`. Until it gets an end, no other pack is reset. This looks at the whole group,
  // before the packs that cannot be sold are dropped.
  const bool waits = std::ranges::any_of(
      offers, [](const PackDef& pack) { return GetTimesShown(*pack) >= 1 && !OfferEnd(*pack); });
  if (waits) return;
  std::erase_if(offers, [](const PackDef& pack) {
    return !PackCanBuy(*pack) || !IsUnlockedFor(App::UserProfile(), pack);
  });
  std::optional<TimeSpan> shortest;
  for (const PackDef& pack : offers) {
    // Packs without an end are left out here. The largest span that `SinceExpiration` gives them
    // would otherwise pass the test below for a group in which nothing has ended.
    if (OfferEnd(*pack))
      shortest = std::min(shortest.value_or(SinceExpiration(pack)), SinceExpiration(pack));
  }
  // The latest end decides. Ends 10 and 8 days ago give 8, which is more than 7, so a pack
  // returns; ends 10 and 3 days ago give 3, and nothing happens. A running offer has a negative
  // span and stops this too.
  if (!shortest || *shortest <= TimeSpan::FromDays(kDaysOfRest)) return;
  // The list cannot be empty here, since `shortest` was set from one of its packs. Among equal
  // counts the first pack wins.
  const PackDef least = *std::ranges::min_element(
      offers, {}, [](const PackDef& pack) { return GetTimesShown(*pack); });
  ResetStats(*least);
  Log::Debug("{} is offered again", least->AssetName());
}

}  // namespace OffersStatsController
