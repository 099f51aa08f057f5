#pragma once

#include "engine/canvas/controls/control.h"

namespace engine {

// One choice out of a list that a tap opens.
class Dropdown : public Control {
 public:
  // For every real change, also one made by `SetValue`.
  Hook<int> Changed;

  const std::vector<std::string>& Options() const { return _options; }
  // These keep the value within the options, without telling.
  void SetOptions(std::vector<std::string> options);
  void AddOption(std::string option);
  void ClearOptions() { SetOptions({}); }

  // The index of the chosen option; 0 without options.
  int Value() const { return _value; }
  void SetValue(int index);
  void SetValueSilently(int index);

  bool IsOpen() const { return bool(_openList); }
  void Open();
  void Close();
  // For the back key. False if no list is open.
  static bool CloseOpenList();

  // `list` is an inactive child that is copied at each opening. Somewhere in it stands one toggle
  // with a text, which is copied for each option.
  Text* Caption() const;
  void SetParts(Text* caption, RectTransform* list);

  void OnPointerClick(const PointerEvent& event) override;

 protected:
  void OnAssembled() override;
  void OnDisabled() override;

 private:
  void FillList(RectTransform& list, Toggle& item);
  void KeepOnScreen(RectTransform& list) const;

  std::vector<std::string> _options;
  int _value = 0;
  Optional<Text> _caption;
  Optional<RectTransform> _list;
  Ref<SceneObject> _openList;
  FIELDS_AND(Control, _options, _value, _caption, _list, Changed)
};

}  // namespace engine
