#pragma once

#include <memory>
#include <vector>

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "profile/fwd.h"
#include "ui/window.h"

class DiscountTag;
class TankStatusBar;
class TroopSlotView;
class TroopTankCard;

// The lower part of the garage's home: the menu buttons, the troop's slots and the battle button.
// Its `EventOnOpenTransitionFinished` tells that the home screen has opened. See docs/home.md.
class GarageBottonBar final : public GameScreen::Window {
 public:
  enum class TankViewAlertState {
    None,
    ArrivedUpgrade,
    UnlockedNewTank,
    CanUpgrade,
    UpgradIng,
    NewAddAccessoryWeapon,
    NewAddTank = 8
  };

  void Show() override;

  // These show hands that point at a button. The first two disappear after 5 s.
  void ActiveMissionHandPanel(bool active);
  void ChestMissionTip(bool active);
  void SetFormation(bool active);

  // Asks the server for the inventory, 1.5 s later or at once.
  void RefreshInventory();
  void GetInventory();

  // Collects the patterns and decals that the running activities give away.
  void RefreshActiveCustoms();

  // Set once a rank that was reached on the home screen has been celebrated.
  bool MissionRewardShowStart = false;

  // Each opens the page that a button leads to (navigation.cpp).
  void ShowGameModes();
  void ShowModeSeletScreen();
  void ShowTankStore();
  void GoToTankStore() { ShowTankStore(); }
  void ShowTankTroopEditer();
  void ShowUpgradeStore();
  void ShowCustomsStore1(int tankNumber);
  // Opens the upgrades of the troop's tank that has something to claim or to buy.
  void InterCustomWindow();
  void ShowSocialScreen();
  void ShowStoreScreen();
  void MarkEventStoreButtonClicked();
  void ShowDecorateScreen();
  void ShowCommanderScreen();

  // The troop's slots (troop_slots.cpp). The troop editor's screen also holds this bar, and calls
  // `SetEditing`: the menu then gives way to each slot's own buttons, and the cards can be dragged.
  void SetEditing(bool editing);
  // Makes the slot the one that the garage works on, and its tank the equipped one.
  void SelectSlot(int slot);
  // Remembers the troop before the slot's tank goes to its upgrades, where the player may look at
  // his other tanks too.
  static void InterTankUpgrade(int slot);
  void ShowTankTroopInfo(int index, const std::shared_ptr<TankItem>& tank);
  void EquipTankTroop(int slot);
  void ExChangeSelectShow(int slot);
  void ExChangeTank(int target);
  void RemoveTank(int slot);
  void ResetExChangeButton();
  void HidEquipButtons(bool show);
  void SetEquipButtonsActive(int slot, bool isActive);
  bool EquipButtomActiveInHierarchy(int slot) const;
  // A tank may leave the troop only while another one stays.
  static bool CanChangeTank();
  void ShowTankStateUI(bool isShow);
  void HideLockTankEffect();
  void ShowLockTroopPop(int slot);
  // The slot's card below, and its status in the hall. An index outside the troop is an error.
  TroopSlotView& SlotView(int slot) const;
  TankStatusBar& GetTankStatusBar(int slot) const;
  void RefreshTankStatusBarAlertState() { ShowTroop(); }

  Event<> RemoveEquippedTankAciton;

  // The marks about tanks and their upgrades (tank_alerts.cpp).
  void ShowInitTankNewAddAlert();
  void TanKTroopAlertShow();
  void TankUpgradeClaimTip();
  void CloseTankTip();
  static bool NewAccessoryWeaponForAllTank();
  static void ReadNewAccessoryWeaponAlert();
  // The tanks that the player lacks, and that rank and VIP allow buying.
  static std::vector<Def<TankData>> SetCanBuyTank();

  // The marks about everything else (feature_alerts.cpp).
  void HasNewOffer();
  void HasActivity();
  void HasFreeItem();
  bool RefreshShopNewTip();
  void NoNewHelpRequests();
  void SetUpgradeDiscountInfo();
  void ShowDiscountTags();
  void ShowDecorateAlerts();
  void OnCommanderRefreshed();
  void UpdateAlertForCommanderMode();
  void TeamBattleTip();
  static bool HasCustomsNotEquipped();
  static void CumulaticeRecharge();

