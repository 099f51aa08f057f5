/*
 * Turns the contents of a store offer into prize records and puts such a record on the item.
 * `DescribePrizes` lists the tank first, then the offer's goods, and last the things it reads
 * straight from the pack's factories. `PaintingIn` is a separate path that joins a pattern and a
 * decal in one prize. `Show` writes a finished record to the item and works nothing out itself.
 */
#include "commerce/offers/popups/dynamic_offer_prize_item.h"

#include "commerce/store/offers/store_offers.h"
#include "core/text/amount_texts.h"
#include "data/chests/chest_data.h"
#include "data/customs/tank_customs_data.h"
#include "data/customs/timed_gear.h"
#include "data/packs/change_factories.h"
#include "data/packs/coupon_data.h"
#include "data/packs/item_factories.h"
#include "data/tanks/tank_item.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/rewards/items/reward_looks.h"
#include "ui/kit/labels.h"
#include "ui/texts/effect_texts.h"

REGISTER_COMPONENT(DynamicOfferPrizeItem);

namespace {

using PassportUtil::RewardEntry;

// Three or more kinds of shells in equal amounts are shown as one thing.
std::vector<RewardEntry> WithShellsAsOne(std::vector<RewardEntry> entries) {
  using enum PassportUtil::PassportRewardItemType;
  const auto shells = [](const RewardEntry& entry) { return entry.kind == Ammos; };
  const auto first = std::ranges::find_if(entries, shells);
  const auto kinds = static_cast<int>(std::ranges::count_if(entries, shells));
  // Without shells `first` is the end iterator. It is not dereferenced then, because `shells` is
  // tested first and holds for no entry.
  const auto differs = [&](const RewardEntry& entry) {
    return shells(entry) && entry.amount != first->amount;
  };
  // Three kinds of 100 each become one group of 300. Amounts of 100, 100 and 200 stay apart, and
  // so do just two kinds.
  if (kinds < 3 || std::ranges::any_of(entries, differs)) return entries;
  *first = {{}, AmmoGroup, first->amount * kinds};
  // The group has taken the place of the first shell entry and is no longer of kind `Ammos`, so it
  // survives this.
  std::erase_if(entries, shells);
  return entries;
}

// The cards that are certain to be rare or better.
std::string CertainCardsIn(const ChestData& chest) {
  // With minimums of 3 and 1 the text names both numbers; with 3 and 0 it names only the 3. Two
  // zeros give no text.
  const int rare = chest.MinRareCards(), epic = chest.MinLegendaryCards();
  if (epic > 0) return LocalizationKey("offers.cards.best").GetLocalized(rare, epic);
  return rare > 0 ? LocalizationKey("offers.cards.rare").GetLocalized(rare) : "";
}

std::string DetailOf(const RewardEntry& entry) {
  if (const auto gear = entry.item.As<TimedGearData>()) return Utils::GearEffectText(*gear);
  if (const auto chest = entry.item.As<ChestData>()) return CertainCardsIn(*chest);
  if (const auto tank = entry.item.As<TankData>())
    return LocalizationKey("offers.tier").GetLocalized(Utils::IntToRoman(tank->Tier()));
  return "";
}

// For these kinds `PrizeOf` also works out the amount without the bonus.
bool GrowsWithBonus(const RewardEntry& entry) {
  using enum PassportUtil::PassportRewardItemType;
  return entry.kind == HardCurrency || entry.kind == SoftCurrency || entry.kind == Score ||
         entry.kind == TankShredCurrency;
}

OfferPrize PrizeOf(const RewardEntry& entry, float bonus) {
  const RewardItemData reward = Rewards::ItemOf(entry);
  const ui::RewardLook look = Rewards::LookOf(entry);
  OfferPrize prize{.picture = look.picture,
                   .title = Rewards::TitleOf(reward),
                   .detail = DetailOf(entry),
                   .amount = look.text,
                   .rarity = look.rarity};
  // A chest shows its number of cards, whatever text its look has brought.
  if (const auto chest = entry.item.As<ChestData>())
    prize.amount = LocalizationKey("offers.cards").GetLocalized(chest->NCards());
  // Applies only if the look gave no text. A single thing gets no number.
  if (prize.amount.empty() && entry.amount > 1) prize.amount = Format("{0:N0}", entry.amount);
  // The entry's amount already includes the bonus, so it is divided out and rounded up: 1500 at a
  // bonus of 1.5 gives 1000, and 1000 gives 667. A bonus of 1 or less adds no second amount, which
  // also keeps zero out of the division.
  if (bonus > 1 && GrowsWithBonus(entry))
    prize.regularAmount = Format("{0:N0}", CeilToInt(static_cast<float>(entry.amount) / bonus));
  return prize;
}

}  // namespace

