/*
 * Implements the driver's work on windows: finding parts, tapping, waiting and taking pictures.
 * Lookups go through Part, which raises the error for a name that leads nowhere, and waits go by
 * stepping the world. PresentBuilt holds what Present needs no template for.
 */
#include "support/ui/ui_driver.h"

#include "engine/canvas/canvas.h"
#include "engine/canvas/controls/input_field.h"
#include "engine/canvas/events/event_system.h"
#include "engine/canvas/text/text.h"
#include "support/engine/hand.h"
#include "support/engine/world_test.h"
#include "support/ui/inspection.h"
#include "ui/popups/popup_builder.h"
#include "ui/screen_manager.h"
#include "ui/window.h"

namespace ui {

SceneObject& Driver::Root() {
  // The screen manager is asked at each call, so one that starts later takes over from the
  // driver's own canvas.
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

void Driver::PressBack() { Hand(_world).Stroke(engine::Key::Escape); }

void Driver::Agree() {
  // A question that is still opening gets time to come to rest before the tap.
  Settle();
  if (auto* question = _world.FindFirst<PopUpBuilder>(); question && question->ActiveInHierarchy())
    Tap(question, "_buttons[1]");
}

void Driver::Settle() {
  constexpr int kMostFrames = 300;
  for (int frame = 0; frame < kMostFrames; ++frame) {
    // Steps before it looks, so a window that was told to open just now gets a frame to begin.
    _world.Step(WorldTest::kFrame);
    if (!WindowsMove()) return;
  }
}

bool Driver::WindowsMove() const {
  return std::ranges::any_of(_world.FindAll<GameScreen::Window>(), [](const auto* window) {
    return window->Appearing() || window->Dismissing();
  });
}

void Driver::Picture(std::string_view name) { ui::Picture(_world, name); }

void Driver::PresentBuilt(std::string_view name, Component& built) {
  // Kept as a Ref, because the window may close and destroy itself during the steps below.
  const Ref<SceneObject> object = &built.Object();
  auto* window = built.GetComponent<GameScreen::Window>();
  if (window && !window->Active()) window->Show();
  // Whatever the game opens meanwhile stays below.
  constexpr int kAboveAllWindows = 700;
  // An order already above 700 is kept: 900 stays 900, while 20 becomes 700. A widget without a
  // window is not raised.
  if (auto* canvas = window ? built.GetComponent<Canvas>() : nullptr)
    canvas->SetSortingOrder(std::max(canvas->SortingOrder(), kAboveAllWindows));
  for (int tenth = 0; tenth < 10; ++tenth) _world.Step(0.1f);
  EXPECT_TRUE(object && object->ActiveInHierarchy()) << name << " has closed by itself";
  Picture(name);
  if (object) object->DestroyNow();
}

}  // namespace ui
