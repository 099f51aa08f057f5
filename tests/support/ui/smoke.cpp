#include "support/ui/smoke.h"

#include "engine/base/strings.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"
#include "support/engine/photographer.h"
#include "support/ui/ui_driver.h"
#include "ui/window.h"

namespace ui {

std::vector<SmokeCase> SmokeCases() {
  World world;  // Constructors may ask for one.
  std::vector<SmokeCase> cases;
  for (const ComponentClass* kind : ComponentClass::All()) {
    if (!kind->create || !dynamic_cast<IWired*>(kind->create().get())) continue;
    cases.push_back({kind->name, Parts::Full});
    cases.push_back({kind->name, Parts::Bare});
  }
  return cases;
}

std::string SmokeName(const testing::TestParamInfo<SmokeCase>& info) {
  std::string name = info.param.className + '_' + EnumName(info.param.parts);
  std::ranges::replace_if(name, [](char c) { return !std::isalnum(c); }, '_');
  return name;
}

void RunSmoke(WorldTest& test, const SmokeCase& smoke,
              const std::function<void(Component&)>& setUp) {
  Driver driver(test.world);
  const Ref<Component> built = &Build(smoke.className, &driver.Root(),
                                      {.parts = smoke.parts, .prepare = [](Component& whole) {
                                         EXPECT_THAT(MissingParts(whole), testing::IsEmpty());
                                       }});
  Instantiate(*built, &driver.Root().AddChild("Copy", false)).Object().Parent()->DestroyNow();
  if (setUp) setUp(*built);

  const Ref<GameScreen::Window> window = built->GetComponent<GameScreen::Window>();
  if (window) window->Show();
  test.RunFor(2);
  if (smoke.parts == Parts::Full) Photographer(test.world).Save(smoke.className);
  if (window) window->Dismiss();
  driver.Settle();
  EXPECT_FALSE(window && window->Dismissing());
  if (built) built->Object().Destroy();
  test.Frames(2);
  EXPECT_THAT(test.log.Errors(), testing::IsEmpty());
}

}  // namespace ui
