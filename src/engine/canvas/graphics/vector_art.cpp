/*
 * Reads pictures from JSON and draws them into textures. `Parse` fills the structs and refuses
 * shapes that `ShapeField` could not index. `Rasterize` makes one field for each shape, draws all
 * shapes in order into bands of rows, and joins the bands into one picture. Bands only read the
 * shared fields and write separate rows, so they can run side by side. `ToSprite` puts the drawing
 * off until the texture is wanted.
 */
#include "engine/canvas/graphics/vector_art.h"

#include "engine/base/workers.h"
#include "engine/canvas/graphics/drawn_sprite.h"
#include "engine/canvas/graphics/shape_field.h"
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
    // An empty list counts as not given.
    if (form.count == 0) continue;
    ++given;
    // `ShapeField` reads fixed places such as `star[4]` and the first point of a path, and relies
    // on these counts.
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
  // Erasing lowers the alpha and leaves the colour, so the cut edge gets no fringe either.
  if (erase) return void(pixel.a *= 1 - alpha);
  if (alpha >= 1) return void(pixel = paint);
  // Paint of alpha 0.5 on a pixel of alpha 0.5 gives 0.75, with two thirds of the colour from the
  // paint. If both are clear, the pixel takes the paint's colour and stays clear.
  const float total = alpha + pixel.a * (1 - alpha);
  pixel = LerpUnclamped(pixel, paint, total > 0 ? alpha / total : 1).WithAlpha(total);
}

struct Brush {
  // Pixels this far beyond the soft edge are painted with no coverage, only to receive the colour.
  static constexpr float kBleed = 2;

  bool Fills(float distance) const { return distance <= softness / 2 + kBleed; }
  // Farther from the edge than this, a pixel is either untouched or filled.
  float EdgeReach() const { return shape.width / 2 + softness / 2 + kBleed; }

  void Paint(Color& pixel, Color color, float distance) const {
    if (!Fills(distance)) return;
    // Half covered on the edge itself, and from full to none over `softness`: with a softness of
    // 1, a distance of 0.25 gives 0.25.
    const float coverage = Clamp01(0.5f - distance / softness);
    Cover(pixel, color, shape.blur > 0 ? SmoothStep(0, 1, coverage) : coverage, shape.erase);
  }

  const VectorShape& shape;
  float softness;
};

// Some rows of a picture, from the top down. So few stay in the processor's cache.
class Band {
 public:
  static constexpr int kRows = 32;

  Band(int top, glm::ivec2 size, Vector2 density, Color ground)
      : _top(top), _size(size), _density(density), _pixels(size.x * size.y, ground) {}

  // Nothing changes faster than the distance from the edge, so a pixel far from it also speaks for
  // the next ones: those outside stay as they are, those inside are filled.
  void Draw(const VectorShape& shape, const ShapeField& field) {
    const Vector2 top(0, _top);
    const Rect reach = field.Reach();
    // In pixels of this band. The clamping leaves the loops empty if the shape lies wholly above
    // or below it.
    const glm::ivec2 min = glm::clamp(reach.Min() * _density - top, Vector2(0), Vector2(_size));
    const glm::ivec2 max =
        glm::clamp(reach.Max() * _density - top + 1.f, Vector2(0), Vector2(_size));
    // An edge is at least one pixel soft, which smooths it even without blur.
    const Brush brush{shape, std::max(shape.blur, 1 / _density.x)};
    // Without a gradient the colour is the same everywhere, so any point will do.
    const std::optional<Color> plain = shape.fillTo ? std::nullopt : field.FillAt({});
    const auto fillAt = [&](Vector2 point) { return shape.fillTo ? field.FillAt(point) : plain; };
    for (int y = min.y; y < max.y; ++y) {
      // Measured at the middle of the pixel, in canvas units.
      const auto pointAt = [&](int x) { return (Vector2(x, _top + y) + 0.5f) / _density; };
      for (int x = min.x; x < max.x; ++x) {
        Color* pixel = &_pixels[y * _size.x + x];
        const float distance = field.Distance(pointAt(x));
        if (brush.Fills(distance)) {
          if (const auto fill = fillAt(pointAt(x))) brush.Paint(*pixel, *fill, distance);
        }
        // After the fill, so it lies on top. The distance from a stroke is that from the edge,
        // less half its width; a line already got its colour as a fill.
        if (shape.stroke && !field.IsLine())
          brush.Paint(*pixel, *shape.stroke, std::abs(distance) - shape.width / 2);

        // How many pixels can be passed over. At one pixel for a unit, a distance of 12 and an
        // edge reach of 3.5 give 8.5, so the next 8 are alike. An estimated distance could skip
        // too far, hence the test for `IsExact`.
        const float alike = (std::abs(distance) - brush.EdgeReach()) * _density.x;
        if (alike < 1 || !field.IsExact()) continue;
        const int end = std::min(x + static_cast<int>(alike), max.x - 1);
        // Outside, or within a shape that only has a stroke, there is nothing to paint.
        if (distance > 0 || (!plain && !shape.fillTo)) {
          x = end;
          continue;
        }
        // Ends with `x` on the last filled pixel; the outer loop then steps past it.
        while (x < end) {
          ++x, ++pixel;
          if (const auto fill = fillAt(pointAt(x))) Cover(*pixel, *fill, 1, shape.erase);
        }
      }
    }
  }

