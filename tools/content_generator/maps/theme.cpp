/*
 * Builds small props out of a body and darker bands, placed by the middle of their foot. The
 * battens of a crate are 1.04 and 1.06 edges wide, so that no two faces share a plane and flicker.
 */
#include "content_generator/maps/theme.h"

namespace ContentGenerator {

Model Barrel(Vector3 foot, Color color) {
  return {Post(foot + Vector3(0, 0.65f, 0), 0.9f, 1.3f, color).Bevel(0.04f),
          Post(foot + Vector3(0, 0.4f, 0), 0.95f, 0.07f, Darker(color, 0.4f)).Row(2, {0, 0.5f, 0})};
}

Model Crate(Vector3 foot, float edge, Color color) {
  const Color batten = Darker(color, 0.25f);
  return {Box(foot + Vector3(0, edge / 2, 0), Vector3(edge), color),
          Box(foot + Vector3(0, edge * 0.07f, 0), Vector3(1.04f, 0.14f, 1.04f) * edge, batten)
              .Row(2, {0, edge * 0.84f, 0}),
          Box(foot + Vector3(0, edge / 2, 0), Vector3(0.14f, 1.02f, 1.06f) * edge, batten)};
}

}  // namespace ContentGenerator