std::vector<OfferPrize> DescribePrizes(const StoreOffer& offer) {
  std::vector<OfferPrize> prizes;
  // The tank is taken from the pack's item, and a bonus of 1 keeps it free of a regular amount.
  if (const auto tank = offer.pack->CreateItem()->FirstClaimable<TankItem>())
    prizes.push_back(PrizeOf({tank->Data(), PassportUtil::PassportRewardItemType::Tanks, 1}, 1));
  for (const RewardEntry& entry : WithShellsAsOne(Rewards::EntriesOf(offer.Goods())))
    prizes.push_back(PrizeOf(entry, offer.bonus));
  // `Goods` can't contain VIP days, so they are added here.
  for (const auto& factory : offer.pack->ClaimablesFactories()) {
    if (const auto vip = factory.As<VipFactoryData>())
      prizes.push_back(
          {.picture = "sprites/packs/vip",
           .title = LocalizationKey("offers.vip").GetLocalized(),
           .amount =
               LocalizationKey("offers.days").GetLocalized(vip->VipChange().Duration().Days()),
           .rarity = ui::Rarity::Legendary});
    if (const auto pass = factory.As<FreeEnergyFactoryData>())
      prizes.push_back(
          {.picture = "sprites/purchases/unlimited_energy",
           .title = LocalizationKey("offers.freeEnergy").GetLocalized(),
           .amount = Rewards::HoursText(pass->FreeEnergyChange().Duration().TotalHours()),
           .rarity = ui::Rarity::Epic});
    // A coupon factory may lack its data, and such a coupon is left out because the reward is read
    // from that data.
    if (const auto coupon = factory.As<HcRewardCouponFactoryData>();
        coupon && coupon->HcRewardCouponData())
      prizes.push_back({.picture = "sprites/packs/coupon",
                        .title = LocalizationKey("useCoupon.gems").GetLocalized(),
                        .amount = Format("{0:N0}", coupon->HcRewardCouponData()->HcReward()),
                        .rarity = ui::Rarity::Epic});
    if (factory.As<NicknameFactoryData>())
      prizes.push_back({.picture = "sprites/packs/nickname",
                        .title = LocalizationKey("offers.nickname").GetLocalized()});
  }
  return prizes;
}

std::optional<OfferPrize> PaintingIn(const LocalAnnex& goods) {
  // Both lists must have an entry, since `front` below is undefined on an empty one. A caller gets
  // no painting if either is missing.
  if (goods.patterns.empty() || goods.decals.empty()) return std::nullopt;
  const auto nameOf = [](const Def<TankCustomsData>& custom) {
    return fmt::format("{} ({})", custom->Title(),
                       Rewards::HoursText(Rewards::WholeHoursOf(*custom)));
  };
  // Only the first pattern and the first decal are used; further ones do not appear in this prize.
  const Def<TankCustomsData>&pattern = goods.patterns.front(), &decal = goods.decals.front();
  // The pattern supplies the picture and the title, the decal the second picture and the detail
  // line.
  return OfferPrize{.picture = pattern->Thumbnail(),
                    .decal = decal->Thumbnail(),
                    .title = nameOf(pattern),
                    .detail = nameOf(decal),
                    .rarity = ui::Rarity::Epic};
}

// Sets every part on each call, including those with empty text, so an item that is used again
// keeps nothing of its previous prize.
void DynamicOfferPrizeItem::Show(const OfferPrize& prize) {
  _face->SetColor(ui::ColorOf(prize.rarity));
  _picture->SetSprite(prize.picture);
  ui::ShowOrHide(*_decal, prize.decal);
  _title->SetText(prize.title);
  ui::ShowOrHide(*_amount, prize.amount);
  ui::ShowOrHide(*_regularAmount, prize.regularAmount);
  ui::ShowOrHide(*_detail, prize.detail);
}
