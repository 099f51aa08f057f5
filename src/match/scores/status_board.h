#pragma once

#include "ui/widget.h"

// A board that the player calls up during a battle. It enters, stays for at least two seconds, and
// leaves once it has been told to close. The component itself stays active; its `Panel` shows.
class StatusBoard : public ui::Widget {
 public:
  // Also true during the closing animation.
  bool IsOpen() const { return _isOpen; }

  virtual void Open();
  void Close() { _shouldClose = true; }
  virtual void FinishedClosing();

 protected:
  void Wire(Wiring& w) override;
  void OnDisabled() override;
  void ShowBody(bool show);
  bool ShouldClose() const { return _shouldClose; }

  Ref<SceneObject> Panel;

 private:
  Routine CloseWhenDue();

  bool _isOpen = false, _shouldClose = false;
  float _minimunOpenTime = 2;
  FIELDS(Panel, _minimunOpenTime)
};
