#include <sanitizer/allocator_interface.h>

#include "app/scenes.h"
#include "match/leave_battle.h"
#include "support/game/battle_test.h"

namespace {

struct Rounds : BattleTest {
  // From the garage into a battle and back.
  void Play(int count) {
    for (int i = 0; i < count; ++i) {
      EnterBattle("FreeForAllMillbrook");
      RunFor(2);
      LeaveBattle();
      ASSERT_TRUE(PlayUntil([] { return App::State() == App::AppState::Menus; }));
      Settle();
      RunFor(2);
    }
    log.Clear();
    server->ForgetReceived();
  }
  size_t Components() { return world.FindAll<Component>(Search::IncludeInactive).size(); }
};

#if __has_feature(address_sanitizer)
TEST_F(Rounds, TwentyBattlesLeaveNoMemoryBehind) {
  Play(3);
  const size_t components = Components(), bytes = __sanitizer_get_current_allocated_bytes();
  Play(17);
  EXPECT_EQ(Components(), components);
  // A forgotten battle has megabytes. The server keeps its last answers, and texts vary a little.
  EXPECT_LT(static_cast<int64_t>(__sanitizer_get_current_allocated_bytes() - bytes), 400'000);
}
#endif

}  // namespace
