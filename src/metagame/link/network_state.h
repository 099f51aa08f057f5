#pragma once

namespace MetagameLink::Client {

enum class NetWorkState { CLOSED, CONNECTING, CONNECTED, DISCONNECTED, TIMEOUT, ERROR, KICKED };

}  // namespace MetagameLink::Client
