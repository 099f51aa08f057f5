// Several effects change one stat at once: each puts its change under its own key and removes it
// when it ends, and a calculator makes one value of them.
//
//   EagerModifier<uint16_t, float> _armor{DefaultHighestCalculator(0.f)};
//   LazyModifier<int, ScaleBias> _range{AdditionCumulativeCalculator(ScaleBias::One)};
#pragma once

#include <algorithm>
#include <compare>
#include <functional>
#include <span>
#include <vector>

#include "core/fwd.h"
#include "engine/base/error.h"
#include "engine/world/event.h"

namespace Modifiers {

// A change that combines with another, as a successive one or as an offset that stacks.
template <class T>
concept ICumulative = requires(const T& change) {
  { change.Accumulate(change) } -> std::convertible_to<T>;
  { change.Addition(change) } -> std::convertible_to<T>;
};

// Folds the values, starting from a base value.
template <class T>
class CumulativeCalculator {
 public:
  using Accumulator = std::function<T(const T& left, const T& right)>;

  CumulativeCalculator(T baseValue, Accumulator accumulator)
      : _baseValue(std::move(baseValue)), _accumulator(std::move(accumulator)) {}

  T Calculate(std::span<const T> values) const {
    T result = _baseValue;
    for (const T& value : values) result = _accumulator(result, value);
    return result;
  }

 private:
  T _baseValue;
  Accumulator _accumulator;
};

template <ICumulative T>
struct DefaultCumulativeCalculator : CumulativeCalculator<T> {
  explicit DefaultCumulativeCalculator(T baseValue)
      : CumulativeCalculator<T>(
            baseValue, [](const T& left, const T& right) { return left.Accumulate(right); }) {}
};

template <ICumulative T>
struct AdditionCumulativeCalculator : CumulativeCalculator<T> {
  explicit AdditionCumulativeCalculator(T baseValue)
      : CumulativeCalculator<T>(
            baseValue, [](const T& left, const T& right) { return left.Addition(right); }) {}
};

// Keeps the first of the greatest; the base value is a floor.
template <class T>
struct HighestCalculator : CumulativeCalculator<T> {
  template <class Less>
  HighestCalculator(T baseValue, Less less)
      : CumulativeCalculator<T>(baseValue, [less](const T& best, const T& value) {
          return less(best, value) ? value : best;
        }) {}
};

// By the natural order, in which not-a-number is the lowest.
template <class T>
struct DefaultHighestCalculator : HighestCalculator<T> {
  explicit DefaultHighestCalculator(T baseValue)
      : HighestCalculator<T>(baseValue,
                             [](const T& a, const T& b) { return a < b || (a != a && b == b); }) {}
};

// The changes are combined in the order in which their keys came, so that every peer rounds alike.
template <class K, class V>
class BaseModifier {
 public:
  int Count() const { return static_cast<int>(_keys.size()); }
  bool Contains(const K& key) const { return IndexOf(key) < Count(); }
  const V& Get(const K& key) const {
    if (!Contains(key)) throw KeyNotFoundError("No change is registered under the key");
    return _values[IndexOf(key)];
  }

  void Put(this auto& self, const K& key, V value) {
    if (const int index = self.IndexOf(key); index < self.Count()) {
      self._values[index] = std::move(value);
    } else {
      self._keys.push_back(key);
      self._values.push_back(std::move(value));
    }
    self.Changed();
  }
  bool Remove(this auto& self, const K& key) {
    const int index = self.IndexOf(key);
    if (index == self.Count()) return false;
    self._keys.erase(self._keys.begin() + index);
    self._values.erase(self._values.begin() + index);
    self.Changed();
    return true;
  }
  void Reset(this auto& self) {
    self._keys.clear();
    self._values.clear();
    self.Changed();
  }

 protected:
  explicit BaseModifier(CumulativeCalculator<V> calculator) : _calculator(std::move(calculator)) {}

  V Calculate() const { return _calculator.Calculate(_values); }
  void Changed() {}

 private:
  int IndexOf(const K& key) const {
    return static_cast<int>(std::ranges::find(_keys, key) - _keys.begin());
  }

  // Few effects are ever active together, and a vector keeps its room when they end.
  std::vector<K> _keys;
  std::vector<V> _values;
  CumulativeCalculator<V> _calculator;
};

// Calculates at every change, and announces it.
template <class K, class V>
class EagerModifier : public BaseModifier<K, V> {
 public:
  explicit EagerModifier(CumulativeCalculator<V> calculator)
      : BaseModifier<K, V>(std::move(calculator)), _current(this->Calculate()) {}

  const V& Current() const { return _current; }
  Event<> OnRecalculated;

 private:
  friend BaseModifier<K, V>;

  void Changed() {
    _current = this->Calculate();
    OnRecalculated.Raise();
  }

  V _current;
};

// Calculates at every read.
template <class K, class V>
class LazyModifier : public BaseModifier<K, V> {
 public:
  explicit LazyModifier(CumulativeCalculator<V> calculator)
      : BaseModifier<K, V>(std::move(calculator)) {}

  V Current() const { return this->Calculate(); }
};

}  // namespace Modifiers
