/*
 * Turns a reward into two lines of text, an icon and a tint on a list cell. Setup with a
 * RewardItemData picks a filling by the item's type; the filling builds the strings and hands them
 * to the other Setup, which writes them to the widgets. Keep runs last and stores the reward,
 * which a tap needs to open the tip. The Setup that takes strings stores no reward itself. The
 * seven-day cell follows the same path, but puts the amount on the first line for the kinds it
 * fills itself.
 */
#include "garage/rewards/cells/reward_item_base.h"

#include "core/text/amount_texts.h"
#include "data/customs/tank_customs_data.h"
#include "data/customs/tank_trail_data.h"
#include "data/gear/unlimited_energy_data.h"
#include "data/tokens/token_kinds.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/rewards/cells/reward_item_tips_popup.h"
#include "garage/rewards/items/reward_looks.h"
#include "ui/texts/effect_texts.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(RewardItemBase);
REGISTER_COMPONENT(RewardItemBaseForSevenDays);

namespace {

std::string UnlimitedHours(const RewardItemData& data) {
  const auto energy = data.Data().As<UnlimitedEnergyData>();
  return energy ? Rewards::HoursText(energy->Duration().TotalHours()) : "";
}

// A fixed 5000 gives "5,000", and a range from 5000 to 10000 gives "5,000-10,000".
std::string FullAmount(const RewardItemData& data) {
  return Format(data.IsFixed() ? "{0:N0}" : "{0:N0}-{1:N0}", data.MinCount(), data.MaxCount());
}

}  // namespace

void RewardItemBase::Wire(Wiring& w) {
  // ClickShowTips is virtual, so a tap on a derived cell runs that cell's own version.
  w.OwnClick([this] { ClickShowTips(); });
  w.Click(_See, &RewardItemBase::SeeJumpTo);
  w.StartsHidden(_fuelInfiniteObj, _See);
}

void RewardItemBase::Setup(const RewardItemData& data) {
  using enum ItemType;
  switch (data.Type()) {
    case HardCurrency:
    case SoftCurrency:
    case Integral:
    case Technology_Public:
    case Technology_Private:
    case Fuel_Point:
    case VipPoint:
    case TankShredCurrency:
      // A chest or a tank has no type of its own, and is known by its definition.
      data.Data() ? SetOtherInfo(data) : SetCommonInfo(data);
      break;
    // Takes its name and icon from the record of the type even when the data has a definition,
    // unlike the currencies above.
    case AmmoGroup:
      SetCommonInfo(data);
      break;
    case Ammo:
      SetAmmoInfo(data);
      break;
    case Fuel_Infinite:
      SetFuelInfiniteInfo(data);
      break;
    case Painting:
      SetCustomsInfo(data);
      break;
    case TankToken:
      SetTokenInfo(data);
      break;
    case Trail:
      SetTrailInfo(data);
      break;
    case CommanderFragment:
      SetCommanderFragmentInfo(data);
      break;
    case CommanderMedal:
      SetCommanderMedalInfo(data);
      break;
    default:
      SetOtherInfo(data);
  }
  Keep(data);
}

// Both versions of Setup that take a reward end here, so the tip matches what the cell shows. The
// tint is written on each call, so a cell that is filled again loses the tint of its former
// reward.
void RewardItemBase::Keep(const RewardItemData& data) {
  _rewardData = data;
  _icon->SetColor(Rewards::TintOf(data.Type()));
  if (_rarityFace) _rarityFace->SetColor(ui::ColorOf(Rewards::RarityOf(data)));
}

void RewardItemBase::Setup(std::string descriptionOne, std::string descriptionTwo,
                           Asset<Sprite> sprite, bool fuelInfinite, bool allowNewLine,
                           bool isPattern) {
  _descriptionOneText->SetText(Rewards::Wrappable(std::move(descriptionOne), allowNewLine));
  _descriptionTwoText->SetText(Rewards::Wrappable(std::move(descriptionTwo), allowNewLine));
  _icon->SetSprite(std::move(sprite));
  // The icon and the infinite fuel object take turns: exactly one of them is active after a fill.
  // Callers that pass fuelInfinite can therefore leave the sprite empty.
  _icon->SetActive(!fuelInfinite);
  _fuelInfiniteObj->SetActive(fuelInfinite);
  // Each fill sets the button again, so AddSeeJumpToFunc has to be called after Setup; called
  // before, its button would be hidden unless isPattern is true.
  if (_See) _See->SetActive(isPattern);
}

void RewardItemBase::ClickShowTips() {
  // Nothing opens until Keep has stored a reward. The 10 is added to the tip's sorting order,
  // which makes it 910.
  if (_rewardData) RewardItemTipsPopup::Get()->ShowItem(*_rewardData, &RectOf(*this), 0, 10);
}

void RewardItemBase::AddSeeJumpToFunc(std::function<void()> action) {
  SeeFunc = std::move(action);
  if (_See) _See->SetActive(true);
}

// With no action set, the see button opens the tip, as a tap on the cell does.
void RewardItemBase::SeeJumpTo() { SeeFunc ? SeeFunc() : ClickShowTips(); }

void RewardItemBase::SetIconTransform(float x, float y, float width, float height) {
  RectOf(_icon).SetSize({width, height});
  _icon->Object().SetLocalPosition({x, y, 0});
}

std::string RewardItemBase::PlainAmount(const RewardItemData& data) {
  return Format(data.IsFixed() ? "{0}" : "{0}-{1}", data.MinCount(), data.MaxCount());
}

std::string RewardItemBase::GroupedAmount(const RewardItemData& data) {
  if (data.IsFixed()) return FullAmount(data);
  return Format("{0}-{1:N0}", Utils::MinifyLong(data.MinCount()), data.MaxCount());
}

