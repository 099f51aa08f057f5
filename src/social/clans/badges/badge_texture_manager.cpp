/*
 * Copies a badge pattern pixel by pixel, making those near the key colour transparent, and keeps
 * the copy under the pattern's id for later calls.
 */
#include "social/clans/badges/badge_texture_manager.h"

#include "data/clans/clan_badge_data.h"

bool BadgeTextureManager::IsColorAprox(Color a, Color b) {
  constexpr float kTolerance = 0.1f;
  // The differences keep their sign. Against a key of 0.9, a channel of 0.2 gives -0.7 and passes,
  // while 1.0 against 0.8 fails.
  return a.r - b.r < kTolerance && a.g - b.g < kTolerance && a.b - b.b < kTolerance;
}

std::shared_ptr<Texture> BadgeTextureManager::GetPattern(const ClanBadgePatternData& data,
                                                         Color toChange) {
  // A reference into the map, so the assignment below also stores the texture.
  std::shared_ptr<Texture>& texture = Instance()->_textureDict[data.UniqueId()];
  if (texture) return texture;
  const std::shared_ptr<Texture> picture = data.Sprite().Get()->GetTexture();
  texture = std::make_shared<Texture>(picture->Width(), picture->Height());
  for (int y = 0; y < picture->Height(); ++y) {
    for (int x = 0; x < picture->Width(); ++x) {
      const Color32 pixel = picture->GetPixel(x, y);
      texture->SetPixel(x, y,
                        IsColorAprox(pixel.ToColor(), toChange) ? Color32(0, 0, 0, 0) : pixel);
    }
  }
  return texture;
}
