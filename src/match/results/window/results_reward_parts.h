// The parts of `ResultsRewardPanel`.
#pragma once

#include "data/fwd.h"
#include "engine/math/color.h"
#include "ui/widget.h"

struct ChestPrize;
struct EndGameReward;

// What the loot that was picked up is worth in the player's league.
struct LootAmounts {
  int soft = 0, softPremium = 0, hard = 0, gas = 0, score = 0;

  bool Any() const { return soft > 0 || hard > 0 || gas > 0 || score > 0; }
};

// What a battle pays with VIP, or without.
struct BattlePay {
  static BattlePay Of(const EndGameReward& reward, const LootAmounts& loot, bool withVip);

  int coinLoot = 0, coinLeague = 0, coins = 0, localPoints = 0, globalPoints = 0, gems = 0, gas = 0;
};

// One of the two columns of the pay.
class ResultsPayColumn final : public ui::Widget {
 public:
  void Show(const BattlePay& pay);
  // A points war pays its own points in place of coins.
  void ShowWarPoints(int points);
  // The factor of the troop's size. It is grey in the column that is not the player's.
  void ShowMultiplier(std::string text, bool own);
  void SetDimmed(bool dimmed);
  void SetSelected(bool selected);
  void SetTitle(std::string title);

 private:
  void Wire(Wiring& w) override;

  Ref<CanvasGroup> _content;
  Ref<Image> _selection, _multiple, _pile, _coin;
  Ref<SceneObject> _sum;
  Ref<Text> _title, _totalReward, _battleLootPlusLeague, _localPointsReward, _globalPointsReward,
      _hardCurrencyReward, _gasReward, _multipleText;
  FIELDS(_content, _selection, _multiple, _pile, _coin, _sum, _title, _totalReward,
         _battleLootPlusLeague, _localPointsReward, _globalPointsReward, _hardCurrencyReward,
         _gasReward, _multipleText)
};

// The chest that a battle has won, or why there was no room for it.
class ResultsChest final : public ui::Widget {
 public:
  void Show(const ChestPrize& prize, bool hasVip);

 private:
  void Wire(Wiring& w) override;

  Ref<SceneObject> _chestWonCrateTextPanel;
  Ref<Image> _chestThumb, _chestNotReceivedImage;
  Ref<Text> _chestTitle, _chestNoEmptySlot, _openAnotherChestText, _becomePremiumText;
  FIELDS(_chestWonCrateTextPanel, _chestThumb, _chestNotReceivedImage, _chestTitle,
         _chestNoEmptySlot, _openAnotherChestText, _becomePremiumText)
};

// One line of the table that explains the pay. An empty cell shows a dash.
class ResultsGridRow final : public ui::Widget {
 public:
  void Show(std::string soft, std::string techPoints, std::string hard = {}, std::string gas = {});
  void SetColor(Color color);

 private:
  Ref<Text> _sc, _lp, _hc, _gs;
  FIELDS(_sc, _lp, _hc, _gs)
};

// The tech points of one tank of the troop.
class ResultsTankPoints final : public ui::Widget {
 public:
  // `vipBonus` is empty for a VIP, whose points include it.
  void Show(const TankItem& tank, int points, std::string vipBonus);

 private:
  Ref<Image> _picture;
  Ref<Text> _name, _points, _vipBonus;
  FIELDS(_picture, _name, _points, _vipBonus)
};
