#pragma once

#include <map>
#include <string>

#include "engine/graphics/texture.h"
#include "engine/math/color.h"
#include "engine/storage/asset.h"

namespace engine {

// Named values that hold for all materials of a world; a service. The built-in shaders read none.
struct ShaderGlobals {
  std::map<std::string, Asset<Texture>> textures;
  std::map<std::string, Matrix4> matrices;
  std::map<std::string, Color> colors;
};

}  // namespace engine
