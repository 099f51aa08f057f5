/*
 * Computes a crate's whole pose from the seconds since its opening began. `Open` advances that
 * clock once a frame, hands it to `Pose`, and fires sounds, effects and `Burst` as the clock
 * passes their moments. Because no pose builds on an earlier one, a slow frame adds no error to
 * the motion.
 */
#include "garage/chests/opening/chest_opener.h"

#include "engine/storage/object_template.h"
#include "engine/time/clock.h"
#include "engine/world/instantiate.h"
#include "garage/chests/opening/chest_stand.h"

namespace {

// The moments of an opening, in seconds.
constexpr float kLanding = 0.2f, kRattleStart = 0.36f, kBurst = 0.84f;
constexpr float kDropHeight = 3.4f, kLidOpenDegrees = 112;

// A swing that starts at 1 and dies away.
float Wobble(float seconds, float speed, float damping) {
  // A negative time gives 0, so a swing adds nothing to the pose before its moment.
  return seconds < 0 ? 0 : std::cos(seconds * speed) * std::exp(-seconds * damping);
}

}  // namespace

void ChestOpener::OnCreated() {
  _audioSource = &Framework::AudioSourceExtensions::CreateAudioSource(
      Object(), _openCrateAudio.Clip(), 1, "audio/master", false);
  _audioSource->spatialBlend = 0;
}

void ChestOpener::Play(const Framework::AudioClipInfo& clip) {
  Framework::AudioSourceExtensions::PlayOneShot(_audioSource, clip);
}

void ChestOpener::AddEffect(std::string_view name) {
  // `Light` puts the effect on the layer that the stand's camera draws. A missing template only
  // leaves the effect out.
  if (const auto effect =
          Service<Resources>().Load<ObjectTemplate>(fmt::format("chests/stage/{}", name)))
    ChestStand::Light(Instantiate(effect->Root(), &Object()));
}

void ChestOpener::Pose(float seconds) {
  // Halfway through the fall, at 0.1 seconds, `fall` is 0.5 and the crate hangs at 3.4 * (1 -
  // 0.25) = 2.55.
  const float fall = dropsIn ? Clamp01(seconds / kLanding) : 1, open = seconds - kBurst;
  const float rattleStart = dropsIn ? kRattleStart : 0;
  const float strain = open < 0 ? Clamp01((seconds - rattleStart) / (kBurst - rattleStart)) : 0;
  const float rattle = std::sin(seconds * 62) * strain;
  const float landing = dropsIn ? 0.24f * Wobble(seconds - kLanding, 26, 11) : 0;
  // When a dropped crate lands, `landing` is 0.24, so its height shrinks to 0.76 and its width
  // grows to 1.12. At the burst the last term is -0.16 and stretches the crate instead.
  const float squash = landing + 0.12f * strain - 0.16f * Wobble(open, 22, 8);
  Object().SetLocalPosition({0, kDropHeight * (1 - fall * fall) + 0.07f * std::abs(rattle), 0});
  Object().SetLocalEulerAngles({0, 40 * (1 - fall), 5 * rattle});
  Object().SetLocalScale({1 + squash / 2, 1 - squash, 1 + squash / 2});
  if (SceneObject* lid = Object().Find("Lid")) {
    const float degrees =
        open < 0 ? 6 * std::abs(rattle) : kLidOpenDegrees * (1 - Wobble(open, 14, 9));
    lid->SetLocalEulerAngles({-degrees, 0, 0});
  }
}

Routine ChestOpener::Open(bool playAudio) {
  if (playAudio) PlayIdleAduio();
  for (float seconds = 0, before = 0; seconds < kOpeningSeconds; seconds += Time::DeltaTime()) {
    Pose(seconds);
    if (dropsIn && before < kLanding && seconds >= kLanding) {
      if (playAudio) PlayDropAudio();
      AddEffect("dust");
    }
    // Comparing the previous time with the current one fires this once, even though a frame may
    // step from 0.81 to 0.86.
    if (before < kBurst && seconds >= kBurst) {
      if (playAudio) PlayOpenCrateAudio();
      AddEffect("burst");
      Burst.Raise();
    }
    before = seconds;
    co_await NextFrame{};
  }
  Pose(kOpeningSeconds);
  AddEffect("glitter");
}
