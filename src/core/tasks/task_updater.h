#pragma once

#include <memory>
#include <vector>

#include "core/app/singleton.h"
#include "core/tasks/task.h"

namespace Framework {

// A task that watches something outside, once a frame.
class IUpdatableTask {
 public:
  virtual ~IUpdatableTask() = default;
  virtual void Update() = 0;
  virtual bool IsDisposed() const = 0;
};

}  // namespace Framework

// Steps the updatable tasks in the order of their registration. It keeps none of them alive.
class TaskUpdater final : public Framework::AutoCreateManager<TaskUpdater> {
 public:
  // Does nothing once the application is quitting.
  static void Register(std::weak_ptr<Framework::IUpdatableTask> task);

 private:
  void OnFrame() override;
  // False when the task needs no further update.
  static bool Update(Framework::IUpdatableTask& task);

  std::vector<std::weak_ptr<Framework::IUpdatableTask>> _invokeList;
};
