/*
 * Shows a lost battle connection in one of two forms: with a way back there are buttons to quit
 * and retry and the cost of leaving, without one there is a home button and a countdown. Setup
 * redraws it from the client state. Buttons and countdown only raise events, so the owner decides
 * what leaving means.
 */
#include "match/settings/game_error_popup.h"

#include "app/session.h"
#include "battle/session/tank_network_manager.h"
#include "engine/canvas/text/text.h"
#include "engine/netplay/enet_link.h"
#include "engine/world/component_class.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(GameErrorPopup);

void GameErrorPopup::Wire(Wiring& w) {
  for (const Ref<Button>& button : {_quitButton, _homeButton})
    w.Click(button, [this] { QuitPressed.Raise(); });
  w.Click(_reconnectButton, [this] { ReconnectPressed.Raise(); });
}

void GameErrorPopup::Setup(const ClientState& state) {
  using enum ClientState::StatusType;
  _quitButton->SetActive(state.CanReconnect());
  _homeButton->SetActive(!state.CanReconnect());
  _homeSoonText->SetActive(!state.CanReconnect());
  _leaveCost->SetActive(state.CanReconnect());
  _reconnectButton->SetActive(state.CanReconnect());
  // While an attempt runs, the button stays visible but cannot be pressed again, and the loading
  // sign replaces the text.
  _reconnectButton->SetInteractable(state.Status() == Disconnected);
  _reconnectLoading->SetActive(state.Status() == Reconnecting);
  _text->SetActive(state.Status() != Reconnecting);
  const int code = state.Error.code;
  // A refusal is final only without a way back; otherwise the plain text for a lost connection is
  // shown.
  const bool isGone = code == LinkError::kRefused && !state.CanReconnect();
  _text->SetText((code == TankNetworkManager::ErrorReconnectionTimeout ? _reconnectionTimedOutKey
                  : code == TankNetworkManager::ErrorMatchNotReady     ? _matchOverKey
                  : isGone                                             ? _roomGoneKey
                                                                       : _disconnectedKey)
                     .GetLocalized());
  LeadHomeSoon();
}

void GameErrorPopup::TellCostOfLeaving(const LocalizationKey& cost) {
  _leaveCost->SetText(cost.GetLocalized());
}

// Called from Setup and on enabling, since a hidden popup may be set up first. A running countdown
// is not restarted.
void GameErrorPopup::LeadHomeSoon() {
  if (ActiveInHierarchy() && _homeButton->ActiveSelf() && !_leading.IsRunning())
    _leading = Start(LeadHome());
}

Routine GameErrorPopup::LeadHome() {
  constexpr int kSeconds = 10;
  for (int left = kSeconds; left > 0; --left) {
    _homeSoonText->SetText(LocalizationKey("battleError.homeSoon").GetLocalized(left));
    co_await Seconds{1};
  }
  // The menus would sign in here, and so end the player's session on his other device.
  if (!App::IsValid() || !App::UserKicked()) QuitPressed.Raise();
}
