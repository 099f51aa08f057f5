// How the cell shows each kind of reward.
#include "garage/rewards/cells/common_reward_item.h"

#include "app/session.h"
#include "core/text/amount_texts.h"
#include "data/catalogue.h"
#include "data/chests/chest_data.h"
#include "data/customs/tank_customs_data.h"
#include "data/gear/ammo_data.h"
#include "data/gear/power_up_card_data.h"
#include "data/gear/unlimited_energy_data.h"
#include "data/tanks/tank_item.h"
#include "data/tokens/token_data.h"
#include "engine/canvas/controls/slider.h"
#include "engine/world/component_class.h"
#include "garage/rewards/cells/optional_parts.h"
#include "garage/rewards/cells/reward_effects.h"
#include "garage/rewards/cells/reward_item_tips_popup.h"
#include "garage/rewards/items/reward_looks.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"
#include "ui/texts/effect_texts.h"
#include "ui/texts/localized_texts_common.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(CommonRewardItem);

namespace {

// Kinds without a case give null. The cell is then filled from the kind and the amount alone.
Def<IdentifiedDefinition> FindRewardDefinition(CommonRewardItem::Kind kind, UniqueId id) {
  using enum CommonRewardItem::Kind;
  const Catalogue& catalogue = Catalogue::Current();
  switch (kind) {
    case Tanks:
      return catalogue.tanks.Get(id);
    case Chests:
      return catalogue.chests.Get(id);
    case Patterns:
      return catalogue.tankPatterns.Get(id);
    case Decals:
      return catalogue.tankDecals.Get(id);
    case UnlimitedEnergies:
      return catalogue.unlimitedEnergyPacks.Get(id);
    case PowerUpCards:
      return catalogue.powerUpCards.Get(id);
    case Ammos:
      return catalogue.ammo.Get(id);
    default:
      return nullptr;
  }
}

}  // namespace

// The listed parts start hidden because the later steps switch on just those that suit the reward.
// ShowBadge, for instance, activates the badge of the current kind.
void CommonRewardItem::Wire(Wiring& w) {
  w.OwnClick(&CommonRewardItem::ShowTip);
  w.StartsHidden(_fuelIcon, _receive, _receiveMask, _select, _goldBorder, _VictoryGiftAlert,
                 _FillCheckText, _alert, _CanCollectFx, _CanCollectAlert, _canCollectRewardBg,
                 _canCollectDayText, _fx_effect, _bannerGo, _topShow, _trueObj, _circularEff,
                 _slider, _VipIcon, _GlodIcon, _SoftIcon, _PatternsIcon, _AmmoIcon, _FuleIcon,
                 _ScoreIcon, _DecalIcon, _ChestIcon, _TechTreePointsIcon, couponIcon, _energyIcon,
                 _tankIcon, _powerUpCards);
}

void CommonRewardItem::Setup(const PassportUtil::RewardEntry& reward, bool special,
                             const HandlerResponses::Email::Annex* probabilityReward) {
  // Resolve runs for a special reward too, since it records the reward for the tip and sets the
  // tint, the rarity color and the badge. Only the title and the main icon are replaced
  // afterwards, so the amount is still the reward's own.
  Face face = Resolve(reward, probabilityReward);
  if (special) {
    const RewardItemTypeData group = RewardItemBaseUtil::RecordOf(ItemType::AmmoGroup);
    face.title = group.Key().GetLocalized();
    face.icon = group.Icon();
  }
  // AmountOf gives energy as bare digits, which the last overload can parse. A special cell leaves
  // the flag off and keeps the number as it is.
  Setup(face.title, face.amount, face.icon, reward.kind == Kind::UnlimitedEnergies,
        reward.kind == Kind::Energy && !special);
}

