/*
 * Makes images around the emitter and moves them to a target, with hooks for the first arrival and
 * the last. `Play` starts a clock, a steady stream and the bursts; the last two add icons to
 * `Pool`, and the clock moves them at the end of each frame. An icon counts its own life and
 * travel time and destroys itself, which leaves an empty reference in `Pool`. The clock removes
 * those, and `RaiseHits` reads the arrivals from what remains. A separate component at the end
 * moves icons by a timer of its own.
 */
#include "ui/widgets/tweens/currencies_to_target.h"

#include "engine/canvas/graphics/mesh_effects.h"
#include "engine/canvas/rect_transform.h"
#include "engine/math/random.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(UITween_ParticleBehavior);
REGISTER_COMPONENT(UITween_CurrenciesToTarget)
    .Operation("Play", &UITween_CurrenciesToTarget::Play)
    .Operation("Stop", &UITween_CurrenciesToTarget::Stop);
REGISTER_COMPONENT(UITween_ParticleSystem);

// Takes the present position as the origin of the flight, so the icon has to be placed before. It
// also sets the life that `Travel` needs after its delay.
void UITween_ParticleBehavior::StartParticle(float life, Vector2 startSize) {
  lifetime = life;
  timer = 0;
  origin = Object().Position();
  RectOf(*this).SetSize(startSize);
  Start(Live());
}

float UITween_ParticleBehavior::RandomValue() const {
  // The same seed gives the same value at each call. This restarts the shared generator for its
  // other users too.
  Random::Shared().Reseed(static_cast<int>(Object().InstanceId() * 100u));
  return Random::Shared().Value();
}

// The icon stays at its goal for one frame, so that its emitter notices the arrival.
Routine UITween_ParticleBehavior::Live() {
  for (; timer < lifetime; timer += Time::DeltaTime()) co_await NextFrame{};
  co_await NextFrame{};
  Object().DestroyNow();
}

Routine UITween_ParticleBehavior::Travel(float delay) {
  co_await Seconds{delay};
  // A life of 1 and a delay of 0.3 leave about 0.7 for the travel. If the delay outlasts the life,
  // the travel share stays 0 until the icon is gone.
  altlifetime = lifetime - timer;
  // The timer is capped at its end, so the share finishes at exactly 1 and not a little past it.
  for (; alttimer < altlifetime; alttimer = std::min(alttimer + Time::DeltaTime(), altlifetime))
    co_await NextFrame{};
}

void UITween_CurrenciesToTarget::OnStart() {
  if (_PlayOnFirstFrame) Play();
}

void UITween_CurrenciesToTarget::Play() {
  Pool.clear();
  _CurentTime = 0;
  IsPlaying = true;
  FirsHit = LastHit = false;
  Component::Stop("Play");  // If two of these routines ran, the time would pass twice as fast.
  Start("Play", RunClock());
  Start("Play", SpawnAtRate());
  for (const Burst& burst : _Bursts) {
    // With a time of 0.5, a delay of 1 and an interval of 0.2, three shots come at 1.5, 1.7 and
    // 1.9 seconds.
    for (int shot = 0; shot < burst.repete; ++shot)
      Start(SpawnBurst(burst.count, burst.time + _Delay + burst.interval * shot));
  }
}

void UITween_CurrenciesToTarget::Stop() {
  Component::Stop("Play");
  _CurentTime = 0;
  IsPlaying = false;
  CleanAll();
}

void UITween_CurrenciesToTarget::CleanAll() {
  // Unlike `Play`, which just forgets its icons, this destroys them.
  for (const auto& particle : std::exchange(Pool, {})) {
    if (particle) particle->Object().Destroy();
  }
  FirsHit = LastHit = false;
}

Routine UITween_CurrenciesToTarget::RunClock() {
  do {
    co_await EndOfFrame{};
    // `Move` and `RaiseHits` use the references without a test, so those of destroyed icons have
    // to go first.
    std::erase(Pool, Ref<UITween_ParticleBehavior>());
    for (const auto& particle : Pool) {
      if (_CurentTime > _Delay) Move(*particle);
    }
    _CurentTime += Time::DeltaTime();
    RaiseHits();
  } while (_CurentTime <= _Duration);
  // Has to stay the last step, as both calls stop this very routine. `Stop` also destroys icons
  // still on their way, so `_Duration` must cover the delay and the longest life for `_OnLasttHit`
  // to be raised.
  _Loop ? Play() : Stop();
}

void UITween_CurrenciesToTarget::RaiseHits() {
  if (!FirsHit && std::ranges::any_of(
                      Pool, [](const auto& particle) { return particle->GetNormalTimer() >= 1; })) {
    FirsHit = true;
    _OnFirstHit.Raise();
  }
  // `FirsHit` keeps the empty pool before the first icon from counting as the end. The hook is
  // raised at most once in a play.
  if (FirsHit && !LastHit && Pool.empty()) {
    LastHit = true;
    _OnLasttHit.Raise();
  }
}

