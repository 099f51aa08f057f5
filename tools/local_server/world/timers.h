// Work that no request starts. Each run is a transaction of its own, and goes by the server's
// clock: what is due runs before the next request is answered.
#pragma once

#include "local_server/world/calendar.h"
#include "local_server/world/transaction.h"

namespace LocalServer {

// Runs when the server starts, and whenever a new edition of its schedule has started. It runs only
// once for editions that the server has missed, so it must work from the time and not count runs.
//   const Tick kClanLife({.every = Minutes(1)}, LetMembersHelp);
struct Tick {
  Tick(Schedule schedule, std::function<void(Transaction&)> run);

  static const std::vector<const Tick*>& All();

  const Schedule schedule;
  const std::function<void(Transaction&)> run;
};

// Runs once for each `Set`, when its time has come; a restart of the server does not lose it.
// What it was set for may be gone by then, so it looks first.
//   const Timer kAccept("clans.accept", AcceptApplication);
//   kAccept.Set(call, call.now.AddSeconds(5), Json::Object{{"clanId", id}});
class Timer {
 public:
  using Function = std::function<void(Transaction&, const Json& arguments)>;

  // The name is stored, and no other timer may have it.
  Timer(std::string name, Function run);

  void Set(Transaction& transaction, DateTime time, Json arguments = {}) const;

  // For the server. `TakeDue` removes the earliest one that is due, and answers with its work.
  static bool IsAnyDue(const Database& database, DateTime now);
  static std::function<void(Transaction&)> TakeDue(Transaction& transaction);

 private:
  std::string _name;
};

}  // namespace LocalServer
