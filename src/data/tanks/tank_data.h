/*
 * Holds the configured data of one tank model, which the items made from it share. `TankItem`
 * reads its title, tier, store info and base attributes through to the definition at each call, so
 * a value replaced by a setter here shows at once in items that already exist. Fields of type
 * `Overridable` have such a setter, and the plain ones are fixed by the configuration, apart from
 * the parts and the tree, which a mutable definition hands out by reference. Speeds are derived
 * from the base attributes and the mass.
 */
#pragma once

#include <array>
#include <vector>

#include "core/assets/asset_id.h"
#include "data/identified_definition.h"
#include "data/tanks/attribute_gains.h"
#include "data/tanks/tech_tree.h"
#include "engine/math/color.h"

// Where a camera that looks at a tank may be.
struct TankCamDistance {
  float MinDistance() const { return _minDistance; }
  float MaxDistance() const { return _maxDistance; }
  float MinYDistance() const { return _minYDistance; }
  float MaxYDistance() const { return _maxYDistance; }
  Vector3 PosOffset() const { return _posOffset; }

  // All zeros until the configuration states a camera.
  float _minDistance = 0, _maxDistance = 0, _minYDistance = 0, _maxYDistance = 0;
  Vector3 _posOffset{0};
  FIELDS(_minDistance, _maxDistance, _minYDistance, _maxYDistance, _posOffset)
};

// The colours of a tank's card.
struct TankCardColors {
  // The tier's colour has no premium variant, unlike the two below.
  Color GetTierColor() const { return _tierColor; }
  Color GetBgColor(bool premium) const { return premium ? _premiumBgColor : _bgColor; }
  Color GetTopColor(bool premium) const { return premium ? _premiumTopColor : _topColor; }

  Color _tierColor, _bgColor, _topColor, _premiumBgColor, _premiumTopColor;
  FIELDS(_tierColor, _bgColor, _topColor, _premiumBgColor, _premiumTopColor)
};

// Only declared here, because tank_item.h defines it and itself includes this header.
struct TankFactoryInfo;

