/*
 * Holds the panels that tell why a session ended or cannot start, and wires their buttons.
 * SessionPanel writes the player's ID each time a panel comes up. Depending on the panel, the
 * buttons reconnect, open links or quit. The kick and ban panels also take their text from
 * outside, through SetReason and SetTimeLeft.
 */
#include "app/overlays/session_panels.h"

#include "app/links.h"
#include "app/root/app_root.h"
#include "app/root/connect_loop.h"
#include "app/scenes.h"
#include "app/session.h"
#include "commerce/rating/app_rater.h"
#include "core/analytics/events/connection.h"
#include "core/text/time_texts.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "match/leave_battle.h"
#include "ui/wiring.h"

namespace {

void ResyncWithServer() {
  App::ResyncServer();
  Analytics::Reconnection();
}

// It is enough to leave a battle, since the menus reconnect by themselves.
void TryReconnectAfterKick() {
  // Outside a battle nothing else would start the connect, so it is asked for directly.
  App::State() == App::AppState::Battle ? LeaveBattle() : AppRoot::Get().Connection().Resync();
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

// Reasons other than these two fall back to the general text, so a new one still shows something.
void GameKick::SetReason(App::KickReason reason) {
  const LocalizationKey& key = reason == App::KickReason::MultipleConnection ? _multipleAccountKey
                               : reason == App::KickReason::ServerFull       ? _serverFullKey
                                                                             : _defaultKey;
  _text->SetText(key.GetLocalized());
}

void GameUpdate::Wire(Wiring& w) {
  w.Click(_update, [] { AppRater::OpenAppPage(); });
  w.Click(_facebook, [] { App::OpenLink("facebook"); });
  w.Click(_discord, [] { App::OpenLink("discord"); });
  w.Control("Quit", &GameUpdate::QuitGame);
}

// A connect may be the first to tell whether there are links.
void GameUpdate::OnEnabled() {
  // This override replaces the one of SessionPanel, so the ID has to be written by an explicit
  // call.
  SessionPanel::OnEnabled();
  // Checked each time the panel comes up, as the answer can change between two connects.
  for (const Ref<Button>& link : {_update, _facebook, _discord}) link->SetActive(App::HasLinks());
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

// Bans of more than 365 days read as permanent. One of exactly 365 days still shows its time left.
// The text is written once per call and does not count down by itself.
void BannedPanel::SetTimeLeft(TimeSpan left) {
  _bannedEndTimeText->SetText(left > TimeSpan::FromDays(365)
                                  ? _permanentKey.GetLocalized()
                                  : _deadlineBanKey.GetLocalized(Utils::FormatTimeSpan(left)));
}
