#include "support/game/claims_test.h"

#include "app/requests/chests.h"

void ClaimsTest::Enter(LocalServer::ReadyPlayer player) {
  SignInAs(player);
  Stack().WindowschedulesAddTime(1e6f);
  Wait(0.5);
  Stack().WindowschedulesAddTime(1e6f);
}

bool ClaimsTest::Shows(const AnyRef& window) {
  return PlayUntil([&] { return Stack().IsOnTop(window) && !ui.WindowsMove(); }, 30);
}

bool ClaimsTest::BackAt(int screens) {
  return PlayUntil([&] { return Stack().Count() == screens && !ui.WindowsMove(); }, 30);
}

void ClaimsTest::ExpectBothSidesAgree() {
  Settle();
  Await(App::GetInventory());
  EXPECT_EQ(Holdings(Profile()), Holdings(server->Player(kPlayer)));
  const auto before = Holdings(Profile());
  Resync();
  EXPECT_EQ(Holdings(Profile()), before);
}
