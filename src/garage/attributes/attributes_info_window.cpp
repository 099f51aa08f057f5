/*
 * Works out how a purchase, an upgrade or another tank would change the attributes, and hands the
 * result to the rows. The setup methods build a pair of current and compared values, mostly from
 * the equipped tank, and pass it to `Compare`, or to `CompareEffects` when the item has effect
 * texts of its own. Both stop a running slide first, so a new comparison replaces the animation.
 * `SetupUpgradeAnim` starts that slide, which leads from the values without the gain step to those
 * with it.
 */
#include "garage/attributes/attributes_info_window.h"

#include "app/session.h"
#include "data/clans/social_card_item_data.h"
#include "data/customs/tank_customs_data.h"
#include "data/customs/tank_trail_data.h"
#include "data/gear/drone_data.h"
#include "data/tanks/tank_upgrades.h"
#include "engine/world/component_class.h"
#include "garage/attributes/attribute_gain_level_item.h"
#include "garage/attributes/attribute_stat_info.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"
#include "ui/texts/effect_texts.h"

REGISTER_COMPONENT(AttributesInfoWindow);

namespace {

// The row at index i of the window shows the entry at index i.
constexpr UIAttrType kRows[] = {UIAttrType::Armor, UIAttrType::Attack, UIAttrType::FireSpeed,
                                UIAttrType::Movement, UIAttrType::Drone};

// The pointer is empty when no tank is equipped, so callers check it before use.
const std::shared_ptr<TankItem>& Equipped() { return App::UserProfile().EquippedTank(); }

// The mass is part of the conversion, so the attributes must belong to the same tank.
UIAttributes Shown(const TankItem& tank, const TankAttributes& attributes) {
  return UIAttributes::FromTankAttributes(tank.Mass(), attributes);
}

// The current attributes, but for the gain step.
TankAttributes WithoutGain(const TankItem& tank) {
  // Asks for the level that the part already has, which changes nothing in itself; the base
  // variant of the call leaves the gain step out. Any part would serve.
  constexpr TankPartName kAny = TankPartName::Muzzle;
  return tank.GetBaseAttributesForPartUpgrade(kAny, tank.PartsUpgrades()[kAny]);
}

// The first effect on each attribute.
auto EffectTexts(std::vector<Utils::EffectValue> effects, auto textOf) {
  // The returned function owns its list of effects, so it stays valid after this call. An
  // attribute without an effect gives an empty text.
  return [effects = std::move(effects), textOf](UIAttrType kind) {
    const auto found = std::ranges::find(effects, kind, &Utils::EffectValue::kind);
    return found == effects.end() ? std::string() : textOf(*found);
  };
}

// A drone's attack is a share of the tank's, without its equipment.
int16_t DroneAttack(const TankItem& tank, const DroneItem* drone) {
  if (!drone) return 0;
  const auto damage = static_cast<float>(tank.UpgradedAttributes().BaseDamage());
  // The change is a factor, so 1 is taken off to get the share. A factor of 1.25 on 301 damage
  // gives 75.25, which is rounded up to 76.
  return static_cast<int16_t>(
      CeilToInt((drone->BaseAttributesChange().AttackIncrease() - 1) * damage));
}

// Armor and attack are cut to whole numbers on the way: halfway from 100 to 105 is shown as 102.
// The drone's attack is not blended.
UIAttributes Blend(const UIAttributes& from, const UIAttributes& to, float share) {
  return {.Armor = static_cast<int>(
              Lerp(static_cast<float>(from.Armor), static_cast<float>(to.Armor), share)),
          .Attack = static_cast<int16_t>(
              Lerp(static_cast<float>(from.Attack), static_cast<float>(to.Attack), share)),
          .FireSpeed = Lerp(from.FireSpeed, to.FireSpeed, share),
          .Movement = Lerp(from.Movement, to.Movement, share)};
}

// Subtracts value by value and leaves out the drone's attack.
UIAttributes Less(const UIAttributes& a, const UIAttributes& b) {
  return {.Armor = a.Armor - b.Armor,
          .Attack = static_cast<int16_t>(a.Attack - b.Attack),
          .FireSpeed = a.FireSpeed - b.FireSpeed,
          .Movement = a.Movement - b.Movement};
}

}  // namespace

