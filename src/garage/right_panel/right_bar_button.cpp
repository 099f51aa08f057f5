#include "garage/right_panel/right_bar_button.h"

#include <map>

#include "engine/world/component_class.h"
#include "garage/right_panel/garage_right_panel.h"
#include "ui/screens/keys.h"

REGISTER_COMPONENT(RightBarButton);

namespace {

std::map<RightBarRow, std::string>& DeclaredButtons() {
  static std::map<RightBarRow, std::string> classes;
  return classes;
}

}  // namespace

void RightBarButton::SetPriority(int priority) {
  if (std::exchange(_priority, priority) != priority) EventChange.Raise();
}

void RightBarButton::SetCanShow(bool canShow) {
  if (std::exchange(_canShow, canShow) != canShow) EventChange.Raise();
}

GarageRightPanel& RightBarButton::Panel() { return *ui::Get<GarageRightPanel>(); }

bool DeclareRightBarButton(RightBarRow row, std::string className) {
  return DeclaredButtons().emplace(row, std::move(className)).second;
}

const std::string& RightBarClassOf(RightBarRow row) {
  static const std::string kNone;
  const auto found = DeclaredButtons().find(row);
  return found == DeclaredButtons().end() ? kNone : found->second;
}
