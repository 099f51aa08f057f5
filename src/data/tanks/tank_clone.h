#pragma once

#include "data/tanks/tank_item.h"

namespace Utils {

// A fully upgraded tank of a private copy of `source`, as a bounty war lends it. The first node
// type is the root of its tech tree, and the others are its children.
std::shared_ptr<TankItem> CloneTankData(const Def<TankData>& source,
                                        std::span<const Def<TechTreeNodeTypeData>> nodes = {});

// The tanks that a round of a bounty war lends, the strongest first. The client and the server give
// each of them the slot of that place. Unknown ids are skipped.
std::vector<std::shared_ptr<TankItem>> LendTanks(
    std::span<const ::UniqueId> ids, std::span<const Def<TechTreeNodeTypeData>> nodes = {});

// Has the tank use the skill of the node with this type, or none.
void UseSkill(TankItem& tank, ::UniqueId nodeTypeId);

// A new piece of this definition, or null for an unknown one.
template <class Data>
std::shared_ptr<typename Data::Item> NewItem(const DefinitionList<Data>& list, ::UniqueId id) {
  const Def<Data> data = list.Get(id);
  return data ? std::static_pointer_cast<typename Data::Item>(data->CreateItem()) : nullptr;
}

}  // namespace Utils
