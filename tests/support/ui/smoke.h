// The smoke test of every window and widget that a program has registered. A layer runs it on a
// fixture that gives its classes what they need. Fixtures are dear, so each serves a batch:
//   struct GameSmoke : GarageTest, testing::WithParamInterface<int> {};
//   TEST_P(GameSmoke, Lives) { ui::RunSmoke(*this, GetParam()); }
//   INSTANTIATE_TEST_SUITE_P(All, GameSmoke, testing::Range(0, ui::kSmokeBatches));
// With BRAKMOR_SMOKE=Store it runs only the classes whose names hold that text.
#pragma once

#include "support/engine/world_test.h"

namespace ui {

inline constexpr int kSmokeBatches = 8;

// Takes each class of the batch that derives from `Wired`, once full and once bare: builds it,
// copies it, shows it, runs two seconds, dismisses and destroys it. No part may be missing and no
// error logged. The windows are empty here; `Driver::Present` inspects one with real data.
// `settle` runs after each class, to let a server answer before the clock goes on.
void RunSmoke(
    WorldTest& test, int batch, const std::function<void()>& settle = [] {});

}  // namespace ui
