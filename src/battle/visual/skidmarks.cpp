/*
 * Keeps a ring of skid marks for both tracks and draws it as one mesh. Setup waits for the map,
 * sizes the buffers once and creates the mesh, whose presence lets marks be added. Adding a mark
 * only writes two sections and sets a flag; the late frame then ages the sections and uploads the
 * vertices.
 */
#include "battle/visual/skidmarks.h"

#include "battle/scene/map_info.h"
#include "core/utils/scene_objects.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(Skidmarks);

Routine Skidmarks::Init() {
  co_await NextFrame{};  // In this frame the owner sets the sizes.
  const MapInfo* map;
  while (!(map = Utils::FindTypeTag<MapInfo>())) co_await Seconds{0.1};
  InitArrays();
  auto& renderer = Object().GetOrAddComponent<MeshRenderer>();
  renderer.SetMesh(_mesh = std::make_shared<Mesh>());
  if (map->SkidMaterial()) renderer.SetMaterial(map->SkidMaterial());
}

void Skidmarks::InitArrays() {
  // At least one, because `AddSkidMark` takes a remainder by this number.
  maxMarksPerTrack = std::max(maxMarksPerTrack, 1);
  _sections.resize(2 * maxMarksPerTrack);
  // Each section owns four vertices, in the order start left, start right, end left, end right.
  // `OnLateFrame` must write them in the same order.
  for (uint32_t first = 0; first < 4 * _sections.size(); first += 4) {
    for (const Vector2& uv : {Vector2(0, 0), Vector2(1, 0), Vector2(0, 1), Vector2(1, 1)})
      vertices.push_back({.uv = uv});
    for (const uint32_t corner : {0, 2, 1, 2, 3, 1}) triangles.push_back(first + corner);
  }
}

void Skidmarks::AddSkidMark(Vector3 leftPos, Vector3 rightPos, Vector3 leftDeltaPos,
                            Vector3 rightDeltaPos, Vector3 normal) {
  if (!_mesh) return;
  const auto edgeAt = [&](Vector3 center, Vector3 moved) {
    const Vector3 side = Normalized(glm::cross(moved, normal)) * markWidth / 2.f;
    return Edge{center + side, center - side};
  };
  const std::array ends{edgeAt(leftPos + normal * leftGroundOffset, leftDeltaPos),
                        edgeAt(rightPos + normal * rightGroundOffset, rightDeltaPos)};
  // With 100 marks, mark 100 reuses slot 0 and its predecessor is slot 99. Adding the maximum
  // before subtracting keeps slot 0 from giving a negative index.
  const int slot = numMarks % maxMarksPerTrack,
            previous = (slot + maxMarksPerTrack - 1) % maxMarksPerTrack;
  // After a jump, as at a respawn, the marks are not joined by a line.
  const bool joined =
      numMarks > 0 && SquaredLength(ends[0].left - _sections[previous].end.left) <= 1;
  for (int first = 0; const Edge& end : ends) {
    // The new section starts with a full lifetime. An unjoined one has no length, but the next
    // mark can continue from its end.
    _sections[first + slot] = {joined ? _sections[first + previous].end : end, end};
    first += maxMarksPerTrack;
  }
  ++numMarks;
  updated = true;
}

void Skidmarks::OnLateFrame() {
  if (!std::exchange(updated, false)) return;
  auto vertex = vertices.begin();
  for (markSection& section : _sections) {
    section.lifeTime = std::max(section.lifeTime - Time::DeltaTime(), 0.f);
    for (const Vector3& corner :
         {section.start.left, section.start.right, section.end.left, section.end.right}) {
      vertex->position = corner;
      // Opacity falls with the remaining life: 1.5 of 3 seconds gives 0.5.
      vertex++->color = Color::Black().WithAlpha(section.lifeTime / kLifeTime);
    }
  }
  _mesh->Set(vertices, triangles);
}
