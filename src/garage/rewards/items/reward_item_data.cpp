/*
 * Gives each item type its texts and picture from one constant table, and translates the kinds of
 * a reward list into item types. `RecordOf` uses the item type as an index into the table and
 * builds the text keys from the row's name. `ConvertItemType` searches a second, smaller table and
 * reports whether it found the kind. Nothing here keeps state, and the keys are handed out
 * untranslated.
 */
#include "garage/rewards/items/reward_item_data.h"

namespace RewardItemBaseUtil {
namespace {

// The texts of a kind are "prize.NAME", "prize.NAME.about" and "prize.NAME.where".
struct KindRow {
  // Rows may share a name and with it all three texts: both ammo rows give "prize.ammo", and the
  // last two rows share "prize.upgradeCard" but differ in their picture.
  std::string_view name;
  const char* picture;
};

// In the order of `ItemType`.
constexpr KindRow kKindRows[] = {{"gems", "sprites/rewards/gems"},
                                 {"coins", "sprites/rewards/coins"},
                                 {"score", "ui/icons/experience"},
                                 {"globalTech", "ui/icons/global_tech"},
                                 {"tankTech", "ui/icons/tech"},
                                 {"ammo", "sprites/packs/shells"},
                                 {"ammo", "sprites/packs/shells"},
                                 {"unlimitedEnergy", "sprites/purchases/unlimited_energy"},
                                 {"fullEnergy", "sprites/packs/energy"},
                                 {"energy", "sprites/packs/energy"},
                                 {"painting", "ui/icons/paint"},
                                 {"cards", "sprites/rewards/cards"},
                                 {"coupon", "sprites/packs/coupon"},
                                 {"vipPoints", "sprites/packs/vip"},
                                 {"passScore", "ui/icons/star"},
                                 {"medal", "ui/icons/medal"},
                                 {"shreds", "ui/icons/shred"},
                                 {"points", "ui/icons/point"},
                                 {"rareCards", "sprites/rewards/cards"},
                                 {"legendaryCards", "sprites/rewards/cards"},
                                 {"commonCards", "sprites/rewards/cards"},
                                 {"cashCoupon", "sprites/packs/coupon"},
                                 {"tankToken", "sprites/tokens/tankToken"},
                                 {"drone", "ui/icons/drone"},
                                 {"trail", "ui/icons/fire"},
                                 {"ticket", "sprites/tokens/raffleTicket"},
                                 {"warPoints", "sprites/tokens/warPoints"},
                                 {"fragment", "sprites/tokens/commonFragment"},
                                 {"commanderMedal", "sprites/tokens/commanderMedal"},
                                 {"discountCard", "sprites/tokens/halfPrice"},
                                 {"upgradeCard", "sprites/tokens/finish"},
                                 {"upgradeCard", "sprites/tokens/skip3h"}};
// `RecordOf` indexes without a check, so a new item type needs a row at the same position. This
// catches a missing or surplus row as long as `PartReduceWaitTimeCard` stays the last type, but
// two swapped rows would still compile.
static_assert(std::size(kKindRows) == static_cast<size_t>(ItemType::PartReduceWaitTimeCard) + 1);

}  // namespace

bool ConvertItemType(PassportUtil::PassportRewardItemType kind, ItemType& type) {
  using Kind = PassportUtil::PassportRewardItemType;
  // Several kinds may lead to one type: decals and patterns both become `Painting`. Kinds left out
  // here, such as `CashCoupons` and `PointCurrency`, make the function return false;
  // `Rewards::ItemOf` gives those two their type itself.
  static constexpr std::pair<Kind, ItemType> kTypeMapping[] = {
      {Kind::Ammos, ItemType::Ammo},
      {Kind::AmmoGroup, ItemType::AmmoGroup},
      {Kind::Coupons, ItemType::Coupon},
      {Kind::Decals, ItemType::Painting},
      {Kind::Patterns, ItemType::Painting},
      {Kind::Energy, ItemType::Fuel_Point},
      {Kind::HardCurrency, ItemType::HardCurrency},
      {Kind::SoftCurrency, ItemType::SoftCurrency},
      {Kind::LocalTechTreePoints, ItemType::Technology_Private},
      {Kind::TechTreePoints, ItemType::Technology_Public},
      {Kind::PowerUpCards, ItemType::Props},
      {Kind::Score, ItemType::Integral},
      {Kind::UnlimitedEnergies, ItemType::Fuel_Infinite},
      {Kind::VipPoints, ItemType::VipPoint},
      {Kind::TankShredCurrency, ItemType::TankShredCurrency},
      {Kind::Drone, ItemType::Drone},
      {Kind::TankToken, ItemType::TankToken},
      {Kind::Trail, ItemType::Trail},
      {Kind::PassScore, ItemType::PassScore}};
  const auto found = std::ranges::find(kTypeMapping, kind, &std::pair<Kind, ItemType>::first);
  const bool known = found != std::end(kTypeMapping);
  // The type is written on failure too, so a caller that ignores the result still holds a defined
  // value.
  type = known ? found->second : ItemType::SoftCurrency;
  return known;
}

RewardItemTipsTypeData RecordOf(ItemType type) {
  const KindRow& row = kKindRows[static_cast<size_t>(type)];
  const std::string key = fmt::format("prize.{}", row.name);
  // The first row, for instance, yields "prize.gems", "prize.gems.about" and "prize.gems.where".
  // The inner braces fill the base record, and the last two keys fill the tip's lines.
  return {{type, key, row.picture}, key + ".about", key + ".where"};
}

}  // namespace RewardItemBaseUtil
