// One tank of a player, a bot or a preview. Its attributes are computed at every read:
//   1. the definition's base attributes
//   2. times all part steps taken, which multiply with one another
//   3. times the highest gain step reached
//   4. times the equipment, whose changes add up: two of +10 % give +20 %
// The whole numbers are rounded down after each of these.
#pragma once

#include <memory>

#include "data/gear/drone_attributes.h"
#include "data/item.h"
#include "data/tanks/tank_data.h"
#include "data/tanks/tech_state.h"

namespace User {
class ICommanderModifier;
}
class BuyablePartUpgrade;
class BuyableTechTreeUpgrade;

// `TankData::Item`.
class TankItem final : public InventoryItem,
                       public IBuyable,
                       public ITitled,
                       public IRankUnlockable {
 public:
  using BuyablePartUpgrade = ::BuyablePartUpgrade;
  using BuyableTechTreeUpgrade = ::BuyableTechTreeUpgrade;

  explicit TankItem(Def<TankData> data);

  // These come from the tank's definition.
  Def<TankData> Data() const { return DataAs<TankData>(); }
  int Limit() const override { return 1; }
  std::string Title() const override { return Data()->Title(); }
  std::string TitleCn() const { return Data()->TitleCn(); }
  int Tier() const { return Data()->Tier(); }
  Def<RankData> UnlockedRank() const override { return Data()->UnlockedRank(); }
  BuyableInfo BaseStoreInfo() const override { return Data()->BaseStoreInfo(); }
  const TankParts& Parts() const { return Data()->Parts(); }
  const TankTechTree& TechTreeInfo() const { return Data()->TechTreeInfo(); }
  float Mass() const { return Data()->Mass(); }
  const TankCamDistance& GarageCamera() const { return Data()->GarageCamera(); }
  const TankCamDistance& InGameCamera() const { return Data()->InGameCamera(); }
  const Asset<ObjectTemplate>& Template() const { return Data()->Template(); }
  const AssetSystem::ObjectTemplateId& GarageTemplate() const { return Data()->GarageTemplate(); }
  const AssetSystem::ObjectTemplateId& TemplateVisual() const { return Data()->TemplateVisual(); }
  ::UniqueId TemplateAssetId() const { return Data()->TemplateAssetId(); }
  Asset<Sprite> GarageTumbnail() const { return Data()->Thumbnail(); }
  Vector3 GarageDroneOffset() const { return Data()->GarageDroneOffset(); }
  bool HasNewRedPointForAccessoryWeapon() const {
    return Data()->HasNewRedPointForAccessoryWeapon();
  }
  const TankPartLevelsInfo& AccessoryWeaponUnlockLevelInfo() const {
    return Data()->AccessoryWeaponUnlockLevelInfo();
  }

  // Parts. Level 0 asks for the next one; an unknown id is an error.
  auto& PartsUpgrades(this auto& self) { return self._partsUpgrades; }
  bool ContainsPartUpgrade(::UniqueId id) const { return Parts().AllUpgrades().Contains(id); }
  std::shared_ptr<BuyablePartUpgrade> GetBuyablePartUpgrade(TankPartName name, int level = 0);
  std::shared_ptr<BuyablePartUpgrade> GetBuyablePartUpgrade(::UniqueId id);
  bool AccessoryWeaponUnlock() const;

  // The tech tree.
  auto& TechTreeState(this auto& self) { return self._techTreeState; }
  bool ContainsTechTreeUpgrade(::UniqueId id) const {
    return TechTreeInfo().AllNodes().Contains(id);
  }
  std::shared_ptr<BuyableTechTreeUpgrade> GetBuyableTechTreeUpgrade(const TechTreeNode& node);
  std::shared_ptr<BuyableTechTreeUpgrade> GetBuyableTechTreeUpgrade(::UniqueId id);
  std::vector<const TechTreeNode*> UpgradableTechTreeNodes() const {
    return _techTreeState.UpgradableNodes();
  }
  const TechTreeNode* EquippedTechNode() const { return _techTreeState.TechSkillNode(); }
  void SetEquippedTechNode(const TechTreeNode* node) { _techTreeState.SetTechSkillNode(node); }
  Def<SkillData> EquippedTechSkill() const { return _techTreeState.TechSkill(); }
  // This tank's own tech points, never negative. The total includes the player's global points.
  int TechPoints() const { return _techPoints; }
  void SetTechPoints(int points);
  int TotalTechPoints() const;
  Event<> TechPointsChanged;

  // Equipment.
  const std::shared_ptr<TankDecalItem>& EquippedDecal() const { return _decal; }
  void SetEquippedDecal(std::shared_ptr<TankDecalItem> decal) { _decal = std::move(decal); }
  const std::shared_ptr<TankPatternItem>& EquippedPattern() const { return _pattern; }
  void SetEquippedPattern(std::shared_ptr<TankPatternItem> pattern) {
    _pattern = std::move(pattern);
  }
  const std::shared_ptr<DroneItem>& EquippedDrone() const { return _drone; }
  void SetEquippedDrone(std::shared_ptr<DroneItem> drone) { _drone = std::move(drone); }
  const std::shared_ptr<TankTrailItem>& EquippedTrail() const { return _trail; }
  void SetEquippedTrail(std::shared_ptr<TankTrailItem> trail) { _trail = std::move(trail); }
  const std::shared_ptr<SocialCardItem>& EquippedClanCard() const { return _clanCard; }
  void SetEquippedClanCard(std::shared_ptr<SocialCardItem> card) { _clanCard = std::move(card); }
  const std::shared_ptr<SocialCardItem>& EquippedClanCardFlag() const { return _clanCardFlag; }
  void SetEquippedClanCardFlag(std::shared_ptr<SocialCardItem> card) {
    _clanCardFlag = std::move(card);
  }
  const std::shared_ptr<User::ICommanderModifier>& CommanderModifier() const { return _commanders; }
  void SetCommanderModifier(std::shared_ptr<User::ICommanderModifier> commanders) {
    _commanders = std::move(commanders);
  }

  // The change of attributes that each item causes; `One` for an empty slot.
  TankAttributesChange CustomsAttributesChange() const;
  TankAttributesChange DronesAttributesChange() const;
  TankAttributesChange TrailAttributesChange() const;
  TankAttributesChange CommanderAttribute() const;
  TankAttributesChange ClanCardAttribute() const;
  TankAttributesChange ClanCardAttributeFlag() const;
  TankAttributesChange UpgradedAttributeGain() const;
  DroneAttributesChange CommanderDroneAttribute() const;
  static TankAttributesChange GetAdditionAttributes(std::span<const TankAttributesChange> changes);

  // The attributes after each of the steps 1 to 4 above.
  const TankAttributes& BaseAttributes() const { return Data()->BaseAttributes(); }
  TankAttributes BaseUpgradedAttributes() const {
    return BaseAttributes() * _partsUpgrades.GetAttributesChange();
  }
  TankAttributes UpgradedAttributes() const {
    return BaseUpgradedAttributes() * UpgradedAttributeGain();
  }
  TankAttributes CurrentAttributes() const { return UpgradedAttributes() * EquipmentChange(); }
  // The attributes with all parts at their highest level, but without gain step and equipment.
  TankAttributes MaxedAttributes() const {
    return BaseAttributes() * _partsUpgrades.GetMaxedAttributesChange();
  }

  // Each of these computes all of `CurrentAttributes`; call that once to read several.
  float TurnForce() const { return CurrentAttributes().TurnForce(); }
  float Force() const { return CurrentAttributes().Force(); }
  float ForwardFriction() const { return CurrentAttributes().ForwardFriction(); }
  float RotationFriction() const { return CurrentAttributes().RotationFriction(); }
  float TurretSpeed() const { return CurrentAttributes().TurretSpeed(); }
  int TotalEnergy() const { return CurrentAttributes().TotalEnergy(); }
  int BaseDamage() const { return CurrentAttributes().BaseDamage(); }
  float FrontDamageMultiplier() const { return CurrentAttributes().FrontDamageMultiplier(); }
  float SideDamageMultiplier() const { return CurrentAttributes().SideDamageMultiplier(); }
  float BackDamageMultiplier() const { return CurrentAttributes().BackDamageMultiplier(); }
  float FrontArmorMultiplier() const { return CurrentAttributes().FrontArmorMultiplier(); }
  float SideArmorMultiplier() const { return CurrentAttributes().SideArmorMultiplier(); }
  float BackArmorMultiplier() const { return CurrentAttributes().BackArmorMultiplier(); }
  float ReloadTime() const { return CurrentAttributes().ReloadTime(); }

  // Previews: the attributes with these in place of what is equipped. Null is an empty place.
  TankAttributes GetAttributesForCustoms(const TankPatternItem* pattern,
                                         const TankDecalItem* decal) const;
  TankAttributes GetAttributesForDrones(const DroneItem* drone) const;
  TankAttributes GetAttributesForTrails(const TankTrailItem* trail) const;
  TankAttributes GetAttributesForClanCard(const SocialCardItem* card) const;
  TankAttributes GetAttributesForClanCardFlag(const SocialCardItem* card) const;
  // The first includes the gain step of the present part levels, the second doesn't.
  TankAttributes GetAttributesForPartUpgrade(TankPartName name, int level) const;
  TankAttributes GetBaseAttributesForPartUpgrade(TankPartName name, int level) const;

  // The accessory weapon; only the parts change it.
  const AccessoryAttributes& BaseAccessoryWeaponAttributes() const {
    return Data()->BaseAccessoryWeaponAttributes();
  }
  AccessoryAttributes UpgradedAccessoryWeaponAttributes() const;
  AccessoryAttributes UpgradedAccessoryWeaponAttributesForAbs() const;
  AccessoryAttributes GetAccessoryWeaponAttributesForPartUpgrade(TankPartName name,
                                                                 int level) const;
  AccessoryAttributes GetAccessoryWeaponAttributesForPartUpgradeAbs(TankPartName name,
                                                                    int level) const;

  std::string ToString() const override;

 private:
  // The slots, in the order in which their changes are added up.
  enum Place { kCustoms, kDrone, kTrail, kCommanders, kClanCard, kClanCardFlag, kPlaces };

  std::array<TankAttributesChange, kPlaces> EquipmentChanges() const;
  TankAttributesChange EquipmentChange() const { return GetAdditionAttributes(EquipmentChanges()); }
  TankAttributes Preview(Place place, const TankAttributesChange& change) const;
  std::shared_ptr<TankItem> Self() {
    return std::static_pointer_cast<TankItem>(shared_from_this());
  }

  TankPartLevels _partsUpgrades;
  TankTechState _techTreeState;
  int _techPoints = 0;
  std::shared_ptr<TankDecalItem> _decal;
  std::shared_ptr<TankPatternItem> _pattern;
  std::shared_ptr<DroneItem> _drone;
  std::shared_ptr<TankTrailItem> _trail;
  std::shared_ptr<SocialCardItem> _clanCard, _clanCardFlag;
  std::shared_ptr<User::ICommanderModifier> _commanders;
};

// `TankData::FactoryInfo`: a tank as a pack grants it.
struct TankFactoryInfo {
  const Def<::TankData>& TankData() const { return _tankData; }
  const TankPartLevelsInfo& PartsUpgrades() const { return _partsUpgrades; }
  const Def<TankDecalData>& DecalData() const { return _decalData; }
  const Def<TankPatternData>& PatternData() const { return _patternData; }
  std::shared_ptr<TankItem> CreateItem() const;

  Def<::TankData> _tankData;
  TankPartLevelsInfo _partsUpgrades;
  Def<TankDecalData> _decalData;
  Def<TankPatternData> _patternData;
  FIELDS(_tankData, _partsUpgrades, _decalData, _patternData)
};
