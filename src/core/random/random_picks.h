// Shuffles and picks for what needs no replay.
#pragma once

#include <iterator>
#include <vector>

#include "core/fwd.h"
#include "engine/math/random.h"

namespace Utils {

template <class T>
void RandomizeItems(std::vector<T>& items, Random& generator = Random::Shared()) {
  for (int left = static_cast<int>(items.size()); left > 1; --left)
    std::swap(items[generator.Range(0, left)], items[left - 1]);
}

// Likelier near the middle: the mean of three draws.
float NormalRandomRange(float min, float max);

// A generator apart from the shared one, which the call reseeds from the clock. Widgets give that
// one fixed seeds, and it is these calls that make it unforeseeable again.
Random& FreshRandom();

}  // namespace Utils

template <class Items, class T = std::ranges::range_value_t<Items>>
std::vector<T> RandomizeUsing(const Items& source, Random& generator) {
  std::vector<T> items(source.begin(), source.end());
  Utils::RandomizeItems(items, generator);
  return items;
}
template <class Items>
auto Randomize(const Items& source) {
  return RandomizeUsing(source, Utils::FreshRandom());
}

// An empty source gives the default value.
template <class Items, class T = std::ranges::range_value_t<Items>>
T RandomElementUsing(const Items& source, Random& generator) {
  const int count = static_cast<int>(std::size(source));
  return count == 0 ? T{} : *std::next(source.begin(), generator.Range(0, count));
}
template <class Items>
auto RandomElement(const Items& source) {
  return RandomElementUsing(source, Utils::FreshRandom());
}
