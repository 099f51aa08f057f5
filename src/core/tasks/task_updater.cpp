#include "core/tasks/task_updater.h"

void TaskUpdater::Register(std::weak_ptr<Framework::IUpdatableTask> task) {
  if (!World::Current().IsQuitting()) Instance()->_invokeList.push_back(std::move(task));
}

void TaskUpdater::OnFrame() {
  // By index: a task's callbacks may register further ones.
  for (size_t i = 0; i < _invokeList.size(); ++i) {
    const auto task = _invokeList[i].lock();
    if (!task || task->IsDisposed() || !Update(*task)) _invokeList[i].reset();
  }
  std::erase_if(_invokeList, [](const auto& task) { return task.expired(); });
}

// A task that raises is ended, or it would raise again in every frame.
bool TaskUpdater::Update(Framework::IUpdatableTask& updatable) {
  auto* task = dynamic_cast<Framework::Task<>*>(&updatable);
  if (Guarded("Updating a task", [&] { updatable.Update(); })) return !task || !task->IsFinished();
  if (task) Guarded("Ending a task", [&] { task->Cancel(); });
  return false;
}
