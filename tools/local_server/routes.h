// What the server answers. Each family of routes is a file in routes/ that ends with its table:
//
//   Json GetTeams(Call& call) { return WriteJson(call.Shared<Teams>()); }
//   const Routes kTeamRoutes("metagame.teamHandler", {{"getTeams", GetTeams}});
//
// A route that no table has is refused and reported as a defect.
#pragma once

#include <deque>
#include <functional>

#include "local_server/messages.h"
#include "local_server/world/transaction.h"

namespace LocalServer {

// What the server knows of the client on one connection.
struct Caller {
  // The private id from the handshake or the last "getUser", which is the only proof at a login.
  // It is empty for a new device.
  UniqueId player;
  std::string locale;            // The device's language, like "ru".
  std::deque<Receipt> receipts;  // Of the last requests.
};

// One request, while it is being answered. Handlers run on the server's thread, in its own world.
class Call : public Transaction {
 public:
  Call(const Host& host, DateTime now, const Request& request, Caller& caller)
      : Transaction(host, now),
        id(request.id),
        route(request.route),
        body(request.body),
        caller(caller) {}

  // The player who is signed in on this connection; an unknown id becomes a new player. It refuses
  // when nobody is, and when the body's "userId" or "uid" names somebody else.
  UniqueId PlayerId();
  Json& Player() { return Record(PlayerId()); }
  Ledger& PlayerLedger() { return LedgerOf(PlayerId()); }

  const uint32_t id;
  const std::string& route;
  const Json& body;
  Caller& caller;
  // Whether the changes may be stored later when the disk is full, in place of a refusal.
  bool mayWait = false;
};

// Answers with the members that go beside "code": 200; null for none. Pushes follow the answer.
using Handler = std::function<Json(Call&)>;
using RouteTable = std::initializer_list<std::pair<std::string_view, Handler>>;

// Enters routes into the table, when the program starts. Several files may share a family.
struct Routes {
  Routes(std::string_view family, RouteTable handlers);

  // Null for an unknown route.
  static const Handler* Find(const std::string& route);
};

// The whole answer, also of a handler that fails.
Json Run(const Handler& handler, Call& call);

// A client that hears nothing in time sends its request again, though the answer may be on its way.
// This gives that answer once more in place of running `handler`.
Handler Once(Handler handler);

// Handlers for the plainest routes: one that has nothing to do, one that always answers the same,
// given as JSON text, one for what only testers may do, and one that keeps keys of the body in the
// player's record, each as {key of the body, key of the record}.
Json NothingToDo(Call& call);
Handler Always(std::string_view answer);
Handler ForTesters(Handler handler);
Handler Keep(std::vector<std::pair<std::string, std::string>> keys);

}  // namespace LocalServer
