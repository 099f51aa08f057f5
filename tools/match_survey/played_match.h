// A whole match in a real room, in which a bot drives the player's tank. The seed repeats it.
#pragma once

#include "battle/bots/bot_difficulty.h"

namespace MatchSurvey {

// What drives the player's tank.
struct Driver {
  std::string_view name;
  BotDifficulty level;
  bool idlesHalfTheTime;
};
inline constexpr Driver kWeakDriver{"weak", BotDifficulty::Dummy, true};
inline constexpr Driver kMiddleDriver{"middle", BotDifficulty::Medium, false};

struct Setting {
  std::string play;  // Such as "ConquestSaltpan".
  int seed = 0;
  Driver driver = kWeakDriver;
  // What the player has behind him. A `skill` of 1 is that of an average player.
  int battles = 30;
  float skill = 1;
};

struct Outcome {
  // `share` is the part of the match that has been played.
  void Follow(double share, int ours, int theirs);

  bool Won() const { return leader > 0; }
  bool Drawn() const { return leader == 0; }

  int leader = 0, lastLeader = 0;  // 1 for the player's team, -1 for the other.
  double settledAt = 0;            // Since then the winner has led, or it has been a draw.
  bool turnedLate = false;         // One team has overtaken the other after the first quarter.
  int kills = 0, points = 0;
  // The steps that the bots have lived, and those in which they have aimed at an enemy: first while
  // their team was ahead, then while it was not.
  int lived[2] = {}, aimed[2] = {};
  bool ended = false;
};

// Raises an error if the room does not let the player in.
Outcome Play(const Setting& setting);

}  // namespace MatchSurvey
