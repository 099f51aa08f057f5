/*
 * Follows the music's volume through fades and a change of scene, and checks that the vibration
 * setting reaches the device's feedback service.
 */
#include "app/scenes.h"
#include "app/sound/game_settings.h"
#include "app/sound/sound.h"
#include "core/device/haptic_feedback.h"
#include "engine/audio/audio_source.h"
#include "support/engine/sound_recorder.h"
#include "support/game/game_test.h"

namespace {

using MusicAndVibrationTest = GarageTest;

TEST_F(MusicAndVibrationTest, AFadeStopsAtItsTargetAndEndsWithTheScene) {
  App::ChangeMusicVolume(1);
  const AudioSource& music = *App::GetInstance().GetComponent<AudioSource>();
  App::FadeMusicVolumeTo(0.2f, 0.1f);
  RunFor(0.45);
  // Four steps of 0.1 fit into 0.45 s and bring the volume from 1 to 0.6. The tolerance is smaller
  // than a step, so one step more or less fails.
  EXPECT_NEAR(music.volume, 0.6f, 0.09f);
  App::FadeMusicVolumeTo(0.9f, 0.3f);  // These steps would pass the target.
  RunFor(2);
  EXPECT_EQ(music.volume, 0.9f);

  App::PlayMenusMusic();
  const SoundRecorder sounds;
  App::GoToMenus();
  EXPECT_EQ(music.volume, 1);
  EXPECT_THAT(sounds.played, testing::IsEmpty());  // The music plays on.

  EXPECT_TRUE(Service<HapticFeedback>().vibrationEnabled());
  GameSettings::SetVibrationEnabled(false);
  EXPECT_FALSE(Service<HapticFeedback>().vibrationEnabled());
}

}  // namespace
