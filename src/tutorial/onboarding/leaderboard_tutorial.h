#pragma once

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "ui/widget.h"

class PlayerLeaderboardItem;

// Shows how a league works without asking the server: the player is second among invented players.
class LeaderboardTutorial final : public ui::Widget {
 public:
  // The score of a row; nobody has less than 0.
  static int Score(int index, int score);

  Event<> Continued;

 private:
  void Defaults() override;
  void Wire(Wiring& w) override;
  void OnStart() override;
  void LeagueFakeScrollingOffline();
  PlayerLeaderboardItem& Row(int index) const;

  Ref<PlayerLeaderboardItem> _abovePlayer, _player;
  std::vector<Ref<PlayerLeaderboardItem>> _belowPlayerList;
  Ref<Animator> _animator;
  Ref<Button> _continueButton, _panelButton;
  Def<NameDatabase> _fakeNames;
  FIELDS(_abovePlayer, _player, _belowPlayerList, _animator, _continueButton, _panelButton,
         _fakeNames)
};
