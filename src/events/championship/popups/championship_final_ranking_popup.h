#pragma once

#include "app/menus/first_visit.h"
#include "engine/canvas/scrolling/list_view.h"
#include "events/championship/championship_data.h"
#include "ui/kit/reward_tile.h"
#include "ui/widgets/scrolling/bound_list.h"
#include "ui/window.h"

class ChampionshipPlayerView;

// A player's line in the final ranking.
class ChampionshipFinalRankCellView final : public ui::Cell {
 public:
  void Setup(UniqueId publicId, int place);
  void ShowBattleDetails();

 private:
  void Wire(Wiring& w) override;

  UniqueId _playerInfo;

  Ref<ChampionshipPlayerView> _player;
  Ref<Image> _championshipMedal;
  Ref<SceneObject> _border;
  Ref<Text> _kills;
  FIELDS_AND(ListCell, _player, _championshipMedal, _border, _kills)
};

class ChampionshipFinalRankingScrollerController final : public ui::Widget {
 public:
  // Shows the ranking with the player's own line in the middle.
  void SetUp(int playerRank, const ChampionshipManager::Ranking& ranking);

 private:
  void OnAssembled() override;
  void OnEnabled() override;
  Routine ShowOwnLine();

  ui::BoundList<UniqueId> _ranking;
  int _playerRank = 0;

  Ref<ListView> _scroller;
  Template<ChampionshipFinalRankCellView> _championshipFinalRankCellViewTemplate;
  FIELDS(_scroller, _championshipFinalRankCellViewTemplate)
};

// The end of a championship: the player's place, his prizes, and the button that claims them.
class ChampionshipFinalRankingPopup final : public GameScreen::Window,
                                            public App::FirstVisit<ChampionshipFinalRankingPopup> {
 public:
  static constexpr char kSeenKey[] = "ChampionsShipFinalRankingWindowNotNew";

  // For the garage's button: whether a prize waits.
  static bool HasFreeReward();

  void UpdateData();
  void SetupRewards(const ChampionshipRewardData& rewardData);
  void CollectReward();
  // Reveals the prizes one by one.
  void StartRewardAnim();
  void Show() override;

 private:
  static constexpr size_t kMostRewards = 13;

  void Defaults() override { _rewardAnims.resize(kMostRewards); }
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void OnFrame() override;
  Def<ChestData> SelectChestDataByPlayerRanking() const;
  void RewardClaimed(UniqueId championshipId,
                     const HandlerResponses::ChampionshipClaimResult& result);
  void FailedToClaim(UniqueId championshipId);

  int _rewardCount = 0;

  Ref<Button> _buttonClaim, _buttonContinue;  // The second one is for a place without a prize.
  Ref<Text> _tierText, _totalKillsText, _totalScoreText, _playerPosText;
  Ref<SceneObject> _rewardText, _noRewardText;
  std::vector<Ref<ui::RewardTile>> _rewardAnims;
  Ref<ChampionshipFinalRankingScrollerController> _scroller;
  LocalizationKey _failedToClaimRewardsKey = "championship.claimFailed";
  FIELDS_AND(GameScreen::Window, _buttonClaim, _buttonContinue, _tierText, _totalKillsText,
             _totalScoreText, _playerPosText, _rewardText, _noRewardText, _rewardAnims, _scroller,
             _failedToClaimRewardsKey)
};
