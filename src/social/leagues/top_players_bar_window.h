#pragma once

#include <array>
#include <vector>

#include "social/leagues/leaderboards.h"
#include "ui/window.h"

class UserName;

// One of the three on the banner.
class TopPlayerBarItem final : public ui::Widget {
 public:
  void Init(const PlayerLeaderboardInfo& info);

 private:
  Ref<Text> _place, _vipLevel;
  Ref<Image> _picture, _flagSprite;
  Ref<SceneObject> _rankEffect, _vipContent;
  Ref<UserName> _userName;
  FIELDS(_place, _vipLevel, _picture, _flagSprite, _rankEffect, _vipContent, _userName)
};

// The banner of the garage's home that names the best three of one ranking after the other. A tap
// leads to that ranking. Players who are new to the game don't see it.
class TopPlayersBarWindow final : public GameScreen::Window {
 public:
  enum class Bars { None, TopPlayers, TournamentPlayers, Clans, TopPlayersLocale };

  void Show() override;
  void LoadBar();
  void ChangeCurrentBar();
  Bars CurrentBar() const { return _currentBar; }

 private:
  static constexpr int kBattlesToHide = 6;

  void Defaults() override { _rows.resize(3); }
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void OnFrame() override;
  void InitBar();
  void LoadOne(Bars bar);
  void OpenRanking();
  static bool Enabled();
  static LeaderboardTabs TabOf(Bars bar);
  Leaderboard& Board(Bars bar) { return _boards[static_cast<size_t>(bar)]; }

  Bars _currentBar = Bars::None;
  std::array<Leaderboard, 5> _boards;
  float _timer = 0;

  float _swapInterval = 6;
  Ref<SceneObject> _panel;
  Ref<Text> _title;
  Ref<Image> _playerLocaleFlag, _icon;
  std::vector<Ref<TopPlayerBarItem>> _rows;
  Ref<Button> _openButton;
  FIELDS_AND(GameScreen::Window, _swapInterval, _panel, _title, _playerLocaleFlag, _icon, _rows,
             _openButton)
};
