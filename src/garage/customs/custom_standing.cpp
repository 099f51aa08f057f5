/*
 * Works out from the profile, the item and the inventory marks how a custom stands to the player
 * and one slot, and returns the result by value. `DescribeCustom` sets the kind and whether the
 * slot has a tank, then lets `DescribePiece` fill in timed gear or `DescribeCard` a clan card.
 * Both fill the fields in an order that matters, because later ones are computed from earlier
 * ones. Nothing is cached, so a standing is a snapshot and must be taken again after the profile
 * changes.
 */
#include "garage/customs/custom_standing.h"

#include "app/session.h"
#include "commerce/orders/purchase.h"
#include "data/clans/social_card_item_data.h"
#include "data/customs/tank_customs_data.h"
#include "data/customs/tank_trail_data.h"
#include "data/gear/drone_data.h"
#include "data/tanks/tank_item.h"
#include "garage/customs/customs_sources.h"
#include "garage/customs/wearing.h"
#include "garage/inventory/inventory_notification.h"
#include "garage/rewards/items/reward_looks.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"
#include "ui/texts/effect_texts.h"

namespace {

// Compares the definition's `UniqueId`, not the piece's own `Id`, so any held copy counts. The
// kind must match as well, so an equal id in another kind does not.
bool OwnsPieceOf(const User::LocalProfile& profile, const TimedGearItem& piece, CustomsKind kind) {
  return std::ranges::any_of(profile.Inventory().Items<TimedGearItem>(), [&](const auto& held) {
    return held->UniqueId() == piece.UniqueId() && KindOf(*held) == kind;
  });
}

// A drone shows its attack factor as a percentage: 1.15 gives (1.15 - 1) * 100, which floating
// point may put just below 15, so it is rounded to "+15%" and not cut to 14. What is neither trail
// nor drone must be a `TankCustomsItem`, or the reference cast throws.
std::string EffectOf(const TimedGearItem& piece) {
  if (const auto* trail = dynamic_cast<const TankTrailItem*>(&piece))
    return Utils::TrailEffectText(*trail->Data());
  if (const auto* drone = dynamic_cast<const DroneItem*>(&piece))
    return fmt::format("+{}%",
                       RoundToInt((drone->BaseAttributesChange().AttackIncrease() - 1) * 100));
  return Utils::CustomsEffectText(*dynamic_cast<const TankCustomsItem&>(piece).Data(), false, true);
}

void DescribePiece(const User::LocalProfile& profile, const std::shared_ptr<TimedGearItem>& piece,
                   int slot, CustomStanding& standing) {
  const CustomsKind kind = standing.kind;
  standing.title = piece->Title();
  standing.effect = EffectOf(*piece);
  standing.picture = piece->Thumb();
  standing.rarity = Rewards::RarityOf({piece->Data(), ItemType::Painting, 1});
  standing.owned = OwnsPieceOf(profile, *piece, kind);
  const auto worn = WornPieces(profile, kind);
  // The index in `worn` is the slot's index, and null entries are slots that wear nothing of this
  // kind. Pieces are matched by their own `Id`, so a second copy of the same definition is not
  // taken for this one. An empty `Id` is skipped, since two pieces without one would compare
  // equal.
  for (int i = 0; i < std::ssize(worn); ++i) {
    if (!worn[i] || piece->Id().IsEmpty() || worn[i]->Id() != piece->Id()) continue;
    // A slot without a tank may still keep a custom, but only a drone counts as worn there.
    if (i == slot)
      standing.here = true;
    else if (kind == CustomsKind::Drones || profile.IsEquippedTankByIndex(i))
      standing.elsewhere = true;
  }
  // This slot wins if the same piece is found in several slots, so the two flags are never both
  // true.
  standing.elsewhere &= !standing.here;
  // Guards the access to the slot's tank below. A required tier of 0 fits every tank; a piece for
  // tier 5 is wrong for a tank of tier 6.
  if (standing.slotHasTank) {
    const int tier = profile.EquippedTanks()[slot]->Tier();
    standing.wrongTier = piece->RequiredTier() != 0 && piece->RequiredTier() != tier;
  }
  const bool isPaint = kind == CustomsKind::Parrern || kind == CustomsKind::Decals;
  standing.rankReached = (isPaint && standing.owned) || profile.IsRankUnlocked(piece.get());
  if (kind == CustomsKind::Drones) {
    standing.featureOpen = profile.UnlockedDrone();
    standing.vipFree = dynamic_cast<const DroneItem&>(*piece).VIPFree();
  }
  if (kind == CustomsKind::Trail) standing.featureOpen = profile.UnlockedTrail();
  standing.forVip = standing.vipFree || Rewards::IsForVip(piece->Data());
  // Needs `rankReached` from above, so this line can't move up.
  standing.isNew = IsNewToPlayer(*piece) && (kind != CustomsKind::Drones || standing.rankReached);
  standing.source = SourceOf(kind, piece->UniqueId());
  // `IsLocked()` reads `rankReached` and `featureOpen`, so both must be final by now. An owned
  // piece that is free for VIPs counts as idle only while the player has VIP.
  standing.isIdle = standing.owned && !piece->Id().IsEmpty() && !standing.here &&
                    !standing.elsewhere && !standing.IsLocked() &&
                    (!standing.vipFree || profile.HasVip());
  // Left unset for a custom that is not owned; the card then shows `duration` in place of a
  // countdown.
  standing.end = standing.owned ? piece->ExpireTime() : DateTime();
  standing.duration = profile.GetExpirableDuration(*piece);
  const bool isForSale = !standing.owned && !standing.vipFree && !standing.IsLocked() &&
                         standing.source == ActityCustomsType::Null;
  const BuyableInfo prices = piece->StoreInfo();
  // Returning here leaves `price` empty and the discount at 0. A field that applies to all pieces
  // has to be set before this line.
  if (!isForSale || prices.Currency() == Currency::Unknown) return;
  standing.price = App::PriceLookOf(*piece);
  standing.discountPercent = PercentOff(prices.PriceIn(prices.Currency()));
}

// A clan card keeps its own slot, negative when it is on no tank, so there is no list of worn
// pieces to search. With `card.Slot` 2 and a tank there, the card is `here` for slot 2 and
// `elsewhere` for slot 0. Fields not set here, such as `featureOpen` and `source`, keep their
// defaults, so only `rankReached` can lock a card.
void DescribeCard(const User::LocalProfile& profile, const SocialCardItem& card, int slot,
                  CustomStanding& standing) {
  standing.title = card.Data()->Title();
  standing.effect = Utils::ClanCardEffectText(card);
  standing.picture = card.Data()->Thumbnail();
  standing.rarity = ui::Rarity::Rare;
  const bool isWorn = card.Slot >= 0 && profile.IsEquippedTankByIndex(card.Slot);
  standing.owned = card.CardInfo.has_value();
  standing.here = isWorn && card.Slot == slot;
  standing.elsewhere = isWorn && card.Slot != slot;
  standing.rankReached = card.IsUnlock();
  standing.isNew = IsNewToPlayer(card);
  standing.isIdle = profile.CanJoinClan() && standing.owned && card.Slot < 0;
  standing.end = standing.owned ? card.ExpireTime() : DateTime();
  standing.duration = card.Data()->DurationFromNow();
  if (!standing.owned && card.IsUnlock())
    standing.price =
        ui::PriceLook{.currency = Currency::Hard, .amount = card.Data()->HardCurrency().Value()};
}

}  // namespace

