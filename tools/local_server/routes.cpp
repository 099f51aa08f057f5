#include "local_server/routes.h"

namespace LocalServer {
namespace {

std::unordered_map<std::string, Handler>& Table() {
  static std::unordered_map<std::string, Handler> table;
  return table;
}

}  // namespace

Json& Call::Player() {
  const UniqueId id =
      UniqueId::ParseOrEmpty(body[body.Contains("uid") ? "uid" : "userId"].AsString());
  if (id.IsEmpty()) throw Refusal{"missing user id", 449};
  return players.Get(id, now);
}

Json Refusal::ToJson() const {
  Json answer = Json::Object{{"code", 400}, {"error", error}};
  if (custom) answer.Member("payload").Set("code", std::to_string(custom));
  return answer;
}

Routes::Routes(std::string_view family,
               std::initializer_list<std::pair<std::string_view, Handler>> handlers) {
  for (const auto& [name, handler] : handlers) {
    const std::string route = fmt::format("{}.{}", family, name);
    if (!Table().emplace(route, handler).second)
      throw InvalidOperationError(route + " has two handlers");
  }
}

const Handler& Routes::Of(const std::string& route) {
  static const Handler kSucceed = [](Call&) { return Json(); };
  const auto found = Table().find(route);
  return found == Table().end() ? kSucceed : found->second;
}

Json Run(const Handler& handler, Call& call) {
  try {
    Json answer = handler(call);
    if (!answer.Contains("code")) answer.Set("code", 200);
    return answer;
  } catch (const Refusal& refusal) {
    return refusal;
  } catch (...) {
    LogFault(Fault::Current(), "[LocalServer]");
    return Json::Object{{"code", 500}, {"error", "internal error"}};
  }
}

Handler Once(Handler handler) {
  return [handler = std::move(handler)](Call& call) {
    const auto earlier = std::ranges::find_if(call.receipts, [&](const Receipt& receipt) {
      return receipt.route == call.route && receipt.body == call.body;
    });
    call.receipt = earlier != call.receipts.end()
                       ? &*earlier
                       : &call.receipts.emplace_back(call.route, call.body, handler(call));
    return call.receipt->answer;
  };
}

Handler Always(std::string_view answer) {
  return [answer = std::string(answer)](Call&) { return Json::Parse(answer).value(); };
}

Handler Keep(std::vector<std::pair<std::string, std::string>> keys) {
  return [keys = std::move(keys)](Call& call) {
    Json& player = call.Player();
    for (const auto& [sent, kept] : keys) {
      if (const Json* value = call.body.Find(sent)) player.Set(kept, *value);
    }
    return Json();
  };
}

}  // namespace LocalServer
