#pragma once

#include "battle/powerups/skill_controller_base.h"

// A skill that another tank has put on this one. It lasts for its definition's cool-down time, and
// some kinds only until the tank dies. Every side that knows of it measures that time itself.
class DebuffController : public SkillControllerBase {
 public:
  // Adds it to the target, or starts its time anew. A skill of another class is left alone.
  static void Inflict(TankController& target, const Def<SkillData>& debuff);

  bool IsRunning() const { return _timeLeft > 0; }

 protected:
  void OnReady() override;
  void OnDisposed() override { Finish(); }

  // At the start, and at each renewal.
  virtual void OnInflicted() {}
  virtual void OnLifted() {}
  virtual bool EndsWithTank() const { return false; }

  void Finish();

 private:
  void OnPhysics() override;
  void Renew();

  float _timeLeft = 0;
};
