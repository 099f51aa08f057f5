// The two JSON texts with which a connection begins.
#pragma once

#include <chrono>

#include "core/fwd.h"
#include "metagame/link/message_protocol.h"

namespace MetagameLink::Client::HandShakeService {

inline constexpr std::string_view Version = "0.3.0", Type = "unity-socket";
inline constexpr int timeoutMSec = 8000;

struct Answer {
  MessageProtocol messageProtocol;
  std::chrono::seconds heartbeat;  // Zero for none.
  Json user;
};

std::string Request(Json user);
// None unless the server accepts.
std::optional<Answer> ReadAnswer(std::string_view body);

}  // namespace MetagameLink::Client::HandShakeService
