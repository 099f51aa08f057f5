#pragma once

#include <atomic>
#include <cstdint>

// Hands out the numbers from base to maximum, both included, over and over. Safe on any thread.
class AtomicId {
 public:
  AtomicId(int16_t baseValue, int16_t maxValue)
      : _baseValue(baseValue), _maxValue(maxValue), _currentValue(baseValue) {}

  int16_t Next() {
    int16_t value = _currentValue;
    while (
        !_currentValue.compare_exchange_weak(value, value < _maxValue ? value + 1 : _baseValue)) {
    }
    return value;
  }
  void Reset() { _currentValue = _baseValue; }

 private:
  int16_t _baseValue, _maxValue;
  std::atomic<int16_t> _currentValue;
};
