// The end of a bounty war: its final ranking, the claim of the prize, and the ranking of the last
// war.
#pragma once

#include "events/bounty_war/bounty_war_prizes.h"
#include "ui/screens/keys.h"

class ChampionshipPlayerView;

namespace BountyWar {

// These lay short explanations over the top screen.
void ExplainPool();
void ExplainDoubleBattle();
void ExplainStore();

}  // namespace BountyWar

// A player of a final ranking, with the prize of his place.
class BountyWarFinalRankingCell final : public ui::Cell {
 public:
  // Without a score it shows none.
  void Setup(const HandlerResponses::PlayerInfoInRank* info, int rank, std::optional<int> score);
  // For a player below the prizes. With `promoted` false, the player has not reached the final.
  void SetupWithoutPrize(const HandlerResponses::PlayerInfoInRank* info, int rank, int score,
                         bool promoted);
  void SetRewards(const ChampionshipRewardData& prize);
  void ShowOwn(bool own) { _own->SetActive(own); }
  void ShowBountyWarBattleDetails();

 private:
  void Wire(Wiring& w) override;

  UniqueId _playerInfo;

  Ref<ChampionshipPlayerView> _player;
  Ref<Text> _scoreText;
  Ref<SceneObject> _kills, _own, _notRewardObj, _notPromotedObj;
  Ref<BountyWarPrizeTiles> _reward;
  FIELDS_AND(ListCell, _player, _scoreText, _kills, _own, _notRewardObj, _notPromotedObj, _reward)
};

// A player of the last war's ranking, with what his place wins in the current one.
class BountyWarHistoryRankingCell final : public ui::Cell {
 public:
  void Setup(HandlerResponses::PlayerInfoInRank info, int rank,
             const ChampionshipRewardData& reward);

 private:
  std::vector<Color> _topColor = BountyWar::RowColors();
  Ref<ChampionshipPlayerView> _player;
  Ref<Image> _bgImage;
  Ref<SceneObject> _own;
  Ref<BountyWarPrizeTiles> _reward;
  FIELDS_AND(ListCell, _topColor, _player, _bgImage, _own, _reward)
};

// The best three, in a block of their own.
class BountyWarFinalResultComplexItem final : public ui::Cell {
 public:
  void Setup();

 private:
  void Defaults() override { _rankingCells.resize(3); }

  std::vector<Ref<BountyWarFinalRankingCell>> _rankingCells;
  FIELDS_AND(ListCell, _rankingCells)
};

// The player's place and prize, the best ten, and the button that claims the prize.
class BountyWarFinalRankingWindow final : public GameScreen::Window {
 public:
  void Show() override;
  void CollectReward();

 private:
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void OnFrame() override;
  void UpdateData();
  void RewardClaimed(UniqueId championshipId,
                     const HandlerResponses::ChampionshipClaimResult& result);
  void FailedToClaim(UniqueId championshipId);

  ui::BoundList<UniqueId> _ranking;

  Ref<Image> _medal;
  Ref<Text> _playerPosText;
  Ref<BountyWarPrizeTiles> _rewardItems;
  Ref<ListView> _scroller;
  Template<BountyWarFinalRankingCell> _template;
  Ref<Button> _buttonClaim, _buttonContinue;  // The second one is for a place without a prize.
  FIELDS_AND(GameScreen::Window, _medal, _playerPosText, _rewardItems, _scroller, _template,
             _buttonClaim, _buttonContinue)
};

// The whole final ranking, for a player who has nothing left to claim.
class BountyWarFinalResultDisplayWindow final : public GameScreen::Window {
 public:
  void Show() override;

 private:
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void OnFrame() override;
  void RefreshData();
  void UpdateLocalPlayerInfo();

  // The places below the best three. The best three share one row, which is stored as place 1.
  ui::BoundList<int> _ranking;

  Ref<ListView> _scroller;
  Template<BountyWarFinalResultComplexItem> _complexCell;
  Template<BountyWarFinalRankingCell> _cell;
  Ref<BountyWarFinalRankingCell> _localPlayerItem;
  Ref<Button> _nextWarButton;
  FIELDS_AND(GameScreen::Window, _scroller, _complexCell, _cell, _localPlayerItem, _nextWarButton)
};

// The best players of the last war, with the prizes of the current one.
class BountyWarHistoryRankingPopup final : public GameScreen::Window {
 public:
  void Show() override;

 private:
  void OnCreated() override;
  void Refresh();

  ui::BoundList<std::pair<UniqueId, int>> _rows;  // The players and their places.

  Ref<ListView> _scroller;
  Template<BountyWarHistoryRankingCell> _template;
  FIELDS_AND(GameScreen::Window, _scroller, _template)
};

namespace Screens {
inline const ui::ScreenKey BountyWarFinalResultDisplayScreen{
    "BountyWarFinalResultDisplayScreen",
    ui::Windows<BountyWarFinalResultDisplayWindow>(),
    {.title = "bountyWar.results"}};
}
