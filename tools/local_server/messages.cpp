/*
 * Reads the requests and notifies of clients, and builds the packages that go back to them. A
 * message begins with a flag byte. A request or response then has a varint id, and all but
 * responses have a route after its one-byte length. The rest is the body.
 */
#include "local_server/messages.h"

#include "metagame/link/message_protocol.h"
#include "metagame/link/package.h"
#include "metagame/link/wire.h"

namespace LocalServer {

using namespace MetagameLink;
using namespace MetagameLink::Client;
using enum MessageType;

// The type sits above the lowest bit, which is 0 here. `ReadRequest` compares whole flags, so it
// refuses a message with that bit set.
constexpr char FlagOf(MessageType type) { return std::to_underlying(type) << 1; }

Expected<Request> ReadRequest(std::string_view message) {
  WireReader in(message);
  const char flag = in.Byte();
  if (flag != FlagOf(MSG_REQUEST) && flag != FlagOf(MSG_NOTIFY))
    return Failure("A message has the flag {:d}", flag);
  Request request{.id = flag == FlagOf(MSG_REQUEST) ? in.Varint() : 0};
  request.route = in.Bytes(in.Byte());
  if (in.Failed()) return Failure("A message ends inside its header");
  Expected<Json> body = Json::Parse(in.Rest());
  if (!body) return std::unexpected(body.error());
  request.body = std::move(*body);
  return request;
}

std::string ResponsePackage(uint32_t id, std::string_view body) {
  std::string message(1, FlagOf(MSG_RESPONSE));
  WriteVarint(message, id);
  // The body is text already and goes in unchanged, unlike the one in `PushPackage`.
  return PackageProtocol::encode(PackageType::PKG_DATA, message.append(body));
}

std::string PushPackage(std::string_view route, const Json& body) {
  // The length has a single byte, so a route may have at most 255 characters.
  std::string message{FlagOf(MSG_PUSH), static_cast<char>(route.size())};
  return PackageProtocol::encode(PackageType::PKG_DATA,
                                 message.append(route).append(body.ToString()));
}

std::string KickPackage(std::string_view reason) {
  return PackageProtocol::encode(PackageType::PKG_KICK,
                                 Json(Json::Object{{"reason", reason}}).ToString());
}

}  // namespace LocalServer
