/*
 * Renders sounds into plain sample buffers and measures them there. Update passes the playing
 * sources on to the mixdown, Render then produces the next stretch of samples, and RunFor or
 * world.Step moves game time separately. Because the two advance apart, the tests can render on
 * through a slow frame or let frames pass without rendering. The JSON clips have simple waves,
 * mostly without attack or decay, which makes the expected levels computable.
 */
#include "core/audio/music.h"
#include "engine/audio/audio_mixer.h"
#include "support/engine/sound_recorder.h"
#include "support/engine/world_test.h"

namespace {

using Framework::AudioClipInfo;
using Framework::Music;
using namespace Framework::AudioSourceExtensions;

struct Sound : WorldTest {
  Sound() {
    auto& resources = Service<Resources>();
    resources.AddFile("beep.json",
                      R"({"tones": [{"wave": "Square", "length": 1, "attack": 0, "decay": 0}]})");
    resources.AddFile("master.json", R"({"snapshots": {"Snapshot": {}, "Quiet": {"": 0.5}}})");
    resources.AddFile("battle.json",
                      R"({"output": "master", "snapshots": {"Snapshot": {"Guns": 0.5}}})");
    resources.AddFile("noise.wav", "RIFF, and then nothing of use");
  }

  // The loudest left and right samples of the next 10 ms.
  Vector2 Peaks() {
    // 441 stereo pairs at 44100 per second; even places are left, odd ones right.
    std::vector<float> stereo(882);
    Service<Audio>().Update(mixdown);
    mixdown.Render(stereo);
    Vector2 peaks(0);
    for (size_t i = 0; i < stereo.size(); ++i) peaks[i % 2] = std::max(peaks[i % 2], stereo[i]);
    return peaks;
  }

