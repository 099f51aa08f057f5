// A skill in battle is a component on a copy of one of its definition's templates, below its tank.
//   1. `SetUp` gives it tank and definition, and `OnReady` subscribes to what it needs.
//   2. Where the tank has authority, the skill decides that it is active: `NotifyActivation`.
//   3. The same skill of the same tank on every client then raises its events, which drive its
//      looks, and acts on the target. Offline that happens on the spot.
//   4. `Dispose` ends its subscriptions, steps and waits, and has `OnDisposed` take back what it
//      wrote; the object may stay.
// In `OnReady` a new tank does not know its role yet.
#pragma once

#include <utility>
#include <vector>

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "engine/world/component.h"
#include "engine/world/hook.h"

class BattleHud;
class DroneController;
class TankController;

enum class SkillClassify { Tech, Ammo, SubWeapon };

// An event with a boolean state. A template chooses what happens when the state changes.
struct SwitchHook {
  void Raise(bool state) {
    if (std::exchange(_state, state) != state) (state ? on : off).Raise();
  }

  Hook<> on, off;
  bool _state = false;
  FIELDS(on, off)
};

class ISkillController {
 public:
  virtual ~ISkillController() = default;
  virtual void SetUp(TankController& tank, Def<SkillData> data) = 0;
  // The cool-down, in seconds.
  virtual float GetCd() const = 0;
};

class SkillControllerBase : public Component, public ISkillController {
 public:
  void SetUp(TankController& tank, Def<SkillData> data) override;
  float GetCd() const override { return 0; }
  virtual void Dispose();
  bool IsDisposed() const { return _disposed; }

  const Ref<TankController>& Tank() const { return _tank; }
  const Def<SkillData>& Data() const { return _data; }
  Ref<DroneController> Drone() const;
  SkillClassify Classify() const { return _classify; }
  // If false, the skill's object is switched off while the tank is cloaked.
  bool WokingInCloak() const { return _wokingInCloak; }

  void NotifyActivation(bool active, TankController* target = nullptr);
  // What the skill does to the target when it is activated or deactivated.
  virtual void TargetInvokeEvents(TankController& target, bool active) {}

 protected:
  virtual void OnReady() {}
  // Called once, and only if the tank still exists.
  virtual void OnDisposed() {}

  // The key of its entries in the tank's modifiers.
  UniqueId Key() const { return IdOf(_data); }
  // The HUD, if the tank is that of this device's player; else null.
  BattleHud* OwnHud() const;
  // The same, but only for the drone's own skill, whose icon the player sees. Null for the other
  // skills, which commanders give to the drone.
  BattleHud* DroneIconHud() const;
  // Gives back a share of the tank's full energy, rounded up.
  void Heal(float ratio) const;

  // Subscribes to an event of the skill's own tank, until `Dispose`.
  void Listen(this auto& self, auto& event, auto call) {
    event.Bind(&self, std::move(call));
    static_cast<SkillControllerBase&>(self)._listened.push_back(&event);
  }
  // Subscribes to the server's news of activated skills, until `Dispose`.
  void ListenActivation();
  void UnlistenActivation();
  void InvokeEvents(bool active);
  // For debugging. Not for what happens in each step.
  virtual void Log(std::string_view message) const;

  // The skill's own value, such as a count of hits; it travels with each activation.
  int _number = 0;
  bool _wokingInCloak = false;
  SkillClassify _classify = SkillClassify::Tech;
  Hook<> _readyEvent, _activationEvent, _deactivationEvent;

 private:
  void OnServerActivation(int16_t whoId, int16_t targetId, UniqueId skillId, int number,
                          bool active);

  Ref<TankController> _tank;
  Def<SkillData> _data;
  std::vector<EventBase*> _listened;
  bool _disposed = false;
  FIELDS(_wokingInCloak, _readyEvent, _activationEvent, _deactivationEvent, _classify)
};
