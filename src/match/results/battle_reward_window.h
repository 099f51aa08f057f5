#pragma once

#include "battle/fwd.h"
#include "core/definitions/def.h"
#include "data/fwd.h"
#include "ui/widget.h"

class NumberCounter;
class RankUpWindow;

// A battle's rewards, counted up, with the player's statistics and his way to the next level. Its
// owner calls `SetReward`, perhaps `LeveledUp` and `RankedUp`, then `Init` and `Show`.
class BattleRewardWindow final : public ui::Widget {
 public:
  void SetReward(int softCurrencyReward, int hardCurrencyReward, int nSoftPacks, int nHardPacks,
                 int nGasPacks, int nScorePacks);
  void LeveledUp() { _leveledUp = true; }
  void RankedUp() { _rankedUp = true; }
  void Init(const TankNetwork::BattleStats& stats);
  void Show();
  // Skips the counting.
  void FinishCounters();

 private:
  void Wire(Wiring& w) override;
  void SetUpLevelBar();
  void ShowLevel(const Def<PlayerLevelData>& level);
  Routine StartCounting(float start, float end, float time);
  Routine ShowPromotions();
  Routine ShowLevelUpWindow();

  int _nScore = 0, _nDiamonds = 0, _nGas = 0, _nCoinLoot = 0, _nCoinLeague = 0;
  bool _leveledUp = false, _rankedUp = false;

  Ref<NumberCounter> _score, _diamonds, _gas, _coinLoot, _coinLeague, _coinTotal;
  Ref<Text> _currentLeague, _nextLevel;
  Ref<Text> _kills, _combos, _revenges, _drops, _oneShots, _deaths, _accuracy, _km;
  Ref<Slider> _levelSlider;
  Ref<CanvasGroup> _rewardLevelUp;
  Ref<Image> _gasFill;
  Ref<RankUpWindow> _rankUpWindow;
  FIELDS(_score, _diamonds, _gas, _coinLoot, _coinLeague, _coinTotal, _currentLeague, _nextLevel,
         _kills, _combos, _revenges, _drops, _oneShots, _deaths, _accuracy, _km, _levelSlider,
         _rewardLevelUp, _gasFill, _rankUpWindow)
};
