/*
 * Gives dark letters a white rim made of shifted copies of their quads.
 */
#include "match/feeds/dark_letter_halo.h"

#include <numbers>

#include "engine/canvas/graphics/canvas_mesh.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(DarkLetterHalo);

namespace {

// Weighs the channels by perceived brightness: pure blue gives 0.0722 and is dark, pure red gives
// 0.2126 and is not.
bool IsDark(Color color) {
  return 0.2126f * color.r + 0.7152f * color.g + 0.0722f * color.b < 0.15f;
}

}  // namespace

void DarkLetterHalo::ModifyMesh(CanvasMesh& mesh) {
  constexpr int kCopies = 12;
  std::vector<Quad> halo;
  for (const Quad& letter : mesh.quads) {
    const Color color = letter[0].color.ToColor();
    if (!IsDark(color)) continue;
    for (int copy = 0; copy < kCopies; ++copy) {
      const float angle = 2 * std::numbers::pi_v<float> * static_cast<float>(copy) / kCopies;
      for (Vertex2D& corner : halo.emplace_back(letter)) {
        corner.position += Vector2(std::cos(angle), std::sin(angle)) * _width;
        corner.color = Color::White().WithAlpha(color.a);
      }
    }
  }
  // Quads are drawn in order, so the copies must come first to lie beneath the letters.
  mesh.quads.insert(mesh.quads.begin(), halo.begin(), halo.end());
}
