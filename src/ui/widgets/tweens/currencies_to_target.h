// Icons that scatter and then fly to a counter. They are plain images, placed in screen pixels.
#pragma once

#include "engine/animation/curve.h"
#include "engine/canvas/graphics/image.h"
#include "engine/world/hook.h"
#include "ui/widget.h"

// The timers of one icon, which destroys itself at the end of its life.
class UITween_ParticleBehavior final : public Component {
 public:
  void StartParticle(float life, Vector2 startSize);
  // After the delay the travel begins; it takes the rest of the life.
  void StartAltTime(float delay) { Start(Travel(delay)); }
  // A random value that stays the same for the icon's whole life.
  float RandomValue() const;

  float GetTimer() const { return timer; }
  float GetLifeTime() const { return lifetime; }
  float GetAltLifeTime() const { return altlifetime; }
  float GetNormalTimer() const { return lifetime > 0 ? timer / lifetime : 1; }
  float GetNormalAltTimer() const { return altlifetime > 0 ? alttimer / altlifetime : 0; }
  Vector3 GetOrigin() const { return origin; }

 private:
  Routine Live();
  Routine Travel(float delay);

  float lifetime = 0, timer = 0, altlifetime = 0, alttimer = 0;
  Vector3 origin{0};
};

class UITween_CurrenciesToTarget final : public ui::Widget {
 public:
  struct Burst {
    float time = 0;  // Counted from the end of the delay.
    MinMaxCurve count;
    int repete = 1;
    float interval = 0;
    FIELDS(time, count, repete, interval)
  };

  // Icons of an earlier play stay where they are until their life ends.
  void Play();
  void Stop();
  void CleanAll();

  Asset<Sprite> _Sprite;
  Vector2 _Range{40}, _StartSize{48}, _Noise{0};
  float _Delay = 0, _Duration = 2, _DelayToTarget = 0.3f;
  bool _Loop = false, _PlayOnFirstFrame = false, _ParentToCanvas = false, _HasOutline = false;
  Color _OutlineColor = Color::Black();
  MinMaxCurve _Rate, _StartLife = 1, _StartRotation, _RotationOverLifeTime, _ScaleOverLifeTime = 1,
                     _NoiseOverLife;
  MinMaxCurve _MoveCurve = Curve::EaseInOut(0, 0, 1, 1), _MoveXOffset, _MoveYOffset;
  MinMaxGradient _StartColor;
  Link<SceneObject> _Target;
  std::vector<Burst> _Bursts{{.count = 8}};
  // Raised when the first icon has arrived, and when the last one is gone.
  Hook<> _OnFirstHit, _OnLasttHit;

  bool IsPlaying = false;
  std::vector<Ref<UITween_ParticleBehavior>> Pool;

 private:
  void OnStart() override;
  void OnDisabled() override { Stop(); }
  Routine RunClock();
  Routine SpawnAtRate();
  Routine SpawnBurst(MinMaxCurve count, float delay);
  void SpawnParticle();
  void RaiseHits();
  void Move(UITween_ParticleBehavior& particle) const;
  float Share() const { return _Duration > 0 ? _CurentTime / _Duration : 1; }

  float _CurentTime = 0;
  bool FirsHit = false, LastHit = false;
  FIELDS(_Sprite, _Range, _Delay, _Duration, _Loop, _PlayOnFirstFrame, _ParentToCanvas, _HasOutline,
         _OutlineColor, _StartSize, _Rate, _StartLife, _StartRotation, _StartColor,
         _RotationOverLifeTime, _ScaleOverLifeTime, _MoveCurve, _MoveXOffset, _MoveYOffset, _Noise,
         _NoiseOverLife, _Target, _DelayToTarget, _Bursts, _OnFirstHit, _OnLasttHit)
};

// Runs the timer, and places icons that other code has made.
class UITween_ParticleSystem final : public ui::Widget {
 public:
  void MoveToTarget(UITween_ParticleBehavior& particle, Vector3 origin) const;

 private:
  void OnLateFrame() override;

  float _Duration = 1, _CurentTime = 0;
  MinMaxCurve _MoveCurve = Curve::Linear(0, 0, 1, 1), _MoveXOffset, _MoveYOffset;
  Link<SceneObject> _Target;
  FIELDS(_Duration, _MoveCurve, _MoveXOffset, _MoveYOffset, _Target)
};
