/*
 * Creates the pack items and works out the rewards they report. The numeric rewards go through
 * ValueOf, which reads one value from the first content of a type. A discount item takes its
 * contents from the original pack but keeps its own VIP points. A dynamic pack injects the given
 * changes into its factories and then builds the item from them. Tank shreds also depend on
 * whether their shop is running, so their number can differ between two calls.
 */
#include "data/packs/pack_item_data.h"

#include "core/definitions/definition_class.h"
#include "data/catalogue.h"
#include "data/definition_host.h"
#include "data/packs/change_factories.h"
#include "data/packs/coupon_data.h"
#include "data/packs/string_image_dict.h"
#include "data/tanks/tank_item.h"

REGISTER_DEFINITION(PackItemData);
REGISTER_DEFINITION(PackDynamicItemData);

namespace {

constexpr const char* kNeedsParameters =
    "PackDynamicItemData.Item should be created with parameters";

// Contents of one type are not added up: with 100 and then 50 hard currency the result is 100.
// Without such content it is a default value, 0 for the numbers.
template <class Content, class Value>
Value ValueOf(const PackItem& pack, Value (Content::*get)() const) {
  const auto content = pack.FirstClaimable<Content>();
  return content ? (*content.*get)() : Value();
}

// A discounted pack has the shreds of its original, and only at the same times.
int ShredsOnSale(const PackItem& pack) {
  const Def<PackItemData>& original = pack.Data()->OriginalPack();
  // The flag of either pack is enough. If just the original has it, 30 shreds in the discounted
  // pack still count as 0 while the shop is closed.
  const bool timed =
      pack.Data()->TankShredHasActiveTime() || (original && original->TankShredHasActiveTime());
  const bool closed = timed && !DefinitionHost::Current().TankShredShopRunning();
  return closed ? 0 : ValueOf(pack, &CurrencyItem::TankShredCurrency);
}

}  // namespace

bool CanBuyMultiple(UniqueId id) {
  const Def<PackItemData> pack = Catalogue::Current().packs.Get(id);
  // An id that is not in the catalogue gives false.
  return pack && pack->IsSoldInNumbers();
}

std::shared_ptr<BuyablePackItem> PackItemData::CreateItem() { return CreatePackItem(); }

std::shared_ptr<PackItem> PackItemData::CreatePackItem() {
  return std::make_shared<PackItem>(this);
}

std::shared_ptr<PackDiscountItem> PackItemData::CreateDiscountItem(
    std::shared_ptr<const PackItem> original) {
  return std::make_shared<PackDiscountItem>(this, std::move(original));
}

Asset<Sprite> PackItem::OfferButtonIcon() const {
  const auto& icons = Catalogue::Current().offesIconsDict;
  return icons ? icons->GetSpriteOrDefault("combo") : nullptr;
}

int PackItem::HardCurrencyReward() const { return ValueOf(*this, &CurrencyItem::HardCurrency); }

int PackItem::SoftCurrencyReward() const { return ValueOf(*this, &CurrencyItem::SoftCurrency); }

int PackItem::TankShredCurrencyReward() const {
  // The original is asked only if the pack has no shreds itself; own shreds that are off sale give
  // 0 without looking further. With none here and 40 in the original, the result is 40 while they
  // are on sale. The temporary PackItem serves just to read the original's contents.
  if (ValueOf(*this, &CurrencyItem::TankShredCurrency) > 0) return ShredsOnSale(*this);
  return Data()->OriginalPack() ? ShredsOnSale(PackItem(Data()->OriginalPack())) : 0;
}

int PackItem::VipPointsReward() const { return ValueOf(*this, &VipPointsItem::VipPoints); }

int PackItem::VipDays() const { return ValueOf(*this, &VipItem::Duration).Days(); }

int PackItem::TechPointsReward() const { return ValueOf(*this, &TechPointsItem::TechPoints); }

std::shared_ptr<TankItem> PackItem::FirstTankReward() const { return FirstClaimable<TankItem>(); }

PackDiscountItem::PackDiscountItem(const Def<PackItemData>& data,
                                   std::shared_ptr<const PackItem> original)
    : PackItem(data),
      _original(std::move(original)),
      _couponified(!IsCashCouponPack(data->UniqueId())) {
  // Must be taken before `_claimables` is replaced: the base constructor has filled it with this
  // pack's own contents, and the next line drops them.
  const auto ownPoints = FirstClaimable<VipPointsItem>();
  // Uses the member because the parameter has been moved from; it must not be null. The contents
  // are new objects, so the erasing below leaves the original item as it was.
  _claimables = _original->Data()->NewClaimables();
  // Removes the original's VIP points even if this pack has none: 100 in the original and 30 here
  // leave 30, and without own points none remain.
  std::erase_if(_claimables, [](const auto& claimable) {
    return dynamic_cast<VipPointsItem*>(claimable.get());
  });
  if (ownPoints) _claimables.push_back(ownPoints);
}

std::shared_ptr<PackDynamicItem> PackDynamicItemData::CreateDynamicItem(
    const ProfileChanges& changes) {
  if (changes.empty())
    throw ArgumentError("PackDynamicItemData.Item.CreateItem needs a not null argument changes",
                        "changes");
  if (changes.size() != _dynamicClaimablesFactories.size()) {
    throw ArgumentError(
        "PackDynamicItemData.Item.CreateItem needs the same amount of args as in "
        "_dynamicClaimablesFactories",
        "changes");
  }
  // Changes are matched by kind, not by position. A factory that accepts none of them keeps its
  // earlier load. Injection comes before the item is made because the item's constructor collects
  // the contents of these factories.
  for (const auto& factory : _dynamicClaimablesFactories) {
    const auto accepted = std::ranges::find_if(
        changes, [&](const auto& change) { return factory->Accepts(*change); });
    if (accepted != changes.end()) factory->InjectData(*accepted);
  }
  return std::make_shared<PackDynamicItem>(this);
}

// Without changes there is nothing to inject, so this inherited way of creating an item is closed;
// CreateDynamicItem is the one to use.
std::shared_ptr<PackItem> PackDynamicItemData::CreatePackItem() {
  throw NotSupportedError(kNeedsParameters);
}

std::shared_ptr<PackDiscountItem> PackDynamicItemData::CreateDiscountItem(
    std::shared_ptr<const PackItem>) {
  throw NotSupportedError(kNeedsParameters);
}

PackDynamicItem::PackDynamicItem(const Def<PackDynamicItemData>& data) : PackItem(data) {
  // The base constructor has already added the fixed contents, so the dynamic ones follow them,
  // and FirstClaimable finds a fixed content first if both have the type.
  for (const auto& factory : data->DynamicClaimablesFactories())
    std::ranges::move(factory->GetClaimables(), std::back_inserter(_claimables));
}
