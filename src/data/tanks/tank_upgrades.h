// The upgrades of an owned tank, as the store sells them. Claiming one calls its `Upgrade`.
#pragma once

#include "data/tanks/tank_item.h"

// Shares ownership of the tank, so the tank lives at least as long as the upgrade offered for it.
class BuyableTankUpgrade : public IBuyable,
                           public IClaimable,
                           public IUniquelyIdentified,
                           public INamed {
 public:
  const std::shared_ptr<TankItem>& Tank() const { return _tank; }

 protected:
  explicit BuyableTankUpgrade(std::shared_ptr<TankItem> tank) : _tank(std::move(tank)) {}

 private:
  std::shared_ptr<TankItem> _tank;
};

// Stores only the part's name and the level, and looks the step up on each call, so a price or
// change overridden later is seen here too.
class BuyablePartUpgrade final : public BuyableTankUpgrade {
 public:
  BuyablePartUpgrade(std::shared_ptr<TankItem> tank, TankPartName name, int level)
      : BuyableTankUpgrade(std::move(tank)), _name(name), _level(level) {}

  TankPartName PartName() const { return _name; }
  // The level that the purchase reaches.
  int Level() const { return _level; }
  // The tank's; the step's own is that of `PartUpgrade`.
  ::UniqueId UniqueId() const override { return Tank()->UniqueId(); }
  // The level is padded to two digits: level 3 ends the name in 03, level 12 in 12.
  std::string Name() const override {
    return fmt::format("{}{}{:02}", Tank()->Name(), EnumName(_name), _level);
  }

  const TankPart& Part() const { return Tank()->Parts()[_name]; }
  // These raise a range error for a level above the part's highest.
  const TankPartUpgrade& PartUpgrade() const { return Part()[_level]; }
  // The change of this single step, not the product of all steps up to it.
  const TankAttributesChange& AttributesChange() const { return PartUpgrade().AttributesChange(); }
  const ::AccessoryWeaponAttributes& AccessoryWeaponAttributes() const {
    return PartUpgrade().AccessoryWeaponAttributes();
  }
  BuyableInfo BaseStoreInfo() const override { return PartUpgrade().BaseStoreInfo(); }
  // Multiplies this one step onto the current attributes, so it previews the purchase for a tank
  // that stands one level below.
  TankAttributes UpgradedAttributes() const {
    return Tank()->CurrentAttributes() * AttributesChange();
  }

  bool CanUpgrade() const { return Tank()->PartsUpgrades().CanUpgrade(_name, _level); }
  // With five steps and the part at 2, only level 3 passes. At 5, level 5 passes as well: `Set`
  // then changes nothing and raises no event, yet the result is true.
  bool Upgrade() {
    if (!CanUpgrade()) return false;
    Tank()->PartsUpgrades().Set(_name, _level);
    return true;
  }

  std::string ToString() const {
    return fmt::format("BuyablePartUpgrade [Tank={}, PartName={}, Level={}]", Tank()->ToString(),
                       EnumName(_name), _level);
  }

 private:
  TankPartName _name;
  int _level;
};

// Unlike a part upgrade, it takes its id, price and level from a node of the tech tree.
class BuyableTechTreeUpgrade final : public BuyableTankUpgrade {
 public:
  BuyableTechTreeUpgrade(std::shared_ptr<TankItem> tank, const TechTreeNode& node)
      : BuyableTankUpgrade(std::move(tank)), _node(node) {}

  const TechTreeNode& Node() const { return _node; }
  int Level() const { return _node.Depth(); }
  ::UniqueId UniqueId() const override { return _node.UniqueId(); }
  std::string Name() const override { return Tank()->Name() + _node.Name(); }
  BuyableInfo BaseStoreInfo() const override { return _node.BaseStoreInfo(); }

  // Also true for a node already bought whose parent is bought, so it does not promise that
  // `Upgrade` will succeed.
  bool CanUpgrade() const { return Tank()->TechTreeState().CanUpgrade(_node); }
  // False for a node already bought, and otherwise buys it and raises the state's event.
  bool Upgrade() { return Tank()->TechTreeState().Upgrade(_node); }

  std::string ToString() const {
    return fmt::format("BuyableTechTreeUpgrade [Tank={}, Node={}]", Tank()->ToString(),
                       _node.Name());
  }

 private:
  // A reference, not a copy: the tree that holds the node must outlive this object.
  const TechTreeNode& _node;
};
