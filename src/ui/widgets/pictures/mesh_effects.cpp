/*
 * Rewrites the quads of a graphic's mesh: a band of light sweeps over it, its corners are rounded,
 * or its glyphs are spread. For the band, `OnFrame` keeps the progress in `_sweep`, and
 * `ModifyMesh` cuts the quads up and tints their corners by it. The rounding replaces a single
 * quad with strips, while the spacing moves quads in place. Throughout, corners 0 and 1 of a quad
 * form one side and corners 3 and 2 the opposite one, in the same direction.
 */
#include "ui/widgets/pictures/mesh_effects.h"

#include "engine/canvas/graphics/canvas_mesh.h"
#include "engine/canvas/text/text.h"
#include "engine/canvas/text/text_layout.h"
#include "engine/world/component_class.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(SetUpHighlightAnimation)
    .Operation("RemoveAnimation", &SetUpHighlightAnimation::RemoveAnimation);
REGISTER_COMPONENT(RoundedPicture);
REGISTER_COMPONENT(TextSpaching);

namespace {

// Anything besides position, uv and colour is taken from `a`.
Vertex2D Between(const Vertex2D& a, const Vertex2D& b, float t) {
  Vertex2D vertex = a;
  vertex.position = Lerp(a.position, b.position, t);
  vertex.uv = Lerp(a.uv, b.uv, t);
  vertex.color = Lerp(a.color.ToColor(), b.color.ToColor(), t);
  return vertex;
}

// Colours are given only at the corners of a quad. So the quads under the band must be no larger
// than the band itself.
void Subdivide(const Quad& quad, Vector2 largest, std::vector<Quad>& pieces) {
  constexpr int kMostPieces = 24;
  // A quad 100 wide with pieces of at most 10 gets 10 columns. The upper limit keeps one quad from
  // becoming more than 576.
  const int columns = Clamp(
      CeilToInt(glm::distance(quad[0].position, quad[3].position) / largest.x), 1, kMostPieces);
  const int rows = Clamp(CeilToInt(glm::distance(quad[0].position, quad[1].position) / largest.y),
                         1, kMostPieces);
  // Mixes along the two sides first and then across. Neighbours compute a shared corner from the
  // same column and row, so no gaps open between them.
  auto at = [&](float column, float row) {
    return Between(Between(quad[0], quad[1], row / rows), Between(quad[3], quad[2], row / rows),
                   column / columns);
  };
  for (int row = 0; row < rows; ++row) {
    for (int column = 0; column < columns; ++column) {
      pieces.push_back(
          {at(column, row), at(column, row + 1), at(column + 1, row + 1), at(column + 1, row)});
    }
  }
}

}  // namespace

void SetUpHighlightAnimation::OnFrame() {
  // A round lasts for the longer of the two times. With a step of 3 and a cycle of 1 the band
  // sweeps for one second and is absent for two. The 0.01 avoids a division by zero.
  const float time = std::fmod(Time::Now().seconds, std::max({_timeStep, _cicleTime, 0.01f}));
  Change(_sweep, time < _cicleTime ? std::optional(time / _cicleTime) : std::nullopt);
}

void SetUpHighlightAnimation::ModifyMesh(CanvasMesh& mesh) {
  const Rect area = mesh.Bounds();
  // Also guards the divisions by the area and the width below.
  if (!_sweep || area.IsEmpty() || _width <= 0) return;
  const Vector2 direction = Normalized(_direction);
  // Along an axis the area reaches from -0.5 to 0.5. With a width of 0.2 the front goes from -0.7
  // to 0.7, so the band enters and leaves without a jump.
  const float front = Lerp(-0.5f - _width, 0.5f + _width, *_sweep);

  std::vector<Quad> pieces;
  for (const Quad& quad : mesh.quads) Subdivide(quad, area.Size() * (_width / 2), pieces);
  for (Quad& piece : pieces) {
    for (Vertex2D& vertex : piece) {
      // Positive where the front has already passed. The light is full at the front and fades over
      // `_width`: 0.05 behind, with a width of 0.2, gives 0.75.
      const float behind =
          front - glm::dot((vertex.position - area.Center()) / area.Size(), direction);
      const float light =
          behind < 0 && !_fadeOnBothSides ? 0 : Clamp01(1 - std::abs(behind) / _width);
      const Color own = vertex.color.ToColor();
      // The vertex keeps its own alpha, so transparent parts don't light up.
      vertex.color = Lerp(own, _color, light * _color.a).WithAlpha(own.a);
    }
  }
  mesh.quads = std::move(pieces);
}

void RoundedPicture::ModifyMesh(CanvasMesh& mesh) {
  constexpr int kSteps = 6;  // Of a corner.
  // The strips are cut from one picture, so a mesh of several quads is left as it is.
  if (mesh.quads.size() != 1) return;
  const Quad whole = mesh.quads[0];
  const Rect area = mesh.Bounds();
  // A picture larger than the area is cropped around its middle: 200 in an area of 100 shows the
  // uv range from 0.25 to 0.75. A smaller one is shown whole.
  const Vector2 shown = area.Size() / glm::max(_size, area.Size());
  const auto at = [&](Vector2 place) {
    const Vector2 part = (place / area.Size() - 0.5f) * shown + 0.5f;
    Vertex2D vertex =
        Between(Between(whole[0], whole[1], part.y), Between(whole[3], whole[2], part.y), part.x);
    vertex.position = area.Min() + place;
    return vertex;
  };

  // From the bottom up: how far the edge is from the side, and at which height.
  std::vector<Vector2> edge;
  for (int step = 0; step <= kSteps; ++step) {
    const float angle = glm::half_pi<float>() * step / kSteps;
    // Starts at (`_radius`, 0) and ends at (0, `_radius`). Halfway, a radius of 12 gives about 3.5
    // for both.
    edge.push_back(_radius * (1.f - Vector2(std::sin(angle), std::cos(angle))));
  }
  // Mirrors the lower corner for the upper one, in reverse order so that the heights go on rising.
  for (int step = kSteps; step >= 0; --step)
    edge.emplace_back(edge[step].x, area.height - edge[step].y);

  mesh.quads.clear();
  // The 14 points make 13 strips, and the middle one spans the straight sides between the corners.
  for (size_t row = 1; row < edge.size(); ++row) {
    const Vector2 low = edge[row - 1], high = edge[row];
    mesh.quads.push_back(
        {at(low), at(high), at({area.width - high.x, high.y}), at({area.width - low.x, low.y})});
  }
}

void TextSpaching::Wire(ui::Wiring& w) { w.Needs<Text>(); }

void TextSpaching::ModifyMesh(CanvasMesh& mesh) {
  const Text* text = GetComponent<Text>();
  if (!text) return Log::Error("Missing Text component");
  const float fixedPoint = PointOf(text->GetAlignment()).x;
  // Quads are matched to glyphs by order alone, so the mesh must hold one quad for each glyph,
  // line after line.
  auto quad = mesh.quads.begin();
  for (const TextLayout::Line& line : text->Lines().Lines()) {
    // Computed as a float, since an empty line would wrap around in unsigned arithmetic.
    const float last = line.glyphs.size() - 1.f;
    for (size_t i = 0; i < line.glyphs.size() && quad != mesh.quads.end(); ++i, ++quad) {
      // The line grows around its fixed point: with three glyphs and a point of 0.5 they move by
      // -1, 0 and 1 times the spacing.
      for (Vertex2D& vertex : *quad) vertex.position.x += (i - last * fixedPoint) * Spacing_;
    }
  }
}