 private:
  void Defaults() override;
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void OnDisabled() override;
  void Follow(User::LocalProfile& profile);
  void ShowAll();
  void ShowInit();
  void QueueRankUp();
  void VipLevelUp();
  void ShowHand(const Ref<SceneObject>& hand, bool active);

  void ShowEntries();
  void WireSlots(Wiring& w);
  void ShowTroop();
  void OnSlotTapped(int slot);
  void AfterTroopChange();
  bool ChoosesExchange() const;
  void AnnounceSlot(int slot);
  void RememberLockedTanks();
  TankViewAlertState TankViewAlert() const;
  void FollowFeatures();

  bool _editing = false, canClain = false;
  int _exChangeClickIndex = -1, equippedTanksClaimIndex = 0, equippedTanksBuyIndex = 0;
  RoutineHandle _activeCustoms;

  Ref<SceneObject> _dock, _tankStateContent;
  std::vector<Ref<TankStatusBar>> _tankStatusBars;
  std::vector<Ref<TroopSlotView>> _slots;
  Ref<TroopTankCard> _draggedCard;
  Ref<Button> _battleButton, _storeButton, _tankStoreButton, _troopButton, _upgradeButton,
      _decorateButton, _commanderButton, _socialButton;
  Ref<SceneObject> _missionHandPanel, _chestMissionTip, _formationHandleTipGo;
  Ref<SceneObject> _newAddTank, newAccessoryWeaponAlertGo, _arrivedUpgrade, _unlockedNewTankAlert,
      _canUpgradeT, _UpgradIngT, _arrivedCustom, _canUpgrade, _UpgradIng;
  Ref<SceneObject> _hasNewOffer, _hasActivity, _hasFreeItem, _shopAlertNewObj, _otherAlerts,
      _hasSocialNews, _decorateAlertNewObj, _decorateAlertObj, _customsAlert, _commanderAlert,
      commanderNewAlertGo, _teamBattleTipGo, _squadWaits, _challengePrize;
  std::vector<Ref<DiscountTag>> _discountTags;  // In the order of `DiscountOffer::Type`.
  Ref<SceneObject> _upgradeDiscountPanel, _upgradeDiscountObj, _tankBuyDiscountObj;
  Ref<Text> _upgradeDiscountText, _freeItemWord;
  LocalizationKey _unlockTankSlot = "troop.slotUnlocked",
                  _upgradeDiscountSoftKey = "home.upgradeSale",
                  _upgradeDiscountHardKey = "home.speedUpSale",
                  _tankBuydiscountKey = "home.tankSale";
  FIELDS_AND(GameScreen::Window, _tankStatusBars, _dock, _tankStateContent, _slots, _draggedCard,
             _battleButton, _storeButton, _tankStoreButton, _troopButton, _upgradeButton,
             _decorateButton, _commanderButton, _socialButton, _missionHandPanel, _chestMissionTip,
             _formationHandleTipGo, _newAddTank, newAccessoryWeaponAlertGo, _arrivedUpgrade,
             _unlockedNewTankAlert, _canUpgradeT, _UpgradIngT, _arrivedCustom, _canUpgrade,
             _UpgradIng, _hasNewOffer, _hasActivity, _hasFreeItem, _shopAlertNewObj, _otherAlerts,
             _hasSocialNews, _decorateAlertNewObj, _decorateAlertObj, _customsAlert,
             _commanderAlert, commanderNewAlertGo, _teamBattleTipGo, _squadWaits, _challengePrize,
             _discountTags, _upgradeDiscountPanel, _upgradeDiscountObj, _tankBuyDiscountObj,
             _upgradeDiscountText, _freeItemWord, _unlockTankSlot, _upgradeDiscountSoftKey,
             _upgradeDiscountHardKey, _tankBuydiscountKey)
};
