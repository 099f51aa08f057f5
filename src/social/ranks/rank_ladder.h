// The rules of the ladder of military ranks that its views share. A major rank and the ranks after
// it, up to the next major one, form a group; those further ranks are its stages.
#pragma once

#include <string>
#include <vector>

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "engine/math/color.h"

namespace RankLadder {

std::vector<Def<RankData>> MajorRanks();
// The index of the first major rank after `index`, or the number of ranks if there is none.
int GetNextMajorRankIndex(int index);
// The index of the nearest major rank at or before `index`, or 0 if there is none.
int GetLastMajorRankIndex(int index);

// The highest ranks glow, and their owners' names are golden.
constexpr int kFirstGlowingRank = 17;
bool Glows(const Def<RankData>& rank);
Color NameColor(const Def<RankData>& rank);

// The number of ranks that share the title of the player's rank.
int GetCurrentStageLevel();
// How far the player has come from his rank to the next. It is 0 at the highest rank.
double ProgressFraction();
bool IsSoonUp();

// "1,250/2,800"
std::string ShowScore(int64_t score, int64_t scoreNeed);

}  // namespace RankLadder
