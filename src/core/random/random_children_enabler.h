#pragma once

#include "core/pools/object_pool.h"
#include "core/random/random_generator.h"

namespace Framework {

// How likely its object is to be picked among its siblings; one without it weighs 1.
class RandomWeight : public Component {
 public:
  explicit RandomWeight(float weight = 1) : _weight(weight) {}

  float Weight() const { return _weight; }

 private:
  float _weight;
  FIELDS(_weight)
};

// Varies a decoration each time it comes into the scene: with `_chance` its children show, and then
// with `_exclusiveChance` only one of them, picked by weight.
class RandomChildrenEnabler : public Component, public ObjectPool::IPoolable {
 public:
  explicit RandomChildrenEnabler(float chance = 1, float exclusiveChance = 0)
      : _chance(chance), _exclusiveChance(exclusiveChance) {}

  // What all of them draw from: the shared generator, unless another is set.
  static IRandom& Random();
  static void SetRandom(std::shared_ptr<IRandom> random);

  void SetPool(ObjectPool&) override {}
  void PoolReset(const SceneObject&) override { ShowAll(false); }

 private:
  void OnStart() override;
  void ShowAll(bool shown) const;
  const SceneObject* PickByWeight() const;

  float _chance, _exclusiveChance;
  FIELDS(_chance, _exclusiveChance)
};

}  // namespace Framework
