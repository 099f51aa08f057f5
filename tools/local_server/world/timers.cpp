/*
 * Keeps the registered ticks and the timers that wait. Functions cannot be stored, so a waiting
 * timer is a time, a name and arguments in the shared state, and the name is looked up in
 * `TimerFunctions` when the work runs. The list stays sorted by time, so only its first element
 * has to be examined.
 */
#include "local_server/world/timers.h"

#include "local_server/world/database.h"

namespace LocalServer {
namespace {

struct SetTimer {
  DateTime time;
  std::string name;
  Json arguments;
  FIELDS(time, name, arguments)
};

struct SetTimers {
  static constexpr char kKey[] = "timers";

  std::vector<SetTimer> waiting;  // The earliest first.
  FIELDS(waiting)
};

std::vector<const Tick*>& Ticks() {
  static std::vector<const Tick*> ticks;
  return ticks;
}

std::map<std::string, Timer::Function>& TimerFunctions() {
  static std::map<std::string, Timer::Function> functions;
  return functions;
}

}  // namespace

Tick::Tick(Schedule schedule, std::function<void(Transaction&)> run)
    : schedule(schedule), run(std::move(run)) {
  // The address is kept, so a `Tick` must stay in place while the server runs, as a constant at
  // namespace level does.
  Ticks().push_back(this);
}

const std::vector<const Tick*>& Tick::All() { return Ticks(); }

Timer::Timer(std::string name, Function run) : _name(std::move(name)) {
  if (!TimerFunctions().emplace(_name, std::move(run)).second)
    throw InvalidOperationError("Two timers are named " + _name);
}

void Timer::Set(Transaction& transaction, DateTime time, Json arguments) const {
  std::vector<SetTimer>& waiting = transaction.Shared<SetTimers>().waiting;
  // Goes behind timers with the same time, so those run in the order in which they were set.
  waiting.insert(std::ranges::upper_bound(waiting, time, {}, &SetTimer::time),
                 {time, _name, std::move(arguments)});
}

bool Timer::IsAnyDue(const Database& database, DateTime now) {
  // Reads the database directly, so a timer counts only once its transaction has been committed.
  const Json::Array& waiting = database.State(UniqueId::Empty, SetTimers::kKey)["waiting"].Items();
  return !waiting.empty() && DateTime::Parse(waiting[0]["time"].AsString()) <= now;
}

std::function<void(Transaction&)> Timer::TakeDue(Transaction& transaction) {
  std::vector<SetTimer>& waiting = transaction.Shared<SetTimers>().waiting;
  const SetTimer due = std::move(waiting.at(0));
  waiting.erase(waiting.begin());
  // The work gets its own transaction when it is called, apart from the one that removes the
  // timer. A stored name that no timer bears any more does nothing.
  return [due](Transaction& later) {
    const auto function = TimerFunctions().find(due.name);
    if (function != TimerFunctions().end()) function->second(later, due.arguments);
  };
}

}  // namespace LocalServer
