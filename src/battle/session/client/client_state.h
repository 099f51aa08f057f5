#pragma once

#include <string>
#include <utility>

#include "core/fwd.h"
#include "engine/world/event.h"

struct ClientError {
  enum class ErrorType { Unknown, Disconnection, Error };

  ErrorType type = ErrorType::Unknown;
  int code = 0;
};

// The state of one attempt to play in a room. The HUD watches it.
class ClientState {
 public:
  enum class StatusType { Connected, Disconnected, Reconnecting };

  virtual ~ClientState() = default;

  StatusType Status() const { return _status; }
  virtual void SetStatus(StatusType status) {
    if (status != _status) StatusChanged.Raise(std::exchange(_status, status), status);
  }
  bool CanReconnect() const { return Started && !ReconnectionToken.empty(); }

  // Raised with the old status and the new one.
  Event<StatusType, StatusType> StatusChanged;
  ClientError Error;
  std::string ReconnectionToken;
  // The player's tank has come into the match, and its price is paid.
  bool Started = false;

 private:
  StatusType _status = StatusType::Connected;
};

// An offline match has no connection to lose.
class ImmutableClientState final : public ClientState {
 public:
  void SetStatus(StatusType) override {}
};
