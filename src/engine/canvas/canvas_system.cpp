#include "engine/canvas/canvas_system.h"

#include "engine/canvas/events/event_system.h"
#include "engine/canvas/layout/layout.h"

namespace engine {

CanvasSystem::CanvasSystem() {
  Service<EventSystem>();
  _world.On(Phase::Layout).Bind(this, &CanvasSystem::LayOut);
  Service<DrawList>().Wanted.Bind(this, &CanvasSystem::Paint);
}

void CanvasSystem::CollectRoots(std::vector<Canvas*>& roots) const {
  roots.clear();
  roots.reserve(_canvases.size());
  std::ranges::copy_if(_canvases, std::back_inserter(roots), &Canvas::IsRoot);
  std::ranges::sort(roots, {}, [](Canvas* canvas) { return canvas->Object().InstanceId(); });
}

std::vector<Canvas*> CanvasSystem::Roots() const {
  std::vector<Canvas*> roots;
  CollectRoots(roots);
  return roots;
}

void CanvasSystem::LayOut() {
  std::vector<Canvas*> roots = std::move(_spareRoots);
  CollectRoots(roots);
  for (Canvas* root : roots) {
    root->FitScreen();
    RebuildNow(*root);
  }
  _spareRoots = std::move(roots);
}

void CanvasSystem::Paint() {
  const World::Scope scope(_world);
  LayOut();
  _painter.Paint(Roots(), Service<DrawList>());
}

}  // namespace engine
