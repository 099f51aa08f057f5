/*
 * Bakes flat ground with Recast into polygons, hands these to Detour, and answers path and
 * distance queries on the result. The questions first go through `Snap`, which moves a point onto
 * the mesh and names its polygon; 0 means that none was found. Queries are const but share the
 * search nodes of one Detour query, so calls on the same mesh must not run at the same time.
 */
#include "engine/navigation/nav_mesh.h"

#include <recastnavigation/DetourNavMesh.h>
#include <recastnavigation/DetourNavMeshBuilder.h>
#include <recastnavigation/DetourNavMeshQuery.h>
#include <recastnavigation/Recast.h>

namespace engine {
namespace {

constexpr float kCell = 0.3f, kLargestSide = 1000, kSnapReach = 10;
// In cells.
constexpr int kHeight = 10, kClimb = 1, kLongestEdge = 80, kSmallestIsland = 64,
              kMergedRegion = 400;
// Detour takes at most 6 corners per polygon; with more, the set-up in `Bake` fails.
constexpr int kCornersPerPolygon = 6, kLongestPath = 256, kSearchNodes = 2048;

template <class T>
using Owned = std::unique_ptr<T, void (*)(T*)>;

// The ground is flat, so obstacles are cut out of it and need no triangles of their own.
Owned<rcPolyMesh> BuildPolygons(Vector3 min, Vector3 max,
                                std::span<const NavMesh::Footprint> obstacles, float agentRadius) {
  rcContext context(false);
  Owned<rcHeightfield> field(rcAllocHeightfield(), rcFreeHeightField);
  Owned<rcCompactHeightfield> compact(rcAllocCompactHeightfield(), rcFreeCompactHeightfield);
  Owned<rcContourSet> contours(rcAllocContourSet(), rcFreeContourSet);
  Owned<rcPolyMesh> polygons(rcAllocPolyMesh(), rcFreePolyMesh);

  const Vector3 ground[] = {
      {min.x, 0, min.z}, {min.x, 0, max.z}, {max.x, 0, max.z}, {max.x, 0, min.z}};
  const int triangles[] = {0, 1, 2, 0, 2, 3};
  const unsigned char areas[] = {RC_WALKABLE_AREA, RC_WALKABLE_AREA};
  // A slab around the ground gives the field some height. Obstacles are marked through all of it,
  // whatever the height of their corners.
  min.y = -1;
  max.y = 1;
  int width, depth;
  rcCalcGridSize(&min.x, &max.x, kCell, &width, &depth);
  bool good =
      rcCreateHeightfield(&context, *field, width, depth, &min.x, &max.x, kCell, kCell) &&
      rcRasterizeTriangles(&context, &ground[0].x, 4, triangles, areas, 2, *field, kClimb) &&
      rcBuildCompactHeightfield(&context, kHeight, kClimb, *field, *compact);
  // Obstacles must be marked before the erosion below, which then keeps the agent's radius clear
  // around them as well as along the outer edge. The radius is rounded up to whole cells: 2.5 /
  // 0.3 gives 9 cells, or 2.7.
  for (const NavMesh::Footprint& obstacle : obstacles) {
    if (good)
      rcMarkConvexPolyArea(&context, &obstacle[0].x, 4, min.y, max.y, RC_NULL_AREA, *compact);
  }
  good = good && rcErodeWalkableArea(&context, CeilToInt(agentRadius / kCell), *compact) &&
         rcBuildDistanceField(&context, *compact) &&
         rcBuildRegions(&context, *compact, 0, kSmallestIsland, kMergedRegion) &&
         rcBuildContours(&context, *compact, 1.3f, kLongestEdge, *contours) &&
         rcBuildPolyMesh(&context, *contours, kCornersPerPolygon, *polygons);
  // An empty result becomes null too, so the caller has one failure to test for.
  if (!good || polygons->npolys == 0) polygons.reset();
  return polygons;
}

}  // namespace

NavMesh::NavMesh()
    : _mesh(std::make_unique<dtNavMesh>()), _query(std::make_unique<dtNavMeshQuery>()) {}
// Defined here, where the Detour types are complete. The query points into the mesh and, being
// declared after it, is destroyed first.
NavMesh::~NavMesh() = default;

Expected<std::unique_ptr<NavMesh>> NavMesh::Bake(Vector3 min, Vector3 max,
                                                 std::span<const Footprint> obstacles,
                                                 float agentRadius) {
  const Vector3 size = max - min;
  // Written as a negation so that not-a-number is refused as well.
  if (!(size.x > 1 && size.z > 1 && size.x <= kLargestSide && size.z <= kLargestSide)) {
    return Failure("A ground of {} x {} cannot be baked", size.x, size.z);
  }
  const Owned<rcPolyMesh> polygons = BuildPolygons(min, max, obstacles, agentRadius);
  if (!polygons) return Failure("No ground is left for an agent of radius {}", agentRadius);
  // Detour's default filter passes over polygons without a flag, so without this the queries would
  // find nothing.
  std::fill_n(polygons->flags, polygons->npolys, 1);

  dtNavMeshCreateParams params{.verts = polygons->verts,
                               .vertCount = polygons->nverts,
                               .polys = polygons->polys,
                               .polyFlags = polygons->flags,
                               .polyAreas = polygons->areas,
                               .polyCount = polygons->npolys,
                               .nvp = polygons->nvp,
                               .walkableHeight = kHeight * kCell,
                               .walkableRadius = agentRadius,
                               .walkableClimb = kClimb * kCell,
                               .cs = kCell,
                               .ch = kCell,
                               .buildBvTree = true};
  std::copy_n(polygons->bmin, 3, params.bmin);
  std::copy_n(polygons->bmax, 3, params.bmax);
  unsigned char* data = nullptr;
  int bytes = 0;
  std::unique_ptr<NavMesh> baked(new NavMesh);
  // The order matters: the query is bound to a mesh that is already set up. With DT_TILE_FREE_DATA
  // the mesh owns `data` and frees it at its own end.
  if (!dtCreateNavMeshData(&params, &data, &bytes) ||
      dtStatusFailed(baked->_mesh->init(data, bytes, DT_TILE_FREE_DATA)) ||
      dtStatusFailed(baked->_query->init(baked->_mesh.get(), kSearchNodes))) {
    return Failure("The navigation mesh of {} polygons cannot be set up", polygons->npolys);
  }
  return baked;
}

unsigned NavMesh::Snap(Vector3& point, float reach) const {
  // A sum with an infinite or not-a-number part is never finite, so one test covers both
  // coordinates.
  if (!std::isfinite(point.x + point.z)) return 0;
  const dtQueryFilter all;
  const Vector3 onGround(point.x, 0, point.z), extents(reach, 2, reach);
  dtPolyRef polygon = 0;
  _query->findNearestPoly(&onGround.x, &extents.x, &all, &polygon, &point.x);
  point.y = 0;
  return polygon;
}

bool NavMesh::CalculatePath(Vector3 from, Vector3 to, NavPath& path) const {
  path.corners.clear();
  path.complete = false;
  const dtPolyRef start = Snap(from, kSnapReach), goal = Snap(to, kSnapReach);
  if (!start || !goal) return false;

  const dtQueryFilter all;
  dtPolyRef corridor[kLongestPath];
  int length = 0, count = 0;
  _query->findPath(start, goal, &from.x, &to.x, &all, corridor, &length, kLongestPath);
  if (length == 0) return false;
  // For a goal out of reach the corridor leads to the polygon found nearest to it, and a corridor
  // of more than `kLongestPath` polygons is cut short; neither ends in `goal`.
  path.complete = corridor[length - 1] == goal;
  // Detour writes straight into the vector, so it is sized to the limit first and cut to the count
  // afterwards.
  path.corners.resize(kLongestPath);
  _query->findStraightPath(&from.x, &to.x, corridor, length, &path.corners[0].x, nullptr, nullptr,
                           &count, kLongestPath);
  path.corners.resize(count);
  for (Vector3& corner : path.corners) corner.y = 0;
  return count > 0;
}

std::optional<Vector3> NavMesh::SamplePosition(Vector3 point, float maxDistance) const {
  Vector3 nearest = point;
  // The search covers a box, whose corners are farther away than `maxDistance`. Height counts as
  // well: a point 5 above the ground finds nothing within 3.
  if (!Snap(nearest, maxDistance) || glm::distance(nearest, point) > maxDistance)
    return std::nullopt;
  return nearest;
}

std::optional<float> NavMesh::DistanceToEdge(Vector3 point, float maxDistance) const {
  // The distance is taken from the snapped point, so a point just off the mesh gets about 0.
  const dtPolyRef polygon = Snap(point, kSnapReach);
  if (!polygon) return std::nullopt;
  const dtQueryFilter all;
  float distance = maxDistance;
  Vector3 edge, normal;
  _query->findDistanceToWall(polygon, &point.x, maxDistance, &all, &distance, &edge.x, &normal.x);
  return distance;
}

}  // namespace engine
