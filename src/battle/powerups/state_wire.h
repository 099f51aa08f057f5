#pragma once

#include "core/fwd.h"
#include "engine/netplay/wire.h"

// Writes the values that it is given, or reads into them, so that one list serves both directions.
// A number outside the range of possible values makes the reader fail, so that sums of received
// numbers stay finite.
class StateWire {
 public:
  explicit StateWire(NetworkWriter& writer) : _writer(&writer) {}
  explicit StateWire(NetworkReader& reader) : _reader(&reader) {}

  void operator()(auto&... values) {
    if (_writer) return _writer->Write(values...);
    _reader->Read(values...);
    if (!(IsPlausible(values) && ...)) _reader->Fail("A number is out of all range");
  }

 private:
  static constexpr int kLargest = 1'000'000;

  static bool IsPlausible(const auto&) { return true; }
  static bool IsPlausible(int32_t value) { return value >= -kLargest && value <= kLargest; }
  static bool IsPlausible(float value) { return std::abs(value) <= kLargest; }
  static bool IsPlausible(Vector3 value) { return IsPlausible(glm::length(value)); }

  NetworkWriter* _writer = nullptr;
  NetworkReader* _reader = nullptr;
};
