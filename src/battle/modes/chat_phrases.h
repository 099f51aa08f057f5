#pragma once

#include <cstdint>

// The quick chat's fixed phrases: the `type` of a `TankNetwork::ChatMessage`.
enum class InGameChatMessageType : int16_t {
  Good_Luck,
  Good_Game,
  Nice_Shot,
  Kill_Steal,
  Well_Played,
  Just_Do_It,
  Sorry
};
