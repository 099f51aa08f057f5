/*
 * Works out what it costs to end a wait early, and which waits end for free or run faster. The
 * price comes from the current catalogue's brackets, each of which charges its own stretch of the
 * remaining time. The list of free part upgrades is built from the catalogue passed in, while the
 * yes-or-no questions about upgrades and research go to the current catalogue's user profile.
 */
#include "data/store/finish_early.h"

#include "data/catalogue.h"
#include "data/store/skip_delivery_data.h"
#include "data/tanks/tank_data.h"
#include "data/tokens/token_kinds.h"
#include "data/tunables/user_local_profile_data.h"

int CostToFinishEarly(TimeSpan remaining, TimeSpan freeTime) {
  const Def<SkipDeliveryData>& table = Catalogue::Current().skipDeliveryData;
  // The free time is a threshold and is not taken off: once the rest is longer, all of it is
  // charged.
  if (!table || remaining <= freeTime) return 0;
  std::vector<SkipDeliveryCost> brackets = table->SkipDeliveryCosts();
  std::ranges::stable_sort(brackets, SkipDeliveryCost::LongestFirst);
  float sum = 0;
  for (const SkipDeliveryCost& bracket : brackets) {
    if (remaining <= bracket.Start()) continue;
    // With 0.5 per second from 0 s and 0.25 from 60 s, 100 s cost 40 * 0.25 + 60 * 0.5 = 40. This
    // works only with the longest start first.
    sum +=
        bracket.CostPerSecond() * static_cast<float>((remaining - bracket.Start()).TotalSeconds());
    remaining = bracket.Start();
  }
  return CeilToInt(sum);
}

std::vector<UniqueId> PartUpgradesFreeToFinish(
    const Catalogue& catalogue, std::span<const int> tiers,
    std::span<const HandlerResponses::Metagame::TankFreeSpeedElement> tanks,
    const std::function<int(const TankData&)>& tierOf) {
  // A tank that is found both by tier and by id puts its upgrades in twice.
  std::vector<UniqueId> ids;
  const auto add = [&](const TankData& tank, int level) {
    for (const auto& step : tank.Parts().AllUpgrades()) {
      if (level == 0 || step.Level <= level) ids.push_back(step.UniqueId);
    }
  };
  for (const int tier : tiers) {
    for (const Def<TankData>& tank : catalogue.tanks) {
      if (tierOf(*tank) == tier) add(*tank, 0);
    }
  }
  // Level 0 means all levels.
  for (const auto& element : tanks) {
    if (const Def<TankData> tank = catalogue.tanks.Get(element.id))
      add(*tank, element.upgradeFreeLevel);
  }
  return ids;
}

bool IsPartUpgradeFreeToFinish(UniqueId partUpgrade) {
  return Catalogue::Current().userProfileData->IsTankFreeUpgradePart(partUpgrade);
}

bool IsResearchFreeToFinish(UniqueId tank) {
  return Catalogue::Current().userProfileData->IsTankFreeTech(tank);
}

bool CardEndsWait(const Def<TokenData>& card, TimeSpan remaining) {
  // A card of 2 hours ends a wait of exactly 2 hours, but not a longer one.
  if (const auto shortens = card.As<PartReduceWaitTimeCard>())
    return remaining <= TimeSpan::FromHours(shortens->ReduceHours());
  return card.As<PartFinishUpgradeCard>() != nullptr;
}

TimeSpan HastenedWait(TimeSpan plainWait, float speed) {
  // Keeps the division below from a zero or negative speed. At speed 1.5, 10 s become 6667 ms.
  if (speed <= 0) return plainWait;
  return TimeSpan::FromMilliseconds(std::round(plainWait.TotalMilliseconds() / speed));
}
