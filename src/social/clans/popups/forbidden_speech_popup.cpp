/*
 * Lets the player pick one of three durations and then mutes someone in the ban list for that
 * long. Setup supplies the player and the list, TimeConfirm records the choice, and
 * ConfirmatoryEstoppel writes the ban and saves it.
 */
#include "social/clans/popups/forbidden_speech_popup.h"

#include "app/clock.h"
#include "app/services.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "platform/localization/localization_key.h"
#include "social/chat/player_ban_list.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(ForbiddenSpeechPopup);

namespace {

// The 0 belongs to None and keeps the other entries aligned with the enum.
constexpr double kMuteHours[] = {0, 8, 24, 168};  // By `TimeType`.

}  // namespace

void ForbiddenSpeechPopup::Defaults() {
  _durations.resize(3);
  _selected.resize(3);
}

void ForbiddenSpeechPopup::Wire(Wiring& w) {
  for (int index = 0; index < std::ssize(_durations); ++index)
    w.Click(_durations[index], [this, index] { TimeConfirm(index); });
  w.Click(_confirmBtn, &ForbiddenSpeechPopup::ConfirmatoryEstoppel);
}

void ForbiddenSpeechPopup::Setup(UniqueId player, PlayerBanList* banList,
                                 std::string_view playerName) {
  _player = player;
  _banList = banList;
  // Makes markup in a player's name appear as plain characters.
  _question->SetRichText(false);
  _question->SetText(LocalizationKey("clans.mute.text").GetLocalized(playerName));
}

void ForbiddenSpeechPopup::OnEnabled() {
  Window::OnEnabled();
  // Each opening starts without a choice, so the last one can't be confirmed by accident.
  _timeType = TimeType::None;
  RefreshConfirm();
  for (const auto& mark : _selected) mark->SetActive(false);
}

void ForbiddenSpeechPopup::TimeConfirm(int index) {
  for (int i = 0; i < std::ssize(_selected); ++i) _selected[i]->SetActive(i == index);
  // Shifted by one because None is 0: button 1 gives OneDay.
  if (index >= 0 && index < 3) _timeType = TimeType(index + 1);
  RefreshConfirm();
}

void ForbiddenSpeechPopup::RefreshConfirm() {
  const bool chosen = _timeType != TimeType::None;
  _confirmImage->SetColor(chosen ? _haveColor : _emptyColor);
  _confirmBtn->SetInteractable(chosen);
}

void ForbiddenSpeechPopup::ConfirmatoryEstoppel() {
  App::ScreenManager()->Close(this);
  if (_timeType == TimeType::None || !_banList) return;
  // OneDay has the value 2, so the ban ends 24 hours from now by server time.
  _banList->Ban(_player, App::ServerTime().AddHours(kMuteHours[std::to_underlying(_timeType)]));
  _banList->Save();
}
