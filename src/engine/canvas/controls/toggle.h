#pragma once

#include "engine/canvas/controls/control.h"

namespace engine {

class Toggle : public Control {
 public:
  // For every real change, also one made by code.
  Hook<bool> Changed;

  bool IsOn() const { return _isOn; }
  void SetIsOn(bool on) { Switch(on, true); }
  void SetIsOnSilently(bool on) { Switch(on, false); }

  ToggleGroup* Group() const;
  void SetGroup(ToggleGroup* group);
  // An object that shows only while the toggle is on.
  SceneObject* Checkmark() const { return _checkmark.Get(); }
  void SetCheckmark(SceneObject* checkmark);

  void OnPointerClick(const PointerEvent& event) override;

 protected:
  void OnAssembled() override;

 private:
  friend class ToggleGroup;

  void Switch(bool on, bool notify);
  void Store(bool on);
  void Join();

  bool _isOn = false;
  Optional<SceneObject> _checkmark;
  Link<ToggleGroup> _group;
  FIELDS_AND(Control, _isOn, _checkmark, _group, Changed)
};

// Keeps at most one of its toggles on. The one that goes off tells so before the one that comes on.
class ToggleGroup final : public Component {
 public:
  // Without it, the toggle that is on in an active group goes off only for another, or by
  // `SetAllOff`.
  bool allowSwitchOff = false;

  // Null while all are off.
  Toggle* ActiveToggle() const;
  void SetAllOff(bool notify = true) { SwitchOffAllBut(nullptr, notify); }

 private:
  friend class Toggle;
  void SwitchOffAllBut(const Toggle* kept, bool notify);

  std::vector<Ref<Toggle>> _toggles;
  FIELDS(allowSwitchOff)
};

}  // namespace engine