void AttributesInfoWindow::Defaults() { _rows.resize(std::size(kRows)); }

void AttributesInfoWindow::OnAssembled() {
  ui::Widget::OnAssembled();
  for (size_t i = 0; i < std::min(_rows.size(), std::size(kRows)); ++i) {
    if (!_rows[i]) continue;
    _rows[i]->SetType(kRows[i], _shortNames);
    // The drone row stays hidden until `SetupDrone` shows it.
    _rows[i]->SetActive(kRows[i] != UIAttrType::Drone);
  }
}

void AttributesInfoWindow::Compare(const AttributeComparison& comparison) {
  // A slide that went on would overwrite these values in the next frame.
  _slide.Stop();
  for (const Ref<AttributeStatInfo>& row : _rows) row->Setup(comparison);
}

void AttributesInfoWindow::CompareEffects(const AttributeComparison& comparison,
                                          const EffectOf& effectOf, bool showValue) {
  _slide.Stop();
  for (const Ref<AttributeStatInfo>& row : _rows)
    row->SetupEffect(comparison, effectOf(row->UIAttributeType()), showValue);
}

// Compares the equipped tank with `tank`. If none is equipped, `tank` is compared with itself and
// shows no gain. A conjoined tank has its fully upgraded values on both sides.
void AttributesInfoWindow::SetupTank(const std::shared_ptr<TankItem>& tank, bool isConjoinedTank) {
  if (!tank) return;
  const bool owned = App::UserProfile().Inventory().Contains(tank);
  const std::shared_ptr<TankItem>& equipped = Equipped();
  const UIAttributes maxed = Shown(*tank, tank->MaxedAttributes());
  UIAttributes compared = Shown(*tank, tank->BaseAttributes());
  if (owned) {
    const auto own = App::UserProfile().Inventory().Find<TankItem>(tank->UniqueId());
    // An owned tank is taken from the inventory and measured with the pattern and decal of the
    // equipped one, as if they moved over to it. A tank that is not owned is shown with its base
    // attributes.
    compared = Shown(
        *own, own->GetAttributesForCustoms(equipped ? equipped->EquippedPattern().get() : nullptr,
                                           equipped ? equipped->EquippedDecal().get() : nullptr));
  }
  const UIAttributes current = isConjoinedTank ? maxed
                               : equipped      ? Shown(*equipped, equipped->CurrentAttributes())
                                               : compared;
  Compare({current, isConjoinedTank ? maxed : compared, maxed});
}

void AttributesInfoWindow::SetupTankAlone(const TankItem& tank) {
  const UIAttributes current = Shown(tank, tank.CurrentAttributes());
  // Equal sides show no difference, and the mark still tells how far the tank can go.
  Compare({current, current, Shown(tank, tank.MaxedAttributes())});
}

void AttributesInfoWindow::SetupCustom(const std::shared_ptr<TankCustomsItem>& custom,
                                       BuyRegionVeding vending, bool isRecharge) {
  const std::shared_ptr<TankItem>& tank = Equipped();
  if (!tank) return;
  const UIAttributes current = Shown(*tank, tank->CurrentAttributes());
  // For any other kind of purchase the two sides stay equal, and no gain is shown.
  UIAttributes compared = current;
  if (vending == BuyRegionVeding::Decal) {
    // Swaps one piece and keeps the other as equipped. The cast gives null if `custom` is empty or
    // of another kind.
    compared = Shown(
        *tank, tank->GetAttributesForCustoms(tank->EquippedPattern().get(),
                                             dynamic_cast<const TankDecalItem*>(custom.get())));
  } else if (vending == BuyRegionVeding::Pattern) {
    compared = Shown(
        *tank, tank->GetAttributesForCustoms(dynamic_cast<const TankPatternItem*>(custom.get()),
                                             tank->EquippedDecal().get()));
  }
  Compare({current, compared, {}, isRecharge});
}

