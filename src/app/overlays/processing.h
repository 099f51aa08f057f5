#pragma once

#include "ui/widget.h"

// "Please wait", over a screen that takes no taps meanwhile.
class Processing final : public ui::Widget {
 public:
  void Show(std::string_view message);
  // Shows this last message for so many seconds.
  void Hide(std::string_view message, float time);
  void Hide() { SetActive(false); }
  // Ends the last message now, because something better tells the same. A wait goes on.
  void GiveWay() {
    if (IsInvoking("Hide")) Hide();
  }

 private:
  void OnDisabled() override { CancelAllInvokes(); }

  Ref<Text> _label;
  Ref<SceneObject> _clock;  // While the player has to wait.
  FIELDS(_label, _clock)
};
