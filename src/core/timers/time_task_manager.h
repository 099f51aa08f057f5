#pragma once

#include "core/app/singleton.h"

// Named calls after a delay or at an interval, in game time. They outlast scenes and whoever added
// them: remove a task with its owner, or let it hold a `Ref`. Without a manager all of this does
// nothing.
class TimeTaskManager final : public Framework::Manager<TimeTaskManager> {
 public:
  using Callback = std::function<void(const std::string& id)>;

  // Both change the task of that name if there is one. A time of 0 or less never comes.
  static void AddTask(std::string_view id, float delay, Callback callback);
  static void AddRepeatTask(std::string_view id, float repeat, Callback callback);
  static void RemoveTask(std::string_view id);
  static bool HasTask(std::string_view id);
  static void ClearTasks();

 private:
  struct TimeTask {
    std::string Id;
    float DelayTime = 0, RepeatTime = 0, ResetTime = 0;
    Callback CallBack;
  };

  void OnFrame() override;
  void Tick(const std::shared_ptr<TimeTask>& task, float seconds);
  TimeTask* Find(std::string_view id) const;
  TimeTask& FindOrAdd(std::string_view id);

  std::vector<std::shared_ptr<TimeTask>> _tasks;
};
