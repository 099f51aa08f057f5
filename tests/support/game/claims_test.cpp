/*
 * Drives the garage by taps and compares what the player owns with the server's record. Signing in
 * also installs a gate that reports a reward in progress for as long as the fixture's flag is set.
 * The waits for windows need both the right stack and no movement, so that a following tap meets a
 * window at rest.
 */
#include "support/game/claims_test.h"

#include "app/requests/chests.h"
#include "metagame/session/metagame_handler_client.h"
#include "support/game/letters.h"
#include "ui/screen_hooks.h"

namespace {

struct HoldingGate final : ui::PopupGate {
  // The gate keeps a reference to the fixture's flag, not a copy, so a test can change
  // `holdsPopups` at any time after signing in.
  explicit HoldingGate(const bool& holds) : holds(holds) {}
  bool ReceivingReward() const override { return holds; }
  const bool& holds;
};

}  // namespace

void ClaimsTest::Enter(LocalServer::ReadyPlayer player) {
  SignInAs(player);
  world.Provide<ui::PopupGate>(std::make_shared<HoldingGate>(holdsPopups));
  Wait(0.5);
}

bool ClaimsTest::Shows(const AnyRef& window) {
  return PlayUntil([&] { return Stack().IsOnTop(window) && !ui.WindowsMove(); }, 30);
}

bool ClaimsTest::BackAt(int screens) {
  return PlayUntil([&] { return Stack().Count() == screens && !ui.WindowsMove(); }, 30);
}

void ClaimsTest::PressBackToHome() {
  while (Stack().Count() > 1) {
    ui.PressBack();
    Wait(1);
  }
}

void ClaimsTest::ExpectHoldings(const std::multiset<std::string>& expected) {
  std::vector<std::string> differences;
  // Both sides have to be sorted, and duplicates count: two of a thing against one leave one
  // difference.
  std::ranges::set_symmetric_difference(Holdings(Profile()), expected,
                                        std::back_inserter(differences));
  EXPECT_THAT(differences, testing::IsEmpty());
}

long ClaimsTest::LettersWithCoins(int coins) {
  // The reconnect comes first, so that the letters are asked for in a new visit.
  Resync();
  Await(App::GetMetagameHandlerClient().GetUserEmails());
  return CountLettersWith([=](const auto& annex) { return annex.softCurrency == coins; });
}

void ClaimsTest::ExpectBothSidesAgree() {
  Settle();
  Await(App::GetInventory());
  EXPECT_TRUE(AwaitPeer([] { return !AwaitsServer(); }));  // Meanwhile it may have asked for more.
  ExpectHoldings(Holdings(server->Player(kPlayer)));
  // Taken after the comparison with the server, so the second check shows only what the reconnect
  // itself changed.
  const auto before = Holdings(Profile());
  Resync();
  ExpectHoldings(before);
}
