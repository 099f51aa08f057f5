#pragma once

#include "app/managers.h"
#include "profile/fwd.h"

class AlertPopupWindow;

// Shows the popups that open by themselves in the menus, most of them once a day. A popup counts as
// shown only when the player has seen it. Lives with the garage.
class DailyPopups final : public Component {
 public:
  void ShowVipRewardExpireWindow();
  void VipWindowShow();
  void ShowFackBookPopup();
  void ShowFirstIapBonus();
  void ShowLuckyDraw();
  void TowerOfFortuneDailyPop();
  // Offers the newest pack that the player has unlocked; it is tried once in the garage's life.
  void HasNewOffer();
  // Fetches the notices, and opens the notice board once in a run.
  void SyncNotice();
  // Has the server start the period in which following the game's page is rewarded.
  void UpdateFackBookEndTime();

  static bool NoticeStart();
  // Whether today's check-in reward is waiting, and whether this is the very first day of it.
  static bool CanReceiveDailyCheckInRewards();
  static bool OnFirstDay();

 private:
  void OnStart() override;
  void Follow(User::LocalProfile& profile);
  Routine GetNoticeData();
  void CurrencyAlertPopupOpenTransitionFinished(AlertPopupWindow& popup);

  bool _showedOffer = false, _broughtBonus = false;
  RoutineHandle _noticeCheck;
};
