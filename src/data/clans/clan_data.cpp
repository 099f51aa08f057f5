/*
 * Answers lookups in the clan rules by score, key or level. They search the lists by value, not by
 * position, and fall back to a neutral result when nothing matches.
 */
#include "data/clans/clan_data.h"

#include "core/definitions/definition_class.h"
#include "core/types/time_records.h"

REGISTER_DEFINITION(ClanData);

std::optional<DateTime> ClanStoreData::StartDate() const {
  return Utils::LimitedTimeOffer(startDate, "").StartDate();
}

std::vector<ClanStoreData::ClanDiscount> ClanStoreData::DiscountsByAscending() const {
  auto sorted = discounts;
  // Stable, so equal scores keep their listed order; the descending list reverses that order too.
  std::ranges::stable_sort(sorted, {}, &ClanDiscount::score);
  return sorted;
}

std::vector<ClanStoreData::ClanDiscount> ClanStoreData::DiscountsByDescending() const {
  auto sorted = DiscountsByAscending();
  std::ranges::reverse(sorted);
  return sorted;
}

float ClanStoreData::GetDiscount(int score) const {
  const ClanDiscount* highest = nullptr;
  for (const ClanDiscount& tier : discounts) {
    // With 0.9 from score 100 and 0.8 from 500, score 300 pays 0.9 and score 50 the full 1. Of
    // equal scores the later entry wins.
    if (tier.score <= score && (!highest || tier.score >= highest->score)) highest = &tier;
  }
  return highest ? highest->value : 1;
}

ClanData::Type ClanData::GetType(int key) const {
  const auto found = std::ranges::find(Types(), key, &Type::key);
  return found == Types().end() ? Type() : *found;
}

std::optional<ClanData::ClanLevel> ClanData::GetNextClanLevel(int currLevel) const {
  // Widened before adding, so the largest `int` does not overflow.
  const auto found = std::ranges::find(ClanLevels(), int64_t{currLevel} + 1, &ClanLevel::level);
  return found == ClanLevels().end() ? std::nullopt : std::optional(*found);
}

Asset<Sprite> ClanData::GetLevelIcon(int level) const {
  const auto found = std::ranges::find(_levelIcons, level, &LevelIcon::level);
  return found == _levelIcons.end() ? nullptr : found->sprite;
}