// Builds an entry from the looked-up definition and follows the same path as the other overload.
// It doesn't pass the energy flag, so an amount of energy stays a plain number here.
void CommonRewardItem::Setup(const RewardById& reward) {
  const Face face =
      Resolve({FindRewardDefinition(reward.kind, reward.id), reward.kind, reward.amount}, nullptr);
  Setup(face.title, face.amount, face.icon, reward.kind == Kind::UnlimitedEnergies);
}

// Both other overloads end here. Called directly, it leaves `current` and `currentData` as they
// were, so a cell that was only ever filled this way opens no tip.
void CommonRewardItem::Setup(std::string title, std::string amount, Asset<Sprite> icon, bool isFuel,
                             bool isFuelFull) {
  int energy = 0;
  const char* end = amount.data() + amount.size();
  // The whole text has to be a number: "20" passes, while "x20" or "5-10" stops before the end and
  // is shown unchanged.
  if (isFuelFull && !amount.empty() && std::from_chars(amount.data(), end, energy).ptr == end) {
    // With a maximum of 30, an amount of "30" reads as full, and "10" becomes the parameter of the
    // gain text.
    amount = energy >= App::UserProfile().MaxEnergy()
                 ? LocalizationKey("prize.full").GetLocalized()
                 : LocalizationKey("prize.energyGain").GetLocalized(energy);
  }
  Rewards::WriteIfPresent(_titleText, std::move(title));
  Rewards::WriteIfPresent(_amountText, std::move(amount));
  // The fuel badge takes the icon's place only if the layout has one. Otherwise the icon stays
  // visible. A null sprite hides it as well.
  Rewards::ShowIfPresent(_icon, icon && !(isFuel && _fuelIcon));
  Rewards::ShowIfPresent(_fuelIcon, isFuel);
  // The sprite is moved last, because the visibility check above still reads it.
  if (_icon) _icon->SetSprite(std::move(icon));
}

CommonRewardItem::Face CommonRewardItem::Resolve(
    const PassportUtil::RewardEntry& reward,
    const HandlerResponses::Email::Annex* probabilityReward) {
  // These two are set before anything else: ShowBadge, ShowTankParts and TipLine read them instead
  // of taking the reward as a parameter, and TipLine dereferences `current` unchecked.
  current = reward.kind;
  currentData = reward.item;
  const RewardItemData item = Rewards::ItemOf(reward);
  Face face{Rewards::TitleOf(item), AmountOf(reward, probabilityReward), Rewards::PictureOf(item)};
  // Replaced before ShowBadge and the return, so both get the final picture.
  if (reward.kind == Kind::Chests && _boxIcon) face.icon = *_boxIcon;
  if (reward.kind == Kind::OneDayVIP) face.title = LocalizationKey("prize.vipDays").GetLocalized(1);

  if (_icon) _icon->SetColor(Rewards::TintOf(item.Type()));
  if (_bg) _bg->SetColor(ui::ColorOf(Rewards::RarityOf(item)));
  if (_activeEffect) Rewards::ShowIfPresent(_fx_effect, reward.kind == Kind::TankToken);
  Rewards::ShowIfPresent(_bannerGo, reward.kind == Kind::TankToken && reward.item.As<TokenData>());
  Rewards::WriteIfPresent(_ArrmorText, Rewards::EffectOfGear(reward.item));
  if (_tipsData) _tipsData->SetText(TipLine());
  ShowBadge(face.icon);
  ShowTankParts();
  return face;
}

