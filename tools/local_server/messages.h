// Messages from the server's side. It offers neither route codes nor schemas, so all is text.
#pragma once

#include "core/fwd.h"
#include "engine/json/json.h"

namespace LocalServer {

struct Request {
  uint32_t id = 0;  // 0 for a notify.
  std::string route;
  Json body;
};

Expected<Request> ReadRequest(std::string_view message);

// Whole packages.
std::string ResponsePackage(uint32_t id, std::string_view body);
std::string PushPackage(std::string_view route, const Json& body);
std::string KickPackage(std::string_view reason);

// The answer to a request that must not be carried out twice.
struct Receipt {
  uint32_t request = 0;  // The id under which it came first.
  Json answer;
};

}  // namespace LocalServer
