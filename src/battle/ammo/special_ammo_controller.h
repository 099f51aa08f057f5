// What a special shell leaves on the tank that it hits is a network object of its own.
//   1. The shooter's skill copies its template where the hit is decided, and calls `Fire`.
//   2. Clients get a copy, which looks for the two tanks at each state until it has them.
//   3. Once the target is known, each side but the server raises the start event, which the look
//      in the template listens to.
//   4. The deciding side counts its time, and then destroys it.
#pragma once

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "engine/netplay/network_object.h"
#include "engine/storage/asset.h"

class TankController;

class ISpecialAmmoController {
 public:
  virtual ~ISpecialAmmoController() = default;
  virtual void Fire(TankController& owner, TankController& target) = 0;
};

class SpecialAmmoController : public NetworkObject, public ISpecialAmmoController {
 public:
  // Copies the template, fires it, and shows it to the clients.
  static void Launch(const Asset<ObjectTemplate>& ammo, TankController& owner,
                     TankController& target);

  void Fire(TankController& owner, TankController& target) override;
  // Destroys the shell's object at the end of the frame.
  virtual void Finish();

  const Ref<TankController>& Owner() const { return _owner; }
  const Ref<TankController>& Target() const { return _target; }
  bool RunSimulation() const;
  virtual float Duration() const { return _duration; }
  float Timer() const { return Clamp(_timer, 0.f, Duration()); }
  float Progress() const { return Finished() ? 1 : Timer() / Duration(); }
  bool Finished() const { return _timer >= Duration(); }

  int StateChannel() const override { return Channel::kUnreliable; }
  void Serialize(NetworkWriter& writer, bool initial) override;
  void Deserialize(NetworkReader& reader, bool initial) override;

  // Raised with the target and the duration.
  Event<TankController&, float> _startEvent;
  Event<> _destroyEvent;

 protected:
  // On every side, once the target is known.
  virtual void AttachTarget(TankController& target);
  // What this kind of shell adds to a state. A kind that adds nothing sends no updates.
  virtual bool SendsTime() const { return true; }
  virtual bool EndsWithTarget() const { return true; }

  void OnPhysics() override;
  void OnDestroyed() override { _destroyEvent.Raise(); }
  void RaiseStart();

  Ref<TankController> _owner, _target;
  float _duration = 5;

 private:
  int16_t _ownerId = -1, _targetId = -1;
  float _timer = 0;
  bool _ended = false;
  FIELDS(_duration)
};
