#pragma once

#include "commerce/offers/bubbles_item.h"
#include "data/store/order.h"
#include "engine/animation/tween.h"
#include "garage/rewards/cells/reward_item_base.h"
#include "ui/screens/dismiss_guard.h"
#include "ui/window.h"

// Sells the pack of the seven-day check-in, once in a cycle. Its price falls with each check-in.
class CheckInPackPopup final : public GameScreen::Window {
 public:
  // The number of steps by which the price can fall.
  static constexpr int BubbleCount() { return 7; }

  void Show() override;
  void Dismiss() override;
  // Call it after a check-in, before showing the popup. It then opens with yesterday's price, and
  // moves to today's.
  void PlayBargain();
  void BuyItem();
  void ShowTips();
  static void ShowBuyContent(const PackItem& pack);

 private:
  void Defaults() override { _bubblesItems.resize(BubbleCount()); }
  void Wire(Wiring& w) override;
  void OnCreated() override;

  void Refresh();
  // The number of check-ins that the popup shows: one less while it still shows yesterday.
  int ShownDays() const { return _receivingDays - (_playing ? 1 : 0); }
  Def<PackItemData> PackAt(int days) const;
  void ShowPrices();
  void ShowProgress(int days);
  void ShowPercentage();
  void RefreshButtons();
  void OnPaid(const Def<PackItemData>& pack, const StoreOrder& order);
  void UpdateTime();

  // The bargain's animation and its steps.
  Routine Bargain();
  void PlayProgres();
  void PlayPrice();
  void PlayCompleted();

  Ref<Text> _originalPriceText, _exclusivePriceText, _minimumPriceText, _percentageText;
  Ref<Button> _purchaseButton;
  Ref<SceneObject> _purchasedButton, _itemParentOne, _tipsGo;
  Ref<Image> _packIcon, _rewardIcon;
  Ref<Text> _rewardAmountText;
  Ref<Slider> _progresSlider;
  std::vector<Ref<BubblesItem>> _bubblesItems;
  Template<RewardItemBaseForSevenDays> _itemTemplateOne;
  float _playProgresDuration = 0.6f;

  std::vector<Def<PackItemData>> _buyPacks;
  int _receivingDays = 0;
  DateTime _endTime;  // Unset without a check-in record.
  bool _playing = false, _playPercentage = false, _isBuying = false;
  Tween _fill;
  GameScreen::DismissGuard _buying;
  FIELDS_AND(GameScreen::Window, _originalPriceText, _exclusivePriceText, _minimumPriceText,
             _percentageText, _purchaseButton, _purchasedButton, _itemParentOne, _tipsGo, _packIcon,
             _rewardIcon, _rewardAmountText, _progresSlider, _bubblesItems, _itemTemplateOne,
             _playProgresDuration)
};
