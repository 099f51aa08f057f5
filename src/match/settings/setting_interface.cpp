/*
 * Connects the battle's settings panel to the stored settings. Enabling the panel fills its
 * controls from what is stored, while a press goes through the setters, which store the value and
 * update whatever depends on it. Setup sends the stored steering mode through the same setter as a
 * press, so that tank, storage and toggles agree. Closing and giving up are only raised as events,
 * for the owner to act on.
 */
#include "match/settings/setting_interface.h"

#include "app/overlays.h"
#include "app/session.h"
#include "app/sound/sound_switches.h"
#include "battle/tank/tank_controller.h"
#include "core/device/build_info.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/controls/toggle.h"
#include "engine/canvas/text/text.h"
#include "engine/input/input.h"
#include "engine/world/component_class.h"
#include "events/event_state.h"
#include "match/results/handle_leave_game_message.h"
#include "match/settings/control_mode.h"
#include "metagame/records/events/check_in.h"
#include "ui/garage_audio.h"
#include "ui/theme.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(SettingInterface);

namespace {

// Version 1.4 with build 27 gives "1.4 (27)"; an empty build number leaves "1.4" without brackets.
std::string VersionText() {
  using ZRV::Core::BuildInfo;
  const std::string build = BuildInfo::BuildNumber();
  return BuildInfo::AppVersion() + (build.empty() ? "" : " (" + build + ")");
}

}  // namespace

void SettingInterface::Wire(Wiring& w) {
  w.Changed(_musicToggle, &SettingInterface::SetMusicToggle);
  w.Changed(_audioToggle, &SettingInterface::SetAudioToggle);
  // A toggle's position in the list is the mode it chooses, so reordering the list changes what
  // gets stored.
  for (int i = 0; i < std::ssize(_tankControllerModeToggles); ++i)
    w.Changed(_tankControllerModeToggles[i], [this, i] { SetMode(i); });
  w.Click(_copyButton, &SettingInterface::CopyID);
  w.Control("GiveUp", [this] { GiveUpPressed.Raise(); });
  for (const char* control : {"Close", "Outside"})
    w.Control(control, [this] { ClosePressed.Raise(); });
}

void SettingInterface::OnEnabled() {
  _audioToggle->SetIsOnSilently(App::AudioEnabled());
  _musicToggle->SetIsOnSilently(App::MusicEnabled());
  _musicToggle->SetInteractable(App::AudioEnabled());
  // The flag serves as an index here: false marks toggle 0, true marks toggle 1.
  ShowMode(App::IsNewMoveMode());
  _idText->SetText(App::ShownId());
  // There is no id before the first sign-in.
  _idText->SetActive(!App::ShownId().empty());
  _copyButton->SetActive(!App::ShownId().empty());
  _versionText->SetText(VersionText());
}

void SettingInterface::Setup(TankController& tank) {
  _tank = &tank;
  const auto checkIn = App::DailyCheckInResult();
  // In an offline battle the stored mode is applied only if the check-in result is there and marks
  // a new player; otherwise the tank keeps its steering.
  if (!tank.OfflinePlay() || (checkIn && checkIn->newPlayer)) SetMode(App::Modekey());
}

void SettingInterface::SetMode(int index) {
  App::SetModekey(index);
  SetTankControllerMode(index);
  // Raised only while the panel is visible, so that Setup on a hidden panel does not sound like a
  // press.
  if (ActiveInHierarchy()) ModeChosen.Raise();
}

// Any mode from 1 up counts as new: 3 is stored as given by SetMode, yet marks toggle 1. Before
// Setup there is no tank, and only the setting and the toggles change.
void SettingInterface::SetTankControllerMode(int index) {
  const bool isNew = index >= 1;
  App::StoreMoveMode(index);
  if (_tank) _tank->SetNewMoveMode(isNew);
  ShowMode(isNew);
}

void SettingInterface::ShowMode(int index) {
  for (int i = 0; i < std::ssize(_tankControllerModeToggles); ++i) {
    Toggle& toggle = *_tankControllerModeToggles[i];
    toggle.SetIsOnSilently(i == index);
    toggle.Object().Find("Label")->GetComponent<Text>()->SetColor(i == index ? ui::Theme::kGold
                                                                             : ui::Theme::kText);
  }
}

void SettingInterface::SetMusicToggle(bool value) {
  ui::Sounds().PlaySideBarButtons();
  App::SetMusicEnabled(value);
  App::SetPreAdMusicEnabled(value);
}

void SettingInterface::SetAudioToggle(bool value) {
  ui::Sounds().PlaySideBarButtons();
  App::SetAudioEnabled(value);
  App::SetPreAdAudioEnabled(value);
  // Music can be switched only while audio is on; OnEnabled applies the same rule.
  _musicToggle->SetInteractable(value);
}

void SettingInterface::CopyID() {
  Service<Input>().SetClipboard(App::ShownId());
  App::ShowMessage(_copySuccessKey.GetLocalized());
}
