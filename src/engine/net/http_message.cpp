/*
 * Looks up and edits header fields, and converts text for URLs and forms. Headers are a plain list
 * in which a name may occur more than once: AddLine appends what was received, while Set leaves a
 * single entry of its name. The escaping functions work byte by byte, so a UTF-8 character beyond
 * ASCII becomes one escape for each of its bytes and comes back unchanged.
 */
#include "engine/net/http_message.h"

#include <fmt/format.h>

#include "engine/base/strings.h"

namespace engine {

std::string HttpHeaders::Get(std::string_view name) const {
  for (const auto& [key, value] : *this) {
    // The first match wins when a name occurs several times.
    if (EqualsIgnoringCase(key, name)) return value;
  }
  return {};
}

void HttpHeaders::Set(std::string_view name, std::string value) {
  std::erase_if(*this, [&](const auto& header) { return EqualsIgnoringCase(header.first, name); });
  emplace_back(name, std::move(value));
}

void HttpHeaders::AddLine(std::string_view line) {
  const size_t colon = line.find(':');
  // Only the first colon divides, so "Host: a:80" gives the value "a:80". A repeated name is kept
  // as a further entry.
  if (colon != line.npos) emplace_back(line.substr(0, colon), Trim(line.substr(colon + 1)));
}

std::string_view HttpReason(int64_t status) {
  static constexpr std::pair<int, std::string_view> kReasons[] = {
      {100, "Continue"},
      {101, "Switching Protocols"},
      {200, "OK"},
      {201, "Created"},
      {202, "Accepted"},
      {203, "Non Authoritative Information"},
      {204, "No Content"},
      {205, "Reset Content"},
      {206, "Partial Content"},
      {300, "Multiple Choices"},
      {301, "Moved Permanently"},
      {302, "Found"},
      {303, "See Other"},
      {304, "Not Modified"},
      {305, "Use Proxy"},
      {307, "Temporary Redirect"},
      {308, "Permanent Redirect"},
      {400, "Bad Request"},
      {401, "Unauthorized"},
      {402, "Payment Required"},
      {403, "Forbidden"},
      {404, "Not Found"},
      {405, "Method Not Allowed"},
      {406, "Not Acceptable"},
      {407, "Proxy Authentication Required"},
      {408, "Request Timeout"},
      {409, "Conflict"},
      {410, "Gone"},
      {411, "Length Required"},
      {412, "Precondition Failed"},
      {413, "Request Entity Too Large"},
      {414, "Request Uri Too Long"},
      {415, "Unsupported Media Type"},
      {416, "Requested Range Not Satisfiable"},
      {417, "Expectation Failed"},
      {426, "Upgrade Required"},
      {429, "Too Many Requests"},
      {500, "Internal Server Error"},
      {501, "Not Implemented"},
      {502, "Bad Gateway"},
      {503, "Service Unavailable"},
      {504, "Gateway Timeout"},
      {505, "Http Version Not Supported"}};
  for (const auto& [code, reason] : kReasons) {
    if (code == status) return reason;
  }
  return {};
}

std::string EscapeUrl(std::string_view text) {
  std::string escaped;
  for (const char c : text) {
    const bool plain = (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') ||
                       std::string_view("-._~").contains(c);
    // The cast keeps bytes above 127 from being formatted as negative numbers. A space gives
    // "%20", the byte 0xE9 gives "%E9".
    escaped += plain ? std::string(1, c) : fmt::format("%{:02X}", static_cast<uint8_t>(c));
  }
  return escaped;
}

std::string UnescapeUrl(std::string_view text) {
  std::string plain;
  for (size_t i = 0; i < text.size(); ++i) {
    uint8_t byte = text[i];
    // Both digits must be there: "%41" gives "A", while "%4" at the end and "%4G" stay as they
    // are. A plus sign stays a plus.
    if (byte == '%' && i + 2 < text.size()) {
      const char* digits = text.data() + i + 1;
      uint8_t value = 0;
      if (std::from_chars(digits, digits + 2, value, 16).ptr == digits + 2) {
        byte = value;
        i += 2;
      }
    }
    plain += static_cast<char>(byte);
  }
  return plain;
}

std::string EncodeForm(const std::vector<std::pair<std::string, std::string>>& fields) {
  std::string form;
  for (const auto& [name, value] : fields) {
    form += fmt::format("{}{}={}", form.empty() ? "" : "&", EscapeUrl(name), EscapeUrl(value));
  }
  return form;
}

std::string_view FileNameOfUrl(std::string_view url) {
  // The query goes first, since it may hold slashes: "a/b.png?x=/c" gives "b.png". Without a slash
  // rfind gives npos, and adding 1 wraps it to 0, so the whole text remains.
  url = url.substr(0, url.find_first_of("?#"));
  return url.substr(url.rfind('/') + 1);
}

}  // namespace engine
