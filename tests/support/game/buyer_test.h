#pragma once

#include "app/catalogue.h"
#include "commerce/store/store.h"
#include "data/packs/pack_item_data.h"
#include "support/game/game_test.h"
#include "support/game/holdings.h"

// A game in which things are bought. It is not signed in yet.
class BuyerTest : public AppTest {
 public:
  template <class List>
  static auto Named(const List& definitions, std::string_view name) {
    const auto found = std::ranges::find(
        definitions, name, [](const auto& definition) { return definition->AssetName(); });
    if (found == definitions.end()) throw ArgumentError(fmt::format("Nothing is named {}", name));
    return *found;
  }
  static std::shared_ptr<PackItem> NewPack(std::string_view name) {
    return Named(App::Packs(), name)->CreatePackItem();
  }

  // Changes the player on the server, and connects anew.
  void Become(const std::function<void(Json&)>& edit) {
    EditPlayer(edit);
    Resync();
  }
  // Plays until the requests of a purchase, and a reconnect that they may cause, have ended.
  void PlayOut() {
    for (int round = 0; round < 2; ++round) {
      const RealTime end = world.clock.Real() + 0.2;
      EXPECT_TRUE(PlayUntil([&] { return world.clock.Real() >= end; }));
      Settle();
    }
  }
  // Names what only one side has.
  void ExpectBothSidesAgree() {
    // What has just been asked for, such as the day's VIP points, is booked on both sides first.
    for (int calmFrames = 0; calmFrames < 3;) {
      Frames();
      calmFrames = AwaitsServer() ? 0 : calmFrames + 1;
      ASSERT_TRUE(AwaitPeer([] { return !AwaitsServer(); }));
    }
    const auto here = Holdings(Profile()), there = Holdings(server->Player(kPlayer));
    std::vector<std::string> onlyHere, onlyThere;
    std::ranges::set_difference(here, there, std::back_inserter(onlyHere));
    std::ranges::set_difference(there, here, std::back_inserter(onlyThere));
    EXPECT_EQ(onlyHere, onlyThere);
  }
};
