#include "match/settings/game_error_popup.h"

#include "battle/session/tank_network_manager.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(GameErrorPopup);

void GameErrorPopup::Wire(Wiring& w) {
  w.Click(_quitButton, [this] { QuitPressed.Raise(); });
  w.Click(_reconnectButton, [this] { ReconnectPressed.Raise(); });
}

void GameErrorPopup::Setup(const ClientState& state) {
  using enum ClientState::StatusType;
  _reconnectButton->SetActive(state.CanReconnect());
  _reconnectButton->SetInteractable(state.Status() == Disconnected);
  _reconnectLoading->SetActive(state.Status() == Reconnecting);
  _text->SetActive(state.Status() != Reconnecting);
  const int code = state.Error.code;
  _text->SetText((code == TankNetworkManager::ErrorReconnectionTimeout ? _reconnectionTimedOutKey
                  : code == TankNetworkManager::ErrorMatchNotReady     ? _matchOverKey
                                                                       : _disconnectedKey)
                     .GetLocalized());
}
