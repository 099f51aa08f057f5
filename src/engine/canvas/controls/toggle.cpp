#include "engine/canvas/controls/toggle.h"

#include "engine/world/component_class.h"

namespace engine {

REGISTER_COMPONENT(Toggle);
REGISTER_COMPONENT(ToggleGroup);

ToggleGroup* Toggle::Group() const { return _group.Get(); }

void Toggle::SetGroup(ToggleGroup* group) {
  _group = group;
  Join();
}

void Toggle::SetCheckmark(SceneObject* checkmark) {
  _checkmark = checkmark;
  Store(_isOn);
}

void Toggle::OnPointerClick(const PointerEvent& event) {
  if (AcceptsInput()) SetIsOn(!_isOn);
}

void Toggle::OnAssembled() {
  Control::OnAssembled();
  Store(_isOn);
  Join();
}

void Toggle::Switch(bool on, bool notify) {
  if (on == _isOn) return;
  if (!on && _group && !_group->allowSwitchOff && _group->IsActiveAndEnabled() &&
      ActiveInHierarchy())
    return;
  Store(on);
  if (on && _group) _group->SwitchOffAllBut(this, notify);
  // The toggle that went off has told its handlers, and one of them may have chosen another.
  if (notify && _isOn == on) Changed.Raise(on);
}

void Toggle::Store(bool on) {
  _isOn = on;
  if (_checkmark) _checkmark->SetActive(on);
}

// A toggle that joins while it is on, such as a copy, does not take the choice from another.
void Toggle::Join() {
  if (!_group) return;
  std::erase_if(_group->_toggles,
                [this](const Ref<Toggle>& member) { return !member || member.Get() == this; });
  if (_group->ActiveToggle()) Store(false);
  _group->_toggles.push_back(this);
}

Toggle* ToggleGroup::ActiveToggle() const {
  for (const Ref<Toggle>& toggle : _toggles) {
    if (toggle && toggle->Group() == this && toggle->IsOn()) return toggle.Get();
  }
  return nullptr;
}

void ToggleGroup::SwitchOffAllBut(const Toggle* kept, bool notify) {
  for (const Ref<Toggle>& toggle : std::vector(_toggles)) {
    if (kept && !kept->IsOn()) return;
    if (!toggle || toggle.Get() == kept || toggle->Group() != this || !toggle->IsOn()) continue;
    toggle->Store(false);
    if (notify) toggle->Changed.Raise(false);
  }
}

}  // namespace engine
