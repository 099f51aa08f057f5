#pragma once

#include <mutex>

#include "engine/base/log.h"
#include "ui/widget.h"

// For testers: while it is open, every logged error comes up on the screen.
class FindLogErrorActiveController final : public ui::Widget {
 public:
  void Open();
  // Clears the screen; with `isDebug` it also stops collecting.
  void Close(bool isDebug);
  // Does nothing: only `Open` and `Close` switch the collecting.
  void OnOff(bool open) {}

 private:
  void Wire(Wiring& w) override;
  void OnFrame() override;
  void OnDestroyed() override { _listener.reset(); }
  void Collect(std::string_view error);

  Ref<Text> _logErrorText;
  Ref<SceneObject> pop;

  // Errors come from any thread.
  std::mutex _mutex;
  std::string str;
  int index = 0;
  std::optional<Log::Listener> _listener;
  FIELDS(_logErrorText, pop)
};
