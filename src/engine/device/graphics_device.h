#pragma once

namespace engine {

// What draws a world; a service, which a display fills.
struct GraphicsDevice {
  static constexpr int kIntel = 0x8086;

  // The PCI number of the vendor where the game tells that vendor apart, and otherwise 0.
  int vendorId = 0;
};

}  // namespace engine
