// What the server answers. Each family of routes is a file in routes/ that ends with its table:
//
//   Json GetTeams(Call& call) { return Json::Object{{"teams", call.Player()["teams"]}}; }
//   const Routes kRoutes("metagame.teamHandler", {{"getTeams", GetTeams}});
//
// A route that no table has is answered with success: after a refusal the client would load the
// profile again and ask anew, for ever.
#pragma once

#include <functional>
#include <list>

#include "local_server/battles.h"
#include "local_server/messages.h"
#include "local_server/players.h"

namespace LocalServer {

// One request, while it is being answered. Handlers run on the server's thread, in its own world.
struct Call {
  // The record of the player that "userId" or "uid" names. What is changed in it is kept.
  Json& Player();
  // Goes to the asking client, after the answer.
  void Push(std::string_view route, const Json& data) { afterwards += PushPackage(route, data); }

  const std::string& route;
  const Json& body;
  Players& players;
  DateTime now;
  std::string_view gameDataHash;
  std::list<Receipt>& receipts;  // The asking client's.
  UniqueId& signedIn;            // Whose record that client has fetched; empty before that.
  BattleRooms* rooms = nullptr;
  Receipt* receipt = nullptr;  // This request's, if it has one.
  std::string afterwards;
};

// Answers with the members that go beside "code": 200; null for none.
using Handler = std::function<Json(Call&)>;

// A handler returns or throws this to refuse. `custom` is the feature's own code.
struct Refusal {
  Json ToJson() const;

  std::string error;
  int custom = 0;
};

// Enters a family's routes into the table, when the program starts.
struct Routes {
  Routes(std::string_view family,
         std::initializer_list<std::pair<std::string_view, Handler>> handlers);

  static const Handler& Of(const std::string& route);
};

// The whole answer, also of a handler that fails.
Json Run(const Handler& handler, Call& call);

// A client that hears nothing sends the same body again, under a new id. While the first answer has
// not left, this gives that answer once more in place of running `handler`.
Handler Once(Handler handler);

// Handlers for the plainest routes: one that always answers the same, given as JSON text, and one
// that keeps keys of the body in the player's record, each as {key of the body, key of the record}.
Handler Always(std::string_view answer);
Handler Keep(std::vector<std::pair<std::string, std::string>> keys);

}  // namespace LocalServer
