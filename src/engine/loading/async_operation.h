#pragma once

#include <memory>
#include <string>

#include "engine/world/event.h"
#include "engine/world/routine.h"

namespace engine {

// Work that the engine does over several frames. It is shared, and a routine can wait for it.
class AsyncOperation : public Steps,
                       public Tracked,
                       public std::enable_shared_from_this<AsyncOperation> {
 public:
  // Among waiting loads the higher goes first.
  int priority = 0;
  // While it is off, a scene load holds at a progress of 0.9.
  bool allowSceneActivation = true;
  Event<> Completed;

  bool IsDone() const { return _done; }
  float Progress() const { return _progress; }
  // Why it failed; empty while it runs and after a success.
  const std::string& ErrorText() const { return _error; }

  bool Step() override { return !_done; }

 protected:
  void SetProgress(float progress) { _progress = progress; }
  // Only the first call counts. An error in a handler is logged.
  void Complete(std::string error = {});

 private:
  std::string _error;
  float _progress = 0;
  bool _done = false;
};

}  // namespace engine
