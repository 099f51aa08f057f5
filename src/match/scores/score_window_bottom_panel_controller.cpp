/*
 * Drives the strip below the scoreboard, whose respawn and spectating parts start hidden. Setup
 * hands the tank to the ammunition selector and then puts the strip into its plain state.
 * SetRespawnVisualConfig works out the price, the free or paid look and the button's state from
 * the profile and the game data, and ends in Refresh, which updates the balance and the selector.
 */
#include "match/scores/score_window_bottom_panel_controller.h"

#include "app/session.h"
#include "core/text/amount_texts.h"
#include "data/catalogue.h"
#include "data/tunables/user_local_profile_data.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "match/respawn/score_screen_ammo_selector.h"
#include "match/scores/loot_line.h"
#include "profile/local_profile.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(ScoreWindowBottomPanelController);

void ScoreWindowBottomPanelController::Wire(Wiring& w) {
  w.StartsHidden(_respawnVisualObject, _spectateVisualObject);
}

LootLine& ScoreWindowBottomPanelController::Loot() const { return *_loot; }

ScoreScreenAmmoSelector& ScoreWindowBottomPanelController::AmmoSale() const {
  return *_scoreScreenAmmoSelector;
}

void ScoreWindowBottomPanelController::Setup(TankController& controller) {
  _scoreScreenAmmoSelector->Setup(controller);
  SetRespawnVisualConfig(false);
}

void ScoreWindowBottomPanelController::Refresh() {
  _playerHardCurrency->SetText(Utils::MinifyLong(App::UserProfile().HardCurrency()));
  _scoreScreenAmmoSelector->Refresh();
}

void ScoreWindowBottomPanelController::SetRespawnVisualConfig(bool isRespawn) {
  const User::LocalProfile& player = App::UserProfile();
  // Respawning is free for a player who still has the first rank of the catalogue, which therefore
  // must not be empty.
  const bool free = player.Rank() == *Catalogue::Current().ranks.begin();
  const int cost = User::Profile::Data().InstantRespawnCost();
  _respawnVisualObject->SetActive(isRespawn);
  _scoreScreenAmmoSelector->SetActive(player.AmmoTutorialDone());
  _respawnFree->SetActive(free);
  _respawnPaid->SetActive(!free);
  _respawnCost->SetText(std::to_string(cost));
  // A balance equal to the cost is enough: with a cost of 5, 5 enables the button and 4 doesn't.
  SetRespawnButtonInteractableState(free || player.HardCurrency() >= cost);
  Refresh();
}

void ScoreWindowBottomPanelController::SetRespawnButtonInteractableState(bool interactable) {
  _respawnButton->SetInteractable(interactable);
}

void ScoreWindowBottomPanelController::SetSpectateWindowConfig() {
  // IsRespawn reads this object's state, so it is false from here on.
  _respawnVisualObject->SetActive(false);
  _spectateVisualObject->SetActive(true);
}
