#include "data/tanks/tank_clone.h"

#include "core/definitions/definition_class.h"

Def<TankData> TankData::CopyWithTechTree(std::span<const Def<TechTreeNodeTypeData>> nodes) {
  const auto copy = MakeDefinition<TankData>(AssetName());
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
  const auto tank = source->CopyWithTechTree(nodes)->CreateItem();
  for (const TankPartName part : kTankParts)
    tank->PartsUpgrades().Set(part, tank->PartsUpgrades().GetMaxLevel(part));
  tank->TechTreeState().InjectAllNodeUpgraded();
  return tank;
}
