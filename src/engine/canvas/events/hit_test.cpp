/*
 * Finds the objects under a pixel by walking the tree of each root canvas, with the clipping,
 * transform and order handed down from parent to child. HitAll lays the canvases out first, so
 * that rectangles are tested where they are now.
 */
#include "engine/canvas/canvas_system.h"
#include "engine/canvas/events/event_system.h"

namespace engine {
namespace {

struct Catcher {
  int order;
  SceneObject* object;
};

bool Catches(const SceneObject& object, const Surroundings& around, Vector2 screen) {
  if (around.clip && !around.clip->Contains(screen)) return false;
  const auto* rectangle = object.GetComponent<RectTransform>();
  const std::optional<Vector2> local = Unproject(screen, around.toScreen);
  if (!rectangle || !local || !rectangle->LocalRect().Contains(*local)) return false;
  return std::ranges::any_of(
      object.GetComponents<CanvasElement>(),
      [](const CanvasElement* element) { return element->Enabled() && element->CatchesTouches(); });
}

// Adds the hit graphics in the order of the tree, parents first.
void Gather(SceneObject& object, const Surroundings& outer, Vector2 screen,
            std::vector<Catcher>& found) {
  if (!object.ActiveSelf()) return;
  const Surroundings inner = outer.Enter(object);
  // This ends the whole branch, while a miss in Catches does not: a child that sticks out of its
  // parent can still be hit.
  if (!inner.visible || !inner.touchable) return;
  if (Catches(object, inner, screen)) found.push_back({inner.order, &object});
  for (int i = 0; i < object.ChildCount(); ++i) Gather(object.Child(i), inner, screen, found);
}

}  // namespace

std::vector<SceneObject*> EventSystem::HitAll(Vector2 screen) const {
  CanvasSystem& canvases = Service<CanvasSystem>();
  canvases.LayOut();
  std::vector<Catcher> found;
  for (const Canvas* root : canvases.Roots()) Gather(root->Object(), {}, screen, found);
  // Equal orders keep the order of the tree, and reading backwards then puts the later one on top.
  // Found as A with order 0, B with 1 and C with 0, they are sorted to A, C, B and returned as B,
  // C, A.
  std::ranges::stable_sort(found, {}, &Catcher::order);
  std::vector<SceneObject*> objects;
  std::transform(found.rbegin(), found.rend(), std::back_inserter(objects),
                 std::mem_fn(&Catcher::object));
  return objects;
}

SceneObject* EventSystem::Hit(Vector2 screen) const {
  const std::vector<SceneObject*> all = HitAll(screen);
  return all.empty() ? nullptr : all.front();
}

}  // namespace engine
