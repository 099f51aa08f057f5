#pragma once

#include <functional>

#include "battle/tank/controllable.h"
#include "engine/world/component.h"

namespace TankNetwork {
struct ChatMessage;
}

// A source of input for one tank: a player's controls, a bot or a script.
class Controller : public Component {
 public:
  using PostMessage = std::function<void(const TankNetwork::ChatMessage&)>;

  void RegisterControlable(Controllable& controllable) {
    _controllable = &controllable;
    _inputEnabled = true;
  }
  // Switches off only the input. Unlike a disabled component, the controller still gets its frames
  // and steps.
  bool InputEnabled() const { return _inputEnabled; }
  void SetInputEnabled(bool enabled) { _inputEnabled = enabled; }

  virtual void OnChatMessageReceived(const TankNetwork::ChatMessage& message, PostMessage post) {}

 protected:
  bool Drives() const { return static_cast<bool>(_controllable); }
  Controllable& Driven() const { return *_controllable; }
  virtual void Process() = 0;

 private:
  void OnFrame() override {
    if (_inputEnabled && Drives()) Process();
  }

  Ref<Controllable> _controllable;
  bool _inputEnabled = false;
};
