#pragma once

#include "social/ranks/player_leaderboard_info.h"
#include "ui/widget.h"
#include "ui/widgets/scrolling/bound_list.h"
#include "ui/window.h"

class UserName;
namespace ui {
class ListStatus;
}

// One member, with what he has brought the clan's store in this period.
class SocialStoreRankingCell final : public ui::Cell {
 public:
  struct Item {
    PlayerLeaderboardInfo MemeberInfo;
    int Score = 0;
  };

  // The ranks count from 1.
  void Setup(int rank, const Item& item);

 private:
  Ref<Text> _rankText, _membershipText, _contributionText;
  Ref<Image> _medal, _flag;
  Ref<UserName> _name;
  Ref<SceneObject> _player;
  FIELDS_AND(ListCell, _rankText, _membershipText, _contributionText, _medal, _flag, _name, _player)
};

// The members by what they have brought the clan's store.
class SocialStoreRankingWindow final : public GameScreen::Window {
 public:
  using Item = SocialStoreRankingCell::Item;

  void Setup(const std::vector<PlayerLeaderboardInfo>& members);

 private:
  void OnCreated() override;

  ui::BoundList<Item> _items;

  Ref<ListView> _scroller;
  Template<SocialStoreRankingCell> _cell;
  FIELDS_AND(GameScreen::Window, _scroller, _cell)
};
