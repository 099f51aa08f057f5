#include "engine/physics/rigidbody.h"

#include "engine/world/component_class.h"
#include "engine/world/world.h"

namespace engine {

REGISTER_COMPONENT(Rigidbody);

void Rigidbody::OnEnabled() { Object().GetWorld().On(Phase::Physics).Bind(this, &Rigidbody::Move); }

void Rigidbody::OnDisabled() { Object().GetWorld().On(Phase::Physics).RemoveAll(this); }

void Rigidbody::Move() {
  if (!isKinematic) Object().SetPosition(Object().Position() + velocity * Clock::kPhysicsStep);
}

}  // namespace engine
