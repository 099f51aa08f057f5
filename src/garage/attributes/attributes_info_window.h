#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "data/fwd.h"
#include "garage/action_panel/buy_region.h"
#include "ui/widget.h"

class AttributeStatInfo;
class BuyablePartUpgrade;
struct AttributeComparison;
struct TankAttributesChange;
struct UIAttributes;
enum class UIAttrType;

// Compares the equipped tank with something that would change it: one row for each attribute. Any
// window may hold such a panel: `Ref<AttributesInfoWindow> _attributes;`
class AttributesInfoWindow final : public ui::Widget {
 public:
  // Compares another tank; null compares nothing. For a tank that an offer grants,
  // `isConjoinedTank` shows that tank's own values when fully upgraded.
  void SetupTank(const std::shared_ptr<TankItem>& tank, bool isConjoinedTank);
  // Shows this tank without a comparison, and how far its upgrades can take it.
  void SetupTankAlone(const TankItem& tank);
  // Compares the equipped tank with and without a decal or a pattern.
  void SetupCustom(const std::shared_ptr<TankCustomsItem>& custom, BuyRegionVeding vending,
                   bool isRecharge);
  // Shows the joint effect of a decal and a pattern, without a tank.
  void SetupDecorateAddition(const TankDecalItem* decal, const TankPatternItem* pattern,
                             const TankTrailItem* trail);
  void SetupDrone(const std::shared_ptr<DroneItem>& drone, BuyRegionVeding vending,
                  bool isShowInfoValue, bool isRecharge);
  void SetupTrail(const std::shared_ptr<TankTrailItem>& trail, bool isShowValue);
  void SetupClanCard(const std::shared_ptr<SocialCardItem>& card, bool isShowValue);
  // Compares with the next step of a part; null for a part that has none.
  void SetupUpgrade(const std::shared_ptr<BuyablePartUpgrade>& upgrade);
  // Slides the values up by a gain that the tank has just reached.
  void SetupUpgradeAnim(const std::shared_ptr<BuyablePartUpgrade>& upgrade, float duration);

 private:
  using EffectOf = std::function<std::string(UIAttrType)>;

  void Defaults() override;
  void OnAssembled() override;
  void Compare(const AttributeComparison& comparison);
  void CompareEffects(const AttributeComparison& comparison, const EffectOf& effectOf,
                      bool showValue);
  Routine SlideUp(UIAttributes from, UIAttributes target, UIAttributes gain, float duration);

  RoutineHandle _slide;
  // For a layout without room for whole words.
  bool _shortNames = false;
  std::vector<Ref<AttributeStatInfo>> _rows;
  FIELDS(_shortNames, _rows)
};