void AttributesInfoWindow::SetupDecorateAddition(const TankDecalItem* decal,
                                                 const TankPatternItem* pattern,
                                                 const TankTrailItem* trail) {
  const auto changeOf = [](const TimedGearItem* piece) {
    // A missing piece counts as the factor that changes nothing, so the product below needs no
    // special case.
    return piece ? piece->AttributesChange() : TankAttributesChange::One;
  };
  // Decal and pattern are multiplied into a single change, while the trail goes in as a change of
  // its own.
  const TankAttributesChange customs = changeOf(decal) * changeOf(pattern);
  const TankAttributesChange both[] = {customs, changeOf(trail)};
  const auto effectOf =
      EffectTexts(Utils::AttributesChangeEffectValues(TankItem::GetAdditionAttributes(both)),
                  Utils::DroneEffectText);
  _slide.Stop();
  for (const Ref<AttributeStatInfo>& row : _rows)
    row->SetupDecorateAddition(effectOf(row->UIAttributeType()));
}

void AttributesInfoWindow::SetupDrone(const std::shared_ptr<DroneItem>& drone,
                                      BuyRegionVeding vending, bool isShowInfoValue,
                                      bool isRecharge) {
  const std::shared_ptr<TankItem>& tank = Equipped();
  if (!tank || !drone) return;
  UIAttributes current = Shown(*tank, tank->CurrentAttributes());
  // The other attributes change only when the drone itself is for sale; otherwise both sides are
  // equal.
  UIAttributes compared = vending == BuyRegionVeding::Drone
                              ? Shown(*tank, tank->GetAttributesForDrones(drone.get()))
                              : current;
  // Without an equipped drone this is 0, so the whole attack of the new one counts as gained.
  current.DroneAttack = DroneAttack(*tank, tank->EquippedDrone().get());
  compared.DroneAttack = DroneAttack(*tank, drone.get());

  // A factor of 1.25 becomes 25, which the drone row shows as "25%".
  const int attack = RoundToInt((drone->BaseAttributesChange().AttackIncrease() - 1) * 100);
  const std::vector<Utils::EffectValue> effects = Utils::DroneEffectValues(*drone->Data());
  const auto effectOf = EffectTexts(effects, Utils::DroneEffectText);
  CompareEffects(
      {current, compared, {}, isRecharge},
      [&](UIAttrType kind) {
        return kind == UIAttrType::Drone ? Format("{0}%", attack) : effectOf(kind);
      },
      isShowInfoValue);
  // Has to follow `CompareEffects`, because the setup of the rows hides the drone row and redraws
  // the bars that are set here.
  for (const Ref<AttributeStatInfo>& row : _rows) {
    const UIAttrType kind = row->UIAttributeType();
    if (kind == UIAttrType::Drone) row->SetActive(true);
    if (!isRecharge) continue;
    const auto found = std::ranges::find(effects, kind, &Utils::EffectValue::kind);
    // In percentage mode the bar shows the strength of the effect itself, and stays empty for an
    // attribute that the drone does not change.
    row->SetRechargeInfo(kind == UIAttrType::Drone ? attack
                         : found == effects.end()  ? 0
                                                   : Utils::DroneEffectVlaue(*found));
  }
}

void AttributesInfoWindow::SetupTrail(const std::shared_ptr<TankTrailItem>& trail,
                                      bool isShowValue) {
  const std::shared_ptr<TankItem>& tank = Equipped();
  if (!tank || !trail) return;
  // Current values against those with this trail, with the effect texts taken from the trail's own
  // change.
  CompareEffects({Shown(*tank, tank->CurrentAttributes()),
                  Shown(*tank, tank->GetAttributesForTrails(trail.get()))},
                 EffectTexts(Utils::AttributesChangeEffectValues(trail->AttributesChange()),
                             Utils::DroneEffectText),
                 isShowValue);
}

