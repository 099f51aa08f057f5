/*
 * Answers questions about positions on the rank ladder and the player's progress along it. The
 * functions keep no state: each call reads the catalogue or the profile anew, so results follow a
 * changed score at once.
 */
#include "social/ranks/rank_ladder.h"

#include "app/catalogue.h"
#include "app/session.h"
#include "core/text/amount_texts.h"
#include "data/progress/rank_data.h"
#include "profile/local_profile.h"

namespace RankLadder {

std::vector<Def<RankData>> MajorRanks() {
  std::vector<Def<RankData>> majors;
  std::ranges::copy_if(App::Ranks(), std::back_inserter(majors), &RankData::IsMajorRank);
  return majors;
}

int GetNextMajorRankIndex(int index) {
  const RankDataCollection& ranks = App::Ranks();
  for (++index; index < ranks.Count(); ++index) {
    if (ranks[index]->IsMajorRank()) return index;
  }
  return ranks.Count();
}

int GetLastMajorRankIndex(int index) {
  while (index > 0 && !App::Ranks()[index]->IsMajorRank()) --index;
  // A negative index skips the loop and becomes 0. The rank at 0 is not checked, so callers that
  // need a major rank must test it themselves.
  return std::max(index, 0);
}

bool Glows(const Def<RankData>& rank) {
  return rank && rank->LevelNumber() + 1 >= kFirstGlowingRank;
}

Color NameColor(const Def<RankData>& rank) {
  return Glows(rank) ? Color::Rgb(0xFFFF58) : Color::White();
}

int GetCurrentStageLevel() {
  const Def<RankData> own = App::UserProfile().Rank();
  if (!own) return 0;
  return static_cast<int>(
      std::ranges::count(App::Ranks(), own->TitleWithoutGrade(), &RankData::TitleWithoutGrade));
}

double ProgressFraction() {
  const User::LocalProfile& player = App::UserProfile();
  const Def<RankData> next = player.NextRank();
  const int64_t from = player.Rank() ? player.Rank()->ScoreNeeded() : 0;
  // Both cases would leave no span to divide by. Otherwise, a score of 1500 between ranks at 1000
  // and 2000 gives 0.5.
  if (!next || next->ScoreNeeded() == from) return 0;
  return static_cast<double>(player.Stats().Score - from) /
         static_cast<double>(next->ScoreNeeded() - from);
}

// Both sides are floats, so exactly nine tenths does not count yet. As a double, 0.9 would be
// slightly greater than 0.9f and would pass.
bool IsSoonUp() { return static_cast<float>(ProgressFraction()) > 0.9f; }

std::string ShowScore(int64_t score, int64_t scoreNeed) {
  return Utils::MinifyLong(score) + "/" + Utils::MinifyLong(scoreNeed);
}

}  // namespace RankLadder
