/*
 * Keeps a stack of controllers in the order in which they took the camera. One that is not in the
 * stack goes on top and takes over at once, after the pose of the one below is stored. Asking for
 * a lower one drops those above it and flies back to its stored pose, and asking for the top one
 * changes nothing.
 */
#include "garage/cameras/garage_focus_manager.h"

#include "engine/world/component_class.h"
#include "garage/cameras/garage_camera.h"
#include "garage/cameras/supply_box_camera.h"
#include "garage/cameras/upgrade_camera.h"

REGISTER_COMPONENT(GarageFocusManager)
    .Operation("ChangeFocusToGarage", &GarageFocusManager::ChangeFocusToGarage)
    .Operation("ChangeFocusToUpgrades", &GarageFocusManager::ChangeFocusToUpgrades)
    .Operation("ChangeFocusToSupplies", &GarageFocusManager::ChangeFocusToSupplies);

void GarageFocusManager::ChangeFocusToGarage() { ChangeFocusTo(*GetComponent<GarageCamera>()); }
void GarageFocusManager::ChangeFocusToUpgrades() { ChangeFocusTo(*GetComponent<UpgradeCamera>()); }
void GarageFocusManager::ChangeFocusToSupplies() {
  ChangeFocusTo(*GetComponent<SupplyBoxCamera>());
}

void GarageFocusManager::ChangeFocusTo(Component& camera) {
  const auto known = std::ranges::find(_states, Ref(&camera), &State::camera);
  if (known != _states.end() && known + 1 == _states.end()) return;
  // Ends a return flight that is still under way, which would otherwise enable its controller
  // after another one has taken over.
  StopAll();
  if (known != _states.end()) {
    // With garage, upgrades and supplies in the stack, asking for the garage leaves just the
    // garage.
    _states.erase(known + 1, _states.end());
    Start(Recover(_states.back()));
    return;
  }
  if (!_states.empty()) _states.back().pose = CameraPose::Of(Object());
  _states.push_back({&camera});
  Activate(&camera);
}

// All three controllers must be on this object. Disabling the upgrades' controller also stops its
// routines, through its OnDisabled.
void GarageFocusManager::Activate(const Component* camera) {
  for (Component* each :
       std::array<Component*, 3>{GetComponent<GarageCamera>(), GetComponent<UpgradeCamera>(),
                                 GetComponent<SupplyBoxCamera>()})
    each->SetEnabled(each == camera);
}

// All controllers are off during the flight, so that none of them moves the camera.
Routine GarageFocusManager::Recover(State state) {
  Activate(nullptr);
  // Read once, so the picture's shift stays fixed during the flight. A controller that is no
  // IFocusableCamera makes the cast throw.
  const Vector3 offset = dynamic_cast<IFocusableCamera&>(*state.camera).Offset();
  co_await _flight.Fly(&Object(), state.pose, [offset] { return offset; });
  Activate(state.camera.Get());
}
