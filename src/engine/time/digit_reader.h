#pragma once

#include <cstdint>
#include <string_view>

namespace engine {

// Reads the text of a date or a time span from the left. After the first surprise it stays failed.
class DigitReader {
 public:
  explicit DigitReader(std::string_view text) : _rest(text) {}

  bool Accept(char c) {
    if (!_rest.starts_with(c)) return false;
    _rest.remove_prefix(1);
    return true;
  }
  void Expect(char c) { _failed |= !Accept(c); }

  int Number(size_t minDigits, size_t maxDigits, int maxValue) {
    int value = 0;
    size_t count = 0;
    for (; count < maxDigits && AtDigit(); ++count, _rest.remove_prefix(1)) {
      value = value * 10 + (_rest.front() - '0');
    }
    _failed |= count < minDigits || value > maxValue;
    return _failed ? 0 : value;
  }

  // The ticks of an optional point with 1 to 7 digits.
  int64_t Fraction() {
    if (!Accept('.')) return 0;
    const size_t before = _rest.size();
    int64_t ticks = Number(1, 7, 9'999'999);
    for (size_t digits = before - _rest.size(); digits < 7; ++digits) ticks *= 10;
    return ticks;
  }

  bool AtEnd() const { return _rest.empty(); }
  bool ReadAll() const { return !_failed && AtEnd(); }

 private:
  bool AtDigit() const { return !AtEnd() && _rest.front() >= '0' && _rest.front() <= '9'; }

  std::string_view _rest;
  bool _failed = false;
};

}  // namespace engine
