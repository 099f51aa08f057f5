#pragma once

#include <functional>

#include "engine/canvas/fwd.h"
#include "engine/canvas/geometry.h"
#include "engine/storage/resources.h"

namespace engine {

// A picture for an `Image`: a PNG file, or a JSON file of shapes (see vector_art.h).
class Sprite : public Resource {
 public:
  static constexpr std::array kExtensions{".json", ".png"};
  static Expected<std::shared_ptr<Sprite>> Decode(std::string_view bytes, std::string_view file);

  // A plain white square, for a sprite that only needs a name.
  Sprite() = default;
  // The whole texture, a unit for each pixel.
  explicit Sprite(std::shared_ptr<Texture> texture);
  // `draw` runs when the pixels are first needed.
  Sprite(Vector2 size, std::function<std::shared_ptr<Texture>()> draw);

  // Never null: for a missing picture it logs once and gives the stand-in.
  static std::shared_ptr<Sprite> LoadOrStandIn(std::string_view path);

  Vector2 size{100};  // In canvas units.
  // The edges that keep their width when the picture is stretched.
  Padding border;
  bool IsSliced() const { return border != Padding{}; }

  // Null for the plain square.
  const std::shared_ptr<Texture>& GetTexture() const;

 private:
  mutable std::shared_ptr<Texture> _texture;
  std::function<std::shared_ptr<Texture>()> _draw;
};

}  // namespace engine
