/*
 * Keeps the set of declared button classes from which the panel builds its column, and tells the
 * panel through EventChange when a button's priority or visibility changes.
 */
#include "garage/right_panel/right_bar_button.h"

#include "engine/world/component_class.h"
#include "garage/right_panel/garage_right_panel.h"
#include "ui/screens/keys.h"

REGISTER_COMPONENT(RightBarButton);

namespace {

auto& Declared() {
  // Local to the function, so it exists before the first declaration, whatever the order of static
  // initialisation.
  static std::set<std::pair<RightBarRow, std::string>> buttons;
  return buttons;
}

}  // namespace

void RightBarButton::SetPriority(int priority) {
  // The value is stored before the event, so handlers read the new one. Setting an equal value
  // raises nothing.
  if (std::exchange(_priority, priority) != priority) EventChange.Raise();
}

void RightBarButton::SetCanShow(bool canShow) {
  if (std::exchange(_canShow, canShow) != canShow) EventChange.Raise();
}

GarageRightPanel& RightBarButton::Panel() { return *ui::Get<GarageRightPanel>(); }

bool DeclareRightBarButton(RightBarRow row, std::string className) {
  return Declared().emplace(row, std::move(className)).second;
}

const std::set<std::pair<RightBarRow, std::string>>& DeclaredRightBarButtons() {
  return Declared();
}
