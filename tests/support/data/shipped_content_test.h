// For tests that play with the game's own content; docs/game_content.md tells what it holds.
#pragma once

#include "support/data/definitions_test.h"

// Gives the current world the shipped catalogue; a mistake in it fails the test.
Catalogue& InstallShippedContent();

//   TEST_F(ShippedContentTest, ...) { auto tank = Get<TankData>("Thistle")->CreateItem(); }
class ShippedContentTest : public DefinitionsTest {
 public:
  Catalogue& catalogue = InstallShippedContent();
};