// Tests the item's class, and for a clan card also its data, because both card kinds share one
// class. Anything else gives `Null`.
CustomsKind KindOf(const DataItem& custom) {
  if (dynamic_cast<const TankPatternItem*>(&custom)) return CustomsKind::Parrern;
  if (dynamic_cast<const TankDecalItem*>(&custom)) return CustomsKind::Decals;
  if (dynamic_cast<const DroneItem*>(&custom)) return CustomsKind::Drones;
  if (dynamic_cast<const TankTrailItem*>(&custom)) return CustomsKind::Trail;
  const auto* card = dynamic_cast<const SocialCardItem*>(&custom);
  if (!card) return CustomsKind::Null;
  return card->Data()->Type() == HandlerResponses::ClanItemType::Flag ? CustomsKind::ClanCardFlag
                                                                      : CustomsKind::ClanCard;
}

// There is no `default`, so a compiler can warn when a new kind lacks a name. `Null` gives an
// empty key.
LocalizationKey NameOf(CustomsKind kind) {
  switch (kind) {
    case CustomsKind::Parrern:
      return "customs.kind.pattern";
    case CustomsKind::Decals:
      return "customs.kind.decal";
    case CustomsKind::Drones:
      return "customs.kind.drone";
    case CustomsKind::Trail:
      return "customs.kind.trail";
    case CustomsKind::ClanCard:
      return "customs.kind.clanCard";
    case CustomsKind::ClanCardFlag:
      return "customs.kind.clanFlag";
    case CustomsKind::Null:
      break;
  }
  return {};
}

HandlerResponses::ClanItemType CardTypeOf(CustomsKind kind) {
  return kind == CustomsKind::ClanCardFlag ? HandlerResponses::ClanItemType::Flag
                                           : HandlerResponses::ClanItemType::Decorate;
}

// `custom` must not be null, and must be timed gear or a clan card; otherwise the reference cast
// throws. Both helpers rely on the standing they get, and `DescribePiece` reads `kind` and
// `slotHasTank` from it.
CustomStanding DescribeCustom(const CustomPtr& custom, int slot) {
  const User::LocalProfile& profile = App::UserProfile();
  CustomStanding standing{.kind = KindOf(*custom),
                          .slotHasTank = profile.IsEquippedTankByIndex(slot)};
  if (const auto piece = std::dynamic_pointer_cast<TimedGearItem>(custom))
    DescribePiece(profile, piece, slot, standing);
  else
    DescribeCard(profile, dynamic_cast<const SocialCardItem&>(*custom), slot, standing);
  return standing;
}

bool IsNewToPlayer(const DataItem& custom) {
  const InventoryNotification& seen = App::InventoryNotification();
  if (const auto* pattern = dynamic_cast<const TankPatternItem*>(&custom))
    return seen.CheckGameNewPattern(*pattern->Data());
  if (const auto* decal = dynamic_cast<const TankDecalItem*>(&custom))
    return seen.CheckGameNewDecal(*decal->Data());
  if (const auto* trail = dynamic_cast<const TankTrailItem*>(&custom))
    return seen.CheckGameNewTrail(*trail->Data());
  if (const auto* drone = dynamic_cast<const DroneItem*>(&custom))
    return App::UserProfile().UnlockedDrone() && seen.CheckGameNewDrone(*drone->Data());
  // Everything that matched no class above is treated as a clan card. The test is negated because
  // a stored value means that the card was seen. Flags share the name "ClanCard", which must match
  // the one used when marking as seen.
  return App::UserProfile().CanJoinClan() &&
         !seen.TryGetGameNewDecorateValue("ClanCard", custom.UniqueId());
}
