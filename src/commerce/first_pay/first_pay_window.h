#pragma once

#include "app/menus/first_visit.h"
#include "commerce/first_pay/first_pay_item.h"
#include "ui/kit/price_button.h"
#include "ui/kit/reward_tile.h"
#include "ui/screens/keys.h"
#include "ui/window.h"

class BuyModeUiController;

// The offer for a first purchase: sells its pack, and then hands out a reward on each of three
// days.
class FirstPayWindow final : public GameScreen::Window, public App::FirstVisit<FirstPayWindow> {
 public:
  static constexpr char kSeenKey[] = "FirstPayWindowNotNew";

  static constexpr int kDays = 3;

  void Show() override;
  // A due reward is claimed now, so that no day is forgotten.
  void Dismiss() override;

  // Fills the window anew. Called also when the pack has been bought elsewhere.
  void SetUp();
  void ReceiveButton();
  void BuyItem();
  void GoToShop();
  // Tells how the offer works.
  void ShowTip();

  // Each opens a page where the player can try on the first such item among the rewards. When he
  // returns to the home screen, this window opens again.
  static void JumpToTank();
  static void JumpToPatternGarage();
  static void JumpToDecalGarage();
  // Queues the window for the next time that the home screen is shown.
  static void AddShowTankListening();

  // The tank among the rewards; empty without one.
  static UniqueId FirstPayTankId();
  // The number of the next day to claim, or 0 once all are claimed.
  static int GetCurrnetDayIndex();
  static bool HasFreeReward();

 private:
  void Wire(Wiring& w) override;
  void Defaults() override;
  void OnCreated() override;
  void PlayFirstOpening();
  void ShowGoods(const Def<PackItemData>& pack);

  std::vector<Ref<FirstPayItem>> _days;
  Ref<ui::TimerChip> _offerTime;
  Ref<Text> _story;
  Ref<ui::DiscountRibbon> _discount;
  Ref<ui::PriceButton> _buyButton;
  std::vector<Ref<ui::RewardTile>> _goods;  // What the pack itself holds.
  Ref<Button> _claimButton, _storeButton, _tipButton;
  Ref<SceneObject> _allDone;
  Ref<BuyModeUiController> _buyModeUiController;
  FIELDS_AND(GameScreen::Window, _days, _offerTime, _story, _discount, _buyButton, _goods,
             _claimButton, _storeButton, _tipButton, _allDone, _buyModeUiController)
};

namespace Screens {
inline const ui::ScreenKey FirstPay{"FirstPay", ui::Windows<FirstPayWindow>(), {.appended = true}};
}
