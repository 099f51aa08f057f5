#pragma once

#include <utility>

// A value that only news from a later tick replaces.
template <class T>
class SyncedData {
 public:
  const T& Value() const { return _localValue; }
  // Leaves the tick as it is.
  void Force(T value) { _localValue = std::move(value); }
  bool Set(T value, int tick) {
    if (tick <= _lastUpdateTick) return false;
    _lastUpdateTick = tick;
    Force(std::move(value));
    return true;
  }

 private:
  int _lastUpdateTick = -1;
  T _localValue{};
};
