/*
 * Draws the visible layers of the draw list in order onto a surface, batch by batch. A layer's
 * batches are joined in one pair of buffers, uploaded again only when its revision differs. Each
 * batch is then drawn as a range of the indices, with its own clip, blending and program.
 */
#include "engine/display/flat_painter.h"

namespace engine {

void FlatPainter::Paint(const DrawList& list, const gl::Surface& surface) {
  _layers.DropOrphans();
  surface.Bind(surface.Area());
  const Rect screen = Rect::FromCorners({0, 0}, {surface.Area().width, surface.Area().height});
  for (const DrawLayer* layer : list.VisibleLayers()) {
    const gl::Triangles& triangles = TrianglesOf(*layer);
    size_t end = 0;
    for (const DrawBatch& batch : layer->Batches()) {
      // The range moves on before a batch can be skipped, for its indices are in the buffer all
      // the same: batches of 6 and 9 indices take 0 to 6 and 6 to 15.
      const size_t first = std::exchange(end, end + batch.indices.size());
      const Rect shown = screen.Intersection(batch.clip.value_or(screen));
      if (first == end || shown.IsEmpty()) continue;
      const PixelRect clip = gl::ToPixels(shown);
      glScissor(clip.x, clip.y, clip.width, clip.height);
      Prepare(batch, screen.Size());
      triangles.Draw(first, end - first);
    }
  }
}

const gl::Triangles& FlatPainter::TrianglesOf(const DrawLayer& layer) {
  LayerCopy& copy = _layers.Of(layer);
  // A new copy has no revision, which equals no number, so its first use uploads.
  if (std::exchange(copy.revision, layer.Revision()) == layer.Revision()) return copy.triangles;

  std::vector<Vertex2D> vertices;
  std::vector<uint32_t> indices;
  for (const DrawBatch& batch : layer.Batches()) {
    // A batch counts from its own first vertex. The shift comes before its vertices join the rest,
    // so after a batch of 4 vertices index 0 becomes 4.
    for (uint32_t index : batch.indices) indices.push_back(vertices.size() + index);
    vertices.insert(vertices.end(), batch.vertices.begin(), batch.vertices.end());
  }
  copy.triangles.Upload(std::as_bytes(std::span(vertices)), indices);
  gl::Triangles::Describe(gl::kPosition, 2, sizeof(Vertex2D), offsetof(Vertex2D, position));
  gl::Triangles::Describe(gl::kUv, 2, sizeof(Vertex2D), offsetof(Vertex2D, uv));
  gl::Triangles::Describe(gl::kColor, 4, sizeof(Vertex2D), offsetof(Vertex2D, color));
  return copy.triangles;
}

void FlatPainter::Prepare(const DrawBatch& batch, Vector2 screenSize) {
  const auto shading =
      batch.material ? batch.material->GetShading() : Material::Shading::Transparent;
  gl::SetBlend(shading == Material::Shading::Additive ? gl::Blend::Add : gl::Blend::Over);
  gl::Program& program = (batch.texture ? _textured : _plain).Use();
  program.Set("uScreenSize", screenSize);
  program.Set("uColor", batch.material ? batch.material->GetColor() : Color());
  program.Set("uGrey", batch.grey || shading == Material::Shading::Grey ? 1.f : 0.f);
  if (!batch.texture) return;
  program.Set("uPremultiplied", batch.texture->IsRenderTarget() ? 1.f : 0.f);
  _cache.Bind(*batch.texture, batch.texture->wrap);
}

}  // namespace engine
