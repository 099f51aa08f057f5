#pragma once

#include "battle/fwd.h"
#include "platform/localization/localization_key.h"
#include "ui/widget.h"

namespace TankNetwork {
struct TankRests;
}

// Offers revenge on whoever destroyed the player's tank last. It slides in after each respawn,
// until the revenge is bought or taken.
class RevengeHUD final : public ui::Widget {
 public:
  static bool CanBuyRevenge();
  // True once the player has bought the revenge on his present killer.
  bool TrackingEnemy() const { return _trackingEnemy; }
  bool IsShown() const { return _shown; }

  // Null ends the offer.
  void Setup(TankController* killer);
  // Restores the offer after a rejoin, which has created all tanks anew.
  void FollowRoom(const TankNetwork::TankRests& told);
  void RespwanShow();
  void RespwanHide() { Hide(); }
  void Revenge();
  // With `center` the kill feed is at its upper place, else below this panel.
  void SetKillFeedRoot(bool center);
  // These handle the room's answers.
  void OnBought();
  void OnRefused();

 private:
  void Wire(Wiring& w) override;
  void OnFrame() override;

  static bool Unlocked();
  void ShowPrice();
  void Show();
  void Arrive();
  void Hide();
  void Slide(bool in, float seconds, std::function<void()> then);
  void ShowTip(const LocalizationKey& tip);
  void HideErrorTips();
  void HideTutorialTips();

  Ref<TankController> _revengeController;
  bool _trackingEnemy = false, _shown = false, _currHasVip = false;

  Ref<SceneObject> _root, _errorTips, _firstTipTutorial, _revengePriceRoot;
  Ref<Button> _revengeButton;
  Link<SceneObject> _killFeedRoot;
  Ref<SceneObject> _killFeedCenterPanel, _killFeedBottomPanel, _killFeedBelowTip;
  Ref<Text> _message, _revengePriceText, _revengePriceTextUE, _errorTipsText, _freeTipEffect;
  LocalizationKey _messageKey = "revenge.message", _tips1Key = "revenge.tipFree",
                  _tips2Key = "revenge.tipPaid", _tips3Key = "revenge.tipShort";
  FIELDS(_root, _errorTips, _firstTipTutorial, _revengePriceRoot, _revengeButton, _message,
         _revengePriceText, _revengePriceTextUE, _errorTipsText, _freeTipEffect, _messageKey,
         _tips1Key, _tips2Key, _tips3Key, _killFeedRoot, _killFeedCenterPanel, _killFeedBottomPanel,
         _killFeedBelowTip)
};
