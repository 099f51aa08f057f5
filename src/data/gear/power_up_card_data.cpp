/*
 * Works out a card's cool-down and offers the card for sale. The cool-down can be shortened twice:
 * by the general modifier, then by a commander's rule if that covers the card. The item stores no
 * price but asks the current definition host at each call.
 */
#include "data/gear/power_up_card_data.h"

#include "core/definitions/definition_class.h"
#include "data/content_check.h"
#include "data/definition_host.h"

REGISTER_DEFINITION(PowerUpCardData);

namespace {

float Shortened(float time, ScaleBias modifier) {
  // A scale below 1 lengthens the time, 0.9 turning 30 seconds into 33. A scale of 2.5 would give
  // -15, which the lower bound turns into 0.
  return std::max(0.0f, time - time * (modifier - ScaleBias::One));
}

}  // namespace

PowerUpCardData::Rarity PowerUpCardData::RarityFromString(std::string_view rarity) {
  if (rarity == "rare") return Rarity::Rare;
  if (rarity == "legendary") return Rarity::Legendary;
  if (rarity == "goldenlegend") return Rarity::GoldenLegend;
  return Rarity::Common;
}

std::shared_ptr<PowerUpCardItem> PowerUpCardData::CreateItem() {
  return std::make_shared<PowerUpCardItem>(this);
}

float PowerUpCardData::GetCoolingTime(ScaleBias modifier,
                                      const User::ReduceCdClass* specialCardCd) const {
  // The second cut works on what the first one left: 30 seconds at 1.2 become 24, and a rule of
  // 1.5 then makes them 12.
  return GetSpecialCoolingTime(Shortened(_coolingTime, modifier), specialCardCd);
}

float PowerUpCardData::GetSpecialCoolingTime(float preCoolingTime,
                                             const User::ReduceCdClass* rule) const {
  if (!rule) return preCoolingTime;
  const auto listed = [this](const auto& cards) {
    return std::ranges::any_of(cards,
                               [this](const auto& card) { return IdOf(card) == UniqueId(); });
  };
  // `removeList` only blocks the route by type, so a defence card that is in both lists is still
  // shortened through `IncludeList`. A card that qualifies both ways is shortened once.
  const bool asDefence = CardType() == Type::Defense &&
                         rule->type == User::ReduceCdType::DefenseCard && !listed(rule->removeList);
  return asDefence || listed(rule->IncludeList) ? Shortened(preCoolingTime, rule->value)
                                                : preCoolingTime;
}

void PowerUpCardData::Check(ContentCheck& check) const {
  IdentifiedDefinition::Check(check);
  check.Required("_title", _title);
  check.Within("_tier", Tier(), 1, 7);
  check.AtLeast("_coolingTime", _coolingTime, 0);
}

BuyableInfo PowerUpCardItem::BaseStoreInfo() const {
  return {._softCurrencyCost = DefinitionHost::Current().CardPrice(*Data()),
          ._freeIap = false,
          ._quantity = 1,
          ._primeExclusive = false,
          ._isVipMultiplier = false};
}
