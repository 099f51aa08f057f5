#pragma once

#include <memory>
#include <vector>

#include "data/fwd.h"
#include "profile/fwd.h"
#include "ui/window.h"

class FeatureBadges;
class TankAlerts;
class TroopSlots;

// The lower part of the garage's home: the menu buttons, the troop's cards and the battle button.
// Its `EventOnOpenTransitionFinished` tells that the home screen has opened.
class GarageBottonBar final : public GameScreen::Window {
 public:
  void Show() override;
  void Dismiss() override;

  // The three parts that have rules of their own.
  TroopSlots& Troop() const;
  TankAlerts& Alerts() const;
  FeatureBadges& Badges() const;

  // Where the buttons lead (navigation.cpp).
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

  // Asks the server for the inventory, 1.5 s later or at once.
  void RefreshInventory();
  void GetInventory();

  // Pointing hands. The first two go by themselves after 5 s.
  void ActiveMissionHandPanel(bool active);
  void ChestMissionTip(bool active);
  void SetFormation(bool active);

  // Collects the patterns and decals that the running activities give away.
  void RefreshActiveCustoms();

 private:
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void OnEnabled() override;
  void OnStart() override;
  void OnDisabled() override;
  void ShowInit();
  void ShowEntries();
  void RankChanged();
  Routine RankChangedShow();
  void VipLevelUp();

  RoutineHandle _activeCustoms;

  Ref<TroopSlots> _troop;
  Ref<TankAlerts> _alerts;
  Ref<FeatureBadges> _badges;
  Ref<SceneObject> _dock;
  Ref<Button> _battleButton, _storeButton, _tankStoreButton, _troopButton, _upgradeButton,
      _decorateButton, _commanderButton, _socialButton;
  Ref<SceneObject> _missionHandPanel, _chestMissionTip, _formationHandleTipGo;
  FIELDS_AND(GameScreen::Window, _troop, _alerts, _badges, _dock, _battleButton, _storeButton,
             _tankStoreButton, _troopButton, _upgradeButton, _decorateButton, _commanderButton,
             _socialButton, _missionHandPanel, _chestMissionTip, _formationHandleTipGo)
};
