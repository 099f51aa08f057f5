#pragma once

#include "metagame/records/events/gashapon.h"

namespace LocalServer {

// What the server keeps of a player's lucky wheel.
struct WheelPlayer : HandlerResponses::GashaponCounters {
  static constexpr char kKey[] = "luckyWheel";
  int randIndex = 0;
  int paidSpins = 0;  // Lucky spins that have been bought and not used.
  int stay = 0;       // Numbers the player's visits to the wheel's page; 0 while he is not there.
  int stays = 0;
  FIELDS_AND(GashaponCounters, randIndex, paidSpins, stay, stays)
};

}  // namespace LocalServer
