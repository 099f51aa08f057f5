#pragma once

#include "core/fwd.h"
#include "engine/graphics/renderer.h"

// The marks of one tank's two tracks, as one mesh in the world's space. They are a ring, in which
// the newest take the place of the oldest, and they age only while new ones come.
class Skidmarks final : public Component {
 public:
  // The first counts until it has found the map; the offsets lift the next pair.
  int maxMarksPerTrack = 100;
  float markWidth = 0.5f, leftGroundOffset = 0.05f, rightGroundOffset = 0.05f;

  // Dropped until it has found the map.
  void AddSkidMark(Vector3 leftPos, Vector3 rightPos, Vector3 leftDeltaPos, Vector3 rightDeltaPos,
                   Vector3 normal);
  int NumMarks() const { return numMarks; }

 private:
  static constexpr float kLifeTime = 3;

  struct Edge {
    Vector3 left{0}, right{0};
  };
  struct markSection {
    Edge start, end;
    float lifeTime = kLifeTime;
  };

  void OnCreated() override { Start(Init()); }
  void OnLateFrame() override;

  Routine Init();
  void InitArrays();

  // The left track's, and then the right one's.
  std::vector<markSection> _sections;
  std::vector<Vertex> vertices;
  std::vector<uint32_t> triangles;
  std::shared_ptr<Mesh> _mesh;
  int numMarks = 0;
  bool updated = false;
  FIELDS(maxMarksPerTrack, markWidth, leftGroundOffset, rightGroundOffset)
};
