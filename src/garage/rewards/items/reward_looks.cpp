/*
 * Turns a reward into what a view shows: a title, a picture, a rarity and an amount or a text. An
 * annex becomes a list of entries, `ItemOf` makes each entry a `RewardItemData`, and `LookOf`
 * gathers the picture, rarity and text of that item. The definition is asked first, and the record
 * or rarity of the item type fills in where it has nothing to tell. Only the durations of timed
 * gear depend on the player, through the profile and its VIP state.
 */
#include "garage/rewards/items/reward_looks.h"

#include "app/session.h"
#include "core/text/amount_texts.h"
#include "data/chests/chest_data.h"
#include "data/customs/timed_gear.h"
#include "data/gear/ammo_data.h"
#include "data/gear/power_up_card_data.h"
#include "data/gear/unlimited_energy_data.h"
#include "data/progress/medal_data.h"
#include "data/tanks/tank_data.h"
#include "data/tokens/token_kinds.h"
#include "profile/local_profile.h"

namespace Rewards {
namespace {

// Lets the profile tell the duration of a piece that the player does not have yet.
struct NewGear final : TimedGearItem {
  // The base takes a pointer to a mutable definition, hence the cast. The object only serves as an
  // argument for the profile's duration queries in `HoursOf`.
  explicit NewGear(const TimedGearData& gear) : TimedGearItem(const_cast<TimedGearData*>(&gear)) {}
};

// A tile has room for "3-5K", but not for "3000-5000".
std::string RangeText(int least, int most) {
  constexpr int kThousand = 1000, kStep = 100;
  // The short form has one decimal, so both ends must be multiples of 100 to be shown exactly:
  // 1500 and 2500 give "1.5-2.5K", while 1550 and 2500 are written out in full. Only the lower end
  // is compared with 1000, as the upper one is expected to be larger.
  if (least < kThousand || least % kStep != 0 || most % kStep != 0)
    return Utils::FormatNumber(least) + "-" + Utils::FormatNumber(most);
  return Format("{0:0.#}-{1:0.#}K", static_cast<double>(least) / kThousand,
                static_cast<double>(most) / kThousand);
}

std::string RarityText(const Def<IdentifiedDefinition>& data) {
  if (const auto gear = data.As<TimedGearData>()) return gear->Rarity();
  if (const auto ammo = data.As<AmmoData>()) return ammo->Rarity();
  return {};
}

// The names are shifted by one step: a card's `Legendary` is `Epic` on a tile, and only
// `GoldenLegend` reaches the tile's `Legendary`.
ui::Rarity RarityOfCard(PowerUpCardData::Rarity rarity) {
  switch (rarity) {
    case PowerUpCardData::Rarity::Rare:
      return ui::Rarity::Rare;
    case PowerUpCardData::Rarity::Legendary:
      return ui::Rarity::Epic;
    case PowerUpCardData::Rarity::GoldenLegend:
      return ui::Rarity::Legendary;
    default:
      return ui::Rarity::Common;
  }
}

// Chest types without a case of their own count as `Legendary`, so a new plain chest needs a case
// here.
ui::Rarity RarityOfChest(ChestType type) {
  switch (type) {
    case ChestType::Common:
      return ui::Rarity::Uncommon;
    case ChestType::Rare:
      return ui::Rarity::Rare;
    case ChestType::Platinum:
    case ChestType::Diamond:
      return ui::Rarity::Epic;
    default:
      return ui::Rarity::Legendary;
  }
}

// The lowest rarity that `RarityOf` gives a reward of this type, unless a card, chest, tank or VIP
// definition decides it first. Types that are not listed, such as `Painting` and `Trail`, get
// `Rare`.
ui::Rarity RarityOfKind(ItemType type) {
  using enum ItemType;
  switch (type) {
    case SoftCurrency:
    case Integral:
    case NormalProps:
    case Props:
      return ui::Rarity::Common;
    case Ammo:
    case AmmoGroup:
    case Fuel_Point:
    case Fuel_Full:
    case Technology_Private:
    case PassScore:
      return ui::Rarity::Uncommon;
    case HardCurrency:
    case Fuel_Infinite:
    case EpicProps:
    case Drone:
    case CommanderFragment:
    case Lottery:
      return ui::Rarity::Epic;
    case TankShredCurrency:
    case TankToken:
    case ChampionshipMedal:
    case PointCurrency:
      return ui::Rarity::Legendary;
    default:
      return ui::Rarity::Rare;
  }
}

}  // namespace

std::string RarityNameOf(const PowerUpCardData& card) {
  // Indexed by the value of the card's rarity, so the names must follow the order of that enum,
  // and a fifth rarity would need a fifth name.
  static constexpr const char* kNames[] = {"prize.rarity.common", "prize.rarity.rare",
                                           "prize.rarity.legendary", "prize.rarity.golden"};
  return LocalizationKey(kNames[std::to_underlying(card.CardRarity())]).GetLocalized();
}

RewardItemData ItemOf(const PassportUtil::RewardEntry& entry) {
  using Kind = PassportUtil::PassportRewardItemType;
  ItemType type;
  // The result can be ignored because `type` is set either way. The switch then corrects the kinds
  // that the conversion does not know or, for tokens, knows too coarsely.
  RewardItemBaseUtil::ConvertItemType(entry.kind, type);
  switch (entry.kind) {
    case Kind::CommonCards:
      type = ItemType::NormalProps;
      break;
    case Kind::RareCards:
      type = ItemType::RareProps;
      break;
    case Kind::LegendaryCard:
      type = ItemType::EpicProps;
      break;
    case Kind::CashCoupons:
      type = ItemType::CashCoupon;
      break;
    case Kind::PointCurrency:
      type = ItemType::PointCurrency;
      break;
    case Kind::OneDayVIP:
      type = ItemType::VipPoint;
      break;
    case Kind::TankToken:
      type = TypeOfToken(entry.item.As<TokenData>());
      break;
    case Kind::AmmoGroup:
      // The definition is dropped here, so the title, picture and rarity of an ammunition group
      // come from its item type alone.
      return {nullptr, type, entry.amount};
    default:
      break;
  }
  return {entry.item, type, entry.amount};
}

// The first class that fits decides. A token of none of these classes counts as a plain
// `TankToken`.
ItemType TypeOfToken(const Def<TokenData>& token) {
  if (token.As<RaffleTicketsData>()) return ItemType::Lottery;
  if (token.As<IntegralTokenData>()) return ItemType::IntegralToken;
  if (token.As<CommanderFragmentData>()) return ItemType::CommanderFragment;
  if (token.As<CommanderMedalData>()) return ItemType::CommanderMedal;
  if (token.As<PartUpgradeDiscountCard>()) return ItemType::PartUpgradeDiscountCard;
  if (token.As<PartFinishUpgradeCard>()) return ItemType::PartFinishUpgradeCard;
  if (token.As<PartReduceWaitTimeCard>()) return ItemType::PartReduceWaitTimeCard;
  return ItemType::TankToken;
}

std::string TitleOf(const RewardItemData& reward) {
  const Def<IdentifiedDefinition>& data = reward.Data();
  // A `dynamic_cast` of a null pointer gives null, so a plain amount passes this test and ends at
  // the title of its item type.
  if (const auto* titled = dynamic_cast<const ITitled*>(data.get())) return titled->Title();
  if (const auto tank = data.As<TankData>()) return tank->Title();
  if (const auto energy = data.As<UnlimitedEnergyData>()) return energy->Title();
  return RewardItemBaseUtil::RecordOf(reward.Type()).Key().GetLocalized();
}

Asset<Sprite> PictureOf(const RewardItemData& reward) {
  const Def<IdentifiedDefinition>& data = reward.Data();
  // Later sources replace earlier ones: a medal's sprite takes the place of the thumbnail even if
  // it is empty, but ammunition gives up its thumbnail only for a 3D one that exists. If nothing
  // is left, the picture of the item type steps in.
  Asset<Sprite> own = PassportUtil::RewardEntry{data}.Thumbnail();
  if (const auto medal = data.As<MedalData>()) own = medal->Sprite();
  if (const auto ammo = data.As<AmmoData>(); ammo && ammo->Thumbnail3D()) own = ammo->Thumbnail3D();
  return own ? own : RewardItemBaseUtil::RecordOf(reward.Type()).Icon();
}

ui::Rarity RarityOf(const RewardItemData& reward) {
  const Def<IdentifiedDefinition>& data = reward.Data();
  if (const auto card = data.As<PowerUpCardData>()) return RarityOfCard(card->CardRarity());
  if (const auto chest = data.As<ChestData>()) return RarityOfChest(chest->ChestType());
  if (data.As<TankData>() || IsForVip(data)) return ui::Rarity::Legendary;
  const ui::Rarity stated = RarityOfCard(PowerUpCardData::RarityFromString(RarityText(data)));
  // The kind sets a floor that the stated rarity can only raise: a drone stated as `Rare` is still
  // shown as `Epic`. `std::max` compares the values of the enumerators, so `ui::Rarity` must be
  // declared from the lowest to the highest.
  return std::max(stated, RarityOfKind(reward.Type()));
}

Color TintOf(ItemType type) {
  if (type == ItemType::RareProps) return Color::Rgb(0x8ED6FF);
  return type == ItemType::EpicProps ? Color::Rgb(0xD2A8FF) : Color::White();
}

double HoursOf(const TimedGearData& gear) {
  const User::LocalProfile& profile = App::UserProfile();
  const NewGear piece(gear);
  // The bonus needs both a piece that VIP affects and a player who has VIP. In all other cases the
  // plain duration counts.
  return (gear.AffectedByVIP() && profile.HasVip() ? profile.GetExpirableDurationWithVip(piece)
                                                   : profile.GetExpirableDurationNoVip(piece))
      .TotalHours();
}

// Cuts off the fraction instead of rounding, so 23.9 hours count as 23.
int WholeHoursOf(const TimedGearData& gear) { return TruncateToInt(HoursOf(gear)); }

std::string HoursText(double hours) { return LocalizationKey("prize.hours").GetLocalized(hours); }

std::string Wrappable(std::string text, bool allowNewLine) {
  // The no-break space contains no plain space, so the next search can start at the same position
  // without finding it again. With `allowNewLine`, the loop ends before its first search.
  for (size_t at = 0; !allowNewLine && (at = text.find(' ', at)) != std::string::npos;)
    text.replace(at, 1, "\u00A0");
  return text;
}

bool IsForVip(const Def<IdentifiedDefinition>& data) { return RarityText(data) == "Vip"; }

ui::RewardLook LookOf(const RewardItemData& reward, ui::RewardState state) {
  ui::RewardLook look{PictureOf(reward), reward.MinCount(), RarityOf(reward), state};
  // A duration goes before a range. Hours of gear are cut to whole ones, while those of energy are
  // passed on as they are. A fixed amount sets no text and leaves the tile with the count given
  // above.
  if (const auto gear = reward.Data().As<TimedGearData>())
    look.text = HoursText(WholeHoursOf(*gear));
  else if (const auto energy = reward.Data().As<UnlimitedEnergyData>())
    look.text = HoursText(energy->Duration().TotalHours());
  else if (!reward.IsFixed())
    look.text = RangeText(reward.MinCount(), reward.MaxCount());
  return look;
}

ui::RewardLook LookOf(const PassportUtil::RewardEntry& entry, ui::RewardState state) {
  return LookOf(ItemOf(entry), state);
}

std::vector<PassportUtil::RewardEntry> EntriesOf(const LocalAnnex& annex) {
  std::vector<PassportUtil::RewardEntry> entries = PassportUtil::GetList(annex, false);
  using enum PassportUtil::PassportRewardItemType;
  // These two amounts are added at the end, so the order of the list before them is kept. Neither
  // has a definition, and an amount of 0 adds no entry.
  if (annex.pointCurrency > 0) entries.push_back({{}, PointCurrency, annex.pointCurrency});
  if (annex.passScore > 0) entries.push_back({{}, PassScore, annex.passScore});
  return entries;
}

std::vector<ui::RewardLook> LooksOf(const LocalAnnex& annex, ui::RewardState state) {
  std::vector<ui::RewardLook> looks;
  for (const PassportUtil::RewardEntry& entry : EntriesOf(annex))
    looks.push_back(LookOf(entry, state));
  return looks;
}

}  // namespace Rewards
