// What the player of this device is shown, and what is his alone.
#include <sanitizer/allocator_interface.h>

#include "battle/hud.h"
#include "data/clans/social_card_item_data.h"
#include "support/battle/tank_test.h"

using testing::Contains;
using testing::ElementsAre;
using testing::Not;

namespace {

// Writes the calls down as text in the order they arrive, so a test can compare the whole sequence
// and notice a call too many.
struct NotingHud : Component, BattleHud {
  void HitMe(float degrees) override { seen.push_back(fmt::format("hit from {:.0f}", degrees)); }
  void AmmosTip(const Def<AmmoData>& ammo, int, bool) override { seen.push_back(ammo->Name()); }
  void StopUseWarCard(bool barred) override { seen.push_back(barred ? "barred" : "free"); }
  void ShowRespawnWindow(float) override { seen.push_back("respawn window"); }
  void SpectateGame() override { seen.push_back("spectate"); }

  std::vector<std::string> seen;
};

struct OwnTank : TankTest {
  OwnTank()
      : TankTest({{"SocialCardItemData", R"([{"name": "Banner", "_buyerLimit": 2,
            "_baseAttributesChange": {"_totalEnergy": {"_scale": 1.25}},
            "_attributesChange": {"_totalEnergy": {"_scale": 1.125}}}])"},
                  {"ClanData", R"([{"name": "Clans", "_store": {"cards": ["Banner"]}}])"}}) {
    // The body runs after the members are made, so the HUD already exists here although it is
    // declared last.
    CurrentImplementation<BattleHud>::Set(hud);
    own.SetOfflineLocalPlayer(true);
    Steps();
  }

  TankController& own = range.AddTank();
  TankController& enemy = range.AddTank({-30, 0, 0}, 90);
  NotingHud& hud = Add<NotingHud>();
};

TEST_F(OwnTank, TheHudHearsOnlyOfHisOwnShotsAndDebuffs) {
  Shoot(enemy);
  // True means barred, as the HUD's answer to the player's own tank shows below; for the enemy
  // nothing may be added.
  enemy.SetIsEnableUseCard(true);
  EXPECT_THAT(hud.seen, ElementsAre("hit from 90"));
  Shoot(own);
  own.SetIsEnableUseCard(true);
  EXPECT_THAT(hud.seen, ElementsAre("hit from 90", "Shell", "barred"));
}

TEST_F(OwnTank, AWindowFollowsHisDeathUnlessHeIsBackAlready) {
  const auto die = [&](bool instantRespawn) {
    own.ClientKilled(&enemy, false, true);
    if (instantRespawn) own.InstantRespawnTime();
    // Drops what the death itself reported, so that the result holds just what the following
    // second brings.
    hud.seen.clear();
    Steps(30);
    return hud.seen;
  };
  EXPECT_THAT(die(true), Not(Contains("respawn window")));
  EXPECT_THAT(die(false), ElementsAre("respawn window"));
  own.SetDontRespawn(true);
  EXPECT_THAT(die(false), ElementsAre("spectate"));
  EXPECT_TRUE(own.Spectating);
}

TEST_F(OwnTank, AClanCardCountsOnItsSlotUpToItsBuyerLimit) {
  using namespace HandlerResponses::Clans;
  // Five buyers meet a limit of 2. In slot 0 the card gives 1.25 for itself and 0.125 for each of
  // two buyers, 1.5 in all and thus 1500; in slot 1 it adds nothing.
  const ClanStore store{.cardInfos = {{TestId("Banner"), std::vector<UniqueId>(5)}}};
  for (const auto& [slot, energy] : {std::pair{0, 1500}, {1, 1000}}) {
    const ClanUserCard card{.cardId = TestId("Banner"),
                            .expire = Time::Device().Utc().AddSeconds(3600),
                            .slot = slot,
                            .cardType = "flag"};
    own.UserProfile()->SetClanCardInfo({&card, 1}, &store);
    own.InitClanCardAttributes();
    own.CacheAttributes();
    EXPECT_EQ(own.MaxEnergy(), energy);
  }
}

TEST_F(OwnTank, TheRadioReachesAsFarAsJammingLeavesIt) {
  enemy.RadioJammingModifier.Put(TestId("jammer"), ScaleBias::Scaled(1.98f));
  EXPECT_FALSE(own.HasSignalToReach(enemy));
  own.RadioSignalModifier.Put(TestId("aerial"), ScaleBias::Biased(11));
  EXPECT_TRUE(own.HasSignalToReach(enemy));
}

#if __has_feature(address_sanitizer)
// Outside the test because the hook is a plain function pointer and its lambda can capture
// nothing. Being per thread, it leaves out allocations made on other threads.
thread_local int allocations = 0;

TEST_F(OwnTank, DrivingAndShootingAllocateNothing) {
  __sanitizer_install_malloc_and_free_hooks([](const volatile void*, size_t) { ++allocations; },
                                            [](const volatile void*) {});
  // The HUD's growing list of strings would itself allocate.
  hud.DestroyNow();
  // The wall holds the driving tank in the enemy's line of fire, so moving, colliding and being
  // hit all go on while allocations are counted.
  range.AddWall({0, 1, 5}, {40, 2, 2});
  own.MoveDirection({0, 1});
  enemy.FireButtonState(true);
  Steps(90);
  // The first three seconds may still allocate, as buffers grow to their size; counting starts
  // after them.
  allocations = 0;
  Steps(180);
  EXPECT_EQ(allocations, 0);
  // Guards against an idle run: a shot every 2 seconds gives hits at about 0, 2, 4, 6 and 8 of the
  // 9 seconds.
  EXPECT_EQ(own.TimesHit(), 5);
}
#endif

}  // namespace
