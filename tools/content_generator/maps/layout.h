// Where things stand on a map. Its south half is its north half turned about the centre, so that no
// team is better off.
#pragma once

#include "content_generator/maps/theme.h"
#include "engine/math/random.h"

namespace ContentGenerator {

constexpr float kConquestRadius = 10, kFlagRadius = 5;

struct Spot {
  Vector3 position;
  float yaw = 0;

  Spot Opposite() const { return {-position, std::fmod(yaw + 180, 360.f)}; }
};

// A rectangle of ground along the axes.
struct Area {
  Vector3 centre;
  Vector2 half{0};

  Area Opposite() const { return {-centre, half}; }
  float GapTo(const Area& other) const;
};

struct Layout {
  struct Block {
    const Prop* prop;
    Spot spot;
    Area area;
  };

  Layout(const Theme& theme, Random& random);

  // The distance from the point to the next block or to the border.
  float RoomAt(Vector3 point) const;

  std::vector<Area> roads;
  std::vector<Block> blocks;
  // In each list, every second one is the opposite of the one before it: team A's, then team B's.
  std::vector<Spot> freeSpawns, teamSpawns, items, offlineItems, flags, heaps;

 private:
  void PlacePoints(Random& random);
  void PlaceCover(const Prop& prop, float skew, Random& random);
  bool HasRoomFor(const Prop& prop, const Area& area) const;
  void PlaceHeaps();
  Spot SpawnNear(Vector3 wish) const;
  float MostOpenYaw(Vector3 from) const;
};

}  // namespace ContentGenerator
