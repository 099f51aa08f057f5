#pragma once

#include "garage/cameras/camera_flight.h"

// Gives the main camera to the garage's, the upgrades' or the supplies' camera. Going back to one
// that had it before flies to where that one left off.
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
  // Null switches all off.
  void Activate(const Component* camera);
  Routine Recover(State state);

  std::vector<State> _states;

  CameraFlight _flight{._delta = 1};
  FIELDS(_flight)
};
