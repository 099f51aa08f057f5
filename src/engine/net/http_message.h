// What travels over HTTP, for the client and the server alike.
#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/net/certificate.h"

namespace engine {

// Names compare without regard to case.
struct HttpHeaders : std::vector<std::pair<std::string, std::string>> {
  using vector::vector;

  // Empty when there is none.
  std::string Get(std::string_view name) const;
  void Set(std::string_view name, std::string value);
  // Takes "Name: value"; any other line is skipped.
  void AddLine(std::string_view line);
};

struct HttpRequest {
  std::string url;  // http or https
  std::string method = "GET";
  HttpHeaders headers;
  std::optional<std::string> body;
  // Basic credentials, sent when there is a login.
  std::string login, password;
  // Seconds on the world's real clock for the whole exchange; 0 is no limit.
  double timeout = 60;
  // Of the answer's body, once unpacked.
  size_t maxBytes = 256 << 20;
  // Decides in place of the system's authorities and of the host's name; only https is spoken then.
  // It runs on the world's thread.
  std::function<bool(const Certificate&)> acceptCertificate;
  // Shown to a server that asks who the client is.
  std::optional<ClientCertificate> clientCertificate;
};

struct HttpResponse {
  int64_t status = 200;
  std::string body;
  HttpHeaders headers;
};

// "Not Found" for 404; empty for a code without a customary name.
std::string_view HttpReason(int64_t status);

// Percent-encodes all but the unreserved characters.
std::string EscapeUrl(std::string_view text);
std::string UnescapeUrl(std::string_view text);
// "a=1&b=x%20y"
std::string EncodeForm(const std::vector<std::pair<std::string, std::string>>& fields);
// The last part of the path, without query and fragment.
std::string_view FileNameOfUrl(std::string_view url);

}  // namespace engine
