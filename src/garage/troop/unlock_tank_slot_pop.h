#pragma once

#include "garage/troop/tank_slot_build_factory_manager.h"
#include "ui/screens/back_key.h"
#include "ui/window.h"

class CommonRewardItem;
namespace ui {
class Meter;
class PriceButton;
}  // namespace ui

// Tells what a slot of the troop still needs, and builds it: the start, the wait, and the reward.
class UnlockTankSlotPop final : public GameScreen::Window, public GameScreen::IBackKeyHandler {
 public:
  enum class PopupType { Locked, CanUnlock, Unlocking, CanClaim, NotAvailable };

  // Opens the popup in the form that suits the slot's state; nothing for a usable slot. With
  // `isMain`, the popup of a locked slot leads to a battle.
  static void Open(int slot, bool isMain = true);

  // Whether the slot waits to be claimed. Closing the popup claims it, so none is due meanwhile.
  static bool IsClaimDue(int slot);
  // Queues the popup of such a slot for the home screen.
  static void OfferClaim(int slot);

  // Fills the window, which the caller then shows.
  void Setup(PopupType type, int slot, bool isMain);
  void StartUnlock();
  // Finishes the build at once for gems.
  void StartFastUnlock();
  void ClaimRewards();
  // Shows the ranks, at the one that the slot needs.
  void GoToRank();
  int getUnlockGold() const;

  void Dismiss() override;
  // A finished slot is claimed, however its popup is closed.
  void Back() override;
  void OnBackKey() override { Back(); }

 private:
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void OnButton();
  void ShowForm(bool isMain);
  void ShowRewards();
  void ShowProgress(float progress);
  // Null if the player's rank is high enough for the slot.
  Def<RankData> MissingRank() const;

  PopupType _type = PopupType::Locked;
  int _slot = -1;
  bool _leadsToBattle = false;

  Ref<Image> _stateIcon;
  Ref<Text> _title, _message, _timer, _buttonText;
  Ref<SceneObject> _clock, _rewardsPanel, _rewards;
  Ref<ui::Meter> _progress;
  Template<CommonRewardItem> _rewardItem;
  Ref<Button> _button, _rankButton;
  Ref<ui::PriceButton> _fastButton;
  FIELDS_AND(GameScreen::Window, _stateIcon, _title, _message, _timer, _clock, _rewardsPanel,
             _rewards, _progress, _rewardItem, _button, _buttonText, _rankButton, _fastButton)
};
