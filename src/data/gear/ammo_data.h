#pragma once

#include <vector>

#include "core/assets/asset_id.h"
#include "core/audio/audio_clip_info.h"
#include "data/item.h"
#include "data/overridable.h"
#include "data/overwrite.h"
#include "data/store/claimable_factory_data.h"
#include "data/tanks/accessory_attributes.h"
#include "engine/math/color.h"
#include "metagame/records/common/json_override.h"

// One kind of shell.
class AmmoData final : public IdentifiedDefinition,
                       public ITitled,
                       public IThumbnail,
                       public IOverridable {
 public:
  using Item = AmmoItem;

  // How the damage grows or fades with the distance from `baseDistance`.
  struct DistanceBias {
    // Where the shell is at its best.
    enum class RangeType { None, Short, Long };

    ScaleBias From(float distance) const;

    RangeType range = RangeType::None;
    float minValue = 0, maxValue = 0, baseDistance = 0, coefficient = 0, exponent = 0;
    FIELDS(range, minValue, maxValue, baseDistance, coefficient, exponent)
  };

  static constexpr ::UniqueId StandardAmmoId{};

  ::UniqueId UniqueId() const override {
    return _standard ? StandardAmmoId : IdentifiedDefinition::UniqueId();
  }
  std::shared_ptr<AmmoItem> CreateItem();

  // The free shell of the main gun, and of an accessory weapon.
  bool Standard() const { return _standard; }
  bool SubWeaponStandard() const { return _subWeaponStandard; }
  // `Null` for the main gun.
  AccessoryWeapon WeaponType() const { return _weaponType; }
  int Limit() const { return _limit; }
  void SetLimit(int limit) { _limit.Override(limit); }
  const std::string& Rarity() const { return _rarity; }
  void SetRarity(std::string rarity) { _rarity.Override(std::move(rarity)); }
  // Whether the badge of new ammunition is shown. The setter can only remove it.
  bool NewShells() const;
  void SetNewShells(bool isNew);

  // The hit.
  ScaleBias DamageMultiplier() const { return _damageMultiplier; }
  const DistanceBias& DistanceMultiplier() const { return _distanceMultiplier; }
  float ArmorPenetration() const { return _armorPenetration; }
  void SetArmorPenetration(float penetration) { _armorPenetration = penetration; }
  const Def<SkillData>& Skill() const { return _skill; }
  ScaleBias CalculateModifier(float hitDistance) const {
    return _damageMultiplier * _distanceMultiplier.From(hitDistance);
  }
  TankAttributesChange CalculateChanges(float hitDistance) const;

  // Texts and pictures.
  std::string Title() const override { return _title.GetLocalized(); }
  std::string TitleCn() const { return _title.GetLocalizedCn(); }
  std::string TitleUpper() const { return _titleUpper.GetLocalized(); }
  std::string Description() const { return TextOrEmpty(_description); }
  std::string UseEffectDescription() const { return TextOrEmpty(_useEffectDescription); }
  std::string WaysToObtainDescription() const { return TextOrEmpty(_waysToObtainDescription); }
  const std::string& Acronym() const { return _acronym; }
  Asset<Sprite> Thumbnail() const override { return _thumbnail; }
  const Asset<Sprite>& Thumbnail3D() const { return _thumbnail3D; }
  const Asset<Sprite>& BackgroundIcon() const { return _backgroundIcon; }
  const Asset<Sprite>& LogoIcon() const { return _logoIcon; }
  engine::Color Color() const { return _color; }
  engine::Color IngameColor() const { return _ingameColor; }
  engine::Color BackgroundColor() const { return _backgroundColor; }
  engine::Color OutlineColor() const { return _outlineColor; }

  // Effects: those to download, and those that are built in.
  const AssetSystem::ObjectTemplateId& HitEffectId() const { return _hitEffectId; }
  const AssetSystem::ObjectTemplateId& BulletId() const { return _bulletId; }
  const AssetSystem::ObjectTemplateId& ShootEffectId() const { return _shootEffectId; }
  const Asset<ObjectTemplate>& HitEffect() const { return _hitEffect; }
  const Asset<ObjectTemplate>& ShootEffect() const { return _shootEffect; }
  const std::vector<Framework::AudioClipInfo>& HitClips() const { return _hitClips; }
  const std::vector<Framework::AudioClipInfo>& ShootClips() const { return _shootClips; }

  void Overwrite(const JsonOverride& content);
  std::string ToString() const override;
  void Check(ContentCheck& check) const override;

 private:
  std::string SeenKey() const;

  bool _standard = false, _subWeaponStandard = false;
  AccessoryWeapon _weaponType = AccessoryWeapon::Null;
  Overridable<int> _limit;
  OverridableUnlessEmpty<std::string> _rarity;
  std::string _addVersion;
  ScaleBias _damageMultiplier;
  DistanceBias _distanceMultiplier;
  float _armorPenetration = 0;
  Def<SkillData> _skill;
  LocalizationKey _title, _titleUpper, _description, _useEffectDescription,
      _waysToObtainDescription;
  std::string _acronym;
  Asset<Sprite> _thumbnail, _thumbnail3D, _backgroundIcon, _logoIcon;
  engine::Color _color, _ingameColor, _backgroundColor, _outlineColor;
  AssetSystem::ObjectTemplateId _hitEffectId, _bulletId, _shootEffectId;
  Asset<ObjectTemplate> _hitEffect, _shootEffect;
  std::vector<Framework::AudioClipInfo> _hitClips, _shootClips;
  FIELDS_AND(IdentifiedDefinition, _standard, _subWeaponStandard, _weaponType, _limit, _rarity,
             _addVersion, _damageMultiplier, _distanceMultiplier, _armorPenetration, _skill, _title,
             _titleUpper, _description, _useEffectDescription, _waysToObtainDescription, _acronym,
             _thumbnail, _thumbnail3D, _backgroundIcon, _logoIcon, _color, _ingameColor,
             _backgroundColor, _outlineColor, _hitEffectId, _bulletId, _shootEffectId, _hitEffect,
             _shootEffect, _hitClips, _shootClips)
};

class AmmoItem final : public InventoryItem, public ITitled {
 public:
  explicit AmmoItem(Def<AmmoData> data) : InventoryItem(data) {}

  Def<AmmoData> Data() const { return DataAs<AmmoData>(); }
  int Limit() const override { return Data()->Limit(); }
  std::string Title() const override { return Data()->Title(); }
  std::string TitleCn() const { return Data()->TitleCn(); }
};

// Grants an amount of shells.
class AmmoFactoryData final : public ClaimableFactoryData, public IOverridable {
 public:
  using InventoryPack = ItemPack;

  const Def<AmmoData>& Ammo() const { return _ammo; }
  void SetAmmo(Def<AmmoData> ammo) { _ammo.Override(std::move(ammo)); }
  int Amount() const { return _amount; }
  void SetAmount(int amount) { _amount.Override(amount); }
  ClaimableList GetClaimables() const override;
  // What the store sorts by: the sum of the parts of the version, so "1.2.3" gives 6.
  int GetVersionValue() const;

  void Check(ContentCheck& check) const override;

 private:
  OverridableUnlessEmpty<Def<AmmoData>> _ammo;
  Overridable<int> _amount;
  std::string _addVersion;
  FIELDS(_ammo, _amount, _addVersion)
};
