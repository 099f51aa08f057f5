#pragma once

#include <limits>
#include <map>
#include <string>

#include "engine/graphics/texture.h"
#include "engine/math/color.h"
#include "engine/storage/asset.h"

namespace engine {

// Named values that hold for all materials of a world; a service. Lit surfaces and paint are
// multiplied by these two pictures while they are set:
//   "_directionalShadowMap", laid on the world by the matrix "_shadowCamera"
//   "_planarGIMap" times the colour "_planarModulation", laid on by "_planarCamera"
struct ShaderGlobals {
  // The levels of detail from which things cast shadows, and from which the two pictures and the
  // glow of patterns are drawn.
  static constexpr int kLodOfShadows = 200, kLodOfFineLight = 300;

  // What needs a higher level of detail than this is left out.
  int maximumLod = std::numeric_limits<int>::max();
  std::map<std::string, Asset<Texture>> textures;
  std::map<std::string, Matrix4> matrices;
  std::map<std::string, Color> colors;
};

}  // namespace engine
