#include "metagame/link/message_protocol.h"

#include "metagame/link/package.h"
#include "metagame/link/wire.h"

namespace MetagameLink::Client {

using enum MessageType;

MessageProtocol::MessageProtocol(const Json& dict, Json serverProtos, Json clientProtos)
    : _protobuf(std::move(clientProtos), std::move(serverProtos)) {
  for (const auto& [route, value] : dict.Members()) {
    const int64_t code = value.AsInt64(-1);
    if (!std::in_range<uint16_t>(code)) continue;  // The route is then sent as text.
    _dict[route] = code;
    _abbrs[code] = route;
  }
}

Expected<std::string> MessageProtocol::encode(const std::string& route, uint32_t id,
                                              const Json& msg) {
  if (route.size() > MSG_Route_Limit) return Failure("Route is too long!");
  const auto code = _dict.find(route);
  const bool compressed = code != _dict.end();

  std::string bytes(1, std::to_underlying(id ? MSG_REQUEST : MSG_NOTIFY) << 1 | compressed);
  if (id) WriteVarint(bytes, id);
  if (compressed) {
    WriteBigEndian(bytes, code->second, 2);
  } else {
    WriteBigEndian(bytes, route.size(), 1);
    bytes += route;
  }

  Expected<std::string> body =
      _protobuf.Encodes(route) ? _protobuf.encode(route, msg) : msg.ToString();
  if (!body) return body;
  bytes += *body;
  if (bytes.size() > PackageProtocol::kLongestBody)
    return Failure("A message of {} bytes is too long", bytes.size());
  if (id && !_reqMap.emplace(id, route).second) return Failure("Request id {} is in use", id);
  return bytes;
}

Expected<std::optional<Message>> MessageProtocol::decode(std::string_view buffer) {
  WireReader in(buffer);
  const uint8_t flag = in.Byte();
  Message message{.type = static_cast<MessageType>(flag >> 1 & MSG_Type_Mask)};

  if (message.type == MSG_RESPONSE) {
    message.id = in.Varint();
    if (in.Failed()) return Failure("A response has no valid id");
    auto request = _reqMap.extract(message.id);
    if (!request) return std::nullopt;
    message.route = std::move(request.mapped());
  } else if (message.type == MSG_PUSH) {
    Expected<std::string> route = ReadRoute(in, flag & MSG_Route_Mask);
    if (!route) return std::unexpected(route.error());
    message.route = std::move(*route);
  } else {
    return std::nullopt;
  }

  const std::string_view body = in.Rest();
  Expected<Json> data = DecodeBody(message.route, body);
  if (!data)
    return Failure("Bad body of {} bytes for {}: {}", body.size(), message.route, data.error());
  message.data = std::move(*data);
  return message;
}

Expected<std::string> MessageProtocol::ReadRoute(WireReader& in, bool compressed) const {
  const uint32_t code = compressed ? in.BigEndian(2) : 0;
  const std::string_view text = compressed ? std::string_view() : in.Bytes(in.Byte());
  if (in.Failed()) return Failure("A push ends inside its route");
  if (!compressed) return std::string(text);
  const auto route = _abbrs.find(code);
  if (route == _abbrs.end()) return Failure("A push has the unknown route code {}", code);
  return route->second;
}

Expected<Json> MessageProtocol::DecodeBody(const std::string& route, std::string_view body) const {
  Expected<Json> data =
      _protobuf.Decodes(route) ? _protobuf.decode(route, body) : Json::Parse(body);
  if (data && !data->IsObject()) return Failure("it is not a JSON object");
  return data;
}

}  // namespace MetagameLink::Client
