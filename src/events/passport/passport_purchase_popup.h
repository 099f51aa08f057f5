#pragma once

#include "data/activity/feature_records.h"
#include "events/passport/passport_util.h"
#include "metagame/records/events/military_merit.h"
#include "ui/window.h"

class BuyModeUiController;
namespace ui {
class PriceButton;
class RewardTile;
class TimerChip;
}  // namespace ui

// Sells levels of a battle pass for gems: as many as the player picks, counted from the level that
// he has reached.
class PassportPurchasePopup final : public GameScreen::Window {
 public:
  void Setup(int category) { _category = category; }
  void Show() override;

  void OnPlus() { SetupTargetLevel(_targetLevel + 1); }
  void OnReduce() { SetupTargetLevel(_targetLevel - 1); }
  void BuyLevel();
  void PurchaseExtra();

 private:
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void Refresh();
  void SetupTargetLevel(int count);
  void SetRewardItems(int count);
  // In whole gems.
  int GetNeedCost() const;
  const User::MilitaryMeritContent& Target() const;

  int _category = 0, _targetLevel = 1;
  int _current = -1;  // The index of the level reached; -1 before the first.
  HandlerResponses::MilitaryMerit _pass;
  std::optional<User::MilitaryMeritData> _militaryMerit;

  Ref<Image> _backgroundImage;
  Ref<Text> _tipsText, _targetLevelText, _typeTipsText, _unlockExtraTipsText;
  // The first two lead to the extra track, if the levels have no rewards for this player.
  Ref<Button> _gotoExtraButton, _unlockExtraButton, _plusButton, _reduceButton;
  Ref<ui::PriceButton> _buyButton;
  Ref<SceneObject> _rewardItemParent, _noRewardPanel;
  Template<ui::RewardTile> _passportRewardItemTemplate;
  std::vector<Ref<ui::RewardTile>> _items;
  LocalizationKey _category0TypeTipsKey = "pass.buyLevels.rewards",
                  _category1TypeTipsKey = "pass.buyLevels.honourRewards",
                  _category0UnlockExtraTipsKey = "pass.buyLevels.premium",
                  _category1UnlockExtraTipsKey = "pass.buyLevels.honourPremium";
  FIELDS_AND(GameScreen::Window, _backgroundImage, _tipsText, _targetLevelText, _typeTipsText,
             _unlockExtraTipsText, _gotoExtraButton, _unlockExtraButton, _plusButton, _reduceButton,
             _buyButton, _rewardItemParent, _noRewardPanel, _passportRewardItemTemplate,
             _category0TypeTipsKey, _category1TypeTipsKey, _category0UnlockExtraTipsKey,
             _category1UnlockExtraTipsKey)
};

// Sells the extra track of a battle pass as one of two packs. The deluxe one adds levels and goods.
class PassportPurchaseExtraPopup final : public GameScreen::Window {
 public:
  // Builds it and shows it over the top screen.
  static void Open(int category);

  void Show() override;
  void Buy() { BuyPack(false); }
  void DeluxeEditionBuy() { BuyPack(true); }

 private:
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void InitInfos();
  void RefreshButtonState();
  void BuyPack(bool deluxe);

  int _category = 0;
  Def<PackItemData> _seniorPack, _luxuryPack;

  Ref<Text> _bundleText, _deluxeEditionLevelUpText;
  Ref<SceneObject> _deluxeEditionLevelUpContent, _deluxeItemParent;
  Template<ui::RewardTile> _deluxeEditionItem;
  std::vector<Ref<ui::RewardTile>> _deluxeEditionItems;
  Ref<Image> _backgroundImage, _mainRewardIcon;
  Ref<ui::PriceButton> _purchaseButton, _purchaseDeluxeEditionButton;
  Ref<ui::TimerChip> _timeText;
  Ref<BuyModeUiController> _buyModeUiController;
  FIELDS_AND(GameScreen::Window, _bundleText, _deluxeEditionLevelUpText,
             _deluxeEditionLevelUpContent, _deluxeItemParent, _deluxeEditionItem, _backgroundImage,
             _mainRewardIcon, _purchaseButton, _purchaseDeluxeEditionButton, _timeText,
             _buyModeUiController)
};
