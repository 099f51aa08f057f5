/*
 * Builds the tanks that are lent out. A definition is copied field by field and given a tech tree
 * of its own, an item is made from the copy, and then its parts and nodes are raised to the top. A
 * list of ids becomes a list of such tanks, sorted by their computed power.
 */
#include "data/tanks/tank_clone.h"

#include "core/definitions/definition_class.h"
#include "data/catalogue.h"
#include "data/tanks/ui_attributes.h"

Def<TankData> TankData::CopyWithTechTree(std::span<const Def<TechTreeNodeTypeData>> nodes) {
  const auto copy = MakeDefinition<TankData>(AssetName());
  // The gain steps stay at their default in the copy, and the tree is planted anew below.
  for (const Field& field : DefinitionClass::Of(*this).type->fields(this)) {
    const void* value = field.In(this);
    if (value != &_techTree && value != &_upgradeAttributeGain)
      field.type().assign(field.In(copy.get()), value);
  }
  copy->_techTree.Plant(nodes);
  return copy;
}

std::shared_ptr<TankItem> Utils::CloneTankData(const Def<TankData>& source,
                                               std::span<const Def<TechTreeNodeTypeData>> nodes) {
  // The tree must be planted before the item is made, since the item builds its tech state from
  // it.
  const auto tank = source->CopyWithTechTree(nodes)->CreateItem();
  for (const TankPartName part : kTankParts)
    tank->PartsUpgrades().Set(part, tank->PartsUpgrades().GetMaxLevel(part));
  tank->TechTreeState().InjectAllNodeUpgraded();
  return tank;
}

std::vector<std::shared_ptr<TankItem>> Utils::LendTanks(
    std::span<const ::UniqueId> ids, std::span<const Def<TechTreeNodeTypeData>> nodes) {
  std::vector<std::shared_ptr<TankItem>> tanks;
  for (const ::UniqueId id : ids) {
    if (const Def<TankData> data = Catalogue::Current().tanks.Get(id))
      tanks.push_back(CloneTankData(data, nodes));
  }
  // Equal powers keep the order of `ids`, so the sort adds no chance of its own to the places.
  std::ranges::stable_sort(tanks, std::greater(), [](const std::shared_ptr<TankItem>& tank) {
    return UIAttributes::CurrentTankPower(tank->Mass(), *tank);
  });
  return tanks;
}

// The first matching node with a skill wins. Without a match null is set, which drops an earlier
// choice.
void Utils::UseSkill(TankItem& tank, ::UniqueId nodeTypeId) {
  const TechTreeNode* chosen = nullptr;
  for (const TechTreeNode* node : tank.TechTreeInfo().AllNodes()) {
    if (!chosen && node->Type() && node->Skill() && node->Type()->UniqueId() == nodeTypeId)
      chosen = node;
  }
  tank.SetEquippedTechNode(chosen);
}
