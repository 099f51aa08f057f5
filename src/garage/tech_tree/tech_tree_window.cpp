#include "garage/tech_tree/tech_tree_window.h"

#include "engine/base/pending.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(TechTreeWindow);

void TechTreeWindow::SetUp(std::shared_ptr<TankItem> tank) { Pending("the tech tree's windows"); }
void TechTreeWindow::SelectNode(const TechTreeNode& node) { Pending("the tech tree's windows"); }
void TechTreeWindow::FlashPath(const TechTreeNode& node) { Pending("the tech tree's windows"); }
