/*
 * Runs named callbacks from countdowns that are lowered once a frame. The static calls edit the
 * one manager's task list; OnFrame walks a snapshot of it, latest first, and Tick lowers the
 * timers and calls back. A task can carry a delay and an interval at once, and both then share the
 * callback that was set last.
 */
#include "core/timers/time_task_manager.h"

#include "engine/world/component_class.h"

REGISTER_COMPONENT(TimeTaskManager);

void TimeTaskManager::AddTask(std::string_view id, float delay, Callback callback) {
  if (!Instance()) return;
  TimeTask& task = Instance()->FindOrAdd(id);
  task.DelayTime = delay;
  task.CallBack = std::move(callback);
}

void TimeTaskManager::AddRepeatTask(std::string_view id, float repeat, Callback callback) {
  if (!Instance()) return;
  TimeTask& task = Instance()->FindOrAdd(id);
  task.RepeatTime = task.ResetTime = repeat;
  task.CallBack = std::move(callback);
}

void TimeTaskManager::RemoveTask(std::string_view id) {
  if (Instance())
    std::erase_if(Instance()->_tasks, [&](const auto& task) { return task->Id == id; });
}

bool TimeTaskManager::HasTask(std::string_view id) { return Instance() && Instance()->Find(id); }

void TimeTaskManager::ClearTasks() {
  if (Instance()) Instance()->_tasks.clear();
}

void TimeTaskManager::OnFrame() {
  // Callbacks add and remove tasks. What they add waits for the next frame; what they remove
  // expires.
  const std::vector<std::weak_ptr<TimeTask>> latestFirst(_tasks.rbegin(), _tasks.rend());
  for (const auto& listed : latestFirst) {
    // The locked pointer keeps the task, and the id that its callback receives by reference, alive
    // through Tick even if the callback removes it.
    if (const auto task = listed.lock()) Tick(task, Time::DeltaTime());
  }
}

void TimeTaskManager::Tick(const std::shared_ptr<TimeTask>& task, float seconds) {
  auto call = [&] {
    // Calls a copy, since the callback may replace CallBack while it runs.
    if (const Callback callback = task->CallBack) Guarded(task->Id, [&] { callback(task->Id); });
  };
  if (task->DelayTime > 0 && (task->DelayTime -= seconds) <= 0) {
    call();
    std::erase(_tasks, task);
  }
  if (task->ResetTime > 0 && (task->ResetTime -= seconds) <= 0) {
    // Refilled before the call, so that an interval set by the callback itself stays. The
    // overshoot is dropped: 1 s at 0.3 s a frame fires after 1.2 s, then counts a full second
    // again.
    task->ResetTime = task->RepeatTime;
    call();
  }
}

TimeTaskManager::TimeTask* TimeTaskManager::Find(std::string_view id) const {
  const auto found = std::ranges::find_if(_tasks, [&](const auto& task) { return task->Id == id; });
  return found == _tasks.end() ? nullptr : found->get();
}

TimeTaskManager::TimeTask& TimeTaskManager::FindOrAdd(std::string_view id) {
  if (TimeTask* task = Find(id)) return *task;
  return *_tasks.emplace_back(std::make_shared<TimeTask>(TimeTask{std::string(id)}));
}
