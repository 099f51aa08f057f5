// A bundle is a packed folder of assets. Numbers have 32 bits, the low byte first:
//
//   "BRKB"  version  CRC-32 of all that follows  count
//   count times:  length, name of the file     length, its bytes
#pragma once

#include <map>

#include "engine/base/expected.h"
#include "engine/bundles/hash128.h"

namespace engine {

// By name with extension, as in the assets folder: "models/tank.json", "scenes/Desert.json".
using BundleFiles = std::map<std::string, std::string, std::less<>>;

struct PackedBundle {
  std::string bytes;
  uint32_t crc = 0;
  Hash128 hash;
};

PackedBundle PackBundle(const BundleFiles& files);
// Damage is always found. A `crc` other than 0 also tells whether this is the bundle that was
// meant.
Expected<BundleFiles> UnpackBundle(std::string_view bytes, uint32_t crc = 0);

}  // namespace engine
