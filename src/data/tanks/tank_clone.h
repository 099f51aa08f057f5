#pragma once

#include "data/tanks/tank_item.h"

namespace Utils {

// A fully upgraded tank of a private copy of `source`, as a bounty war lends it. The first node
// type is the root of its tech tree, and the others are its children.
std::shared_ptr<TankItem> CloneTankData(const Def<TankData>& source,
                                        std::span<const Def<TechTreeNodeTypeData>> nodes = {});

}  // namespace Utils
