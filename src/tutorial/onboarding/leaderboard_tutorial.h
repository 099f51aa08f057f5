#pragma once

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "social/ranks/player_leaderboard_info.h"
#include "ui/screens/back_key.h"
#include "ui/window.h"

class PlayerLeaderboardItem;

// Shows how a league works: the player among those around him. Without a ranking they are invented.
class LeaderboardTutorial final : public GameScreen::Window, public GameScreen::IBackKeyHandler {
 public:
  // The score of a row; nobody has less than 0.
  static int Score(int index, int score);

  void SetRanking(std::vector<PlayerLeaderboardInfo> ranking) { _ranking = std::move(ranking); }
  void Show() override;
  // The player has to look first.
  void OnBackKey() override;

 private:
  void Defaults() override;
  void Wire(Wiring& w) override;
  bool ShowRanking();
  void LeagueFakeScrollingOffline();
  PlayerLeaderboardItem& Row(int index) const;

  std::vector<PlayerLeaderboardInfo> _ranking;

  Ref<Text> _words;
  Ref<PlayerLeaderboardItem> _abovePlayer, _player;
  std::vector<Ref<PlayerLeaderboardItem>> _belowPlayerList;
  Ref<Animator> _scrollAnimator;
  Ref<Button> _continueButton, _panelButton;
  Def<NameDatabase> _fakeNames;
  FIELDS_AND(GameScreen::Window, _words, _abovePlayer, _player, _belowPlayerList, _scrollAnimator,
             _continueButton, _panelButton, _fakeNames)
};
