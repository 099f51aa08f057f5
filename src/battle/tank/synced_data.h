#pragma once

#include <utility>

// A value that can be replaced only by news from a later tick.
template <class T>
class SyncedData {
 public:
  const T& Value() const { return _localValue; }
  // Sets the value, but keeps the tick.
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
