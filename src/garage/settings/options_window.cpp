/*
 * Keeps the settings window in step with values that live in other services. OnCreated binds the
 * redrawing to the server's events, Show reads the current values in, and from then on the handler
 * of each control writes its own value out. The methods that draw set toggles silently, so drawing
 * never runs a handler. Graphics quality takes a longer path: it is applied at once but stored
 * later, by a delayed call or by SavePendingQuality when the window goes away, and both store
 * whatever _selectedLevel holds by then.
 */
#include "garage/settings/options_window.h"

#include <algorithm>

#include "app/scenes.h"
#include "app/session.h"
#include "app/shared/small_reports.h"
#include "app/shell/quality.h"
#include "app/sound/game_settings.h"
#include "app/sound/sound_switches.h"
#include "engine/canvas/controls/toggle.h"
#include "engine/canvas/text/text.h"
#include "engine/device/device.h"
#include "engine/storage/settings.h"
#include "engine/world/component_class.h"
#include "garage/settings/select_windows.h"
#include "match/settings/control_mode.h"
#include "platform/localization/localization_data.h"
#include "platform/localization/localization_manager.h"
#include "profile/local_profile.h"
#include "telemetry/notifications/notification_manager.h"
#include "ui/garage_audio.h"
#include "ui/screens/keys.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(OptionsWindow);
REGISTER_COMPONENT(NotificationPermissionController);

namespace {

constexpr std::string_view kSaveQuality = "SaveQuality";
constexpr float kSecondsUntilQualityIsSaved = 5;

}  // namespace

// Only the text for drawing is converted. The stored name stays as it is, so comparing two
// languages is not affected.
std::string OptionsWindow::Language::Shown() const {
  return locale == "ar" ? LocalizationKey::ParseRTL(language) : language;
}

void OptionsWindow::Defaults() {
  // The place in each list carries meaning: a toggle's index is the control mode, 0 or 1, and a
  // button's index is the quality level, 0 to 3. Wire and the drawing loops rely on it.
  _tankControllerModeToggles.resize(2);
  _qualityButtons.resize(4);
}

void OptionsWindow::Wire(Wiring& w) {
  w.Changed(_audioToggle, &OptionsWindow::SetAudioToggle);
  w.Changed(_musicToggle, &OptionsWindow::SetMusicToggle);
  w.Changed(_vibrationToggle, &OptionsWindow::SetVibrationToggle);
  w.Changed(_mentionToggle, &OptionsWindow::SetChatMention);
  w.Changed(_vipPublicToggle, &OptionsWindow::SetVipPublic);
  // The index is captured by value, so each toggle keeps its own mode after the loop has moved on.
  for (int i = 0; i < std::ssize(_tankControllerModeToggles); ++i)
    w.Changed(_tankControllerModeToggles[i], [this, i] { SetMode(i); });
  for (int i = 0; i < std::ssize(_qualityButtons); ++i)
    w.Click(_qualityButtons[i], [this, i] { SetQualityTo(i); });
  WireAccount(w);
}

void OptionsWindow::OnCreated() {
  Window::OnCreated();
  _qualityGroup->SetActive(Service<Device>().platform != Platform::IOS);
  // The offered locale must contain the code in use, so "zh" would match "zh-CN". The first match
  // wins, and without one the label shows no language name.
  const auto inUse = std::ranges::find_if(_languages, [](const Language& language) {
    return language.locale.contains(LocalizationManager::CurrentLanguage());
  });
  if (inUse != _languages.end()) _currentLanguage = *inUse;
  ShowLanguage();
  // The language label is drawn before this test, so it is filled even when there is no valid
  // session. The bindings below need one.
  if (!App::IsValid()) return;
  App::ServerSyncDone().Bind(this, &OptionsWindow::ShowAccount);
  App::ServerSyncDone().Bind(this, &OptionsWindow::ShowSwitches);
  App::ServerRegionUpdated().Bind(this, &OptionsWindow::ShowRegion);
}

void OptionsWindow::Show() {
  Window::Show();
  if (!App::IsValid()) return;
  // The level at opening is kept apart from the selected one, so that RestoreQuality can go back
  // to it after several changes.
  _originalLevel = _selectedLevel = App::Quality().CurrentLevelNumber();
  ShowQuality();
  ShowSwitches();
  ShowAccount();
  ShowRegion();
  const int mode = App::Modekey();
  App::StoreMoveMode(mode);
  ShowMode(mode);
}

void OptionsWindow::OnDisabled() {
  Window::OnDisabled();
  SavePendingQuality();
}

// The toggles are set silently, so that opening the window changes and sends nothing.
void OptionsWindow::ShowSwitches() {
  _audioToggle->SetIsOnSilently(App::AudioEnabled());
  _musicToggle->SetIsOnSilently(App::MusicEnabled());
  // Music can be switched only while audio is on. Its own value is left alone, so it is still
  // there when audio comes back.
  _musicToggle->SetInteractable(App::AudioEnabled());
  _vibrationToggle->SetIsOnSilently(GameSettings::VibrationEnabled());
  // The service stores an opt-out and the toggle shows the opposite, so the value is inverted here
  // and again in SetChatMention. The VIP toggle below works the same way with its hide flag.
  _mentionToggle->SetIsOnSilently(!App::Get<NotificationManager>().MentionOptOut());
  _vipPublicToggle->SetIsOnSilently(!App::UserProfile().Extratag().isVipHide);
}

