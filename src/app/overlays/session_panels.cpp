#include "app/overlays/session_panels.h"

#include "app/scenes.h"
#include "app/session.h"
#include "core/analytics/events/connection.h"
#include "core/text/time_texts.h"
#include "engine/canvas/text/text.h"
#include "engine/device/device.h"
#include "engine/world/component_class.h"
#include "match/leave_battle.h"
#include "ui/wiring.h"

namespace {

void ResyncWithServer() {
  App::ResyncServer();
  Analytics::Reconnection();
}

// The menus reconnect by themselves.
void TryReconnectAfterKick() {
  App::State() == App::AppState::Battle ? LeaveBattle() : App::ResyncServer();
}

}  // namespace

REGISTER_COMPONENT(SessionPanel);
REGISTER_COMPONENT(GameKick);
REGISTER_COMPONENT(GameUpdate);
REGISTER_COMPONENT(MaintenancePanel);
REGISTER_COMPONENT(UntrustedServerPanel);
REGISTER_COMPONENT(BannedPanel);

void SessionPanel::OnEnabled() { _idText->SetText(App::ShownId()); }

void GameKick::Wire(Wiring& w) {
  w.Control("Reconnect", [] { TryReconnectAfterKick(); });
}

void GameKick::SetReason(App::KickReason reason) {
  _text->SetText(
      (reason == App::KickReason::Kick ? _defaultKey : _multipleAccountKey).GetLocalized());
}

void GameUpdate::Wire(Wiring& w) {
  w.Click(_update, [this] { Service<Device>().OpenUrl(_updateUrl); });
  w.Click(_facebook, [this] { Service<Device>().OpenUrl(_facebookUrl); });
  w.Click(_discord, [this] { Service<Device>().OpenUrl(_discordUrl); });
  w.Control("Quit", &GameUpdate::QuitGame);
}

void GameUpdate::OnCreated() {
  _update->SetActive(!_updateUrl.empty());
  _facebook->SetActive(!_facebookUrl.empty());
  _discord->SetActive(!_discordUrl.empty());
}

void GameUpdate::QuitGame() {
  App::Quit(true);
  SetActive(false);
}

void MaintenancePanel::Wire(Wiring& w) {
  w.Control("Retry", [] { ResyncWithServer(); });
}

void UntrustedServerPanel::Wire(Wiring& w) {
  w.Control("Quit", [] { App::Quit(true); });
}

void BannedPanel::Wire(Wiring& w) {
  w.Control("Quit", [] { App::Quit(true); });
}

void BannedPanel::SetTimeLeft(TimeSpan left) {
  _bannedEndTimeText->SetText(left > TimeSpan::FromDays(365)
                                  ? _permanentKey.GetLocalized()
                                  : _deadlineBanKey.GetLocalized(Utils::FormatTimeSpan(left)));
}
