#pragma once

#include <string>

#include "core/types/unique_id.h"
#include "metagame/records/common/error.h"

// Where a battle is fought, or why there is none.
struct MetagameRoomInfo {
  // From the "action" of a push. Anything but an object gives an empty room; a value of the wrong
  // kind raises a format error.
  static MetagameRoomInfo Read(const Json& action);

  bool IsValid() const { return !Host.empty() && Port != 0; }

  std::string Host;
  int Port = 0;
  HandlerResponses::Error Error;
  UniqueId MapId, ModeId;
};

// Whether the server has taken up a search for a battle.
struct AsyncRoomResponse {
  HandlerResponses::Error Error;
  std::string Jid;
  bool Success = false;
};
