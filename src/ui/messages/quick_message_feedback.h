#pragma once

#include "ui/widget.h"

// Short texts that float up from where something happened.
class QuickMessageFeedback final : public ui::Widget {
 public:
  // Ignored while too many are afloat.
  void ShowMessage(std::string msg, SceneObject& parent);

 private:
  struct Floating {
    Ref<Text> text;
    RealTime madeAt;
  };

  void OnFrame() override;
  void OnDisabled() override;

  std::vector<Floating> _activeObjects;
  Template<Text> _textTemplate;
  int _maxMessages = 6;
  float _secondsToDelete = 2;
  FIELDS(_textTemplate, _maxMessages, _secondsToDelete)
};
