#include "engine/canvas/graphics/sprite.h"

#include <set>

#include "engine/canvas/graphics/vector_art.h"
#include "engine/graphics/texture.h"

namespace engine {
namespace {

struct MissingSprites {
  std::set<std::string, std::less<>> paths;
  // `Parse` must accept this text, as its result is used without a check.
  std::shared_ptr<Sprite> standIn = VectorArt::Parse(R"({"size": [48, 48], "shapes": [
      {"box": [2, 2, 44, 44], "radius": 8, "fill": "#FFFFFF30", "stroke": "#FFFFFF90"},
      {"polygon": [[11, 35], [20, 23], [26, 30], [30, 26], [37, 35]], "radius": 1, "fill": "#FFFFFF90"},
      {"circle": [32, 16, 4], "fill": "#FFFFFF90"}]})",
                                                     "stand-in")
                                        ->ToSprite();
};

}  // namespace

Expected<std::shared_ptr<Sprite>> Sprite::Decode(std::string_view bytes, std::string_view file) {
  // The name alone decides; whatever does not end in .json is decoded as a texture.
  if (file.ends_with(".json")) {
    const Expected<VectorArt> art = VectorArt::Parse(bytes, file);
    if (!art) return std::unexpected(art.error());
    return art->ToSprite();
  }
  auto texture = Texture::Decode(bytes, file);
  if (!texture) return std::unexpected(texture.error());
  (*texture)->filter = Texture::Filter::Mipmaps;
  return std::make_shared<Sprite>(*texture);
}

// `size` is declared before `_texture`, so it is read before the pointer is moved away.
Sprite::Sprite(std::shared_ptr<Texture> texture)
    : size(texture->Size()), _texture(std::move(texture)) {}

Sprite::Sprite(Vector2 size, std::function<std::shared_ptr<Texture>()> draw)
    : size(size), _draw(std::move(draw)) {}

std::shared_ptr<Sprite> Sprite::LoadOrStandIn(std::string_view path) {
  if (auto sprite = Service<Resources>().Load<Sprite>(path)) return sprite;
  MissingSprites& missing = Service<MissingSprites>();
  // `second` is true only when the path is new to the set, which limits the warning to one for
  // each path.
  if (missing.paths.emplace(path).second) Log::Warning("The sprite \"{}\" is missing", path);
  return missing.standIn;
}

const std::shared_ptr<Texture>& Sprite::GetTexture() const {
  // Without a texture or `_draw`, this stays null, which stands for the plain square.
  if (!_texture && _draw) _texture = _draw();
  return _texture;
}

}  // namespace engine
