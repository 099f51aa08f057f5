// What stands below the podium of the two rankings that pay.
#pragma once

#include <vector>

#include "ui/widget.h"

namespace ui {
class Meter;
}

// The league that the week's score has reached, and the way to the next one. Below, the league in
// which the player fights this week, and what its battles pay.
class LeagueProgress final : public ui::Widget {
 public:
  void Show(int64_t score);

 private:
  Ref<Image> _leagueIcon, _currRankIcon, _nextRankIcon;
  Ref<Text> _leagueTitle, _currRankTitle, _nextRankTitle, _leagueReward, _leagueLocalTechReward,
      _leagueGlobalTechReward;
  Ref<SceneObject> _haveNextContent;
  Ref<ui::Meter> _rankScoreSlider;
  FIELDS(_leagueIcon, _currRankIcon, _nextRankIcon, _leagueTitle, _currRankTitle, _nextRankTitle,
         _leagueReward, _leagueLocalTechReward, _leagueGlobalTechReward, _haveNextContent,
         _rankScoreSlider)
};

// A medal and the places that bring it.
class LeagueMedalItem final : public ui::Widget {
 public:
  void Show(const Asset<Sprite>& medal, std::string places);

 private:
  Ref<Image> _medalIcon;
  Ref<Text> _positionText;
  FIELDS(_medalIcon, _positionText)
};

class WeeklyMedals final : public ui::Widget {
 public:
  // "4-10", or "1" for a single place.
  static std::string PlacesText(int from, int to);
  void Show();

 private:
  void Defaults() override { _leagueMedalItems.resize(5); }

  std::vector<Ref<LeagueMedalItem>> _leagueMedalItems;
  FIELDS(_leagueMedalItems)
};
