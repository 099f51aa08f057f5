/*
 * Registers the suit types and holds the methods that look into ranks and customs.
 */
#include "data/competitions/bounty_war_suit_data.h"

#include "core/definitions/definition_class.h"
#include "data/customs/tank_customs_data.h"
#include "data/definition_host.h"
#include "data/progress/rank_data.h"

REGISTER_DEFINITION(BountyWarSuitData);
REGISTER_DEFINITION(BountyWarPowerUpCardSuitData);
REGISTER_DEFINITION(BountyWarAmmoSuitData);
REGISTER_DEFINITION(BountyWarDecorateSuitData);
REGISTER_DEFINITION(BountyWarDroneSuitData);
REGISTER_DEFINITION(BountyWarTechSuitData);

void BountyWarSuitData::CopyTo(BountyWarSuitData& target) const {
  target.name = name;
  target._title = _title;
  target.SetUniqueId(UniqueId());
}

bool BountyWarPricedSuitData::Unlocked() const {
  const Def<RankData> rank = DefinitionHost::Current().Rank();
  // A suit without a required rank is open even to a player who has none. With one, a missing
  // player rank counts as locked, and is tested before it is dereferenced.
  return !UnlockedRank() || (rank && *rank >= *UnlockedRank());
}

std::string BountyWarDecorateSuitData::Title() const {
  Def<TankCustomsData> named;
  // The first pattern wins wherever it stands; until one turns up, the first custom is kept as the
  // fallback.
  for (const Data& entry : Customs()) {
    if (entry.Custom.As<TankPatternData>()) return _title.GetLocalized(entry.Custom->Title());
    if (!named) named = entry.Custom;
  }
  return _title.GetLocalized(named ? named->Title() : "");
}
