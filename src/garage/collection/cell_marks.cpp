// The marks on a tank's card in the collection. It shows one kind at a time: a new accessory
// weapon, else that the tank is newly unlocked, else the state of its upgrades.
#include "app/session.h"
#include "commerce/store/store.h"
#include "core/text/time_texts.h"
#include "data/tanks/tank_item.h"
#include "engine/canvas/text/text.h"
#include "garage/collection/collection_marks.h"
#include "garage/collection/tank_collection_cells.h"
#include "garage/tank_list/new_tanks.h"
#include "garage/troop/upgrade_news.h"
#include "profile/local_profile.h"

// `Setup` skips the refresh on an inactive card, so it is made up for here. A card without a tank
// yet has nothing to show.
void TankCollectionItem::OnEnabled() {
  if (_tank) RefreshAlertActive();
}

// Apart from `None`, which resets, a state can only rise. After `AccessoryWeapon`, a call with
// `TankState` leaves `AccessoryWeapon`, so the callers needn't check which is stronger.
void TankCollectionItem::SetCurrentAlertState(CurrentAlertState state) {
  currentAlertState = state == CurrentAlertState::None ? state : std::max(currentAlertState, state);
}

void TankCollectionItem::RefreshAlertActive() {
  using enum CurrentAlertState;
  const TankData& tank = *_tank->Data();
  SetCurrentAlertState(None);
  if (HasNewWeapon(tank, WeaponMark::Card)) SetCurrentAlertState(AccessoryWeapon);
  if (_isLocked && NewTanks::IsNew(tank)) SetCurrentAlertState(New);
  UpgradesArrivedNew();

  const bool tellsState = currentAlertState == TankState;
  newAccessoryWeaponRedPoint->SetActive(currentAlertState == AccessoryWeapon);
  unlockedNewTanksAlert->SetActive(currentAlertState == New);
  // This mark stands outside the ranking and may appear beside another.
  _new9LineTank->SetActive(tank.IsThisVersionNewAdd());
  _canUpgradeAlert->SetActive(tellsState &&
                              currentState == TankCollectionItem::TankState::CanUpgrade);
  _canClaimAlert->SetActive(tellsState && currentState == TankCollectionItem::TankState::CanClaim);

  // The state stays `InUpgrading` for an upgrade that can be finished for free; only its countdown
  // is hidden. The order is tested because `NextUpgradeOf` may return null.
  const bool counts = tellsState && currentState == TankCollectionItem::TankState::InUpgrading &&
                      inUpgradingOrder && !CanFinishForFree(*inUpgradingOrder);
  _inUpgradingContent->SetActive(counts);
  // The old countdown is stopped first, so that two never write to the same text.
  _routine.Stop();
  if (counts && ActiveInHierarchy()) _routine = Start(UpdateInUpgradingTime());
}

void TankCollectionItem::UpgradesArrivedNew() {
  using enum TankCollectionItem::TankState;
  const UpgradeNews news = _isLocked ? UpgradeNews() : UpgradeNews::Of(_tank);
  inUpgradingOrder = news.running ? NextUpgradeOf(_tank) : nullptr;
  // An arrived upgrade outranks an affordable one, and that one a running one: with one upgrade
  // running and another affordable, the state is `CanUpgrade`.
  currentState = news.arrived        ? CanClaim
                 : news.Affordable() ? CanUpgrade
                 : news.running      ? InUpgrading
                                     : None;
  if (currentState != None) SetCurrentAlertState(CurrentAlertState::TankState);
}

Routine TankCollectionItem::UpdateInUpgradingTime() {
  // The order's state ends the loop, not the remaining time, so a countdown at zero goes on until
  // the order has left `PendingDelivery`.
  while (inUpgradingOrder && inUpgradingOrder->State() == OrderState::PendingDelivery) {
    const Store& store = App::Store();
    _inUpgradingText->SetText(Utils::FormatTimeSpanShorterFixedSize(
        App::UserProfile().HasVip() ? store.GetOrderRemainingTimeVip(*inUpgradingOrder)
                                    : store.GetOrderRemainingTimeNoVip(*inUpgradingOrder)));
    co_await Seconds{1};
  }
  // The refresh may start the next countdown, which replaces this routine.
  Invoke("Refresh", 0, [this] { RefreshAlertActive(); });
}