// Turns the amount into the text for its kind. Five ammo read "x5", or "5" when
// `isOpenNumberCrosssign` is off. Tokens and cards keep their "x" regardless of that flag, and
// kinds without a case get the bare number.
std::string CommonRewardItem::AmountOf(
    const PassportUtil::RewardEntry& reward,
    const HandlerResponses::Email::Annex* probabilityReward) const {
  const std::string cross = isOpenNumberCrosssign ? "x" : "";
  const std::string plain = std::to_string(reward.amount);
  const std::string shortened = cross + Utils::FiveWinsMinifyLong(reward.amount);
  const std::string vipMark = Rewards::IsForVip(reward.item) ? "<color=#F5BF41>(VIP)</color>" : "";
  const auto gear = reward.item.As<TimedGearData>();
  const auto energy = reward.item.As<UnlimitedEnergyData>();
  // Only the timed kinds below print this. Energy packs are cut to whole hours, so 90 minutes
  // count as 1. An item that is neither type gives 0.
  const int hours = gear     ? Rewards::WholeHoursOf(*gear)
                    : energy ? TruncateToInt(energy->Duration().TotalHours())
                             : 0;
  switch (reward.kind) {
    case Kind::OneDayVIP:
      return {};
    case Kind::Coupons:
    case Kind::CashCoupons:
      // Coupons read as one, whatever amount the entry carries.
      return cross + "1";
    case Kind::HardCurrency:
      return "<color=#F5BF41>" + shortened + "</color>";
    case Kind::TankShredCurrency:
    case Kind::SoftCurrency:
    case Kind::PointCurrency:
    case Kind::Score:
      return shortened;
    case Kind::Chests:
    case Kind::AmmoGroup:
    case Kind::TechTreePoints:
      return cross + plain;
    case Kind::Ammos:
      return cross + plain + vipMark;
    case Kind::Patterns:
    case Kind::Decals:
    case Kind::UnlimitedEnergies:
      return Rewards::HoursText(hours) + vipMark;
    case Kind::Drone:
    case Kind::Trail:
      return Rewards::HoursText(hours);
    case Kind::TankToken:
      if (!probabilityReward) return "x" + plain;
      for (const HandlerResponses::TokenReward& token : probabilityReward->tokens) {
        // The annex may list several tokens, so the id picks the one that belongs to this reward.
        // An amount of 5 with a range of 1 to 3 reads "6-8".
        if (token.id != IdOf(reward.item)) continue;
        const int64_t base = reward.amount;
        return Format("{0}-{1}", base + token.minToken, base + token.maxToken);
      }
      // No token matched, so the amount is written like that of a card, as in "x5".
      [[fallthrough]];
    case Kind::PowerUpCards:
    case Kind::CommonCards:
    case Kind::RareCards:
    case Kind::LegendaryCard:
      return "x" + plain;
    default:
      return plain;
  }
}

void CommonRewardItem::ShowBadge(const Asset<Sprite>& icon) {
  // Clears the badge of the previous reward first. Without this, a cell that is set up again could
  // show two badges.
  ResetDailyLogion();
  struct Row {
    Kind kind;
    const Ref<SceneObject>& badge;
    // True for badges that display the reward's own picture. The others keep the sprite from their
    // layout.
    bool takesIcon = false;
  };
  const Row rows[] = {{Kind::Tanks, _tankIcon, true},
                      {Kind::Coupons, couponIcon},
                      {Kind::TankShredCurrency, _SoftIcon},
                      {Kind::SoftCurrency, _SoftIcon},
                      {Kind::Chests, _ChestIcon},
                      {Kind::Patterns, _PatternsIcon, true},
                      {Kind::Decals, _DecalIcon, true},
                      {Kind::Energy, _energyIcon, true},
                      {Kind::PowerUpCards, _powerUpCards, true},
                      {Kind::Ammos, _AmmoIcon, true},
                      {Kind::HardCurrency, _GlodIcon},
                      {Kind::TechTreePoints, _TechTreePointsIcon},
                      {Kind::Score, _ScoreIcon}};
  for (const Row& row : rows) {
    if (row.kind != current || !row.badge) continue;
    row.badge->SetActive(true);
    // The search includes inactive objects, so an image that is switched off still receives the
    // picture.
    Image* image = row.badge->GetComponentInChildren<Image>(Search::IncludeInactive);
    if (image && row.takesIcon) image->SetSprite(icon);
  }
}

