/*
 * Finds pictures by exact name in a linear search, where the first of two equal names wins.
 */
#include "data/packs/string_image_dict.h"

#include "core/definitions/definition_class.h"

REGISTER_DEFINITION(StringImageDict);

Asset<Sprite> StringImageDict::GetSprite(std::string_view key) const {
  const auto found = std::ranges::find(spriteMap, key, &StringSpriteDict::name);
  return found == spriteMap.end() ? nullptr : found->sprite;
}

Asset<Sprite> StringImageDict::GetSpriteOrDefault(std::string_view key) const {
  const bool known = std::ranges::find(spriteMap, key, &StringSpriteDict::name) != spriteMap.end();
  // An empty map goes through `GetSprite`, which gives null, because calling `front` on an empty
  // vector is undefined.
  return known || spriteMap.empty() ? GetSprite(key) : spriteMap.front().sprite;
}
