#pragma once

#include "data/interfaces.h"

// Pictures by the keys that the server names them with.
class StringImageDict final : public DefinitionAsset {
 public:
  struct StringSpriteDict {
    std::string name;
    Asset<Sprite> sprite;
    FIELDS(name, sprite)
  };

  Asset<Sprite> GetSprite(std::string_view key) const;
  // The first picture for an unknown key.
  Asset<Sprite> GetSpriteOrDefault(std::string_view key) const;

 private:
  std::vector<StringSpriteDict> spriteMap;
  FIELDS(spriteMap)
};
