#pragma once

#include <string>

class ChampionshipData;

namespace ChampionshipTexts {

// The rules, with the matches and the players of both rounds, and the banned cards. `byPlace` gives
// those of a championship in which the place counts, and not the kills.
std::string Rules(const ChampionshipData& championship, bool byPlace);

}  // namespace ChampionshipTexts
