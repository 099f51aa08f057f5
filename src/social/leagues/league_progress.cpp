/*
 * Shows how a score stands between two leagues, and which medals the weekly tournament gives for
 * which places. The league panel takes the rewards from the player's own league in the profile,
 * but works out the reached and the next league from the score passed in. The medal list is read
 * from the catalogue and sorted at each showing.
 */
#include "social/leagues/league_progress.h"

#include "app/catalogue.h"
#include "app/session.h"
#include "core/text/format.h"
#include "data/competitions/position_rewards.h"
#include "data/progress/league_data.h"
#include "data/progress/medal_data.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "profile/local_profile.h"
#include "ui/kit/labels.h"
#include "ui/kit/progress_track.h"

REGISTER_COMPONENT(LeagueProgress);
REGISTER_COMPONENT(LeagueMedalItem);
REGISTER_COMPONENT(WeeklyMedals);

void LeagueProgress::Show(int64_t score) {
  const Def<LeagueData>& own = App::UserProfile().League();
  if (!own) return;
  _leagueIcon->SetSprite(own->Sprite());
  _leagueTitle->SetText(own->Title());
  _leagueReward->SetText(Format("{0:N0}", own->RewardWin()));
  _leagueLocalTechReward->SetText(Format("{0:N0}", own->TechPointsWin()));
  _leagueGlobalTechReward->SetText(
      Format("{0:N0}", App::UserProfile().ConvertToGlobalTechPoints(own->TechPointsWin())));

  // The score tells where he will stand next week.
  Def<LeagueData> reached, next;
  // Picks the highest threshold that the score meets, whatever the catalogue's order. With
  // thresholds of 0, 1000 and 2000, a score of 1500 reaches the 1000 league. If it meets none, his
  // own league stands in.
  for (const Def<LeagueData>& league : App::Leagues()) {
    if (league->LevelScore() <= score &&
        (!reached || league->LevelScore() >= reached->LevelScore()))
      reached = league;
  }
  if (!reached) reached = own;
  for (const Def<LeagueData>& league : App::Leagues()) {
    if (league->Level() > reached->Level() && (!next || league->Level() < next->Level()))
      next = league;
  }
  _currRankIcon->SetSprite(reached->Sprite());
  _currRankTitle->SetText(reached->Title());
  _haveNextContent->SetActive(next != nullptr);
  _nextRankTitle->SetActive(next != nullptr);
  if (!next) return _rankScoreSlider->ShowShare(1, Format("{0:N0}", score));
  _nextRankIcon->SetSprite(next->Sprite());
  _nextRankTitle->SetText(next->Title());
  const int64_t from = reached->LevelScore(), to = next->LevelScore();
  // The share runs between the two thresholds: 1500 between 1000 and 2000 gives 500 / 1000, half a
  // bar. The check keeps equal thresholds from dividing by zero; they give a full bar.
  _rankScoreSlider->ShowShare(
      to > from ? static_cast<float>(score - from) / static_cast<float>(to - from) : 1,
      Format("{0:N0}/{1:N0}", score, to));
}

void LeagueMedalItem::Show(const Asset<Sprite>& medal, std::string places) {
  ui::ShowOrHide(*_medalIcon, medal);
  _positionText->SetText(std::move(places));
}

std::string WeeklyMedals::PlacesText(int from, int to) {
  // Equal ends give a single number, such as "1"; 4 and 10 give "4-10".
  return from == to ? std::to_string(from) : fmt::format("{}-{}", from, to);
}

void WeeklyMedals::Show() {
  std::vector<Def<TournamentRewardData>> rewards = App::TournamentRewards();
  std::ranges::stable_sort(rewards, {}, &TournamentRewardData::FromPosition);
  for (size_t i = 0; i < _leagueMedalItems.size(); ++i) {
    _leagueMedalItems[i]->SetActive(i < rewards.size());
    if (i >= rewards.size()) continue;
    const Def<MedalData>& medal = rewards[i]->Medal();
    _leagueMedalItems[i]->Show(medal ? medal->Sprite() : Asset<Sprite>(),
                               PlacesText(rewards[i]->FromPosition(), rewards[i]->ToPosition()));
  }
}
