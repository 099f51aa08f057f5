/*
 * Holds three helpers of the tower window that share no state: one plays sounds and music, one
 * turns repeated taps into a signal to skip, and one shows explanations. The skip switch counts
 * taps and time from Activate, and hides itself when it raises SkipDelays. An explanation opens at
 * once or after a delay; a delayed request is kept in `_waiting`, so that it can start when the
 * object becomes active.
 */
#include "events/tower_of_fortune/play/tower_pieces.h"

#include "app/scenes.h"
#include "app/sound/sound.h"
#include "app/sound/sound_switches.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/text/text.h"
#include "engine/time/clock.h"
#include "engine/world/component_class.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(TowerOfFortuneAudio);
REGISTER_COMPONENT(TowerOfFortuneSkipDelays);
REGISTER_COMPONENT(TowerOfFortuneOnboarding);

using namespace Framework::AudioSourceExtensions;

// ---- Sounds ----

TowerOfFortuneAudio::Clip TowerOfFortuneAudio::Named(std::string_view sound) {
  return Clip(fmt::format("audio/ui/{}", sound), 1, "audio/master");
}

void TowerOfFortuneAudio::OnCreated() {
  _audioSource = &CreateAudioSource(Object(), _topPanelFloorChanging, false);
  _audioSource->spatialBlend = 0;
}

void TowerOfFortuneAudio::Play(const Clip& clip) { PlayOneShot(_audioSource, clip); }

void TowerOfFortuneAudio::PlaySkullLaugh() {
  Invoke("Laugh", 0.55f, [this] { Play(_skullLaugh); });
}

void TowerOfFortuneAudio::StartMusic() {
  // The menu music fades out even if music is switched off. StopMusic later fades it to the volume
  // it is given.
  App::FadeMusicVolumeTo(0, 0.025f);
  if (!App::MusicEnabled()) return;
  // The source of the loop is made at the first start and used again later.
  if (!_music) {
    _music = &CreateAudioSource(Object(), _backgroundLoop, true);
    _music->spatialBlend = 0;
  }
  _music->Play();
}

void TowerOfFortuneAudio::StopMusic(float menusVolume) {
  if (_music) _music->Stop();
  App::FadeMusicVolumeTo(menusVolume, 0.025f);
}

// A battle that begins meanwhile has a music of its own.
void TowerOfFortuneAudio::OnFrame() {
  if (_music && App::State() != App::AppState::Menus) _music->Stop();
}

// ---- The skip switch ----

void TowerOfFortuneSkipDelays::Wire(Wiring& w) {
  w.OwnClick(&TowerOfFortuneSkipDelays::OnSkipDelays);
}

void TowerOfFortuneSkipDelays::Activate() {
  _answered = Time::Now();
  _clicks = 0;
  SetActive(true);
}

void TowerOfFortuneSkipDelays::OnSkipDelays() {
  constexpr double kShortestLook = 0.75;  // In seconds.
  if (++_clicks < CLICK_LIMIT) return;
  // Enough taps within 0.75 seconds only schedule the skip: after 0.3 seconds, 0.45 remain. If the
  // switch is deactivated meanwhile, the scheduled skip does nothing.
  const double left = kShortestLook - (Time::Now() - _answered);
  const auto skip = [this] {
    // Hides first, so that a handler that activates the switch again is not undone.
    Deactivate();
    SkipDelays.Raise();
  };
  if (left > 0)
    Invoke("Skip", static_cast<float>(left), [this, skip] {
      if (ActiveSelf()) skip();
    });
  else
    skip();
}

// ---- The explanations ----

void TowerOfFortuneOnboarding::Defaults() {
  _topCells.resize(3);
  _onboardingElements.resize(3);
  _titleKeys = {"tower.explain.normalTitle", "tower.explain.luckyTitle",
                "tower.explain.superTitle"};
  _textKeys = {"tower.explain.normal", "tower.explain.lucky", "tower.explain.super"};
}

void TowerOfFortuneOnboarding::Wire(Wiring& w) {
  w.Click(_backdropButton, &TowerOfFortuneOnboarding::Next);
  w.Click(_nextButton, &TowerOfFortuneOnboarding::Next);
  w.StartsHidden(_panel);
}

void TowerOfFortuneOnboarding::ShowOnboarding(int index, bool disableTopCell, bool withDelay) {
  // A new request cancels the one that waits, even when its index is too high and nothing is
  // shown.
  _waiting.reset();
  Stop("Explain");
  if (index >= std::ssize(_onboardingElements)) return;
  if (!withDelay) return Activate({index, disableTopCell});
  _waiting = {index, disableTopCell};
  if (ActiveInHierarchy()) Start("Explain", ActivateWithDelay());
}

void TowerOfFortuneOnboarding::OnEnabled() {
  // A request made while the object was inactive starts now, with the full delay.
  if (_waiting) Start("Explain", ActivateWithDelay());
}

Routine TowerOfFortuneOnboarding::ActivateWithDelay() {
  co_await Seconds{timeToWait};
  if (const auto request = std::exchange(_waiting, std::nullopt)) Activate(*request);
}

void TowerOfFortuneOnboarding::Activate(Request request) {
  _waiting.reset();
  _index = request.index;
  _page = 0;
  for (int i = 0; i < std::ssize(_onboardingElements); ++i) {
    _onboardingElements[i]->SetActive(i == _index);
    // The top cell of explanation 0 is always shown with it. For the others, `disableTopCell`
    // hides it.
    _topCells[i]->SetActive(i == _index && !(i > 0 && request.disableTopCell));
  }
  _pageShown = Time::Now();
  _title->SetText(_titleKeys.at(_index).GetLocalized());
  _text->SetText(_textKeys.at(_index).GetLocalized());
  _panel->SetActive(true);
}

void TowerOfFortuneOnboarding::Next() {
  constexpr double kShortestLook = 0.4;  // Prevents a double tap from turning two pages.
  if (Time::Now() - _pageShown < kShortestLook) return;
  // Only explanation 0 has a second page. The others close at the first accepted tap.
  if (_index == 0 && _page == 0) {
    ++_page;
    _pageShown = Time::Now();
    _text->SetText(_secondPageKey.GetLocalized());
  } else {
    Close();
  }
}

void TowerOfFortuneOnboarding::Close() {
  // Without this, an explanation that still waits would open after the panel was closed.
  _waiting.reset();
  _panel->SetActive(false);
}
