/*
 * Registers the window as a component; `Setup` and `OpenTechTree` only call `Pending`, and the
 * arguments stay unused.
 */
#include "garage/tech_tree/tank_tech_window.h"

#include "engine/base/pending.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(TankTechWindow);

void TankTechWindow::Setup(std::shared_ptr<TankItem> tank, const TechTreeNode& techNode) {
  Pending("the tech tree's windows");
}
void TankTechWindow::OpenTechTree() { Pending("the tech tree's windows"); }