  // `picture` begins with its lowest row, as textures do.
  void CopyInto(std::span<Color32> picture) const {
    for (int y = 0; y < _size.y; ++y) {
      // Counted back from the end: the top row of the picture fills the last `_size.x` places.
      std::copy_n(_pixels.begin() + y * _size.x, _size.x, picture.end() - (_top + y + 1) * _size.x);
    }
  }

 private:
  int _top;
  glm::ivec2 _size;
  Vector2 _density;
  std::vector<Color> _pixels;
};

// Icons are often shown larger than they were drawn; big pictures are soft, and dear.
float DensityFor(const VectorArt& art) {
  // An icon of 48 units gets 192 pixels a side, one with a border 96; above 320 units a pixel is a
  // unit.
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
  // Problems are gathered, not returned at once, so the shapes are still checked after a bad size.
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
  constexpr int kManyPixels = 50'000;
  const glm::ivec2 pixels = glm::max(glm::round(size * density), 1.f);
  // The clear background takes the first shape's colour, so smoothing at its edges does not mix in
  // another one.
  const Color ground =
      shapes.empty() ? Color() : shapes[0].fill.value_or(shapes[0].stroke.value_or(Color()));
  // Each field refers to its element of `shapes`, which must stay in place until the drawing is
  // done.
  const std::vector<ShapeField> fields(shapes.begin(), shapes.end());
  std::vector<Color32> picture(pixels.x * pixels.y);
  const auto drawBand = [&](int index) {
    // The last band may be shorter: 100 rows make bands of 32, 32, 32 and 4.
    const int top = index * Band::kRows, rows = std::min(Band::kRows, pixels.y - top);
    // The density is taken anew from the rounded pixels: 10.4 units at density 1 make 10 pixels,
    // so about 0.96 pixels a unit, and the picture still fits exactly.
    Band band(top, {pixels.x, rows}, Vector2(pixels) / size, ground.WithAlpha(0));
    // The order matters: later shapes cover earlier ones, and an erasing shape cuts only what is
    // already there.
    for (size_t i = 0; i < shapes.size(); ++i) band.Draw(shapes[i], fields[i]);
    band.CopyInto(picture);
  };
  const int bands = (pixels.y + Band::kRows - 1) / Band::kRows;
  if (std::ssize(picture) > kManyPixels)
    OnAllCores(bands, drawBand);
  else
    for (int i = 0; i < bands; ++i) drawBand(i);

  auto texture = std::make_shared<Texture>(pixels.x, pixels.y);
  texture->Write({0, 0, pixels.x, pixels.y}, {reinterpret_cast<const uint8_t*>(picture.data()),
                                              picture.size() * sizeof(Color32)});
  texture->filter = Texture::Filter::Mipmaps;
  return texture;
}

std::shared_ptr<Sprite> VectorArt::ToSprite() const {
  auto sprite =
      std::make_shared<DrawnSprite>(size, [art = *this] { return art.Rasterize(DensityFor(art)); });
  sprite->border = border;
  return sprite;
}

}  // namespace engine