std::string RewardItemBase::GoldAmount(const RewardItemData& data) {
  // The gold is fixed here. _durationColor starts with the same value but colours only the hours
  // in TitleWithHours, so a change to it does not reach the amounts.
  return Format("<color=#f5bf41>{0}</color>", FullAmount(data));
}

std::string RewardItemBase::TitleWithHours(const RewardItemData& data) const {
  const auto gear = data.Data().As<TimedGearData>();
  // Only timed gear has hours to add; other rewards get their bare title.
  if (!gear) return Rewards::TitleOf(data);
  return Format("{0} <color=#{1}>({2})</color>", gear->Title(), _durationColor.ToHex(),
                Rewards::HoursText(Rewards::WholeHoursOf(*gear)));
}

void RewardItemBase::SetCommonInfo(const RewardItemData& data) {
  const RewardItemTypeData record = RewardItemBaseUtil::RecordOf(data.Type(), rewardItemTypeDatas);
  Setup(record.Key().GetLocalized(),
        data.Type() == ItemType::HardCurrency   ? GoldAmount(data)
        : data.Type() == ItemType::SoftCurrency ? GroupedAmount(data)
                                                : PlainAmount(data),
        record.Icon());
}

void RewardItemBase::SetFuelInfiniteInfo(const RewardItemData& data) {
  Setup(Rewards::TitleOf(data), UnlimitedHours(data), {}, true);
}

void RewardItemBase::SetCustomsInfo(const RewardItemData& data) {
  const auto custom = data.Data().As<TankCustomsData>();
  // Data that is not a TankCustomsData leaves the second line empty. The last argument shows the
  // see button, if the layout has one.
  Setup(TitleWithHours(data), custom ? Utils::CustomsEffectText(*custom) : "",
        Rewards::PictureOf(data), false, true, true);
}

void RewardItemBase::SetTrailInfo(const RewardItemData& data) {
  const auto trail = data.Data().As<TankTrailData>();
  Setup(TitleWithHours(data), trail ? Utils::TrailEffectText(*trail) : "", Rewards::PictureOf(data),
        false, true, true);
}

void RewardItemBase::SetTokenInfo(const RewardItemData& data) {
  std::string title = Rewards::TitleOf(data);
  // The reduced hours go into the title, because the second line is taken by the amount.
  if (const auto card = data.Data().As<PartReduceWaitTimeCard>())
    title += " " + Rewards::HoursText(card->ReduceHours());
  Setup(title, "x" + GroupedAmount(data), Rewards::PictureOf(data), false, true, true);
}

void RewardItemBase::SetCommanderFragmentInfo(const RewardItemData& data) {
  // The qualified name bypasses virtual dispatch. A derived cell that overrides SetOtherInfo does
  // not change how fragments are shown; it has to override this method as well. The same holds for
  // the two methods below.
  RewardItemBase::SetOtherInfo(data);
}
void RewardItemBase::SetCommanderMedalInfo(const RewardItemData& data) {
  RewardItemBase::SetOtherInfo(data);
}
void RewardItemBase::SetIntegralTokenInfo(const RewardItemData& data) {
  RewardItemBase::SetOtherInfo(data);
}

void RewardItemBase::SetAmmoInfo(const RewardItemData& data) {
  Setup(Rewards::TitleOf(data), PlainAmount(data), Rewards::PictureOf(data));
}

void RewardItemBase::SetOtherInfo(const RewardItemData& data) {
  Setup(TitleWithHours(data), GroupedAmount(data), Rewards::PictureOf(data));
}

// Trails and tokens fall to SetCommonInfo here, so they show an amount and no see button.
// Paintings use the inherited filling and keep their title on the first line.
void RewardItemBaseForSevenDays::Setup(const RewardItemData& data) {
  switch (data.Type()) {
    case ItemType::Ammo:
      SetAmmoInfo(data);
      break;
    case ItemType::Fuel_Infinite:
      SetFuelInfiniteInfo(data);
      break;
    case ItemType::Painting:
      SetCustomsInfo(data);
      break;
    default:
      SetCommonInfo(data);
  }
  Keep(data);
}

void RewardItemBaseForSevenDays::ClickShowTips() {
  if (_rewardData) RewardItemTipsPopup::Get()->ShowItem(*_rewardData, &RectOf(*this), 0, 3);
}

void RewardItemBaseForSevenDays::SetCommonInfo(const RewardItemData& data) {
  const RewardItemTypeData record = RewardItemBaseUtil::RecordOf(data.Type(), rewardItemTypeDatas);
  // Soft currency is not shortened here: a range from 100000 to 300000 reads "100,000-300,000",
  // where the base cell writes "100K-300,000".
  const std::string amount = data.Type() == ItemType::HardCurrency   ? GoldAmount(data)
                             : data.Type() == ItemType::SoftCurrency ? FullAmount(data)
                                                                     : PlainAmount(data);
  // A definition takes precedence over the type's record, so a reward that has one shows its own
  // title and picture.
  if (data.Data())
    Setup(amount, Rewards::TitleOf(data), Rewards::PictureOf(data));
  else
    Setup(amount, record.Key().GetLocalized(), record.Icon());
}

void RewardItemBaseForSevenDays::SetFuelInfiniteInfo(const RewardItemData& data) {
  Setup(UnlimitedHours(data), Rewards::TitleOf(data), {}, true);
}

void RewardItemBaseForSevenDays::SetAmmoInfo(const RewardItemData& data) {
  Setup(PlainAmount(data), Rewards::TitleOf(data), Rewards::PictureOf(data));
}
