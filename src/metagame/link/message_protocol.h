// The body of a data package is one message:
//   flag    (type << 1), plus 1 when the route is a code
//   id      a varint; requests and responses only
//   route   two bytes of code, or a length byte and the text; not in responses
//   body    a JSON object, as text or coded by the route's schema
#pragma once

#include <optional>
#include <string>
#include <unordered_map>

#include "core/fwd.h"
#include "engine/json/json.h"
#include "metagame/link/protobuf.h"

namespace MetagameLink {
class WireReader;
}

namespace MetagameLink::Client {

enum class MessageType : uint8_t { MSG_REQUEST, MSG_NOTIFY, MSG_RESPONSE, MSG_PUSH };

// When a request is sent again, its id is the one of its last sending plus this. That tells the
// server which request is repeated.
constexpr uint32_t kRepeat = 1 << 26;

struct Message {
  MessageType type;
  std::string route;
  uint32_t id = 0;  // 0 in notifies and pushes.
  Json data;
};

// Codes the messages of one connection, with the route codes and schemas that its handshake gave.
class MessageProtocol {
 public:
  static constexpr size_t MSG_Route_Limit = 255;
  static constexpr uint8_t MSG_Route_Mask = 1, MSG_Type_Mask = 7;

  static bool IsPush(std::string_view buffer) {
    return !buffer.empty() &&
           (buffer[0] >> 1 & MSG_Type_Mask) == static_cast<int>(MessageType::MSG_PUSH);
  }

  explicit MessageProtocol(const Json& dict = {}, Json serverProtos = {}, Json clientProtos = {});

  // A request; with id 0, a notify.
  Expected<std::string> encode(const std::string& route, uint32_t id, const Json& msg);
  // None for a message that a client has no use for, such as the second answer to a request.
  Expected<std::optional<Message>> decode(std::string_view buffer);

 private:
  Expected<std::string> ReadRoute(WireReader& in, bool compressed) const;
  Expected<Json> DecodeBody(const std::string& route, std::string_view body) const;

  std::unordered_map<std::string, uint16_t> _dict;
  std::unordered_map<uint16_t, std::string> _abbrs;
  // A response names no route, but its schema goes by the route.
  std::unordered_map<uint32_t, std::string> _reqMap;
  Protobuf::Protobuf _protobuf;
};

}  // namespace MetagameLink::Client
