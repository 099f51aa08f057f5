#pragma once

#include <cstdint>

namespace Framework {

class IRandom {
 public:
  virtual ~IRandom() = default;
  // Both ends included.
  virtual float Value() = 0;
  virtual float Range(float min, float max) = 0;
  // Without `max`; `min` when the two are equal.
  virtual int Range(int min, int max) = 0;
};

// The same sequence for the same seed, on every device.
class RandomGenerator final : public IRandom {
 public:
  // Marsaglia's xorshift128.
  class XorShift {
   public:
    explicit XorShift(uint32_t seed) { SetSeed(seed); }

    void SetSeed(uint32_t seed);
    // The seed only until the first draw.
    uint32_t GetSeed() const { return _x; }

    uint32_t Get();
    float GetFloat() { return GetFloatFromInt(Get()); }
    float GetSignedFloat() { return GetFloat() * 2 - 1; }
    // The factor lies just above 2^-23, so that 1 can be reached.
    static float GetFloatFromInt(uint32_t bits) {
      return static_cast<float>(bits & 0x7fffff) * 1.192093e-7f;
    }
    static uint8_t GetByteFromInt(uint32_t bits) { return static_cast<uint8_t>(bits >> 15); }

   private:
    uint32_t _x, _y, _z, _w;
  };

  // The world's shared generator.
  static IRandom& Global();

  // A seed of 0 is taken from the clock.
  explicit RandomGenerator(int seed);

  int Seed() const { return static_cast<int>(_rand.GetSeed()); }
  void SetSeed(int seed) { _rand.SetSeed(seed); }

  float Value() override { return _rand.GetFloat(); }
  float Range(float min, float max) override;
  int Range(int min, int max) override;

 private:
  XorShift _rand;
};

}  // namespace Framework