  engine::Mixdown mixdown;
};

TEST_F(Sound, ComesFromItsPlaceThroughItsMixersAndEnds) {
  Add<AudioListener>();
  const Ref<AudioSource> source =
      &PlayClipAtPoint(AudioClipInfo("beep", 1, "battle:Guns"), {20, 0, 0});
  const Vector2 peaks = Peaks();
  EXPECT_FLOAT_EQ(peaks.y, 0.5f * 0.5f * 0.5f);
  EXPECT_LT(peaks.x, peaks.y / 2);

  Service<Resources>().Load<AudioMixer>("master")->TransitionTo("Quiet");
  // The mixer must survive this while the source plays through it, or the halved volume would be
  // lost.
  Service<Resources>().ReleaseUnused();
  Peaks();  // The volume glides there.
  EXPECT_FLOAT_EQ(Peaks().y, peaks.y / 2);
  RunFor(1.1);
  EXPECT_FALSE(source);
  Peaks();
  EXPECT_EQ(Peaks(), Vector2(0));
}

TEST_F(Sound, OneShotsOverlapAndABrokenFileIsSilent) {
  SoundRecorder recorder;
  const Ref<AudioSource> source = &Add<AudioSource>();
  PlayOneShot(source, AudioClipInfo("beep", 0.5f, "master"));
  PlayOneShot(source, AudioClipInfo("beep", 0.5f));
  PlayOneShot(source, AudioClipInfo("noise"));
  PlayOneShot(source, AudioClipInfo());
  EXPECT_THAT(recorder.played, testing::ElementsAre("beep", "beep"));
  // Each beep reaches 0.25 at volume 0.5, and the two add up to 0.5.
  EXPECT_FLOAT_EQ(Peaks().x, 0.5f);
  EXPECT_EQ(log.Count("Output mixer differs"), 1);
  EXPECT_EQ(log.Count("Cannot load noise.wav"), 1);
}

TEST_F(Sound, ALoudMixIsTurnedDownAndKeepsItsShape) {
  Service<Resources>().AddFile(
      "hum.json", R"({"tones": [{"wave": "Sine", "length": 1, "attack": 0, "decay": 0}]})");
  const Ref<AudioSource> source = &Add<AudioSource>();
  for (int shot = 0; shot < 10; ++shot) PlayOneShot(source, AudioClipInfo("hum"));
  // Left and right share the buffer, so this is half a second.
  std::vector<float> stereo(AudioClip::kSampleRate);
  Service<Audio>().Update(mixdown);
  mixdown.Render(stereo);

  EXPECT_NEAR(std::ranges::max(stereo), engine::Mixdown::kCeiling, 1e-4);
  // A sine is near its top for a twentieth of the time; cut off, it would be for nearly half.
  EXPECT_LT(std::ranges::count_if(stereo, [](float sample) { return sample > 0.89f; }),
            std::ssize(stereo) / 10);
}

TEST_F(Sound, PlaysOnThroughASlowFrameAndThenGoesOnFromThere) {
  PlayOneShot(Ref(&Add<AudioSource>()), AudioClipInfo("beep"));
  Service<Audio>().Update(mixdown);
  std::vector<float> halfSecond(AudioClip::kSampleRate);
  mixdown.Render(halfSecond);
  EXPECT_NE(halfSecond.back(), 0);

  Service<Audio>().Update(mixdown);
  ASSERT_EQ(mixdown.tracks.size(), 1u);
  // The source takes over the position that was rendered without it, half a second in.
  EXPECT_NEAR(mixdown.tracks[0].from, 0.5, 1e-4);
}

// The tick lasts 30 ms and each Peaks takes 10 ms, while one frame takes 500 ms. The source must
// therefore wait for what was rendered, not for game time: after four stretches, 40 ms, it may
// end.
TEST_F(Sound, IsHeardToItsEndThoughTheFramesAreSlow) {
  Service<Resources>().AddFile("tick.json", R"({"tones": [{"length": 0.03}]})");
  AudioSource& source = Add<AudioSource>();
  Peaks();
  source.PlayOneShot("tick");
  world.Step(0.5f);
  EXPECT_GT(Peaks().x, 0);
  world.Step(0.5f);
  EXPECT_GT(Peaks().x, 0);
  Peaks();
  Peaks();
  world.Step(0.5f);
  EXPECT_FALSE(source.IsPlaying());
}

TEST_F(Sound, DoesNotClickWhenItsVolumeChangesOrItStops) {
  Service<Resources>().AddFile(
      "hum.json",
      R"({"tones": [{"wave": "Sine", "length": 1, "frequency": 100, "attack": 0, "decay": 0}]})");
  AudioSource& source = Add<AudioSource>();
  source.clip = "hum";
  source.loop = true;
  source.Play();
  std::vector<float> stereo(2 * 992);  // 22.5 ms, so that each stretch ends at a peak.
  float last = 0, jump = 0;
  // The value of last carries over from one stretch to the next, so a jump at the seam counts too.
  const auto listen = [&] {
    Service<Audio>().Update(mixdown);
    mixdown.Render(stereo);
    for (size_t i = 0; i < stereo.size(); i += 2)
      jump = std::max(jump, std::abs(std::exchange(last, stereo[i]) - stereo[i]));
  };
  listen();
  source.volume = 0.2f;
  listen();
  source.volume = 1;
  listen();
  source.Stop();
  listen();
  // A full-strength 100 Hz sine moves by at most 2 * pi * 100 / 44100, about 0.014, between
  // samples; a sudden volume change at a peak would move far more.
  EXPECT_LT(jump, 0.02f);
  EXPECT_EQ(last, 0);
}

TEST_F(Sound, MusicFadesFromOneTrackIntoTheNext) {
  Music::Play("beep");
  const auto sources = Music::Instance()->Object().GetComponents<AudioSource>();
  RunFor(0.2);
  EXPECT_EQ(Peaks(), Vector2(0));
  RunFor(3);
  EXPECT_FLOAT_EQ(sources[1]->volume, 0.3f);

  Music::Play(AudioClipInfo("beep"));
  RunFor(0.75);
  // Half of 0.3 is left after 0.75 seconds, so the old track needs 1.5 seconds to fade and has
  // stopped by 1.75.
  EXPECT_NEAR(sources[1]->volume, 0.15f, 0.01f);
  RunFor(1);
  EXPECT_FALSE(sources[1]->IsPlaying());
  EXPECT_TRUE(sources[0]->IsPlaying());
  EXPECT_FLOAT_EQ(sources[0]->volume, 0.027f);
}

}  // namespace
