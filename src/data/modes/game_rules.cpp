/*
 * Decides from the mode alone whether a match is played in teams, and picks the English label of a
 * mode, with one shared label for those outside the switch.
 */
#include "data/modes/game_rules.h"

using enum TankNetwork::GameMode;

bool TankNetwork::GameRulesInfo::IsTeams() const {
  return _mode == DeathMatch || _mode == Conquest || _mode == CaptureTheFlag ||
         _mode == HardcoreDeathMatch || _mode == TeamMatch;
}

std::string_view LevelTypeExtensions::GetName(TankNetwork::GameMode mode) {
  switch (mode) {
    case DeathMatch:
      return "Team";
    case Conquest:
      return "Conquest";
    case CaptureTheFlag:
      return "Capture The Flag";
    default:
      return "Free for All";
  }
}
