#pragma once

namespace TechTreeUtils {

// Loads what the device has stored about the nodes of every tank.
void InitNodeInfos();

}  // namespace TechTreeUtils
