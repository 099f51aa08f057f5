#pragma once

#include <map>

#include "core/app/singleton.h"
#include "core/definitions/def.h"
#include "engine/graphics/texture.h"
#include "engine/math/color.h"

class ClanBadgePatternData;

// The textures of badge patterns, with their key colour cut out. Each is made at its first use.
class BadgeTextureManager final : public Framework::AutoCreateManager<BadgeTextureManager> {
 public:
  // The key colour counts only at the first call for a pattern.
  static std::shared_ptr<Texture> GetPattern(const ClanBadgePatternData& data, Color toChange);
  // Whether `a` is similar to `b`, or darker.
  static bool IsColorAprox(Color a, Color b);

 private:
  std::map<UniqueId, std::shared_ptr<Texture>> _textureDict;
};
