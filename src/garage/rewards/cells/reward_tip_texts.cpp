// What the tip says about each kind of reward.
#include "app/session.h"
#include "core/text/amount_texts.h"
#include "data/chests/chest_data.h"
#include "data/customs/tank_customs_data.h"
#include "data/customs/tank_trail_data.h"
#include "data/gear/ammo_data.h"
#include "data/gear/drone_data.h"
#include "data/gear/power_up_card_data.h"
#include "data/gear/unlimited_energy_data.h"
#include "data/tanks/tank_data.h"
#include "data/tokens/currency_tokens.h"
#include "data/tokens/token_kinds.h"
#include "garage/rewards/cells/reward_effects.h"
#include "garage/rewards/cells/reward_item_tips_popup.h"
#include "garage/rewards/items/reward_looks.h"
#include "profile/inventory/consumable_inventory.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"
#include "ui/kit/labels.h"
#include "ui/texts/effect_texts.h"

namespace {

std::string TipText(const char* key, const auto&... parameters) {
  return LocalizationKey(key).GetLocalized(parameters...);
}

// Gives an empty optional for a kind that is not counted, which ShowItemNumber turns into a hidden
// line. A kind that is counted but not owned still gives a text for 0. The currencies come
// straight from the profile and ignore `data`.
std::optional<std::string> NumberHeld(ItemType type, const Def<IdentifiedDefinition>& data) {
  using enum ItemType;
  const User::LocalProfile& profile = App::UserProfile();
  switch (type) {
    case HardCurrency:
      return Utils::MinifyLong(profile.HardCurrency());
    case SoftCurrency:
      return Utils::MinifyLong(profile.SoftCurrency());
    case Technology_Public:
      return Utils::MinifyLong(profile.TechPoints());
    case TankShredCurrency:
      return Utils::MinifyLong(profile.TankShredCurrency());
    case Ammo:
      // The amount of ammo is looked up by the definition's id, so without a definition there is
      // nothing to count.
      if (!data) return std::nullopt;
      return Utils::MinifyLong(profile.Inventory().GetAmount(profile.Inventory().Find(IdOf(data))));
    case Fuel_Infinite:
    case Painting:
    case Drone:
    case Trail:
      // The number is how many entries of the consumable inventory carry this id: with the ids a,
      // b, a, the tip of a says 2.
      return Utils::MinifyLong(std::ranges::count(profile.ConsumableInventory().OrderItems(),
                                                  IdOf(data),
                                                  &User::ConsumableInventory::Item::itemId));
    case TankToken:
    case Lottery:
    case CommanderFragment:
    case CommanderMedal:
    case IntegralToken:
    case PartUpgradeDiscountCard:
    case PartFinishUpgradeCard:
    case PartReduceWaitTimeCard:
      // Of this group, the tank token alone can be counted without a definition: the profile's
      // general tank token balance is then used. The other kinds need an id to look up.
      if (!data && type != TankToken) return std::nullopt;
      return Utils::MinifyLong(data ? profile.GetTokenDataAmount(IdOf(data))
                                    : profile.TankTokenCurrency());
    default:
      return std::nullopt;
  }
}

using OwnRecords = std::vector<RewardItemTipsTypeData>;

// Starts from the token's own title and picture and the texts recorded for its type, then lets the
// token's class replace what does not fit. The first class that matches decides, and a token that
// matches none keeps the record's texts.
Rewards::Tip TipOfToken(const Def<TokenData>& token, const OwnRecords& own) {
  const RewardItemTipsTypeData record =
      RewardItemBaseUtil::RecordOf(Rewards::TypeOfToken(token), own);
  Rewards::Tip tip{token->Title(), record.DescriptionKey().GetLocalized(),
                   record.DurationKey().GetLocalized(), token->Thumbnail()};
  if (const auto fragment = token.As<CommanderFragmentData>()) {
    // A common fragment belongs to no single commander and so uses its own description. Any other
    // type puts the commander's name into the recorded text.
    tip.description = fragment->FragmentType() == CommanderFragmentType::Common
                          ? token->Description()
                          : record.DescriptionKey().GetLocalized(fragment->CommanderName());
  } else if (token.As<ExperienceCard>() || IsCurrency(*token)) {
    // These tokens describe themselves, and their duration is cleared even where the record has
    // one.
    tip.description = token->Description();
    tip.duration.clear();
  } else if (const auto discount = token.As<PartUpgradeDiscountCard>()) {
    // The discount is a fraction, so 0.15 becomes "15%". It is rounded and not cut off, because a
    // product such as 0.29 * 100 can come out just below 29.
    tip.description = record.DescriptionKey().GetLocalized(
        Format("{0}%", RoundToInt(discount->Discount() * 100)));
  } else if (token.As<PartFinishUpgradeCard>()) {
    tip.description = token->Description();
  } else if (const auto card = token.As<PartReduceWaitTimeCard>()) {
    // The same text goes into the name and the description. The name takes it in brackets without
    // a space, so "Card" and "2h" would give "Card(2h)". The description comes from the token's
    // own key and not from the record.
    const std::string hours = Rewards::HoursText(card->ReduceHours());
    tip.name += Format("({0})", hours);
    tip.description = token->DescriptionKey().GetLocalized(hours);
  } else if (const auto points = token.As<IntegralTokenData>()) {
    tip.description = points->GetDescription();
  }
  return tip;
}

}  // namespace

