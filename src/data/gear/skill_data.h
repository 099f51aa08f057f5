/*
 * Holds the data of a skill: its texts and pictures, the modifiers it applies and one record for
 * each kind of effect. The getters hand out this data and carry out no effect themselves.
 * `Overwrite` changes the object in place, so what callers read can differ before and after it.
 * `Check` sets the limits that the values must keep.
 */
#pragma once

#include <vector>

#include "data/gear/skill_effects.h"
#include "data/identified_definition.h"
#include "data/overwrite.h"
#include "metagame/records/common/json_override.h"

// An ability that a tech node, a shell, a drone, a commander or an accessory weapon brings into
// battle. The configuration changes it by `Overwrite` alone.
class SkillData final : public IdentifiedDefinition,
                        public ITitled,
                        public IThumbnail,
                        public IOverridable {
 public:
  // The title is looked up directly because `Check` requires its key; the description, lore and
  // textile texts may be missing and go through `TextOrEmpty`.
  std::string Title() const override { return _title.GetLocalized(); }
  std::string TitleCn() const { return _title.GetLocalizedCn(); }
  std::string Description() const { return TextOrEmpty(_description); }
  // The description's lines that are not empty.
  std::vector<std::string> DescriptionBullets() const;
  std::string LoreDescription() const { return TextOrEmpty(_loreDescription); }
  std::string Textile() const { return TextOrEmpty(_textile); }
  Asset<Sprite> Thumbnail() const override { return _thumbnail; }

  bool IsDroneSkill() const { return _isDroneSkill; }
  const Asset<Sprite>& ThumbnailTransparent() const { return _thumbnailTransparent; }
  const std::vector<Asset<ObjectTemplate>>& Templates() const { return _templates; }
  const std::vector<Def<PowerUpCardData>>& PowerUps() const { return _powerUps; }
  // This single record is separate from `ModifiersList`: reading one does not include the other.
  // `Check` requires its `MaxAccumulated` to be at least 1.
  const ModifierData& Modifiers() const { return _modifiers; }
  const std::vector<ModifierData>& ModifiersList() const { return _modifiersList; }
  const std::vector<RandomModifierData>& RandomModifiers() const { return _randomModifiers; }
  FloatRange EnergyRange() const { return _energyRange; }
  float Radius() const { return _radius; }
  int HitInterceptorPriority() const { return _hitInterceptorPriority; }
  // From here to `Poised` the effects are members held by value, so a skill without a given effect
  // returns a default record and not null. A caller has to look at the values to learn whether the
  // effect applies.
  const DamageScalingData& ArmorScaling() const { return _armorScaling; }
  const ChargeData& Charge() const { return _charge; }
  const HitData& Hit() const { return _hit; }
  const ProtectionData& Protection() const { return _protection; }
  const LifeSavingData& LifeSaving() const { return _lifeSaving; }
  const RegenerationData& Regeneration() const { return _regeneration; }
  const DPSBalanceData& DPSBalance() const { return _DPSBalance; }
  const SpecialAmmoData& SpecialAmmo() const { return _specialAmmo; }
  // Returns the whole record, not a number of seconds.
  const Cd& cdTime() const { return _cd; }
  // A member called `Parry` would hide the type of that name within this class.
  const Parry& ParryConfig() const { return _parry; }
  const RandomRegenerationData& RandomRegeneration() const { return _randomRegeneration; }
  const RandomDefenseData& RandomDefense() const { return _randomDefense; }
  const AdditionPowerUpSlotData& AdditionPowerUpSlot() const { return _additionPowerUpSlot; }
  const HealsDiseaseData& HealsDisease() const { return _healsDisease; }
  const DamageMultiplierData& DamageMultiplier() const { return _damageMultiplier; }
  const PoisedData& Poised() const { return _poised; }

  // References from the getters stay valid and show the new content, but iterators and references
  // to elements of the lists may not survive it. Texts obtained earlier are copies and keep the
  // old wording.
  void Overwrite(const JsonOverride& content) { OverwriteDefinition(*this, content.Content()); }
  std::string ToString() const override;
  void Check(ContentCheck& check) const override;

 private:
  // These are keys, not texts: the getters look the wording up at each call.
  LocalizationKey _title, _description, _loreDescription, _textile;
  Asset<Sprite> _thumbnail;
  bool _isDroneSkill = false;
  Asset<Sprite> _thumbnailTransparent;
  std::vector<Asset<ObjectTemplate>> _templates;
  std::vector<Def<PowerUpCardData>> _powerUps;
  ModifierData _modifiers;
  std::vector<ModifierData> _modifiersList;
  std::vector<RandomModifierData> _randomModifiers;
  // A skill whose data gives no range gets `Normal`, not an empty range.
  FloatRange _energyRange = FloatRange::Normal;
  float _radius = 0;
  int _hitInterceptorPriority = 0;
  DamageScalingData _armorScaling;
  ChargeData _charge;
  HitData _hit;
  ProtectionData _protection;
  LifeSavingData _lifeSaving;
  RegenerationData _regeneration;
  DPSBalanceData _DPSBalance;
  SpecialAmmoData _specialAmmo;
  Cd _cd;
  Parry _parry;
  RandomRegenerationData _randomRegeneration;
  RandomDefenseData _randomDefense;
  AdditionPowerUpSlotData _additionPowerUpSlot;
  HealsDiseaseData _healsDisease;
  DamageMultiplierData _damageMultiplier;
  PoisedData _poised;
  // Names the fields above in the order of their declaration, after those of the base; a field
  // added to the class belongs here too.
  FIELDS_AND(IdentifiedDefinition, _title, _description, _loreDescription, _textile, _thumbnail,
             _isDroneSkill, _thumbnailTransparent, _templates, _powerUps, _modifiers,
             _modifiersList, _randomModifiers, _energyRange, _radius, _hitInterceptorPriority,
             _armorScaling, _charge, _hit, _protection, _lifeSaving, _regeneration, _DPSBalance,
             _specialAmmo, _cd, _parry, _randomRegeneration, _randomDefense, _additionPowerUpSlot,
             _healsDisease, _damageMultiplier, _poised)
};
