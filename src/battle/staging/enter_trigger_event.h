#pragma once

#include "core/fwd.h"
#include "engine/physics/physics.h"
#include "engine/world/hook.h"

// A box of the map that tells when something drives in or out.
class EnterTriggerEvent final : public Component, public IContactListener {
 public:
  Hook<> _onTriggerEnter, _onTriggerExit;

  // From now on, only this collider raises the events.
  void SetOnly(Collider* only) { _only = only; }

 private:
  void OnCreated() override;
  void OnTriggerEnter(Collider& other) override { Tell(other, _onTriggerEnter); }
  void OnTriggerExit(Collider& other) override { Tell(other, _onTriggerExit); }
  void Tell(const Collider& other, const Hook<>& event) const;

  Ref<Collider> _only;
  FIELDS(_only, _onTriggerEnter, _onTriggerExit)
};
