#pragma once

#include <optional>
#include <vector>

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "engine/math/color.h"
#include "platform/localization/localization_key.h"
#include "profile/fwd.h"
#include "ui/window.h"

class LeftPanelPassCard;

// The column on the left of the garage's home: the VIP badge, the card of the battle pass, and the
// entries to the check-ins, the missions, the inventory, the chests and the videos. It also queues
// the reminders of what has expired. See docs/panels.md.
class GarageLeftPanel final : public GameScreen::Window {
 public:
  // What the player has unlocked (unlocks.cpp). None of these needs the panel to be built.
  static bool CheckInUnlocked();
  static bool CheckInRunning();
  static bool ShouldShowVipPanel();
  static bool ShouldShowInventory();
  static bool ShouldShowSupplies();
  static bool ShareFriendEnable();
  static bool RatingUnlocked();
  static bool FBUnlocked();
  static bool WatchAdUnlockedCondition1();
  static bool WatchAdUnlockedCondition2();
  static bool WatchAdUnlocked();
  static bool HasInventoryAlert();
  static bool HasInventoryActivityExpiredAlert();
  static bool HasVipBoxAlert();
  static bool HasCouponAlert();
  // Despite its name, this is true while the player has not looked at the coupons today.
  static bool ViewedCoupons();
  // The number of battles at which the player first saw the inventory's entry, or -1.
  static int WarehouseAwakeFrequency();

  void Show() override;
  void Dismiss() override;
  void Refresh();
  void RefreshCheckInButtonState();
  void ShowWarehouse();
  void HideWarehouseEffect();
  void SetUpAssistant();
  void OnDailyMissionUpdated();
  void OnVipButtonUpdate();
  void SetVipInfo();
  // The animation of arriving VIP points plays on this.
  Image& VipIcon() const { return *_vipIcon; }

  // Shows the card of the battle pass with the player's progress, or hides it.
  void UpdatePassPortInfo(bool isStart);
  void PassPortAlert(bool) {}

  // The buttons (buttons.cpp).
  void PressedVip();
  void ShowCheckInRewards();
  void ShowDailyLoginPopUp();
  void ShowMissionWindow();
  void ShowInventory();
  void ShowSupplyBoxes();
  void WatchAds();
  void WatchAdsAmmo();
  void ShowFackBookPopup();
  // These keep the right panel's button for following the game's page up to date.
  void RefreshFackBookLeftButtonState();
  void CollectFackBookRewardState();

  // Each queues its popup if there is something to tell (reminders.cpp).
  void ShowVipExpire();
  void ShowInventoryExpiredItems();
  void RefreshInventoryActivityExpired();
  void CheckCashCouponExpire();
  void ShowRecruitClans();

 private:
  void Defaults() override { _hideEffects.resize(1); }
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnFrame() override;
  void OnServerSyncDone();
  void ShowWindowHideEffect();
  void AskServer();
  void AskServerOnce();
  void CheckInventoryExpiredAlert();
  void ClaimVipPoints();
  void RequestMails();

  void WatchAdsGetReward(const Def<Ads::PlacementData>& placement, const Ref<Button>& pressed);

  void RefreshData();
  void ExpireTime();
  Routine VipExpirTime();
  void SetCheckCashCouponExpireTimer();
  void ClearCouponPopups();

  std::vector<Ref<GameScreen::Window>> _expirePopups;
  std::optional<RealTime> _lastRequestTime;
  RoutineHandle _vipExpiry;
  bool _hasAskedServer = false;

  Ref<Button> _vipButton, _dailyRewardsButton, _dailyLoginButton, _missionsButton, _inventoryButton,
      _suppliesButton, _shareFriendButton, _watchAdButton, _watchAdButtonAmmo;
  Ref<SceneObject> _vipBoxAlert, _dailyAlert, _suppliesAlert, _missionsAlert, _inventoryAlert,
      _inventoryExpiredAlert, _warehouseEffect;
  std::vector<Ref<SceneObject>> _hideEffects;  // Hidden at once, without a transition.
  Ref<Image> _vipFace, _vipIcon;
  Ref<Text> _vipLevel, _noVip;
  Ref<LeftPanelPassCard> _passPortContentGo;
  Color _vipActiveColor;
  LocalizationKey _AdKey = "leftPanel.noMoreVideos", _AmmoAdKey = "leftPanel.ammoFull";
  FIELDS_AND(GameScreen::Window, _vipButton, _dailyRewardsButton, _dailyLoginButton,
             _missionsButton, _inventoryButton, _suppliesButton, _shareFriendButton, _watchAdButton,
             _watchAdButtonAmmo, _vipBoxAlert, _dailyAlert, _suppliesAlert, _missionsAlert,
             _inventoryAlert, _inventoryExpiredAlert, _warehouseEffect, _hideEffects, _vipFace,
             _vipIcon, _vipLevel, _noVip, _passPortContentGo, _vipActiveColor, _AdKey, _AmmoAdKey)
};
