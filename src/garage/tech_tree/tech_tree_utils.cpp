#include "garage/tech_tree/tech_tree_utils.h"

#include "engine/base/pending.h"

void TechTreeUtils::InitNodeInfos() { engine::Pending("the tech tree's windows"); }
