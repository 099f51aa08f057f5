/*
 * Lets the player pick a reason and report somebody, or mute that person for a fixed time. Setup
 * must come first, as it stores whom and what the report is about, and Show then clears the last
 * choice. A click on a reason goes through EventItemSelected to ItemSelected, which keeps the
 * choice and marks that item alone. ReportAbuse needs this choice, while MuteUser works without
 * one.
 */
#include "social/chat/report_abuse_window.h"

#include "app/clock.h"
#include "app/requests/reports.h"
#include "app/services.h"
#include "engine/base/enum_names.h"
#include "engine/base/strings.h"
#include "engine/canvas/text/text.h"
#include "garage/toasts/game_events_controller.h"
#include "social/chat/chat_controller.h"
#include "ui/kit/labels.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(AbuseReasonItem);
REGISTER_COMPONENT(ReportAbuseWindow);

namespace {
// OnCreated turns each index from 0 to 8 into an AbuseReason, so this number must match the values
// of the enum.
constexpr int kReasons = 9;
// Eight hours, one day and seven days. The index of a mute button selects its entry here.
constexpr int kMuteHours[] = {8, 24, 168};
}  // namespace

void AbuseReasonItem::Wire(ui::Wiring& w) {
  w.OwnClick([this] { EventItemSelected.Raise(_reason); });
}

void AbuseReasonItem::Setup(AbuseReason reason) {
  _reason = reason;
  checkText->SetText(LocalizationKey("report." + EnumName(reason)).GetLocalized());
  Selected(false);
}

void AbuseReasonItem::Selected(bool selected) {
  _bg->SetColor(selected ? _bgSelect : _bgColor);
  check->SetActive(selected);
}

void ReportAbuseWindow::Defaults() {
  _items.resize(kReasons);
  _muteButtons.resize(std::size(kMuteHours));
}

void ReportAbuseWindow::Wire(Wiring& w) {
  w.Click(_reportButton, &ReportAbuseWindow::ReportAbuse);
  for (int i = 0; i < std::ssize(_muteButtons); ++i)
    w.Click(_muteButtons[i], [this, i] { MuteUser(kMuteHours[i]); });
}

void ReportAbuseWindow::OnCreated() {
  Window::OnCreated();
  for (int i = 0; i < std::ssize(_items); ++i) {
    _items[i]->Setup(static_cast<AbuseReason>(i));
    _items[i]->EventItemSelected.Bind(this, &ReportAbuseWindow::ItemSelected);
  }
}

void ReportAbuseWindow::Setup(UniqueId publicId, std::string message, PlayerBanList* muted,
                              std::string_view name) {
  _selectedPlayer = publicId;
  _message = std::move(message);
  // Only the presence of the list is kept. MuteUser takes the list itself from the ChatController.
  _canMute = muted;
  // The text doubles as a marker: two fixed values tell that a clan or a player is reported and
  // not a message.
  _isClanReport = _message == ClanReportMessage;
  _muteUserArea->SetActive(_canMute);
  _quote->SetRichText(false);
  const bool isMessage = !_isClanReport && _message != PlayerReportMessage;
  // Quotes the message on one line, or shows the name of the clan or player instead.
  ui::ShowOrHide(*_quote, isMessage ? Replace(_message, "\n", " ") : std::string(name));
}

void ReportAbuseWindow::Show() {
  Window::Show();
  _selected.reset();
  for (const auto& item : _items) item->Selected(false);
}

void ReportAbuseWindow::ItemSelected(AbuseReason reason) {
  _selected = reason;
  for (const auto& item : _items) item->Selected(item->ItemReason() == reason);
}

void ReportAbuseWindow::ReportAbuse() {
  // Without a reason the player gets a hint, and the window stays open for a choice.
  if (!_selected) return App::GameEventsController().UnlockTankSlot(_noReportKey.GetLocalized());
  App::GameEventsController().UnlockTankSlot(_reportKey.GetLocalized());
  App::ScreenManager()->Close(this);
  // For a clan or a player, "sentMessage" carries the fixed marker from Setup.
  App::ReportAbuse(_selectedPlayer, *_selected,
                   Json::Object{{"sentMessage", _message}, {"isClanReport", _isClanReport}});
  Log::Info("report abuse {} {}", EnumName(*_selected), _selectedPlayer);
}

void ReportAbuseWindow::MuteUser(int hours) {
  App::ScreenManager()->Close(this);
  if (!_canMute) return;
  Log::Info("mute user {} {}", _selectedPlayer, hours);
  PlayerBanList& muted = App::ChatController().BanList();
  muted.Ban(_selectedPlayer, App::ServerTime().AddHours(hours));
  // Ban has changed only the list in memory.
  muted.Save();
}