// TipOf passes in whatever definition the reward has. One that is neither custom, trail nor drone
// gives an empty text, and TipOf also reads an empty text as "no effect".
std::string Rewards::EffectOfGear(const Def<IdentifiedDefinition>& data) {
  if (const auto custom = data.As<TankCustomsData>()) return Utils::CustomsEffectText(*custom);
  if (const auto trail = data.As<TankTrailData>()) return Utils::TrailEffectText(*trail, false);
  const auto drone = data.As<DronePowerUpData>();
  if (!drone) return {};
  // The attack increase is a factor, so 1 is taken off to leave the gain: 1.15 becomes 0.15, which
  // P0 prints as 15 percent.
  return Format("{0}+{1:P0}", TipText("prize.drone.attribute"),
                drone->BaseAttributesChange().AttackIncrease() - 1);
}

// Tokens, chests and tanks return early with texts built for their class. Everything else mixes
// the record of its type with what its definition says. Records in `own` therefore have no
// influence on the tip of a chest or a tank.
Rewards::Tip Rewards::TipOf(const RewardItemData& reward, const OwnRecords& own) {
  const Def<IdentifiedDefinition>& data = reward.Data();
  const ItemType type = reward.Type();
  if (const auto token = data.As<TokenData>()) return TipOfToken(token, own);
  if (const auto chest = data.As<ChestData>()) {
    return {chest->Title(), TipText("prize.chest.about"), TipText("prize.chest.where"),
            chest->Thumbnail()};
  }
  if (const auto tank = data.As<TankData>())
    return {tank->Title(), TipText("prize.tank.about", tank->Tier()), "", tank->Thumbnail()};

  const RewardItemTipsTypeData record = RewardItemBaseUtil::RecordOf(type, own);
  // Without a definition there is no title or picture to take, so both come from the record. An
  // ammo group uses the record's even when it has a definition.
  const bool isPlain = !data || type == ItemType::AmmoGroup;
  // The gear's effect is handed to the recorded description as its parameter. The branches below
  // replace that description for the classes that need something else.
  Tip tip{isPlain ? record.Key().GetLocalized() : TitleOf(reward),
          record.DescriptionKey().GetLocalized(EffectOfGear(data)),
          record.DurationKey().GetLocalized(), isPlain ? record.Icon() : PictureOf(reward)};
  // An ammo group is kept out here, so that the texts of a single ammo do not replace those of the
  // group.
  if (const auto ammo = data.As<AmmoData>(); ammo && !isPlain) {
    tip.description = ammo->Description();
    tip.duration = ammo->WaysToObtainDescription();
  } else if (const auto energy = data.As<UnlimitedEnergyData>()) {
    // The name gets the formatted hours, while the description gets the bare number: a duration of
    // 90 minutes passes 1.5 to the text.
    const double hours = energy->Duration().TotalHours();
    tip.name += " " + HoursText(hours);
    tip.description = record.DescriptionKey().GetLocalized(hours);
  } else if (const auto card = data.As<PowerUpCardData>()) {
    tip.description = card->Description();
  } else if ((data.As<TankCustomsData>() || data.As<TankTrailData>()) &&
             EffectOfGear(data).empty()) {
    // With no effect, the recorded description would have been filled with an empty parameter, so
    // a text about looks takes its place.
    tip.description = TipText("inventory.justLooks");
  }
  return tip;
}

// Settles the kind first, since the choice of picture and the count depend on it, then builds the
// texts, hands them to Setup and asks for the number held.
void RewardItemTipsPopup::Fill(const RewardItemData& reward) {
  const Def<IdentifiedDefinition>& data = reward.Data();
  const auto token = data.As<TokenData>();
  // A token's kind is derived from its definition and not from the reward's type. The count below
  // then goes by the same type that TipOfToken used to choose the record.
  const ItemType type = token ? Rewards::TypeOfToken(token) : reward.Type();
  if (token.As<CommanderMedalData>()) rectSizeMinX = 607;

  const Rewards::Tip tip = Rewards::TipOf(reward, _rewardItemTypeDatas);
  // For a chest or a tank the definition decides and the type is ignored: they get the ordinary
  // picture, and no count is looked up.
  const bool hasKind = !data.As<ChestData>() && !data.As<TankData>();
  const bool isProps =
      hasKind && !token &&
      (type == ItemType::NormalProps || type == ItemType::RareProps || type == ItemType::EpicProps);
  Setup(tip.name, tip.description, tip.duration, tip.picture,
        hasKind && !token && type == ItemType::Fuel_Infinite, isProps);
  if (hasKind) ShowItemNumber(type, data);
}

// The three pictures exclude each other. With neither flag the ordinary image shows, with one flag
// its own picture does, and with both flags all three would be hidden. Fill cannot set both,
// because each stands for a different item type.
void RewardItemTipsPopup::Setup(std::string name, std::string description, std::string duration,
                                Asset<Sprite> icon, bool fuelInfinite, bool isProps,
                                bool allowNewLine) {
  _name->SetText(Rewards::Wrappable(std::move(name), allowNewLine));
  ui::ShowOrHide(*_descriptionText, std::move(description));
  ui::ShowOrHide(*_durationText, std::move(duration));
  _itemImg->SetSprite(std::move(icon));
  _itemImg->SetActive(!isProps && !fuelInfinite);
  _itemPropsImg->SetActive(isProps && !fuelInfinite);
  _fuelInfiniteObj->SetActive(fuelInfinite && !isProps);
}

void RewardItemTipsPopup::ShowItemNumber(ItemType type, const Def<IdentifiedDefinition>& data) {
  const std::optional<std::string> held = NumberHeld(type, data);
  // The line is switched in both directions, because the same tip may have shown a reward of
  // another kind before. An amount of 0 is a value too, so the line stays visible for it.
  _ownerObj->SetActive(held.has_value());
  if (held) _owner->SetText(TipText("prize.owned", *held));
}
