// Bots play the cards of their decks, in matches that nobody steers.
#include "battle/powerups/power_up_controller_base.h"
#include "data/gear/power_up_card_data.h"
#include "data/tanks/tank_item.h"
#include "support/battle/room_test.h"
#include "support/battle/shipped_match_test.h"

namespace {

// Null entries are skipped before `holds` is asked, so the predicates may use the tank freely. An
// empty list gives false.
template <class Tanks>
bool Any(const Tanks& tanks, auto holds) {
  return std::ranges::any_of(tanks, [&](const auto& tank) { return tank && holds(*tank); });
}

using OfflineBotCardsTest = ShippedMatchTest;

TEST_F(OfflineBotCardsTest, OneIsPlayedByTheClockAndOneInNeedAndBothEnd) {
  StartOffline("FreeForAllMillbrook");
  for (TankController* tank : Tanks()) {
    if (tank->IsBot())
      tank->UserProfile()->BattleDeck() = {Get<PowerUpCardData>("Shield"),
                                           Get<PowerUpCardData>("Nitro")};
  }
  // The condition is asked before each step and once more after the last. With 60 that makes up to
  // 61 checks around 60 steps. A success is asked twice in a row, so `done` must still hold when
  // it is repeated without a step between.
  const auto within = [&](int seconds, auto done) {
    for (; seconds > 0 && !done(); --seconds) StepFor(1);
    return done();
  };
  EXPECT_TRUE(within(60, [&] {
    return Any(Tanks(), [](auto& tank) { return tank.MovementModifier.Count() > 0; });
  }));
  EXPECT_TRUE(within(60, [&] {
    if (Any(Tanks(), std::mem_fn(&TankController::IsShielded))) return true;
    // The shield is looked for first, and the energy is cut only while there is none. Each round
    // sets every living tank, the player's too, to a sixth of its maximum, so one that came back
    // to life in the meantime is in need as well.
    for (TankController* tank : Tanks()) {
      if (tank->IsAlive()) tank->SetEnergy(tank->MaxEnergy() / 6);
    }
    return false;
  }));

  // With empty decks no bot can start another card, so what is still in the world after the wait
  // would be a card that failed to end.
  for (TankController* tank : Tanks()) tank->UserProfile()->BattleDeck().clear();
  StepFor(9);
  EXPECT_FALSE(world.FindFirst<PowerUpControllerBase>());
  EXPECT_FALSE(Any(Tanks(), [](auto& tank) {
    return tank.IsShielded || tank.ArmorModifier.Count() + tank.MovementModifier.Count() > 0;
  }));
  EXPECT_THAT(log.Errors(), testing::IsEmpty());
}

using RoomBotCardsTest = RoomTest;

TEST_F(RoomBotCardsTest, AVeteranSeesThemPlayed) {
  OpenRoom("FreeForAllMillbrook", RoomServer::Room::DefaultConfig());
  RoomClient& veteran = Join([&](User::Profile& card) {
    card.SetStats({.Battles = 50});
    card.EquippedTanks()[1] = Get<TankData>("Monolith")->CreateItem();
  });
  // The shield of a new life is a card too, so only a first life counts.
  const auto isFromDeck = [&](PowerUpControllerBase* card) {
    // A card without a caster does not count, and it has to be sorted out before its caster's id
    // is used to find the client.
    if (!card->Caster()) return false;
    const TankController& caster = *session.FindClient(card->CasterId())->TankController;
    return caster.IsBot() && caster.UserProfile()->Stats().deaths == 0;
  };
  // Ids are collected over all steps, so a bot that plays several cards counts once and the two
  // casters need not play at the same time.
  std::set<int> casters;
  EXPECT_TRUE(StepUntil(
      [&] {
        for (auto* card : veteran.world.FindAll<PowerUpControllerBase>()) {
          if (isFromDeck(card)) casters.insert(card->CasterId());
        }
        return casters.size() >= 2;
      },
      120));
  EXPECT_THAT(log.Errors(), testing::IsEmpty());
}

}  // namespace
