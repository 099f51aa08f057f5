/*
 * Keeps the handlers by their full route, "family.name", and turns a call into an answer. `Routes`
 * objects fill the table while the program starts, `Find` looks a route up, and `Run` calls its
 * handler and makes an answer of whatever it returns or throws. The other functions make handlers,
 * or wrap one to add a condition around it.
 */
#include "local_server/routes.h"

#include "local_server/options.h"
#include "local_server/players/new_player.h"
#include "local_server/world/hooks.h"
#include "metagame/link/message_protocol.h"

namespace LocalServer {
namespace {

// A static inside a function exists from its first use. The `Routes` objects of other files are
// built in no fixed order, and might come before a plain global table.
std::unordered_map<std::string, Handler>& Table() {
  static std::unordered_map<std::string, Handler> table;
  return table;
}

// Parts of a body end up in the file, which could not be read back with a deeper value in it.
constexpr int kDeepestBody = 24;
// More than a client sends before it gives a request up.
constexpr size_t kReceipts = 64;

// Stops at the first value that is too deep, so the recursion is bounded as well. From 24, a value
// inside 24 containers passes, and one inside a 25th does not.
bool IsDeeperThan(const Json& value, int depth) {
  const auto deeper = [depth](const Json& inner) { return IsDeeperThan(inner, depth - 1); };
  return depth < 0 || std::ranges::any_of(value.Items(), deeper) ||
         std::ranges::any_of(value.Members(), deeper, &JsonMember::value);
}

}  // namespace

UniqueId Call::PlayerId() {
  const UniqueId player = caller.player;
  if (player.IsEmpty()) throw Refusal{"not signed in", 449};
  EnsurePlayer(*this, player);
  // The body may name the player by his private or his public id. A key that is absent counts as
  // himself.
  for (const char* key : {"userId", "uid"}) {
    const UniqueId named = body.Contains(key) ? IdIn(body[key]) : player;
    if (named != player && named != PublicIdOf(player)) throw Refusal{"not this player's request"};
  }
  return player;
}

Routes::Routes(std::string_view family, RouteTable handlers) {
  for (const auto& [name, handler] : handlers) {
    const std::string route = fmt::format("{}.{}", family, name);
    if (!Table().emplace(route, handler).second)
      throw InvalidOperationError(route + " has two handlers");
  }
}

const Handler* Routes::Find(const std::string& route) {
  const auto found = Table().find(route);
  return found == Table().end() ? nullptr : &found->second;
}

Json Run(const Handler& handler, Call& call) {
  if (IsDeeperThan(call.body, kDeepestBody)) return Refusal{"the request is nested too deeply"};
  try {
    Json answer = handler(call);
    // A handler that has set its own code keeps it.
    if (!answer.Contains("code")) answer.Set("code", 200);
    return answer;
  } catch (const Refusal& refusal) {
    return refusal;
  } catch (...) {
    Defects::Report(fmt::format("{} has failed: {}", call.route, Fault::Current().ToString()));
    return Json::Object{{"code", 500}, {"error", "internal error"}};
  }
}

Handler Once(Handler handler) {
  return [handler = std::move(handler)](Call& call) {
    std::deque<Receipt>& receipts = call.caller.receipts;
    const uint32_t first = call.id % MetagameLink::Client::kRepeat;
    const auto earlier = std::ranges::find(receipts, first, &Receipt::request);
    if (first && earlier != receipts.end()) return earlier->answer;
    Json answer = handler(call);
    // Kept only once the changes are stored, so a request that failed is run again when it is
    // repeated. The callback holds a reference into the `Caller`, which must outlive it.
    call.WhenStored([&receipts, first, answer] {
      receipts.push_back({first, answer});
      if (receipts.size() > kReceipts) receipts.pop_front();
    });
    return answer;
  };
}

Json NothingToDo(Call&) { return {}; }

// The text is parsed at each call, so a mistake in it shows only when the route is used.
Handler Always(std::string_view answer) {
  return [answer = std::string(answer)](Call&) { return Json::Parse(answer).value(); };
}

Handler ForTesters(Handler handler) {
  return [handler = std::move(handler)](Call& call) {
    return call.host.options.testers ? handler(call) : Refusal{"only testers may do this"};
  };
}

Handler Keep(std::vector<std::pair<std::string, std::string>> keys) {
  return [keys = std::move(keys)](Call& call) {
    Json& player = call.Player();
    for (const auto& [sent, kept] : keys) {
      // A key that the client has not sent leaves the record's value alone.
      if (const Json* value = call.body.Find(sent)) player.Set(kept, *value);
    }
    return Json();
  };
}

}  // namespace LocalServer