// One model of tank.
class TankData final : public IdentifiedDefinition,
                       public IThumbnail,
                       public IRankUnlockable,
                       public IOverridable {
 public:
  using Item = TankItem;
  using FactoryInfo = TankFactoryInfo;
  using Attributes = TankAttributes;
  using AttributesChange = TankAttributesChange;
  using AttributesChangeCalculator = ChangeCalculator<TankAttributesChange>;
  using AccessoryWeapon = ::AccessoryWeapon;
  using AccessoryAttributes = ::AccessoryAttributes;
  using AccessoryWeaponAttributes = ::AccessoryWeaponAttributes;
  using PartName = TankPartName;
  using PartCollection = TankParts;
  using UpgradeAttributeGainCollection = AttributeGains;
  using TechTree = TankTechTree;
  using CamDistance = TankCamDistance;
  using TankColor = TankCardColors;

  // From a speed to the "movement" that the screens show and the configuration states.
  static constexpr float SpeedToMovement = 6.547619f;
  // Counts one shot interval for each shell: 12 rounds per minute and 3 shells give 60 / 12 * 3 =
  // 15 seconds. `TankAttributes::ReloadTime` leaves the shells out and would give 5. The rate must
  // not be 0.
  static float RpmToReloadTime(float rpm, int shells) {
    return 60 / rpm * static_cast<float>(shells);
  }

  // The new item refers to this definition and starts with no tech points and with empty equipment
  // slots.
  std::shared_ptr<TankItem> CreateItem();
  // A private copy without gain steps, whose tech tree holds only these nodes.
  Def<TankData> CopyWithTechTree(std::span<const Def<TechTreeNodeTypeData>> nodes);

  // Texts and pictures.
  std::string Title() const { return _title.GetLocalized(); }
  std::string TitleCn() const { return _title.GetLocalizedCn(); }
  std::string Origin() const { return _tankOrigin.GetLocalized(); }
  // Gives the key itself, while `TypeDescription` resolves the same key to a text at each call.
  const LocalizationKey& TypeDescriptionKey() const { return _tankType; }
  std::string TypeDescription() const { return _tankType.GetLocalized(); }
  std::string TankServicePeriod() const { return _tankServicePeriod.GetLocalized(); }
  std::string TankIntroduction() const { return _tankIntroduction.GetLocalized(); }
  Asset<Sprite> Thumbnail() const override { return _thumbnail; }
  const Asset<Sprite>& TierThumbnail() const { return _tierThumbnail; }
  Color TierColor() const { return _tankColor.GetTierColor(); }
  // The premium flag is read at each call, so `SetRequiresPremium` also switches the background
  // and top colours of the card.
  Color BgColor() const { return _tankColor.GetBgColor(RequiresPremium()); }
  Color TopColor() const { return _tankColor.GetTopColor(RequiresPremium()); }

  // Getting it.
  int Tier() const { return _tier; }
  // Affects the definition, and through it the tier of each item made from it, not that of a
  // single tank.
  void SetTier(int tier) { _tier.Override(tier); }
  const BuyableInfo& BaseStoreInfo() const { return _storeInfo; }
  void SetBaseStoreInfo(BuyableInfo info) { _storeInfo.Override(std::move(info)); }
  Def<RankData> UnlockedRank() const override { return _unlockedRank; }
  void SetUnlockedRank(Def<RankData> rank) { _unlockedRank.Override(std::move(rank)); }
  const std::vector<Def<MedalData>>& MedalsRequirements() const { return _medalRequirements; }
  void SetMedalsRequirements(std::optional<std::vector<Def<MedalData>>> medals) {
    _medalRequirements.Override(std::move(medals));
  }
  const std::vector<Def<ActivityData>>& ActivityRequirements() const {
    return _activityRequirements;
  }
  void SetActivityRequirements(std::optional<std::vector<Def<ActivityData>>> activities) {
    _activityRequirements.Override(std::move(activities));
  }
  bool RequiresPremium() const { return _requiresPremium; }
  void SetRequiresPremium(bool premium) { _requiresPremium.Override(premium); }
  bool SpecialAcquisitionTank() const { return specialAcquisitionTank; }
  const std::string& VersionAdditionForTank() const { return versionAdditionForTank; }
  // New in this version, and not yet looked at.
  bool IsThisVersionNewAdd() const;

  // Fighting.
  const TankAttributes& BaseAttributes() const { return _baseAttributes; }
  // Items compute their attributes from these at every read, so nothing has to be refreshed after
  // a change. Parts, gains and equipment are multiplied on top and must not be included here.
  void SetBaseAttributes(const TankAttributes& attributes) { _baseAttributes.Override(attributes); }
  float Mass() const { return _mass; }
  // The speed at which friction cancels the driving force: force 600, friction 2 and mass 30 give
  // 600 / (2 * 30) = 10. Friction and mass must not be 0. Only the base attributes count, without
  // upgrades or equipment.
  float MaxSpeed() const {
    return BaseAttributes().Force() / (BaseAttributes().ForwardFriction() * _mass);
  }
  // So many seconds after starting from rest.
  float EvaluateSpeedAtTime(float t) const {
    // This is the motion under a constant force with friction proportional to speed. It starts at
    // 0 and nears `MaxSpeed` without passing it. The mass changes only the final speed, and
    // friction alone sets how soon it is neared: with friction 2, half a second gives 1 - 1/e,
    // about 63 % of it.
    return MaxSpeed() * (1 - std::exp(-BaseAttributes().ForwardFriction() * t));
  }
  // The reference is const for a const definition and mutable otherwise. `CopyWithTechTree` plants
  // into its private copy before handing it out, and a change to a shared definition would reach
  // the other users of it.
  auto& Parts(this auto& self) { return self._parts; }
  auto& TechTreeInfo(this auto& self) { return self._techTree; }
  // Has no steps in a copy made by `CopyWithTechTree`.
  const AttributeGains& UpgradeAttributeGain() const { return _upgradeAttributeGain; }

  // The accessory weapon.
  AccessoryWeapon AccessoryWeaponType() const { return _accessoryWeaponType; }
  // The levels here count from 1 for a part without upgrades, so level 3 is reached after two
  // steps. `TankItem::AccessoryWeaponUnlock` compares them in this way.
  const TankPartLevelsInfo& AccessoryWeaponUnlockLevelInfo() const {
    return _accessoryWeaponUnlockLevelInfo;
  }
  // The values before any part step. `TankItem` multiplies them by the changes from its part
  // levels.
  const AccessoryAttributes& BaseAccessoryWeaponAttributes() const {
    return _baseAccessoryWeaponAttributes;
  }
  void SetBaseAccessoryWeaponAttributes(const AccessoryAttributes& attributes) {
    _baseAccessoryWeaponAttributes.Override(attributes);
  }
  const Def<SkillData>& AccessoryWeaponSkill() const { return _accessoryWeaponSkill; }
  std::string AccessoryWeaponSkillDes() const { return _accessoryWeaponSkillDes.GetLocalized(); }
  const Asset<Sprite>& AccessoryWeaponThumbnail() const { return _accessoryWeaponThumbnail; }
  const std::string& VersionAdditionForAccessoryWeapon() const {
    return versionAdditionForAccessoryWeapon;
  }
  bool HasNewRedPointForAccessoryWeapon() const;

  // In the scene.
  const Asset<ObjectTemplate>& Template() const { return _templatePath; }
  // By this a battle finds the definition of a tank that was spawned.
  ::UniqueId TemplateAssetId() const { return _templateAssetId; }
  const AssetSystem::ObjectTemplateId& TemplateVisual() const { return _templateVisual; }
  const AssetSystem::ObjectTemplateId& GarageTemplate() const { return _garageTemplate; }
  // The garage's and the battle's visuals are separate assets, and both are listed. `Template` and
  // `TechTreePanel` are not among them.
  std::vector<AssetSystem::AssetId> AssetsToDownload() const {
    return {_garageTemplate, _templateVisual};
  }
  const Asset<ObjectTemplate>& TechTreePanel() const { return _techTreePanel; }
  const CamDistance& GarageCamera() const { return _garageCamera; }
  const CamDistance& InGameCamera() const { return _inGameCamera; }
  Vector3 ShieldScale() const { return _shieldScale; }
  Vector3 ShieldOffset() const { return _shieldOffset; }
  Vector3 GarageDroneOffset() const { return _garageDroneOffset; }

  // The tree does its own work after loading, so this call has to stay if more is added here.
  void OnLoaded() override { _techTree.OnLoaded(); }
  void Check(ContentCheck& check) const override;

 private:
  LocalizationKey _title, _tankOrigin, _tankType, _tankServicePeriod, _tankIntroduction;
  Asset<Sprite> _thumbnail, _tierThumbnail;
  TankColor _tankColor;

  // Replaceable at run time through the setters above, like the two sets of base attributes
  // further down.
  Overridable<int> _tier;
  Overridable<BuyableInfo> _storeInfo;
  Overridable<Def<RankData>> _unlockedRank;
  Overridable<std::vector<Def<MedalData>>> _medalRequirements;
  Overridable<std::vector<Def<ActivityData>>> _activityRequirements;
  Overridable<bool> _requiresPremium;
  // This name and the two version names have no leading underscore, and the field list below must
  // spell them the same way.
  bool specialAcquisitionTank = false;
  std::string versionAdditionForTank;

  Overridable<TankAttributes> _baseAttributes;
  // A divisor in `MaxSpeed`, so it has to stay above 0, which `Check` tests.
  float _mass = 30;
  TankParts _parts;
  TankTechTree _techTree;
  AttributeGains _upgradeAttributeGain;

  // `Null` stands for a tank without such a weapon, which therefore never counts as unlocked.
  AccessoryWeapon _accessoryWeaponType = AccessoryWeapon::Null;
  TankPartLevelsInfo _accessoryWeaponUnlockLevelInfo;
  Overridable<AccessoryAttributes> _baseAccessoryWeaponAttributes;
  Def<SkillData> _accessoryWeaponSkill;
  LocalizationKey _accessoryWeaponSkillDes;
  Asset<Sprite> _accessoryWeaponThumbnail;
  // Compared with the app's version as plain text, so it has to be written in exactly the same
  // form.
  std::string versionAdditionForAccessoryWeapon;

  Asset<ObjectTemplate> _templatePath, _techTreePanel;
  ::UniqueId _templateAssetId;
  AssetSystem::ObjectTemplateId _templateVisual, _garageTemplate;
  CamDistance _garageCamera, _inGameCamera;
  // A scale of 1 and an offset of 0 leave the shield as it is when the configuration states
  // neither.
  Vector3 _shieldScale{1}, _shieldOffset{0}, _garageDroneOffset{-3, 2.2f, 1};

  // `CopyWithTechTree` walks the fields of the definition, so a new member has to be listed here
  // too, or a copy would keep its default.
  FIELDS_AND(IdentifiedDefinition, _title, _tankOrigin, _tankType, _tankServicePeriod,
             _tankIntroduction, _thumbnail, _tierThumbnail, _tankColor, _tier, _storeInfo,
             _unlockedRank, _medalRequirements, _activityRequirements, _requiresPremium,
             specialAcquisitionTank, versionAdditionForTank, _baseAttributes, _mass, _parts,
             _techTree, _upgradeAttributeGain, _accessoryWeaponType,
             _accessoryWeaponUnlockLevelInfo, _baseAccessoryWeaponAttributes, _accessoryWeaponSkill,
             _accessoryWeaponSkillDes, _accessoryWeaponThumbnail, versionAdditionForAccessoryWeapon,
             _templatePath, _techTreePanel, _templateAssetId, _templateVisual, _garageTemplate,
             _garageCamera, _inGameCamera, _shieldScale, _shieldOffset, _garageDroneOffset)
};
