// The purchase of a revenge, which the room decides.
#include "app/session.h"
#include "battle/records/battle_profile.h"
#include "battle/session/tank_network_manager.h"
#include "battle/tank/tank_controller.h"
#include "match/hud/game_hud.h"
#include "match/respawn/revenge_hud.h"
#include "profile/local_profile.h"

void GameHud::SetRevengeHUD(TankController* killer) { _revengeHUD->Setup(killer); }

bool GameHud::IsRevengeTracking() const { return _revengeHUD->TrackingEnemy(); }

// Nothing is charged without a local tank or with VIP. Otherwise the price is that of the next
// revenge: after 2 revenges, the price of number 3 is asked for, at the rank on the battle card.
int GameHud::GetRevengeCost() const {
  const TankController* tank = LocalPlayerTank();
  if (!tank || App::UserProfile().HasVip()) return 0;
  const TankNetwork::BattleProfile& card = *tank->UserProfile();
  return TankNetworkManager::GetRevengeCost(card.RevengeCount() + 1, card.Rank());
}

void GameHud::TryRevenge() {
  // A request that cannot be paid or sent takes the same path as a refusal by the room, so the
  // button is released either way.
  if (!RevengeHUD::CanBuyRevenge() || !Session().SendServerRevenge()) OnRevengePurchaseFail();
}

void GameHud::OnRevengePurchaseConfirmation(int cost) {
  User::LocalProfile& player = App::UserProfile();
  player.SetHardCurrency(player.HardCurrency() - cost);
  _revengeHUD->OnBought();
}

void GameHud::OnRevengePurchaseFail() { _revengeHUD->OnRefused(); }
