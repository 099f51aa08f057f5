/*
 * Writes the client's opening message, and reads the server's reply into the message protocol, the
 * heartbeat interval and the user data that the connection then works with.
 */
#include "metagame/link/handshake.h"

namespace MetagameLink::Client::HandShakeService {

// Keeps four intervals within what a clock of nanoseconds can hold.
constexpr int kLongestHeartbeat = 365 * 24 * 3600;

std::string Request(Json user) {
  user.MakeObject();
  const Json sys = Json::Object{{"version", Version}, {"type", Type}};
  return Json(Json::Object{{"sys", sys}, {"user", std::move(user)}}).ToString();
}

std::optional<Answer> ReadAnswer(std::string_view body) {
  const Json json = Json::Parse(body).value_or(Json());
  const Json& sys = json["sys"];
  if (json["code"].AsInt() != 200 || !sys.IsObject()) return std::nullopt;

  // The heartbeat is clamped: -5 becomes 0, which means none, and 40000000 becomes 31536000.
  Answer answer{MessageProtocol(sys["dict"], sys["protos"]["server"], sys["protos"]["client"]),
                std::chrono::seconds(std::clamp(sys["heartbeat"].AsInt(), 0, kLongestHeartbeat)),
                json["user"]};
  answer.user.MakeObject();
  return answer;
}

}  // namespace MetagameLink::Client::HandShakeService
