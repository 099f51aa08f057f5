/*
 * Turns changes of tank attributes into short localized texts and numbers. EffectsOf lists the
 * attributes in a fixed order, AttributesChangeEffectValues keeps those whose scale is not 1, and
 * the texts for whole items name the first one left. Percentages come from DroneEffectVlaue, which
 * drops the sign. UpgradeGainEffectText walks the list itself, because it also considers changes
 * that add instead of scale.
 */
#include "ui/texts/effect_texts.h"

#include "data/clans/social_card_item_data.h"
#include "data/customs/tank_customs_data.h"
#include "data/customs/tank_trail_data.h"
#include "data/gear/drone_data.h"
#include "data/tanks/tank_data.h"
#include "ui/texts/localized_texts_common.h"

namespace Utils {
namespace {

// The order decides which effect an item is named after. Five entries count as Movement, so a list
// made from this can hold that kind more than once.
std::array<std::pair<ScaleBias, UIAttrType>, 8> EffectsOf(const TankAttributesChange& change) {
  using enum UIAttrType;
  return {{{change.BaseDamage(), Attack},
           {change.Force(), Movement},
           {change.ForwardFriction(), Movement},
           {change.RoundsPerMinute(), FireSpeed},
           {change.RotationFriction(), Movement},
           {change.TotalEnergy(), Armor},
           {change.TurnForce(), Movement},
           {change.TurretSpeed(), Movement}}};
}

std::string FirstEffectText(const TankAttributesChange& change, const AttrLocalizationKeys& names,
                            std::string_view between) {
  const std::vector<EffectValue> effects = AttributesChangeEffectValues(change);
  if (effects.empty()) return {};
  return Format("{0}{1}{2}", names.Get(effects[0].kind), between, DroneEffectText(effects[0]));
}

}  // namespace

std::vector<EffectValue> AttributesChangeEffectValues(const TankAttributesChange& change) {
  std::vector<EffectValue> effects;
  for (const auto& [effect, kind] : EffectsOf(change)) {
    // Compares exactly, and looks at the scale alone: a change that only adds a bias is left out.
    if (effect.Scale() != 1) effects.push_back({effect.Scale(), kind});
  }
  return effects;
}

std::vector<EffectValue> DroneEffectValues(const DronePowerUpData& drone) {
  return AttributesChangeEffectValues(drone.AttributesChange());
}

std::string CustomsEffectText(const TankCustomsData& custom, bool uppercase, bool shortName,
                              std::string_view midString) {
  const LocalizedTextsCommon& texts = LocalizedTextsCommon::Instance();
  const AttrLocalizationKeys& longNames = uppercase ? texts.AttrKeys : texts.AttrKeysLower;
  return FirstEffectText(custom.AttributesChange(), shortName ? texts.AttrShortKeys : longNames,
                         midString);
}

int CustomsEffectNum(const TankCustomsData& custom) {
  const std::vector<EffectValue> effects = AttributesChangeEffectValues(custom.AttributesChange());
  // Only the first effect counts, so an item that scales damage by 1.2 and armor by 1.1 gives 20.
  return effects.empty() ? 0 : DroneEffectVlaue(effects[0]);
}

std::string TrailEffectText(const TankTrailData& trail, bool uppercase, bool shortName) {
  const LocalizedTextsCommon& texts = LocalizedTextsCommon::Instance();
  const AttrLocalizationKeys& longNames = uppercase ? texts.AttrKeys : texts.AttrKeysLower;
  return FirstEffectText(trail.AttributesChange(), shortName ? texts.AttrShortKeys : longNames,
                         " ");
}

std::string GearEffectText(const TimedGearData& gear, bool shortName) {
  if (const auto* custom = dynamic_cast<const TankCustomsData*>(&gear))
    return CustomsEffectText(*custom, true, shortName);
  if (const auto* trail = dynamic_cast<const TankTrailData*>(&gear))
    return TrailEffectText(*trail, true, shortName);
  const auto* drone = dynamic_cast<const DronePowerUpData*>(&gear);
  // An attack increase of 1.15 becomes a gain of 0.15 and is shown as 15. A drone with no gain, or
  // gear of another type, ends with an empty text.
  const float gain = drone ? drone->BaseAttributesChange().AttackIncrease() - 1 : 0;
  return gain > 0 ? LocalizationKey("offers.attack").GetLocalized(RoundToInt(gain * 100)) : "";
}

std::string ClanCardEffectText(const SocialCardItem& card) {
  return FirstEffectText(card.CurrentAttribute, LocalizedTextsCommon::Instance().AttrKeys, " ");
}

std::string ClanCardEffectText(EffectValue effect, const SocialCardItem& card) {
  const int added = RoundToInt(card.AddAttributeValue(effect.kind) * 100);
  // A share below half a percent rounds to 0, and then the total stands alone.
  if (added == 0) return DroneEffectText(effect);
  // For a total of 1.15, a base of 1.1 and an added 0.05, this gives "15%(10%+5%)". Each number is
  // rounded by itself, so the two shares may differ from the total by one.
  return Format("{0}%({1}%+{2}%)", DroneEffectVlaue(effect),
                RoundToInt((card.BaseAttributeValue(effect.kind) - 1) * 100), added);
}

std::string DroneEffectText(EffectValue effect) { return Format("{0}%", DroneEffectVlaue(effect)); }

// Both 1.1 and 0.9 give 10, so a caller that must tell a gain from a loss has to look at the
// value. Rounding also absorbs float noise in the difference.
int DroneEffectVlaue(EffectValue effect) { return RoundToInt(std::abs(effect.value - 1) * 100); }

std::string UpgradeGainEffectText(const TankData& tank, const TankAttributesChange& change) {
  const AttrLocalizationKeys& names = LocalizedTextsCommon::Instance().AttrKeys;
  for (const auto& [effect, kind] : EffectsOf(change)) {
    const float scale = effect.Scale();
    // Unlike the exact test above, this one has a tolerance, so a scale of 1.0000005 counts as
    // unchanged and does not produce a "+0%".
    if (std::abs(scale - 1) >= 1e-6f * std::max(std::abs(scale), 1.f))
      return Format("{0} +{1}", names.Get(kind), DroneEffectText({scale, kind}));
  }
  // Reached only if no attribute is scaled, so a scale late in the list wins over a bias early in
  // it. A negative bias is skipped.
  for (const auto& [effect, kind] : EffectsOf(change)) {
    if (effect.Bias() <= 0) continue;
    // Converts a bias into the unit of movement by the tank's own friction and mass, so the same
    // part shows a smaller gain on a heavier tank. Both must be nonzero. Other kinds show their
    // bias as it is.
    const float movementPerForce =
        TankData::SpeedToMovement / (tank.BaseAttributes().ForwardFriction() * tank.Mass());
    const float gain = effect.Bias() * (kind == UIAttrType::Movement ? movementPerForce : 1);
    return Format("{0} +{1}", names.Get(kind), RoundToInt(gain));
  }
  return {};
}

}  // namespace Utils
