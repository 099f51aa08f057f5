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
  // Another tank; null compares nothing. For a tank that an offer grants, `isConjoinedTank` shows
  // its own values at their highest.
  void SetupTank(const std::shared_ptr<TankItem>& tank, bool isConjoinedTank);
  // Only this tank, and how far its upgrades can take it.
  void SetupTankAlone(const TankItem& tank);
  // A decal or a pattern.
  void SetupCustom(const std::shared_ptr<TankCustomsItem>& custom, BuyRegionVeding vending,
                   bool isRecharge);
  // What these do together, without a tank.
  void SetupDecorateAddition(const TankDecalItem* decal, const TankPatternItem* pattern,
                             const TankTrailItem* trail);
  void SetupDrone(const std::shared_ptr<DroneItem>& drone, BuyRegionVeding vending,
                  bool isShowInfoValue, bool isRecharge);
  void SetupTrail(const std::shared_ptr<TankTrailItem>& trail, bool isShowValue);
  void SetupClanCard(const std::shared_ptr<SocialCardItem>& card, bool isShowValue);
  // The next step of a part; null for a part that has none.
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
