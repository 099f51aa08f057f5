/*
 * Builds registered classes by name and takes each through a short life: build, copy, show, run,
 * dismiss, destroy. A failed expectation doesn't stop the run, and the trace names the class and
 * the form it had.
 */
#include "support/ui/smoke.h"

#include "engine/base/enum_names.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"
#include "support/ui/ui_driver.h"
#include "ui/window.h"

namespace ui {
namespace {

std::vector<std::string> ClassesOfBatch(int batch) {
  const char* wanted = std::getenv("BRAKMOR_SMOKE");
  std::vector<std::string> names;
  int index = 0;
  for (const ComponentClass* kind : ComponentClass::All()) {
    // The index counts before the name filter applies, so a filter never moves a class to another
    // batch: with 8 batches, index 11 falls into batch 3 either way.
    if (index++ % kSmokeBatches != batch || (wanted && !kind->name.contains(wanted))) continue;
    if (kind->create && dynamic_cast<IWired*>(kind->create().get())) names.push_back(kind->name);
  }
  return names;
}

void LiveOnce(WorldTest& test, const std::string& className, Parts parts) {
  constexpr float kLongFrame = 0.2f;
  SCOPED_TRACE(className + ", " + EnumName(parts));
  Driver driver(test.world);
  const Ref<Component> built =
      &Build(className, &driver.Root(), {.parts = parts, .prepare = [](Component& whole) {
                                           EXPECT_THAT(MissingParts(whole), testing::IsEmpty());
                                         }});
  // Destroying the parent takes the copy along before the first step.
  Instantiate(*built, &driver.Root().AddChild("Copy", false)).Object().Parent()->DestroyNow();

  const Ref<GameScreen::Window> window = built->GetComponent<GameScreen::Window>();
  if (window) window->Show();
  for (int frame = 0; frame < 10; ++frame) test.world.Step(kLongFrame);
  if (window) window->Dismiss();
  // Dismissing gets at most 25 frames of 0.2 s, so 5 seconds.
  for (int frame = 0; frame < 25 && window && window->Dismissing(); ++frame)
    test.world.Step(kLongFrame);
  EXPECT_FALSE(window && window->Dismissing());
  // A dismissed window may be gone by now, hence the test.
  if (built) built->Object().Destroy();
  test.Frames(2);
  EXPECT_THAT(test.log.Errors(), testing::IsEmpty());
  test.log.Clear();
}

}  // namespace

void RunSmoke(WorldTest& test, int batch, const std::function<void()>& settle) {
  for (const std::string& className : ClassesOfBatch(batch)) {
    for (const Parts parts : {Parts::Full, Parts::Bare}) {
      EXPECT_NO_THROW(LiveOnce(test, className, parts)) << className;
      settle();
    }
  }
}

}  // namespace ui
