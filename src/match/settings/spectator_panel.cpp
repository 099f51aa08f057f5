/*
 * Passes the panel's buttons on to the world's spectator controller, and shows the nickname of the
 * tank that the controller reports. Begin has to come first, because it looks the controller up;
 * without one, the other calls do nothing.
 */
#include "match/settings/spectator_panel.h"

#include "battle/cameras/spectator_controller.h"
#include "battle/records/battle_profile.h"
#include "battle/tank/tank_controller.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "engine/world/world.h"
#include "ui/texts/player_text.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(SpectatorPanel);

void SpectatorPanel::Wire(Wiring& w) {
  w.Control("Next", &SpectatorPanel::MoveToNextSpectator);
  w.Control("Previous", &SpectatorPanel::MoveToPrevSpectator);
}

void SpectatorPanel::Begin() {
  SetActive(true);
  _spectatorController = World::Current().FindFirst<SpectatorController>();
  if (!_spectatorController) return;
  // Bound before InitSpectator, so that a tank selected during that call already reaches the
  // nickname.
  _spectatorController->EventSpectatorSelected.Bind(this, &SpectatorPanel::SpectatorUpdated);
  _spectatorController->InitSpectator();
}

void SpectatorPanel::StopSpectating() {
  if (_spectatorController) _spectatorController->StopSpectating();
}

void SpectatorPanel::MoveToNextSpectator() {
  if (_spectatorController) _spectatorController->MoveToNext();
}

void SpectatorPanel::MoveToPrevSpectator() {
  if (_spectatorController) _spectatorController->MoveToPrev();
}

void SpectatorPanel::SpectatorUpdated(TankController& spectatedTank) {
  // Escaped, so that tags in a nickname appear as text and do not style the label.
  _spectatingNickname->SetText(Utils::EscapeTags(spectatedTank.UserProfile()->Nickname()));
}
