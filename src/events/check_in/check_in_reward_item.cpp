/*
 * Fills one day of the check-in with a reward's title, amount, picture and tip. The public `Setup`
 * lets the base class lay out the reward, then resets the coupon part and adds the tip. The
 * `Set...Info` overrides work out the texts for one kind of reward each and hand them to a base
 * overload of `Setup`. `SetCashCouponsInfo` has to follow `Setup`, which hides what it shows.
 */
#include "events/check_in/check_in_reward_item.h"

#include "app/services.h"
#include "core/text/amount_texts.h"
#include "data/chests/chest_data.h"
#include "data/customs/tank_customs_data.h"
#include "data/gear/ammo_data.h"
#include "data/gear/unlimited_energy_data.h"
#include "data/packs/coupon_data.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/rewards/items/reward_looks.h"
#include "ui/kit/animate.h"
#include "ui/texts/effect_texts.h"
#include "ui/texts/localized_texts_common.h"

REGISTER_COMPONENT(CheckInRewardItem);

namespace {

// Builds the key from the name, so "chest" looks up "checkIn.tip.chest", and passes the parameters
// on to the localized text.
template <class... Parameters>
std::string DayTip(std::string_view name, const Parameters&... parameters) {
  return LocalizationKey(fmt::format("checkIn.tip.{}", name)).GetLocalized(parameters...);
}

// The first match wins, and a scale of exactly 1 does not count. Movement needs both forces
// raised: with a turn force of 1.1, a force of 1 and a base damage of 1.2, the result is Attack.
UIAttrType GetCustomsType(const TankAttributesChange& change) {
  if (change.TurnForce().Scale() > 1 && change.Force().Scale() > 1) return UIAttrType::Movement;
  if (change.BaseDamage().Scale() > 1) return UIAttrType::Attack;
  if (change.RoundsPerMinute().Scale() > 1) return UIAttrType::FireSpeed;
  return change.TotalEnergy().Scale() > 1 ? UIAttrType::Armor : UIAttrType::no;
}

}  // namespace

void CheckInRewardItem::Setup(const RewardItemData& data) {
  RewardItemBase::Setup(data);
  // Hidden on each setup, so that a coupon from an earlier use of the item does not stay visible.
  _cashContent->SetActive(false);
  _tipText->SetText(TipOf(data));
}

void CheckInRewardItem::SetChestInfo(const RewardItemData& data) {
  Setup(data);
  // Written after `Setup`, so that the amount is not overwritten by the base layout.
  _descriptionTwoText->SetText("x" + PlainAmount(data));
}

void CheckInRewardItem::SetCashCouponsInfo(const PackCouponData& coupon) {
  _cashContent->SetActive(true);
  _cashAmountText->SetText("+" + coupon.Discount());
}

// `day` counts from zero: day 0 is shown as day 1.
void CheckInRewardItem::SetDay(int day) {
  _dayText->SetText(LocalizationKey("checkIn.day").GetLocalized(day + 1));
}

// Returns at once while the stamp is still moving. A caller that wants to wait for it uses
// `kClaimSeconds`.
void CheckInRewardItem::Play() {
  SetReceived(true);
  ui::Animate(*_stamp, "stamp");
}

void CheckInRewardItem::SetCommonInfo(const RewardItemData& data) {
  std::string amount = data.IsFixed() ? "x" + PlainAmount(data) : PlainAmount(data);
  // Currencies replace the plain amount with a shortened one. A fixed reward shows the minimum
  // alone, a variable one shows both ends, as in "x5-x9" for 5 to 9.
  if (data.Type() == ItemType::HardCurrency || data.Type() == ItemType::SoftCurrency) {
    amount = "x" + Utils::MinifyLong(data.MinCount());
    if (!data.IsFixed()) amount += "-x" + Utils::MinifyLong(data.MaxCount());
  }
  const RewardItemTypeData record = RewardItemBaseUtil::RecordOf(data.Type(), rewardItemTypeDatas);
  Setup(record.Key().GetLocalized(), amount, record.Icon());
}

void CheckInRewardItem::SetFuelInfiniteInfo(const RewardItemData& data) {
  // The cast gives null if the reward carries no such data, and then the duration stays empty.
  const auto pass = data.Data().As<UnlimitedEnergyData>();
  Setup(Rewards::TitleOf(data), pass ? Rewards::HoursText(pass->Duration().TotalHours()) : "", {},
        true);
}

void CheckInRewardItem::SetCustomsInfo(const RewardItemData& data) {
  const auto custom = data.Data().As<TankCustomsData>();
  Setup(Rewards::TitleOf(data), custom ? Rewards::HoursText(Rewards::WholeHoursOf(*custom)) : "",
        Rewards::PictureOf(data));
}

void CheckInRewardItem::SetAmmoInfo(const RewardItemData& data) {
  Setup(Rewards::TitleOf(data), "x" + PlainAmount(data), Rewards::PictureOf(data));
}

std::string CheckInRewardItem::TipOf(const RewardItemData& data) {
  // The attached data decides before the type does, so the switch below is reached only without a
  // chest, ammo or customs record.
  if (const auto chest = data.Data().As<ChestData>()) return DayTip("chest", chest->NCards());
  if (const auto ammo = data.Data().As<AmmoData>()) {
    using Range = AmmoData::DistanceBias::RangeType;
    const Range range = ammo->DistanceMultiplier().range;
    // A range other than long or short gets the general ammo tip.
    return DayTip(range == Range::Long ? "ammoLong" : range == Range::Short ? "ammoShort" : "ammo");
  }
  if (const auto custom = data.Data().As<TankCustomsData>()) {
    const UIAttrType kind = GetCustomsType(custom->AttributesChange());
    return DayTip("customs", App::CommonLocalizedTexts().AttrKeysLower.Get(kind),
                  fmt::format("{}%", Utils::CustomsEffectNum(*custom)));
  }
  switch (data.Type()) {
    case ItemType::HardCurrency:
      return DayTip("hard");
    case ItemType::SoftCurrency:
      return DayTip("soft");
    case ItemType::Integral:
      return DayTip("score");
    case ItemType::Technology_Public:
    case ItemType::Technology_Private:
      return DayTip("tech");
    case ItemType::AmmoGroup:
      return DayTip("ammoGroup");
    case ItemType::Fuel_Infinite:
      return DayTip("energy");
    case ItemType::Props:
      return DayTip("cards");
    case ItemType::VipPoint:
      return DayTip("vip");
    default:
      // Types without a tip of their own leave the text empty.
      return {};
  }
}
