#include "engine/canvas/graphics/vector_art.h"

#include "engine/canvas/graphics/shape_field.h"
#include "engine/canvas/graphics/sprite.h"
#include "engine/fields/mapping.h"
#include "engine/graphics/texture.h"

namespace engine {
namespace {

constexpr float kLargestSide = 2048;

void Check(const VectorShape& shape, Reading& reading) {
  const struct {
    std::string_view key;
    size_t count, needed;
    bool orMore;
  } forms[] = {{"box", shape.box.size(), 4},         {"circle", shape.circle.size(), 3},
               {"ellipse", shape.ellipse.size(), 4}, {"star", shape.star.size(), 5},
               {"arc", shape.arc.size(), 5},         {"polygon", shape.polygon.size(), 3, true},
               {"line", shape.line.size(), 2, true}};
  int given = 0;
  for (const auto& form : forms) {
    if (form.count == 0) continue;
    ++given;
    if (form.count == form.needed || (form.orMore && form.count > form.needed)) continue;
    Reading::Inside inside(reading, form.key);
    reading.Report(
        fmt::format("expected {} {}", form.needed, form.orMore ? "points or more" : "numbers"));
  }
  if (given != 1)
    reading.Report("expected exactly one of box, circle, ellipse, polygon, star, line and arc");
}

// Alpha is not multiplied in, so a clear pixel next to a shape takes its colour: else smoothing
// would draw a dark fringe.
void Cover(Color& pixel, Color paint, float coverage, bool erase) {
  const float alpha = paint.a * coverage;
  if (erase) {
    pixel.a *= 1 - alpha;
    return;
  }
  const float total = alpha + pixel.a * (1 - alpha);
  pixel = LerpUnclamped(pixel, paint, total > 0 ? alpha / total : 1).WithAlpha(total);
}

// The pixels, from the top row down.
struct Sheet {
  glm::ivec2 size;
  Vector2 density;
  std::vector<Color> pixels;

  void Draw(const VectorShape& shape) {
    const ShapeField field(shape);
    const Rect reach = field.Reach();
    const glm::ivec2 min = glm::clamp(reach.Min() * density, Vector2(0), Vector2(size));
    const glm::ivec2 max = glm::clamp(reach.Max() * density + 1.f, Vector2(0), Vector2(size));
    for (int y = min.y; y < max.y; ++y) {
      for (int x = min.x; x < max.x; ++x) {
        DrawPixel(shape, field, (Vector2(x, y) + 0.5f) / density, pixels[y * size.x + x]);
      }
    }
  }

  void DrawPixel(const VectorShape& shape, const ShapeField& field, Vector2 point,
                 Color& pixel) const {
    constexpr float kBleed = 2;
    const float softness = std::max(shape.blur, 1 / density.x);
    auto paint = [&](Color color, float distance) {
      if (distance > softness / 2 + kBleed) return;
      const float coverage = Clamp01(0.5f - distance / softness);
      Cover(pixel, color, shape.blur > 0 ? SmoothStep(0, 1, coverage) : coverage, shape.erase);
    };
    const float distance = field.Distance(point);
    if (const std::optional<Color> fill = field.FillAt(point)) paint(*fill, distance);
    if (shape.stroke && !field.IsLine()) paint(*shape.stroke, std::abs(distance) - shape.width / 2);
  }

  std::shared_ptr<Texture> ToTexture() const {
    std::vector<Color32> rows;
    rows.reserve(pixels.size());
    for (int y = size.y - 1; y >= 0; --y) {
      rows.insert(rows.end(), pixels.begin() + y * size.x, pixels.begin() + (y + 1) * size.x);
    }
    auto texture = std::make_shared<Texture>(size.x, size.y);
    texture->Write({0, 0, size.x, size.y},
                   {reinterpret_cast<const uint8_t*>(rows.data()), rows.size() * sizeof(Color32)});
    texture->filter = Texture::Filter::Mipmaps;
    return texture;
  }
};

// Icons are often shown larger than they were drawn; big pictures are soft, and dear.
float DensityFor(const VectorArt& art) {
  const float side = std::max(art.size.x, art.size.y);
  if (side > 320) return 1;
  return side <= 48 && art.border == Padding{} ? 4 : 2;
}

}  // namespace

Expected<VectorArt> VectorArt::Parse(std::string_view text, std::string_view file) {
  const Expected<Json> json = Json::Parse(text);
  if (!json) return Failure("{}: {}", file, json.error());
  VectorArt art;
  Reading reading(Reading::UnknownKeys::Refuse);
  reading.Read(art, *json);
  if (std::min(art.size.x, art.size.y) < 1 || std::max(art.size.x, art.size.y) > kLargestSide) {
    reading.Report("size", fmt::format("expected sides from 1 to {}", kLargestSide));
  }
  for (size_t i = 0; i < art.shapes.size(); ++i) {
    const Reading::Inside list(reading, "shapes"), entry(reading, i);
    Check(art.shapes[i], reading);
  }
  if (Expected<> result = reading.Result(file, text); !result)
    return std::unexpected(result.error());
  return art;
}

std::shared_ptr<Texture> VectorArt::Rasterize(float density) const {
  const glm::ivec2 pixels = glm::max(glm::round(size * density), 1.f);
  const Color ground =
      shapes.empty() ? Color() : shapes[0].fill.value_or(shapes[0].stroke.value_or(Color()));
  Sheet sheet{pixels, Vector2(pixels) / size,
              std::vector(pixels.x * pixels.y, ground.WithAlpha(0))};
  for (const VectorShape& shape : shapes) sheet.Draw(shape);
  return sheet.ToTexture();
}

std::shared_ptr<Sprite> VectorArt::ToSprite() const {
  auto sprite =
      std::make_shared<Sprite>(size, [art = *this] { return art.Rasterize(DensityFor(art)); });
  sprite->border = border;
  return sprite;
}

}  // namespace engine