// A tank with a badge shows the top part and hides the amount. In a layout without that badge, a
// tank keeps its amount like the other kinds.
void CommonRewardItem::ShowTankParts() {
  const Def<TankData> tank = currentData.As<TankData>();
  const bool hasBadge = current == Kind::Tanks && _tankIcon;
  Rewards::ShowIfPresent(_topShow, hasBadge);
  Rewards::ShowIfPresent(_amountText, !hasBadge);
  if (!_tankPowerText) return;
  // Empties the text, or a cell used earlier for a tank would keep that tank's power.
  if (!tank) return _tankPowerText->SetText("");
  const auto item = DataItemExtensions::FirstOrCreate(App::UserProfile().Inventory().Items(), tank);
  _tankPowerText->SetText(Format("{0:N0}", UIAttributes::CurrentTankPower(tank->Mass(), *item)));
}

// Checks the definition's type first, because those lines need values from it, and falls back to
// the kind. The name is appended to a common prefix, so "chest" looks up "prize.line.chest".
std::string CommonRewardItem::TipLine() const {
  const auto line = [](std::string_view name, const auto&... parameters) {
    return LocalizationKey(fmt::format("prize.line.{}", name)).GetLocalized(parameters...);
  };
  if (const auto chest = currentData.As<ChestData>()) return line("chest", chest->NCards());
  if (const auto custom = currentData.As<TankCustomsData>()) {
    return line("custom",
                LocalizedTextsCommon::Instance().AttrKeysLower.Get(GetCustomsType(*custom)),
                Format("{0}%", Utils::CustomsEffectNum(*custom)));
  }
  // The kind is checked too, so an ammo definition that comes with another kind, such as
  // AmmoGroup, gets the line of that kind.
  if (const auto ammo = currentData.As<AmmoData>(); ammo && current == Kind::Ammos) {
    using Range = AmmoData::DistanceBias::RangeType;
    const Range range = ammo->DistanceMultiplier().range;
    return line(range == Range::Long    ? "longAmmo"
                : range == Range::Short ? "shortAmmo"
                                        : "anyAmmo");
  }
  switch (*current) {
    case Kind::SoftCurrency:
      return line("coins");
    case Kind::HardCurrency:
      return line("gems");
    case Kind::UnlimitedEnergies:
    case Kind::Energy:
      return line("energy");
    case Kind::PowerUpCards:
      return line("cards");
    case Kind::AmmoGroup:
      return line("ammo");
    case Kind::TechTreePoints:
    case Kind::LocalTechTreePoints:
      return line("tech");
    case Kind::Score:
      return line("score");
    case Kind::VipPoints:
      return line("vipPoints");
    default:
      // An empty line clears the tip text in Resolve, so nothing remains from the reward before.
      return {};
  }
}

void CommonRewardItem::ShowTip() {
  // `current` is empty until Resolve has run, and a tap does nothing until then.
  if (current) RewardItemTipsPopup::Get()->ShowItem(currentData, *current, 1, &RectOf(*this), 0, 1);
}

double CommonRewardItem::GetPatternDecalHours(const TimedGearData& gear) {
  return Rewards::HoursOf(gear);
}

// A scale above 1 counts as an improvement, and the first match wins. Movement needs both forces
// raised: with a turn force of 1.1, a force of 1 and a damage of 1.05, the result is Attack. If
// nothing is raised, it is `no`.
UIAttrType CommonRewardItem::GetCustomsType(const TankCustomsData& custom) {
  const TankAttributesChange& change = custom.AttributesChange();
  if (change.TurnForce().Scale() > 1 && change.Force().Scale() > 1) return UIAttrType::Movement;
  if (change.BaseDamage().Scale() > 1) return UIAttrType::Attack;
  if (change.RoundsPerMinute().Scale() > 1) return UIAttrType::FireSpeed;
  return change.TotalEnergy().Scale() > 1 ? UIAttrType::Armor : UIAttrType::no;
}
