/*
 * Builds the application's overlays on one canvas and puts the free functions of App in front of
 * them. Those functions fetch the AppOverlays from AppRoot at each call, so the root must exist
 * first. The connecting screen has two forms: Step and SetStep work on the one that ScreenInUse
 * picks, and step 0 returns to the plain one. The session panels are reached through Of, which
 * maps a Panel value to its object.
 */
#include "app/overlays/app_overlays.h"

#include "app/links.h"
#include "app/menus/claim.h"
#include "app/overlays.h"
#include "app/overlays/awaited_answer.h"
#include "app/overlays/connecting.h"
#include "app/overlays/find_log_error_active_controller.h"
#include "app/overlays/loading.h"
#include "app/overlays/processing.h"
#include "app/overlays/storage_notices.h"
#include "app/overlays/waiting.h"
#include "app/root/app_root.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/rect_transform.h"
#include "ui/build.h"
#include "ui/messages/generic_message.h"
#include "ui/widgets/scrolling/scroll_companions.h"
#include "ui/windows/connection_windows.h"
#include "ui/windows/gdpr_window.h"

namespace {

// Over all windows of the menus, and under messages.
constexpr int kSortingOrder = 800;
constexpr float kFadeSeconds = 0.25f;

template <class T>
T* BuildHidden(SceneObject& parent) {
  T& built = ui::Build<T>(&parent);
  built.SetActive(false);
  return &built;
}

Framework::ScreenOverlay* AddFade(SceneObject& parent) {
  Image& black = AddPart<Image>(parent, "Fade");
  black.Rectangle().Stretch();
  black.SetEnabled(false);
  auto& fade = black.Object().AddComponent<Framework::ScreenOverlay>();
  fade.SetFadeTime(kFadeSeconds);
  return &fade;
}

AppOverlays& Overlays() { return AppRoot::Get().Overlays(); }

}  // namespace

// Each overlay lies over those that were made before it.
void AppOverlays::OnCreated() {
  SceneObject& root = Object();
  root.AddComponent<Canvas>().SetSortingOrder(kSortingOrder);
  uiProcessing = BuildHidden<Processing>(root);
  processing = BuildHidden<Processing>(root);
  fade = AddFade(root);
  waitingIndicator = &BuildHidden<Waiting>(root)->Object();
  loading = BuildHidden<Loading>(root);
  loadingIndicator = &loading->Object();
  _connecting = BuildHidden<Connecting>(root);
  _resyncingAfterBattle = BuildHidden<ConnectingAfterBattle>(root);
  _forceUpdate = BuildHidden<GameUpdate>(root);
  _maintenance = BuildHidden<MaintenancePanel>(root);
  _banned = BuildHidden<BannedPanel>(root);
  _kicked = BuildHidden<GameKick>(root);
  _connectionError = BuildHidden<ConnectionError>(root);
  _untrustedServer = BuildHidden<UntrustedServerPanel>(root);
  // The overlays from here on stay active once built. AwaitedAnswer, for one, starts its watch in
  // OnStart, and FindLogErrorActiveController works from OnFrame.
  messages = &ui::Build<GenericMessage>(&root);
  ui::Build<AwaitedAnswer>(&root);
  ui::Build<StorageNotices>(&root);
  errorLog = &ui::Build<FindLogErrorActiveController>(&root);
  _gdprWindowInternal = &ui::Build<GDPRWindow>(&root);
  _gdprWindowInternal->policyAddress = [] { return App::PageAddress("Privacy_Policy.html"); };
  ui::Build<ScreenClickController>(&root);
  RefreshConsent();
}

Connecting& AppOverlays::ScreenInUse() const {
  return _isResyncingAfterBattle ? *_resyncingAfterBattle : *_connecting;
}

int AppOverlays::Step() const { return ScreenInUse().Step(); }

