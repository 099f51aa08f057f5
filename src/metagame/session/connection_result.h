// What the server says when the client knocks.
#pragma once

#include <string>

#include "core/fwd.h"
#include "engine/base/enum_names.h"
#include "engine/base/expected.h"
#include "engine/time/date_time.h"

// The default is `Success`: read a task's result with
// `ResultOr(ConnectionResult::ConnectionError)`.
enum class ConnectionResult {
  Success = 0,
  WrongVersion = -1,
  ConnectionError = -2,
  Redirect = -3,
  Maintenance = -4
};
template <>
inline constexpr engine::EnumRange engine::kEnumRange<ConnectionResult>{-4, 0};

enum class DisconnectReason { Closed, Disconnected, Error, Timeout, Kicked };

struct NetworkAddress {
  std::string Host;
  int Port = 0;
};

struct ChatHostInfo {
  bool IsValid() const { return !ChatServer.empty(); }

  std::string ChatServer, HistoryServer;
  bool UseSsl = false;
  int64_t MinKills = 0, MinBattles = 0;
};

struct ConnectorConnectionResult {
  // From the "user" object of the handshake. A missing key is no error, a value of the wrong kind
  // is.
  static Expected<ConnectorConnectionResult> Read(const Json& answer);

  bool HasRedirectUrl() const { return !RedirectUrl.empty(); }
  bool HasMetagameHash() const { return !MetagameHash.empty(); }

  ConnectionResult Status = ConnectionResult::Success;
  std::string RedirectUrl, AccessToken, MetagameHash;
  NetworkAddress HttpAddress;
  ::ChatHostInfo ChatHostInfo;
  DateTime ServerTime;
};