void OptionsWindow::SetAudioToggle(bool value) {
  ui::Sounds().PlaySideBarButtons();
  App::SetAudioEnabled(value);
  // The copy from before an ad gets the same value, so the two agree after a change made here.
  App::SetPreAdAudioEnabled(value);
  _musicToggle->SetInteractable(value);
}

void OptionsWindow::SetMusicToggle(bool value) {
  ui::Sounds().PlaySideBarButtons();
  App::SetMusicEnabled(value);
  App::SetPreAdMusicEnabled(value);
}

void OptionsWindow::SetVibrationToggle(bool value) {
  ui::Sounds().PlaySideBarButtons();
  GameSettings::SetVibrationEnabled(value);
}

void OptionsWindow::SetChatMention(bool value) {
  ui::Sounds().PlaySideBarButtons();
  App::Get<NotificationManager>().SetMentionOptOut(!value);
}

// The toggle is disabled until the server has answered, and then shows the server's value.
void OptionsWindow::SetVipPublic(bool value) {
  _vipPublicToggle->SetInteractable(false);
  App::SetVipPublicInformation(!value)->OnFinished(this, [this](auto& request) {
    if (!request.ResultOr(false)) Log::Warning("The server did not change who sees the VIP status");
    _vipPublicToggle->SetInteractable(true);
    // Redrawing from the profile also puts the toggle back if the request failed and the profile
    // has not changed.
    ShowSwitches();
  });
}

void OptionsWindow::SetMode(int mode) {
  App::SetModekey(mode);
  App::StoreMoveMode(mode);
  ShowMode(mode);
  // A mode change that arrives while the page of the controls is hidden makes no sound.
  if (_operation->ActiveInHierarchy()) ui::Sounds().PlayTabsAndJoinButtons();
}

void OptionsWindow::ShowMode(int mode) {
  for (int i = 0; i < std::ssize(_tankControllerModeToggles); ++i) {
    const SceneObject& card = _tankControllerModeToggles[i]->Object();
    // A mode outside the range still marks one card: -1 marks the first and 5 the second.
    const bool chosen = i == std::clamp(mode, 0, 1);
    _tankControllerModeToggles[i]->SetIsOnSilently(chosen);
    card.Find("Label")->GetComponent<Text>()->SetColor(chosen ? _selectColor : _noselectColor);
    card.Find("Highlight")->SetActive(chosen);
    card.Find("Mask")->SetActive(!chosen);
  }
}

void OptionsWindow::SetQualityTo(int quality) {
  ui::Sounds().PlaySideBarButtons();
  _selectedLevel = quality;
  ShowQuality();
  App::Quality().SetQuality(quality);
  // The delayed call takes no level with it. After taps on 1 and then 3 within five seconds, it
  // stores 3.
  Invoke(kSaveQuality, kSecondsUntilQualityIsSaved, [this] { SaveQuality(); });
}

void OptionsWindow::ShowQuality() {
  for (int i = 0; i < std::ssize(_qualityButtons); ++i) {
    // The chosen level's button cannot be tapped again, which also spares a needless save.
    _qualityButtons[i]->SetInteractable(i != _selectedLevel);
    _qualityButtons[i]->Object().Find("Chosen")->SetActive(i == _selectedLevel);
  }
}

void OptionsWindow::SaveQuality() {
  // The service is looked up rather than assumed, because this also runs on quitting. If it is
  // gone, nothing is stored.
  if (auto* quality = App::Find<Quality>()) quality->SetPersistentQuality(_selectedLevel);
}

void OptionsWindow::SavePendingQuality() {
  // No waiting call means that there is nothing unsaved, so closing the window without a change
  // writes nothing.
  if (!IsInvoking(kSaveQuality)) return;
  CancelInvoke(kSaveQuality);
  SaveQuality();
}

void OptionsWindow::ShowLanguage() {
  const std::string label = _languageKey.GetLocalized();
  _language->SetText(_currentLanguage ? label + ": " + _currentLanguage->Shown() : label);
}

void OptionsWindow::SetLanguageTo(const Language& language) {
  _currentLanguage = language;
  ShowLanguage();
  for (const auto& known : ZRV::Modules::LocalizationModule::LocalizationData::Data().Languages) {
    // Here the known key must contain the offered locale, the reverse of the test in OnCreated.
    // The first match is applied and ends the loop; without a match only the label changes.
    if (!known.languageKey.contains(language.locale)) continue;
    LocalizationManager::SetPreferredLanguage(known.languageKey);
    Service<Settings>().SetString(LocalizationLanguageString, known.languageKey);
    Service<Settings>().Save();
    // Drawn a second time because the label's own word is localized too, and the preferred
    // language has just changed.
    ShowLanguage();
    return App::GoToMenus(App::MenusScreen::Garage, true);
  }
}
