#pragma once

#include "app/managers.h"
#include "engine/world/event.h"

class BuyablePartUpgrade;
enum class TankPartName;

// Tells the windows which red dots to show: what can be bought now, and what waits to be claimed.
// It keeps no state: every check raises its events again.
class StoreWarningsController final : public Component {
 public:
  // For the next level of a part of the equipped tank.
  Event<TankPartName> CanBuyUpgrade, CantBuyUpgrade, UpgradeDelivered, UpgradeClaimed;
  Event<> CantBuyAnyUpgrade, EquippedTankChanged;
  Event<> CanBuyTank, CantBuyTank, CanBuyTech, CantBuyTech;
  Event<> HasNewHelpRequests, NoNewHelpRequests, UpgradesArrivedNew;
  // Raised with the number of delivered items of each kind, which may be 0.
  Event<int> UpgradesArrived, TanksArrived, CustomsArrived, TechsArrived;

  // Runs all checks now. Does nothing before the player's first battle. After a change, the checks
  // run by themselves in the next frame.
  void UpdateReminders();
  void OnScreenShown() { UpdateReminders(); }
  void DeliveredUpgarde();

 private:
  void OnCreated() override;
  void OnEnabled() override { _stale = true; }
  void OnFrame() override;
  void CheckUpgrades();
  void CheckTanks();
  void CheckTechs();
  void CheckHelp();

  bool _stale = false;
};
