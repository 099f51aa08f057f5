#pragma once

#include "garage/cameras/camera_flight.h"

// Decides whether the garage's, the upgrades' or the supplies' controller moves the main camera. A
// controller that gets the camera back first flies to the pose where it left off.
class GarageFocusManager final : public Component {
 public:
  void ChangeFocusToGarage();
  void ChangeFocusToUpgrades();
  void ChangeFocusToSupplies();

 private:
  struct State {
    Ref<Component> camera;
    CameraPose pose;
  };

  void ChangeFocusTo(Component& camera);
  // Enables this controller and disables the others; null disables all.
  void Activate(const Component* camera);
  Routine Recover(State state);

  std::vector<State> _states;

  CameraFlight _flight{._delta = 1};
  FIELDS(_flight)
};
