/*
 * Decides at each start which children of a decoration show. Two chances are tested first, and
 * only when both succeed does a further draw pick one child by weight. The draws go through
 * `Random`, so a generator set there steers them all.
 */
#include "core/random/random_children_enabler.h"

#include "engine/world/component_class.h"
#include "engine/world/world.h"

namespace Framework {
namespace {

struct DecorationRandom {
  std::shared_ptr<IRandom> current;
};

float WeightOf(const SceneObject& child) {
  const RandomWeight* weight = child.GetComponent<RandomWeight>();
  return weight ? weight->Weight() : 1;
}

bool Happens(float chance) {
  // `Value` can give exactly 0, which `<=` would let pass for a chance of 0. The first test stops
  // that, and takes no draw.
  return chance != 0 && RandomChildrenEnabler::Random().Value() <= chance;
}

}  // namespace

REGISTER_COMPONENT(RandomWeight);
REGISTER_COMPONENT(RandomChildrenEnabler);

IRandom& RandomChildrenEnabler::Random() {
  const auto& current = Service<DecorationRandom>().current;
  return current ? *current : RandomGenerator::Global();
}

void RandomChildrenEnabler::SetRandom(std::shared_ptr<IRandom> random) {
  Service<DecorationRandom>().current = std::move(random);
}

void RandomChildrenEnabler::OnStart() {
  // Both are always drawn, so that a seed gives the same scene.
  const bool shown = Happens(_chance), exclusive = Happens(_exclusiveChance);
  if (!shown || !exclusive) return ShowAll(shown);
  const SceneObject* picked = PickByWeight();
  for (SceneObject* child : Object().Children()) child->SetActive(child == picked);
}

void RandomChildrenEnabler::ShowAll(bool shown) const {
  for (SceneObject* child : Object().Children()) child->SetActive(shown);
}

const SceneObject* RandomChildrenEnabler::PickByWeight() const {
  const std::vector<SceneObject*> children = Object().Children();
  float sum = 0;
  for (const SceneObject* child : children) sum += WeightOf(*child);
  // Also the case without children. `OnStart` then matches no child and hides those there are.
  if (sum == 0) return nullptr;

  float draw = Random().Range(0.f, sum);
  // With weights 1, 2, 1 and a draw of 2.5, the first child takes off 1, and 1.5 < 2 picks the
  // second.
  for (const SceneObject* child : children) {
    if (draw < WeightOf(*child)) return child;
    draw -= WeightOf(*child);
  }
  // Reached when the draw equals the sum, since `Range` includes its upper end.
  return children.front();
}

}  // namespace Framework