Routine UITween_CurrenciesToTarget::SpawnAtRate() {
  // The rate is read anew after each wait: 4 means an icon every quarter of a second. At zero or
  // below the routine ends, which also avoids a division by zero.
  for (float rate; (rate = _Rate.Evaluate(_CurentTime)) > 0;) {
    co_await Seconds{1 / rate};
    if (IsPlaying && _CurentTime > _Delay) SpawnParticle();
  }
}

Routine UITween_CurrenciesToTarget::SpawnBurst(MinMaxCurve count, float delay) {
  co_await Seconds{delay};
  // The count is read after the delay, at the clock's share by then, and rounded up: 2.1 makes
  // three icons.
  for (int left = CeilToInt(count.Evaluate(Share())); left > 0; --left) SpawnParticle();
}

void UITween_CurrenciesToTarget::SpawnParticle() {
  Image& image = AddPart<Image>(Object(), "UI_Particle");
  SceneObject& object = image.Object();
  Random& random = Random::Shared();
  // The instance id sets icons apart that are made in the same frame.
  random.Reseed(Time::FrameCount() + object.InstanceId());
  const float x = random.Range(-1.f, 1.f), y = random.Range(-1.f, 1.f);
  // A `_Range` of 40 scatters the icons over a square that reaches 40 to each side.
  object.SetPosition(Object().Position() + Vector3(Vector2(x, y) * _Range, 0));
  object.SetEulerAngles({0, 0, _StartRotation.Evaluate(0, random.Value())});
  object.SetLocalScale(Vector3(_ScaleOverLifeTime.Evaluate(0)));
  if (_HasOutline) {
    Outline& outline = object.AddComponent<Outline>();
    outline.SetEffectColor(_OutlineColor);
    outline.SetEffectDistance({2, -2});
  }

  auto& particle = object.AddComponent<UITween_ParticleBehavior>();
  // One value serves both colour and life, so an icon takes the same place within both ranges.
  const float chance = particle.RandomValue();
  image.SetSprite(_Sprite);
  image.SetColor(_StartColor.Evaluate(Share(), chance));
  image.SetCatchesTouches(false);
  particle.StartParticle(_StartLife.Evaluate(Share(), chance), _StartSize);
  particle.StartAltTime(_DelayToTarget);
  Pool.push_back(&particle);
  // Comes after the placing, and keeps the world position, so the icon doesn't jump when its
  // parent changes.
  if (_ParentToCanvas) object.SetParent(&Object().Root(), Keep::World);
}

// `life` runs from the icon's birth and drives noise, spin and scale; `way` starts after the delay
// and drives the flight.
void UITween_CurrenciesToTarget::Move(UITween_ParticleBehavior& particle) const {
  SceneObject& object = particle.Object();
  const float life = particle.GetNormalTimer(), way = particle.GetNormalAltTimer();
  // Turns noise from 0 to 1 into a swing from -1 to 1. The instance id gives each icon a path of
  // its own.
  const float noise = (2 * PerlinNoise(Time::Now().seconds, object.InstanceId()) - 1) *
                      _NoiseOverLife.Evaluate(life);
  const Vector2 offset =
      Vector2(_MoveXOffset.Evaluate(way), _MoveYOffset.Evaluate(way)) + noise * _Noise;
  // Without a target the goal is the origin, so only the offsets and the noise move the icon.
  const Vector3 goal = _Target ? _Target->Position() : particle.GetOrigin();
  // Computed from the origin each time, so offsets don't add up. A curve above 1 carries the icon
  // past the goal.
  object.SetPosition(
      LerpUnclamped(particle.GetOrigin(), goal, _MoveCurve.Evaluate(way, particle.RandomValue())) +
      Vector3(offset, 0));
  // The rotation does add up: the curve gives the turn for one call, not the angle reached.
  object.SetLocalRotation(object.LocalRotation() *
                          AngleAxis(_RotationOverLifeTime.Evaluate(life), kForward));
  object.SetLocalScale(Vector3(_ScaleOverLifeTime.Evaluate(life)));
}

// Runs once and then stays; the last step can end slightly above `_Duration`.
void UITween_ParticleSystem::OnLateFrame() {
  if (_CurentTime < _Duration) _CurentTime += Time::DeltaTime();
}

// Needs `_Target` to be set. The caller supplies the origin, so the icon's own one isn't used.
void UITween_ParticleSystem::MoveToTarget(UITween_ParticleBehavior& particle,
                                          Vector3 origin) const {
  const Vector3 offset(_MoveXOffset.Evaluate(_CurentTime), _MoveYOffset.Evaluate(_CurentTime), 0);
  particle.Object().SetPosition(
      LerpUnclamped(origin, _Target->Position(), _MoveCurve.Evaluate(_CurentTime)) + offset);
}
