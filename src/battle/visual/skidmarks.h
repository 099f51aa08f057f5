#pragma once

#include "core/fwd.h"
#include "engine/graphics/renderer.h"

// The marks of a tank's two tracks, as one mesh in world space. The mesh holds a fixed number of
// marks. The newest replace the oldest, and marks age only while new ones are added.
class Skidmarks final : public Component {
 public:
  // `maxMarksPerTrack` can be changed only until the map has been found. The offsets are the height
  // of the next two marks above the ground.
  int maxMarksPerTrack = 100;
  float markWidth = 0.5f, leftGroundOffset = 0.05f, rightGroundOffset = 0.05f;

  // Ignored until the map has been found.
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