void AttributesInfoWindow::SetupClanCard(const std::shared_ptr<SocialCardItem>& card,
                                         bool isShowValue) {
  const std::shared_ptr<TankItem>& tank = Equipped();
  if (!tank) return;
  const UIAttributes current = Shown(*tank, tank->CurrentAttributes());
  // Equal sides clear the gains that an earlier card may have left on the rows.
  if (!card) return Compare({current, current});
  const bool isFlag = card->Data()->Type() == HandlerResponses::ClanItemType::Flag;
  // Flags and other cards are worked out by separate calls.
  CompareEffects({current, Shown(*tank, isFlag ? tank->GetAttributesForClanCardFlag(card.get())
                                               : tank->GetAttributesForClanCard(card.get()))},
                 EffectTexts(Utils::AttributesChangeEffectValues(card->CurrentAttribute),
                             [&](const Utils::EffectValue& effect) {
                               // The card is captured by reference, which holds because the rows
                               // ask for their texts before this method returns.
                               return Utils::ClanCardEffectText(effect, *card);
                             }),
                 isShowValue);
}

// While a badge celebrates a gain step, the values are still those without it.
void AttributesInfoWindow::SetupUpgrade(const std::shared_ptr<BuyablePartUpgrade>& upgrade) {
  const std::shared_ptr<TankItem>& tank = Equipped();
  if (!tank) return;
  // Both sides must leave out the step together. If a value is 100 without the step, 110 with it,
  // and the upgrade adds 5, the row shows +5 from 100; a mixed pair would show +15 and credit the
  // step to the upgrade.
  const bool playing = AttributeGainLevelItem::Playing();
  const UIAttributes current =
      Shown(*tank, playing ? WithoutGain(*tank) : tank->CurrentAttributes());
  if (!upgrade) return Compare({current, current});
  const TankPartName part = upgrade->PartName();
  const int level = upgrade->Level();
  Compare({current, Shown(*tank, playing ? tank->GetBaseAttributesForPartUpgrade(part, level)
                                         : tank->GetAttributesForPartUpgrade(part, level))});
}

void AttributesInfoWindow::SetupUpgradeAnim(const std::shared_ptr<BuyablePartUpgrade>& upgrade,
                                            float duration) {
  const std::shared_ptr<TankItem>& tank = Equipped();
  if (!tank || !ActiveInHierarchy()) return;
  const UIAttributes upgraded = Shown(*tank, tank->CurrentAttributes());
  const UIAttributes target =
      upgrade
          ? Shown(*tank, tank->GetAttributesForPartUpgrade(upgrade->PartName(), upgrade->Level()))
          : upgraded;
  // Say a value was 100 before the step, is 110 now and would be 115 after the next upgrade. The
  // gain is then 5 and `from` is 105, so the compared bar slides from 105 to 115 and the current
  // one from 100 to 110.
  const UIAttributes gain = Less(target, upgraded);
  const UIAttributes before = Shown(*tank, WithoutGain(*tank));
  const UIAttributes from{.Armor = before.Armor + gain.Armor,
                          .Attack = static_cast<int16_t>(before.Attack + gain.Attack),
                          .FireSpeed = before.FireSpeed + gain.FireSpeed,
                          .Movement = before.Movement + gain.Movement};
  _slide.Stop();
  _slide = Start(SlideUp(from, target, gain, duration));
}

// Both bars rise together, so that what the next step would add stays in sight.
Routine AttributesInfoWindow::SlideUp(UIAttributes from, UIAttributes target, UIAttributes gain,
                                      float duration) {
  // The first pass draws the start at once. The loop ends only after a share of 1 has been drawn,
  // so the rows finish on the exact target. A duration of zero draws the target straight away.
  for (float time = 0;; time += Time::DeltaTime()) {
    const float share = duration > 0 ? Clamp01(time / duration) : 1;
    const UIAttributes shown = Blend(from, target, share);
    // Sets up the rows directly, because `Compare` would stop this very routine.
    for (const Ref<AttributeStatInfo>& row : _rows) row->Setup({Less(shown, gain), shown});
    if (share >= 1) co_return;
    co_await NextFrame{};
  }
}
