#include "support/ui/ui_driver.h"

#include "engine/canvas/canvas.h"
#include "engine/canvas/controls/input_field.h"
#include "engine/canvas/events/event_system.h"
#include "engine/canvas/text/text.h"
#include "support/engine/hand.h"
#include "support/engine/world_test.h"
#include "ui/screen_manager.h"
#include "ui/window.h"

namespace ui {

SceneObject& Driver::Root() {
  if (const auto* screens = GameScreen::ScreenManager::Instance()) return screens->Object();
  if (!_root) _root = &_world.Create("Canvas").AddComponent<Canvas>().Object();
  return *_root;
}

SceneObject& Driver::Part(Owner owner, std::string_view name) const {
  SceneObject* part = FindPart(owner.object, name);
  if (!part) throw InvalidOperationError(fmt::format("{} has no part {}", owner.object.name, name));
  return *part;
}

std::string Driver::TextOf(Owner owner, std::string_view name) const {
  return Ref(Part(owner, name).GetComponentInChildren<Text>())->GetText();
}

void Driver::Tap(Owner owner, std::string_view name) { EventSystem::Tap(Part(owner, name)); }

void Driver::Type(Owner owner, std::string_view name, std::string_view text) {
  Get<InputField>(owner, name).SetText(text);
}

void Driver::PressBack() { Hand(_world).Stroke(Key::Escape); }

void Driver::Settle() {
  constexpr int kMostFrames = 300;
  const auto moves = [](const GameScreen::Window* window) {
    return window->Appearing() || window->Dismissing();
  };
  for (int frame = 0; frame < kMostFrames; ++frame) {
    _world.Step(WorldTest::kFrame);
    if (std::ranges::none_of(_world.FindAll<GameScreen::Window>(), moves)) return;
  }
}

}  // namespace ui
