#pragma once

#include "platform/localization/localization_key.h"
#include "ui/widget.h"

class ClientState;

// Tells that the battle's connection is lost, and offers to try again. Once there is no way back,
// it says why and leads home, by itself if the player does nothing: his squad waits for him there.
class GameErrorPopup final : public ui::Widget {
 public:
  Event<> QuitPressed, ReconnectPressed;

  void Setup(const ClientState& state);
  // Shown as long as there is a way back.
  void TellCostOfLeaving(const LocalizationKey& cost);

 private:
  void Wire(Wiring& w) override;
  void OnEnabled() override { LeadHomeSoon(); }
  void LeadHomeSoon();
  Routine LeadHome();

  Ref<Button> _quitButton, _homeButton, _reconnectButton;
  Ref<SceneObject> _reconnectLoading;
  Ref<Text> _text, _leaveCost, _homeSoonText;
  LocalizationKey _reconnectionTimedOutKey = "battleError.timedOut",
                  _matchOverKey = "battleError.matchOver", _roomGoneKey = "battleError.roomGone",
                  _disconnectedKey = "battleError.disconnected";
  RoutineHandle _leading;
  FIELDS(_quitButton, _homeButton, _reconnectButton, _reconnectLoading, _text, _leaveCost,
         _homeSoonText, _reconnectionTimedOutKey, _matchOverKey, _roomGoneKey, _disconnectedKey)
};
