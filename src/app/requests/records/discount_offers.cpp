/*
 * Builds the game's ::DiscountOffer, here called Offer, from the record of the same name in
 * HandlerResponses. Create copies the dates and converts each discount and alert in the record's
 * order. DiscountOf turns the fields of a discount's filter into predicates on IBuyable, which
 * SimpleDiscount keeps with the value. AlertOf makes the notices that go with the offer.
 */
#include "app/requests/records/offers.h"
#include "data/customs/tank_customs_data.h"
#include "data/gear/power_up_card_data.h"
#include "data/packs/buyable_pack_data.h"
#include "data/tanks/tank_upgrades.h"
#include "metagame/records/store/discount_offer.h"

namespace HandlerResponses {
namespace {

using Offer = ::DiscountOffer;

// The cast is made on a pointer, so an item of another class gives null, and thus false, where a
// cast to a reference would throw.
template <class Kind>
bool Is(const IBuyable& buyable) {
  return dynamic_cast<const Kind*>(&buyable);
}

SimpleDiscount::Filter OfType(std::string_view type) {
  if (type == "tank") return Is<TankItem>;
  if (type == "powerup") return Is<PowerUpCardItem>;
  if (type == "pack") return Is<BuyablePackItem>;
  if (type == "techUpgrade") return Is<BuyableTechTreeUpgrade>;
  if (type == "pattern") return Is<TankPatternItem>;
  if (type == "upgrade") return Is<BuyablePartUpgrade>;
  if (type == "decal") return Is<TankDecalItem>;
  // A type that is not listed gets a filter that refuses every item. Adding no filter would drop
  // the restriction instead.
  return [](const IBuyable&) { return false; };
}

// The id is moved into the lambda, because the filter is used after this call has ended. Ids are
// compared as text, so the record must spell them just as ToString does.
SimpleDiscount::Filter WithId(std::string id) {
  return [id = std::move(id)](const IBuyable& buyable) {
    const auto* identified = dynamic_cast<const IUniquelyIdentified*>(&buyable);
    return identified && identified->UniqueId().ToString() == id;
  };
}

// Only power-up cards can pass; any other item is refused whatever its rarity. The text must equal
// the name of the enum value exactly.
SimpleDiscount::Filter OfRarity(std::string rarity) {
  return [rarity = std::move(rarity)](const IBuyable& buyable) {
    const auto* card = dynamic_cast<const PowerUpCardItem*>(&buyable);
    return card && EnumName(card->Data()->CardRarity()) == rarity;
  };
}

// Only fields that are present add a filter. A record with the type "powerup" and a rarity gives
// two, and one with no field set gives an empty list.
std::shared_ptr<const IDiscount> DiscountOf(const Discount& discount) {
  std::vector<SimpleDiscount::Filter> filters;
  if (discount.filter.type) filters.push_back(OfType(*discount.filter.type));
  if (discount.filter.itemId) filters.push_back(WithId(*discount.filter.itemId));
  if (discount.filter.rarity) filters.push_back(OfRarity(*discount.filter.rarity));
  return std::make_shared<SimpleDiscount>(discount.value, std::move(filters));
}

// The words are plural here, unlike those of OfType: "tanks" is known and "tank" would fall
// through to Custom, as any other word does.
Offer::Type AlertType(std::string_view type) {
  if (type == "tanks") return Offer::Type::Tank;
  if (type == "upgrades") return Offer::Type::Upgrade;
  if (type == "powerups") return Offer::Type::PowerUp;
  if (type == "chests") return Offer::Type::Chest;
  return Offer::Type::Custom;
}

Offer::Alert AlertOf(const DiscountOfferAlert& record) {
  // The alert's discount carries a value but no filters.
  Offer::Alert alert{.type = AlertType(record.type),
                     .discount = std::make_shared<SimpleDiscount>(record.discount)};
  if (const auto& texts = record.interstitial) {
    alert.interstitial = {LocalizationKey::Create("", texts->title),
                          LocalizationKey::Create("", texts->description)};
  }
  return alert;
}

}  // namespace

Offer Create(const DiscountOffer& record) {
  Offer offer{.UniqueId = record.id, .StartDate = record.startDate, .EndDate = record.endDate};
  std::ranges::transform(record.discounts, std::back_inserter(offer.Discounts), DiscountOf);
  std::ranges::transform(record.alerts, std::back_inserter(offer.Alerts), AlertOf);
  // Without a condition in the record, ActiveCondition keeps its default. The pay state is taken
  // over by its number, so the values of DiscountOpenCondition have to follow the record's
  // numbering.
  if (const auto& condition = record.condition) {
    offer.ActiveCondition = {condition->playerLevel,
                             static_cast<Offer::DiscountOpenCondition>(condition->payState),
                             condition->tankTier};
  }
  return offer;
}

}  // namespace HandlerResponses