void AppOverlays::SetStep(int step) {
  if (step > 0) {
    const App::AppState state = App::State();
    // The background is drawn in states such as Menus. In Main and FirstConnection, or while the
    // loading indicator is up, the screen goes without it.
    const bool overScene = state != App::AppState::Main &&
                           state != App::AppState::FirstConnection &&
                           !loadingIndicator->ActiveSelf();
    return ScreenInUse().Show(step, overScene, _connectSilent);
  }
  ScreenInUse().Hide();
  // Comes after Hide, because clearing _isResyncingAfterBattle makes ScreenInUse return the other
  // screen, and the one in view would stay up.
  _connectSilent = _isResyncingAfterBattle = false;
}

// Turning silence on only stores the flag for the next SetStep. Turning it off runs the current
// step again, which brings the screen into view. With no connect under way that is step 0, which
// also drops the form for after a battle.
void AppOverlays::SetSilent(bool silent) {
  _connectSilent = silent;
  if (!silent) SetStep(Step());
}

// Has to come before the first step of that connect: from here on Step and SetStep address the
// other screen, which counts its own step.
void AppOverlays::UseAfterBattleScreen(Def<PlayData> battle) {
  _resyncingAfterBattle->SetLastBattlePlayData(std::move(battle));
  _isResyncingAfterBattle = true;
}

Component& AppOverlays::Of(Panel panel) const {
  // The order must match the enum Panel, whose value is the index: Panel::Kicked is 4 and picks
  // _kicked. A new panel needs the same place in both.
  const Ref<Component> panels[] = {_connectionError, _forceUpdate, _maintenance,
                                   _banned,          _kicked,      _untrustedServer};
  return *panels[static_cast<int>(panel)];
}

void AppOverlays::Show(Panel panel, bool show) {
  Of(panel).SetActive(show);
  // A connection error ends the silence, so that the next step comes into view again.
  if (show && panel == Panel::ConnectionError) _connectSilent = false;
}

void AppOverlays::ShowKick(App::KickReason reason) {
  _kicked->SetReason(reason);
  // The connection error was built after the kick panel and would lie over it, so it has to go.
  Show(Panel::ConnectionError, false);
  Show(Panel::Kicked, true);
}

void AppOverlays::RefreshConsent() { _gdprWindowInternal->UpdateState(); }

namespace App {

SceneObject& OverlayCanvas() { return Overlays().Object(); }

void ShowMessage(std::string_view text) { Overlays().messages->ShowMessage(std::string(text)); }
void ShowWarningMessage(std::string_view text) {
  Overlays().messages->ShowWarningMessage(std::string(text));
}
void ShowErrorMessage(std::string_view text) {
  // While errors are held back, the text is dropped here, not queued.
  if (!HoldsErrorsBack()) Overlays().messages->ShowErrorMessage(std::string(text));
}

void ShowLoadingScreen(std::string_view text) {
  if (Processing& overlay = *Overlays().processing; !overlay.ActiveSelf()) overlay.Show(text);
}

void HideLoadingScreen(std::string_view text) {
  if (Processing& overlay = *Overlays().processing; overlay.ActiveSelf()) overlay.Hide(text, 1);
}

void ShowUILoadingScreen(std::string_view text) {
  if (Processing& overlay = *Overlays().uiProcessing; !overlay.ActiveSelf()) overlay.Show(text);
}

void HideUILoadingScreen() { Overlays().uiProcessing->Hide(); }

int Connecting() { return Overlays().Step(); }
void SetConnectSilent(bool silent) { Overlays().SetSilent(silent); }

bool ConnectionError() { return Overlays().Shows(AppOverlays::Panel::ConnectionError); }
bool ForceUpdate() { return Overlays().Shows(AppOverlays::Panel::ForceUpdate); }
bool Maintenance() { return Overlays().Shows(AppOverlays::Panel::Maintenance); }
bool Banned() { return Overlays().Shows(AppOverlays::Panel::Banned); }

}  // namespace App
