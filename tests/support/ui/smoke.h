// One test for every window and widget that a program has registered. A row runs it on a fixture
// that gives its classes what they need:
//   struct GameSmoke : GarageTest, testing::WithParamInterface<ui::SmokeCase> {};
//   TEST_P(GameSmoke, Lives) { ui::RunSmoke(*this, GetParam()); }
//   INSTANTIATE_TEST_SUITE_P(All, GameSmoke, testing::ValuesIn(ui::SmokeCases()), ui::SmokeName);
#pragma once

#include "support/engine/world_test.h"
#include "ui/build.h"

namespace ui {

struct SmokeCase {
  std::string className;
  Parts parts;
};

// Each class that derives from `Wired`, full and bare.
std::vector<SmokeCase> SmokeCases();
std::string SmokeName(const testing::TestParamInfo<SmokeCase>& info);

// Builds it, copies it, shows it, runs two seconds, dismisses and destroys it; no part may be
// missing and no error logged. `setUp` gives a class what it needs before it is shown. With
// BRAKMOR_PICTURES set, this takes a picture of each.
void RunSmoke(WorldTest& test, const SmokeCase& smoke,
              const std::function<void(Component&)>& setUp = {});

}  // namespace ui
