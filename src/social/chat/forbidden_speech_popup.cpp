/*
 * A popup that mutes one player for a chosen time. Setup names the player, Show clears the
 * previous choice, and a click on a duration marks it and enables the confirm button. Confirming
 * stores the end of the mute in the chat's ban list and saves the list.
 */
#include "social/chat/forbidden_speech_popup.h"

#include "app/clock.h"
#include "app/services.h"
#include "social/chat/chat_controller.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(ForbiddenSpeechPopup);

namespace {
// Indexed by TimeType, with 0 for None. The button with index 1 gives OneDay, which is 2, and so
// 24 hours.
constexpr double kHours[] = {0, 8, 24, 168};
}

void ForbiddenSpeechPopup::Defaults() {
  _times.resize(3);
  _marks.resize(3);
}

void ForbiddenSpeechPopup::Wire(Wiring& w) {
  for (int i = 0; i < std::ssize(_times); ++i) w.Click(_times[i], [this, i] { TimeConfirm(i); });
  w.Click(_confirmButton, &ForbiddenSpeechPopup::ConfirmatoryEstoppel);
}

void ForbiddenSpeechPopup::Show() {
  Window::Show();
  _timeType = TimeType::None;
  for (const auto& mark : _marks) mark->SetActive(false);
  RefreshConfirm();
}

void ForbiddenSpeechPopup::TimeConfirm(int index) {
  for (int i = 0; i < std::ssize(_marks); ++i) _marks[i]->SetActive(i == index);
  if (index >= 0 && index < 3) _timeType = static_cast<TimeType>(index + 1);
  RefreshConfirm();
}

void ForbiddenSpeechPopup::RefreshConfirm() {
  _confirmButton->SetInteractable(_timeType != TimeType::None);
}

void ForbiddenSpeechPopup::ConfirmatoryEstoppel() {
  // The popup closes even if no duration is chosen.
  App::ScreenManager()->Close(this);
  if (_timeType == TimeType::None) return;
  PlayerBanList& muted = App::ChatController().BanList();
  muted.Ban(_player, App::ServerTime().AddHours(kHours[static_cast<int>(_timeType)]));
  muted.Save();
}
