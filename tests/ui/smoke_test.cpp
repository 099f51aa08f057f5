/*
 * Runs each smoke batch as a test of its own and checks that the garage's sounds can be loaded and
 * played without a warning.
 */
#include "support/ui/smoke.h"

#include "engine/audio/audio_clip.h"
#include "engine/world/component_class.h"
#include "support/ui/ui_test.h"
#include "ui/garage_audio.h"

namespace {

struct Smoke : UiTest, testing::WithParamInterface<int> {};

TEST_P(Smoke, Lives) { ui::RunSmoke(*this, GetParam()); }
INSTANTIATE_TEST_SUITE_P(All, Smoke, testing::Range(0, ui::kSmokeBatches));

TEST_F(UiTest, EverySoundIsShipped) {
  WalkValues(TypeOf<GarageAudio>(), &ui::Sounds(),
             [](const Type& type, void* value, std::string_view) {
               // Values of other types are passed over; a clip that fails to load is named by its
               // path.
               if (!type.Is<Asset<AudioClip>>()) return;
               const auto& clip = *static_cast<Asset<AudioClip>*>(value);
               EXPECT_TRUE(clip.Get()) << clip.Path();
             });
  ui::Sounds().PlayBackButton();
  EXPECT_THAT(log.Lines(Log::Level::Warning), testing::IsEmpty());
}

}  // namespace
