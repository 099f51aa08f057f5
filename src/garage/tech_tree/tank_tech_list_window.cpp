/*
 * Registers the window as a component. Its methods only call `Pending` with the same text, and
 * `TrySelectCell` returns null after that, so callers get no cell.
 */
#include "garage/tech_tree/tank_tech_list_window.h"

#include "engine/base/pending.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(TankTechListWindow);

void TankTechListWindow::Show() { Pending("the tech tree's windows"); }
void TankTechListWindow::SetUp() { Pending("the tech tree's windows"); }
void TankTechListWindow::SetTechButtonExhibition(const std::shared_ptr<TankItem>& tank) {
  Pending("the tech tree's windows");
}
SceneObject* TankTechListWindow::TrySelectCell(UniqueId techNodeId) {
  Pending("the tech tree's windows");
  return nullptr;
}
