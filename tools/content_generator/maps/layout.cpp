#include "content_generator/maps/layout.h"

namespace ContentGenerator {
namespace {

// The least distance between two blocks. A tank needs 5 m to find a path, so no block can close a
// road.
constexpr float kLane = 6.5f;
constexpr float kRoomAtSpawn = 4.5f, kRoomAtItem = 3.5f, kCameraReach = 13;

void AddPair(auto& list, const auto& item) {
  list.push_back(item);
  list.push_back(item.Opposite());
}

Area AreaOf(const Prop& prop, Spot spot) {
  const Vector3 along = glm::abs(Euler({0, spot.yaw, 0}) * Vector3(0, 0, 0.5f));
  return {spot.position,
          {prop.size.x * along.z + prop.size.z * along.x,
           prop.size.x * along.x + prop.size.z * along.z}};
}

}  // namespace

float Area::GapTo(const Area& other) const {
  const Vector3 apart = glm::abs(centre - other.centre);
  return glm::length(glm::max(Vector2(apart.x, apart.z) - half - other.half, 0.f));
}

Layout::Layout(const Theme& theme, Random& random) {
  // Four roads leave the square like the sails of a mill, so none can be shot along end to end.
  constexpr float kMiddle = kMapReach / 2;
  const float offset = random.Range(5, 8);
  AddPair(roads, Area{{offset, 0, kMiddle}, {3, kMiddle}});
  AddPair(roads, Area{{kMiddle, 0, -offset}, {kMiddle, 3}});

  PlacePoints(random);
  for (const Prop& prop : theme.cover) PlaceCover(prop, theme.skew, random);
  for (auto* spawns : {&freeSpawns, &teamSpawns}) {
    for (Spot& spawn : *spawns) spawn = SpawnNear(spawn.position);
  }
  PlaceHeaps();
}

float Layout::RoomAt(Vector3 point) const {
  float room = kMapReach - std::max(std::abs(point.x), std::abs(point.z));
  for (const Block& block : blocks) room = std::min(room, block.area.GapTo({point}));
  return room;
}

// Each in the most open place of its part of the map.
void Layout::PlaceHeaps() {
  for (const Vector2& part : {Vector2(-48, 46), {0, 50}, {48, 46}, {-46, 16}, {0, 22}, {46, 16}}) {
    Vector3 best(part.x, 0, part.y);
    for (int x = -10; x <= 10; ++x) {
      for (int z = -6; z <= 6; ++z) {
        const Vector3 place(part.x + x, 0, part.y + z);
        if (RoomAt(place) > RoomAt(best) + 0.01f) best = place;
      }
    }
    AddPair(heaps, Spot{best});
  }
}

void Layout::PlacePoints(Random& random) {
  const auto scatter = [&](std::vector<Spot>& list, std::initializer_list<Vector2> places) {
    for (const Vector2& place : places)
      AddPair(list, Spot{{place.x + random.Range(-1, 2), 0, place.y + random.Range(-1, 2)}});
  };
  scatter(teamSpawns, {{-30, -68}, {-10, -68}, {10, -68}, {30, -68}});
  scatter(
      freeSpawns,
      {{-66, -66}, {66, -66}, {-68, -30}, {68, -34}, {68, -5}, {-40, -42}, {38, -40}, {-7, -32}});
  scatter(items, {{34, -6}, {-24, -22}, {-52, -10}});
  scatter(offlineItems, {{18, -20}});
  AddPair(flags, Spot{{-6, 0, -52}});
}

void Layout::PlaceCover(const Prop& prop, float skew, Random& random) {
  constexpr int kReach = kMapReach;
  for (int placed = 0, tries = 0; placed < prop.count && tries < 4000; ++tries) {
    const Vector3 position{random.Range(-kReach, kReach), 0, random.Range(0, kReach)};
    const int quarter = random.Range(0, 4);
    const Spot spot{position, std::round(90 * quarter + random.Range(-skew, skew))};
    const Area area = AreaOf(prop, spot);
    if (!HasRoomFor(prop, area)) continue;
    blocks.push_back({&prop, spot, area});
    blocks.push_back({&prop, spot.Opposite(), area.Opposite()});
    placed += 2;
  }
}

bool Layout::HasRoomFor(const Prop& prop, const Area& area) const {
  const auto clearOf = [&](const std::vector<Spot>& spots, float room) {
    return std::ranges::all_of(spots,
                               [&](Spot spot) { return area.GapTo({spot.position}) >= room; });
  };
  const Vector2 farthest = glm::abs(Vector2(area.centre.x, area.centre.z)) + area.half;
  // Small props may stand on a road, where they interrupt the view along it.
  const bool isRoadblock = prop.size.x * prop.size.z < 16;
  return std::max(farthest.x, farthest.y) <= kMapReach - kLane &&
         area.GapTo({}) >= kConquestRadius + 2 && clearOf(flags, kFlagRadius + 1) &&
         clearOf(freeSpawns, kRoomAtSpawn) && clearOf(teamSpawns, kRoomAtSpawn) &&
         clearOf(items, kRoomAtItem) && clearOf(offlineItems, kRoomAtItem) &&
         (isRoadblock ||
          std::ranges::all_of(roads, [&](Area road) { return area.GapTo(road) > 0; })) &&
         std::ranges::all_of(blocks,
                             [&](const Block& block) { return area.GapTo(block.area) >= kLane; });
}

// The nearest place with enough room for a tank, and for the camera behind it within the map's
// border.
Spot Layout::SpawnNear(Vector3 wish) const {
  constexpr int kFarthest = 10;
  std::vector<Vector3> places;
  for (int x = -kFarthest; x <= kFarthest; ++x) {
    for (int z = -kFarthest; z <= kFarthest; ++z)
      places.push_back(wish + Vector3(x, 0, z) * glm::sign(wish));
  }
  std::ranges::stable_sort(places, {}, [&](Vector3 place) { return glm::distance(place, wish); });
  for (const Vector3& place : places) {
    if (RoomAt(place) < kRoomAtSpawn) continue;
    const Spot spot{place, MostOpenYaw(place)};
    const Vector3 back = Euler({0, spot.yaw, 0}) * Vector3(0, 0, -1);
    if (RoomAt(place + back * kCameraReach) > 0 && RoomAt(place + back * kCameraReach / 2.f) > 0)
      return spot;
  }
  return {wish, MostOpenYaw(wish)};
}

// The camera needs room behind a tank, and bots see only what is ahead. Of equally open ways, the
// one that ends nearest the centre wins.
float Layout::MostOpenYaw(Vector3 from) const {
  const auto freeRun = [&](Vector3 direction, float room, int limit) {
    const auto isClear = [&](float run) {
      const Area point{from + direction * run};
      return std::ranges::all_of(
          blocks, [&](const Block& block) { return block.area.GapTo(point) > room; });
    };
    int run = 0;
    while (run < limit && isClear(run)) ++run;
    return run;
  };
  const auto worth = [&](int yaw) {
    const Vector3 ahead = Euler({0, yaw, 0}) * Vector3(0, 0, 1),
                  goal = glm::abs(from + ahead * 16.f);
    const int run = std::max(goal.x, goal.z) < kMapReach - 3 ? freeRun(ahead, 2, 24) : 0;
    return std::tuple(std::min(run, 15), freeRun(-ahead, 1, 14), run,
                      -std::lround(glm::length(goal)));
  };
  int best = 0;
  for (int yaw = 15; yaw < 360; yaw += 15) best = std::ranges::max(best, yaw, {}, worth);
  return best;
}

}  // namespace ContentGenerator
