#include "ui/garage_audio.h"

#include "engine/world/component_class.h"

REGISTER_COMPONENT(GarageAudio);

GarageAudio::Clip GarageAudio::Named(std::string_view sound) {
  return Clip(fmt::format("audio/ui/{}", sound), 1, "audio/master");
}

void GarageAudio::OnCreated() {
  _buttonPressAudioSource = &Framework::AudioSourceExtensions::CreateAudioSource(
      Object(), _battleButton.Clip(), 1, _battleButton.OutputAudioMixerGroup(), false);
  _buttonPressAudioSource->spatialBlend = 0;
}

void GarageAudio::Play(const Clip& clip) {
  ++_playedCount;
  // When one tab is chosen, each tab of its bar plays the same sound. Together they would be a
  // bang.
  if (std::exchange(_begunAt, Time::Real()) != Time::Real()) _begun.clear();
  const auto sound = clip.Clip().Get();
  if (std::ranges::find(_begun, sound) != _begun.end()) return;
  _begun.push_back(sound);
  Framework::AudioSourceExtensions::PlayOneShot(_buttonPressAudioSource, clip);
}

GarageAudio& ui::Sounds() {
  // Nothing is made any more while the application quits; one without a source stays silent.
  GarageAudio* audio = GarageAudio::Instance();
  return audio ? *audio : Service<GarageAudio>();
}
