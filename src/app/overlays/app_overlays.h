#pragma once

#include "app/overlays/session_panels.h"
#include "core/definitions/def.h"
#include "data/fwd.h"

class Connecting;
class ConnectingAfterBattle;
class FindLogErrorActiveController;
class GDPRWindow;
class GenericMessage;
class Loading;
class Processing;
namespace Framework {
class ScreenOverlay;
}

// The application's canvas, which lies over those of all scenes.
class AppOverlays final : public Component {
 public:
  enum class Panel { ConnectionError, ForceUpdate, Maintenance, Banned, Kicked, UntrustedServer };

  // The step of the connecting screen. Step 0 hides the screen, and resets its silence and its form
  // for after a battle.
  int Step() const;
  void SetStep(int step);
  void SetSilent(bool silent);
  void UseAfterBattleScreen(Def<PlayData> battle);

  bool Shows(Panel panel) const { return Of(panel).ActiveSelf(); }
  void Show(Panel panel, bool show);
  void ShowKick(App::KickReason reason);
  void SetBannedEndTime(TimeSpan left) { _banned->SetTimeLeft(left); }
  void RefreshConsent();

  Ref<Framework::ScreenOverlay> fade;
  Ref<SceneObject> loadingIndicator, waitingIndicator;
  Ref<Loading> loading;
  Ref<Processing> processing, uiProcessing;
  Ref<GenericMessage> messages;
  Ref<FindLogErrorActiveController> errorLog;

 private:
  void OnCreated() override;
  Component& Of(Panel panel) const;
  Connecting& ScreenInUse() const;

  Ref<Connecting> _connecting;
  Ref<ConnectingAfterBattle> _resyncingAfterBattle;
  Ref<Component> _connectionError, _forceUpdate, _maintenance, _untrustedServer;
  Ref<BannedPanel> _banned;
  Ref<GameKick> _kicked;
  Ref<GDPRWindow> _gdprWindowInternal;
  bool _connectSilent = false, _isResyncingAfterBattle = false;
};
