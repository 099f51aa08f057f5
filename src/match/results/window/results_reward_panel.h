#pragma once

#include <optional>

#include "match/results/window/results_reward_parts.h"
#include "metagame/records/common/local_annex.h"
#include "platform/localization/localization_key.h"
#include "ui/widget.h"

namespace ui {
class RewardTile;
}
namespace HandlerResponses::Metagame {
struct SettlementRewardMultiplier;
}

// What a battle has paid, with and without VIP side by side, and a table that explains it. The
// session computes the figures; this only sums and arranges them.
class ResultsRewardPanel final : public ui::Widget {
 public:
  void SetReward(const EndGameReward& reward, const LootAmounts& loot);
  void ShowDetails(bool show);

  // Emphasises the player's own column and dims the other. `rules` shows the line that explains it.
  void IsVipColorSet(bool isVip, bool rules);
  // These change only a part of that, for the tutorial about VIP.
  void IsVipColor(bool isVip, bool rules);
  void SetVipTutoricalRewardInfo(bool rules) { IsVipColor(true, rules); }
  void RefreshVipColorInfo();
  void RefreshColorInfo();
  // Lifts the VIP column over the tutorial's mask.
  void SetVipColumnOnTop(bool onTop);

 private:
  void Defaults() override;
  void Wire(Wiring& w) override;
  void OnFrame() override;
  void SetAdditionInfo(
      const std::optional<HandlerResponses::Metagame::SettlementRewardMultiplier>& multiplier,
      bool vip);
  void ShowTokens(const std::optional<TokenItemReward>& reward);
  void ShowTanks(int points, bool paid, const std::string& vipBonus);
  void ClockVipTime();

  bool _vipPays = false;
  Ref<ResultsPayColumn> _noVipColumn, _vipColumn;
  Ref<Text> _vipRewardeAddition, _vipTimeLeft, _vipRule, _noVipRule;
  Ref<Text> _hardCurrencyLoot, _softCurrencyLoot, _gasLoot;
  Ref<ResultsGridRow> _combatReward, _rankReward, _vipBouns, _tankNumAddition, _totalReward;
  std::vector<Ref<ResultsTankPoints>> _tanks;
  Ref<ResultsChest> _chest;
  Ref<SceneObject> _details, _vipMask, _vipTime, _troop, _noChest, _teamPay;
  Ref<ui::RewardTile> _tokens;
  Ref<Text> _teamPayText;
  LocalizationKey _battleScoreMultiplierKey = "results.multiplier",
                  _vipAdditionKey = "results.vipAddition", _tankBonusKey = "results.tankBonus";
  FIELDS(_noVipColumn, _vipColumn, _vipRewardeAddition, _vipTimeLeft, _vipRule, _noVipRule,
         _hardCurrencyLoot, _softCurrencyLoot, _gasLoot, _combatReward, _rankReward, _vipBouns,
         _tankNumAddition, _totalReward, _tanks, _chest, _details, _vipMask, _vipTime, _troop,
         _noChest, _teamPay, _tokens, _teamPayText, _battleScoreMultiplierKey, _vipAdditionKey,
         _tankBonusKey)
};
