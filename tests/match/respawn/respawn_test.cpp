/*
 * Puts two clients, Anna and Boris, into one room and checks dying, choosing the next tank, paying
 * and rejoining from Anna's side. Input goes as touches through her real HUD. Results are then
 * read from three places that must agree: the room's own tank and profile, her local HUD and gems,
 * and the bills the room has written. Most tests leave the waiting phase, let Boris destroy Anna,
 * tap a card or button and let time run before checking. Code that touches Anna's world runs
 * inside her `In`, while `ServerTank` reaches the room's side directly.
 */
#include "battle/skills/debuff_controller.h"
#include "data/activity/activity.h"
#include "data/gear/drone_data.h"
#include "data/gear/power_up_card_data.h"
#include "data/gear/skill_data.h"
#include "data/progress/rank_data.h"
#include "data/tanks/tank_item.h"
#include "engine/canvas/controls/button.h"
#include "match/deck/gameplay_battle_deck.h"
#include "match/deck/power_up_card_button.h"
#include "match/deck/skill_panel.h"
#include "match/hud/game_hud.h"
#include "match/respawn/revenge_hud.h"
#include "match/respawn/select_tank_item.h"
#include "match/respawn/select_tank_window.h"
#include "support/battle/room_test.h"
#include "support/engine/hand.h"
#include "support/game/battle_test.h"
#include "support/ui/inspection.h"
#include "support/ui/ui_driver.h"

namespace {

// Anna has the real HUD, three tanks, 50 gems, and a rank that pays. Boris is there to kill her.
class RespawnTest : public RoomTest {
 public:
  // The delay has to be set before the room opens, and the profile filled before the HUD is built
  // and the session connects. Slots 0, 1 and 2 hold catalogue tanks 0, 3 and 11, which is why
  // later checks for slot 2 compare with `tanks[11]`.
  explicit RespawnTest(double delay = 0, std::string_view play = "FreeForAllMillbrook") {
    conditions.delay = delay;
    OpenRoom(play);
    anna = &AddClient();
    anna->In([&] {
      User::LocalProfile& player = *anna->player;
      player.Tutorials()["skipTutorials"] = {};
      player.SetStats({.Battles = 20});
      player.SetRank(catalogue.ranks[8]);
      player.SetEquippedTanks({catalogue.tanks[0]->CreateItem(), catalogue.tanks[3]->CreateItem(),
                               catalogue.tanks[11]->CreateItem()});
      player.ChangeEquippedTankByIndex(0);
      player.SetHardCurrency(50);
      hud = &ui::Build<GameHud>();
    });
    window = hud->Object().GetComponentInChildren<SelectTankWindow>(Search::IncludeInactive);
    revenge = hud->Object().GetComponentInChildren<RevengeHUD>(Search::IncludeInactive);
    Invite(*anna);
    anna->In([&] { anna->session->Connect("127.0.0.1", port); });
    boris = &Join();
    StepFor(1.5f);
  }

  // Damage is dealt in the room, then the wait is for Anna's HUD to learn of it, so it needs a
  // working connection. As with the other helpers, a failed ASSERT here ends only the helper, and
  // the test goes on.
  void Die() {
    ServerTank(*anna).InflictDamage(1'000'000, ServerTank(*boris), {}, false, false, true);
    ASSERT_TRUE(StepUntil([&] { return hud->IsRespwan(); }, 3));
    StepFor(0.5f);
  }
  void Rejoin() {
    anna->In([&] { anna->session->Reconnect(); });
    ASSERT_TRUE(StepUntil([&] { return anna->HasTank(); }));
    StepFor(0.5f);
  }
  // Waits for the room's tank, not the client's. The extra second lets the news reach Anna, so the
  // line's delay must stay below it.
  void AwaitNextLife() {
    ASSERT_TRUE(StepUntil([&] { return ServerTank(*anna).IsAlive(); }));
    StepFor(1);
  }
  // Rounds each slot still rests, as Anna's cards show it. A destroyed tank starts at 2 and loses
  // one with each later death: slot 0 destroyed gives 2, 0, 0, and slot 2 destroyed next gives 1,
  // 0, 2.
  std::vector<int> Rests() const {
    return {Card(0).CurrentRoundCount(), Card(1).CurrentRoundCount(), Card(2).CurrentRoundCount()};
  }
  // Through the screen, so that what covers it counts.
  void Tap(ui::Driver::Owner owner, std::string_view part) {
    // The spot is worked out once, so press and release land on the same pixel. The second that
    // follows gives the room time to answer, except on the slow line.
    anna->In([&] {
      const Vector2 pixel = Spot(Part(owner, part)).pixel;
      for (const TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended})
        Service<Input>().FeedTouch(0, phase, pixel);
    });
    StepFor(1);
  }
  SceneObject& Part(ui::Driver::Owner owner, std::string_view name) const {
    return ui::Driver(anna->world).Part(owner, name);
  }
  SelectTankItem& Card(int slot) const { return *window->TankItemLists()[slot]; }
  // Reads the room's profile, so it tells what was granted and not merely what the window
  // highlights.
  int SlotInRoom() const { return ServerTank(*anna).UserProfile()->Profile().EquippedTankIndex(); }
  int Gems() const { return anna->player->HardCurrency(); }
  // Adds up what the room charged, as a positive number whichever sign the bills carry. It should
  // equal 50 minus `Gems()` once both sides have settled.
  int Billed() const {
    int sum = 0;
    for (const LocalServer::Bill& bill : bills) sum += bill.hardCurrency;
    return std::abs(sum);
  }
  void Picture(std::string_view name) {
    anna->In([&] { ui::Picture(anna->world, name); });
  }

  RoomClient *anna, *boris;
  Ref<GameHud> hud;
  Ref<SelectTankWindow> window;
  Ref<RevengeHUD> revenge;
};

class DistantRespawnTest : public RespawnTest {
 public:
  DistantRespawnTest() : RespawnTest(0.2) {}
};

struct SlowLineRespawnTest : RespawnTest {
  // Longer than the second that `Tap` lets pass, so a check right after a tap sees Anna's side
  // before the room's answer is back.
  SlowLineRespawnTest() : RespawnTest(1.5) {}
};

struct PointsWarRespawnTest : RespawnTest {
  PointsWarRespawnTest() : RespawnTest(0, "PointsWarMillbrook") {}
};

struct OneLifeRespawnTest : RespawnTest {
  OneLifeRespawnTest() : RespawnTest(0, "ChallengeMillbrook") {}
};

using testing::ElementsAre;
using FirstBattleTest = BattleTest;

TEST_F(FirstBattleTest, ANewPlayersEmptySlotsTellWhatTheyNeed) {
  EnterBattle("FreeForAllSaltpan");
  const SelectTankWindow& window = *Ref(world.FindFirst<SelectTankWindow>());
  ui::Picture(world, "respawn_first");
  SelectTankItem &own = *window.TankItemLists()[0], &empty = *window.TankItemLists()[2];
  ui::Driver ui(world);
  const Def<RankData> rank = Catalogue::Current().ranks[5];
  // The first case describes slot 1 while slot 2 is shown, so its needs don't apply and the plain
  // text is expected. The others describe slot 2 itself.
  const std::pair<User::BuildFactoryData::BuildSolt, std::string> cases[] = {
      {{.soltIndex = 1}, "Empty slot"},
      {{.soltIndex = 2}, "Ready to build"},
      {{.soltIndex = 2, .battleTotal = 4}, "Battles to open: 4"},
      {{.soltIndex = 2, .battleTotal = 6}, "Opens at level 4"},
      {{.soltIndex = 2, .rank = rank, .battleTotal = 6},
       "Rank " + rank->TitleWithoutGrade() + " and player level 4"}};
  for (const auto& [needs, text] : cases) {
    // The needs are replaced as a whole, so nothing carries over from the case before. The slot
    // must be shown again to take up the new text.
    User::Activity::Current().BuildFactoryData = User::BuildFactoryData{{needs}};
    empty.ShowSlot(2);
    EXPECT_EQ(ui.TextOf(empty, "_stateText"), text);
  }
  Hand(world).Tap(empty);
  EXPECT_EQ(window.Selected(), &own);
}

TEST_F(RespawnTest, ATankChosenBeforeTheMatchIsDriven) {
  Tap(Card(2), "_tankIcon");
  Picture("respawn_start");
  SkipWaitingPhase();
  EXPECT_FALSE(window->ActiveSelf());
  EXPECT_EQ(SlotInRoom(), 2);
  EXPECT_EQ(anna->Tank().Tank()->Data(), catalogue.tanks[11]);
}

TEST_F(RespawnTest, AButtonGoesBackToTheFirstTank) {
  Tap(Card(2), "_tankIcon");
  // Slot 0 is also where Anna starts. Without this check the test would pass even if neither tap
  // did anything.
  ASSERT_EQ(SlotInRoom(), 2);
  Tap(window, "_startTankButton");
  EXPECT_EQ(window->Selected(), &Card(0));
  EXPECT_EQ(SlotInRoom(), 0);
}

TEST_F(RespawnTest, TheSkillPanelFollowsTheTankThatTheRoomGrants) {
  anna->In([&] {
    anna->Tank().UserProfile()->Profile().EquippedTanks()[2]->SetEquippedDrone(
        Get<DronePowerUpData>("Tinker")->CreateItem());
  });
  Tap(Card(2), "_tankIcon");
  auto* skills = hud->Object().GetComponentInChildren<SkillPanel>(Search::IncludeInactive);
  EXPECT_TRUE(Part(skills, "_techDroneContent").ActiveSelf());
}

TEST_F(RespawnTest, ARejoinEndsWhatBlindedTheTankAndBarredItsCards) {
  SkipWaitingPhase();
  anna->In([&] {
    for (const char* debuff : {"Blindness", "Scrambled"})
      DebuffController::Inflict(anna->Tank(), Get<SkillData>(debuff));
  });
  // Both checks look their parts up anew at each call, so the same question can be put before and
  // after the rejoin.
  const auto seesBars = [&] { return Part(hud, "_energyLayer").ActiveSelf(); };
  const auto isBarred = [&] {
    return Part(hud->BattleDeck().ButtonOf(0), "_noUserCard").ActiveSelf();
  };
  EXPECT_FALSE(seesBars());
  EXPECT_TRUE(isBarred());
  Cut(*anna);
  // Some time has to pass while the line is cut, so that Anna's side goes through the loss before
  // it connects again.
  StepFor(0.2f);
  Rejoin();
  EXPECT_TRUE(seesBars());
  EXPECT_FALSE(isBarred());
}

TEST_F(PointsWarRespawnTest, ABoosterWhoseAppearanceWasMissedIsMarkedWithItsHolder) {
  SkipWaitingPhase();
  const auto isMarked = [&] { return Part(hud, "_integralObject").ActiveSelf(); };
  EXPECT_FALSE(isMarked());
  // Boris gets the booster first and is only then put 8 units from Anna. The mark must therefore
  // come from the state he already has when he gets near.
  ServerTank(*boris).InitPossessIntegralBooster(true, 100, 1);
  ServerTank(*boris).ForceState({.position = ServerTank(*anna).Position() + Vector3(8, 0, 0)});
  StepFor(1);
  EXPECT_TRUE(isMarked());
}

TEST_F(RespawnTest, ARejoinFreesACardThatWaitsForItsEffect) {
  SkipWaitingPhase();
  PowerUpCardButton& card = *hud->BattleDeck().ButtonOf(0);
  anna->In([&] { card.PowerUpActivated(10); });
  Cut(*anna);
  StepFor(0.2f);
  Rejoin();
  EXPECT_FALSE(card.Activated());
}

TEST_F(RespawnTest, ARejoinLeavesAUsedUpCardAway) {
  SkipWaitingPhase();
  const Def<PowerUpCardData> used = Get<PowerUpCardData>("Shield"),
                             held = Get<PowerUpCardData>("Sentry");
  TankNetwork::BattleProfile& card = *ServerTank(*anna).UserProfile();
  card.Profile().SetBattleDeck({used, held, nullptr});
  card.Profile().SetCards({{used, 1}, {held, 1}});
  // One Shield is owned, but the battle's record says 0 are left, and that record must win after
  // the rejoin. Sentry stays on the second button and doesn't move up into the gap.
  card.Stats().AddCard(IdOf(used), 0);
  Cut(*anna);
  StepFor(0.2f);
  Rejoin();
  EXPECT_TRUE(hud->BattleDeck().ButtonOf(0)->Empty());
  EXPECT_EQ(hud->BattleDeck().ButtonOf(1)->CardData(), held);
}

TEST_F(RespawnTest, TheNextTankComesByItselfWhileTheDestroyedOneRests) {
  SkipWaitingPhase();
  Die();
  Picture("respawn_dead");
  EXPECT_FALSE(Part(hud, "_joystick").ActiveInHierarchy());
  EXPECT_EQ(Card(0).CurrentRoundCount(), 2);
  EXPECT_EQ(SlotInRoom(), 1);
  // A resting tank can't be chosen, so the room keeps slot 1, which it picked by itself.
  Tap(Card(0), "_tankName");
  EXPECT_EQ(SlotInRoom(), 1);
  Tap(Card(2), "_tankIcon");
  Tap(window, "_acticeScroeButton");
  Picture("respawn_no_scores");

  // Nothing is bought here. The new life comes by waiting, in the tank tapped last, and the 50
  // gems stay whole.
  ASSERT_TRUE(StepUntil([&] { return !hud->IsRespwan(); }));
  EXPECT_FALSE(window->ActiveSelf());
  EXPECT_TRUE(Part(hud, "_joystick").ActiveInHierarchy());
  EXPECT_EQ(anna->Tank().Tank()->Data(), catalogue.tanks[11]);
  EXPECT_EQ(Gems(), 50);
}

TEST_F(RespawnTest, InstantRespawnsGrowDearerAsTheRoomBillsThem) {
  SkipWaitingPhase();
  // Gems left after each purchase: the prices are 2, 2, 2, 4, 8 and 16. After the third, 44 are
  // left and the bills add up to 6.
  for (const int left : {48, 46, 44, 40, 32, 16}) {
    Die();
    Tap(window, "_respawnButton");
    EXPECT_TRUE(anna->Tank().IsAlive());
    EXPECT_EQ(Gems(), left);
    EXPECT_EQ(Billed(), 50 - left);
  }
  // With 16 gems left the seventh purchase fails. It must neither take gems nor raise the count.
  Die();
  Tap(window, "_respawnButton");
  EXPECT_TRUE(anna->Tank().IsDead());
  EXPECT_EQ(Gems(), 16);
  EXPECT_EQ(hud->RespwanCount, 6);
}

TEST_F(SlowLineRespawnTest, ARespawnBoughtTooLateCostsNothingAndMakesNoneDearer) {
  SkipWaitingPhase();
  Die();
  // The room has already given the new life for free, but the news is still on its way, so Anna's
  // window is open and the button can be tapped.
  ASSERT_TRUE(StepUntil([&] { return ServerTank(*anna).IsAlive(); }));
  Tap(window, "_respawnButton");
  EXPECT_EQ(Gems(), 48);
  // The 2 gems were taken at once on Anna's side. By the end of this wait the room's refusal has
  // arrived and they are back.
  StepFor(5);  // The shield of a new life.
  EXPECT_EQ(Gems(), 50);
  Die();
  // The refused purchase wasn't counted, so the next respawn still has the first price.
  EXPECT_EQ(hud->RespwanCount, 0);
}

TEST_F(RespawnTest, TheDestroyedTankIsBoughtBackForThePriceShown) {
  SkipWaitingPhase();
  Die();
  const std::string price = ui::Driver(anna->world).TextOf(Card(0), "_resetPrice");
  Tap(Card(0), "_resetButton");
  EXPECT_TRUE(anna->Tank().IsAlive());
  // Left alone, the room would move on to slot 1. The purchase has to bring back the destroyed
  // tank itself.
  EXPECT_EQ(SlotInRoom(), 0);
  EXPECT_EQ(std::to_string(50 - Gems()), price);
  EXPECT_EQ(Billed(), 50 - Gems());
}

TEST_F(DistantRespawnTest, TheRoomGrantsWhatTheWindowOffers) {
  SkipWaitingPhase();
  Die();
  Tap(Card(2), "_tankIcon");
  AwaitNextLife();
  EXPECT_EQ(SlotInRoom(), 2);

  Die();
  // Slot 0 was destroyed first and has rested one round since, and slot 2 has just been destroyed.
  EXPECT_THAT(Rests(), ElementsAre(1, 0, 2));
  Tap(Card(2), "_resetButton");
  AwaitNextLife();
  EXPECT_EQ(SlotInRoom(), 2);
  EXPECT_EQ(Billed(), 50 - Gems());

  Die();
  // Slot 2 was bought back and destroyed again, so it starts over at 2, while slot 0 has finished
  // its rest.
  EXPECT_THAT(Rests(), ElementsAre(0, 0, 2));
  Tap(Card(1), "_tankIcon");
  AwaitNextLife();
  EXPECT_EQ(SlotInRoom(), 1);
}

TEST_F(RespawnTest, ARejoinNeitherCountsADeathTwiceNorMissesOne) {
  SkipWaitingPhase();
  Die();
  Tap(Card(2), "_tankIcon");
  Cut(*anna);
  StepFor(0.2f);
  Rejoin();
  ASSERT_TRUE(anna->Tank().IsDead());
  // The rejoin reports the same death again. Slot 0 must still rest 2 rounds, and the choice of
  // slot 2 must survive.
  EXPECT_THAT(Rests(), ElementsAre(2, 0, 0));
  EXPECT_EQ(window->Selected(), &Card(2));
  AwaitNextLife();
  EXPECT_EQ(SlotInRoom(), 2);

  Cut(*anna);
  // `Die` can't be used here, as it waits for Anna's HUD and her line is cut.
  ServerTank(*anna).InflictDamage(1'000'000, ServerTank(*boris), {}, false, false, true);
  AwaitNextLife();
  EXPECT_EQ(SlotInRoom(), 1);
  Rejoin();
  Die();
  // Slot 0 goes from 2 to 0 only if the death during the cut was counted too. Slot 2, lost in that
  // death, is down to 1, and slot 1 has just been destroyed.
  EXPECT_THAT(Rests(), ElementsAre(0, 2, 1));
  EXPECT_EQ(window->Selected(), &Card(0));
  EXPECT_EQ(SlotInRoom(), 0);
}

TEST_F(RespawnTest, APurchaseLostWithTheConnectionLeavesNoButtonDead) {
  SkipWaitingPhase();
  Die();
  Button& respawn = *Part(window, "_respawnButton").GetComponent<Button>();
  // Request and disconnect happen in one go, with no step between them in which the room could
  // answer and free the button.
  anna->In([&] {
    window->OnPackPurchaseRequest(Card(0));
    EXPECT_FALSE(respawn.Interactable());
    anna->session->ClientState().SetStatus(ClientState::StatusType::Disconnected);
  });
  EXPECT_TRUE(respawn.Interactable());
}

TEST_F(RespawnTest, ARejoinKeepsARevengeOfferedOrBought) {
  SkipWaitingPhase();
  Die();
  Tap(window, "_respawnButton");
  ASSERT_TRUE(revenge->IsShown());
  Cut(*anna);
  StepFor(0.2f);
  // The offer disappears while the line is cut, so its return below is the work of the rejoin.
  EXPECT_FALSE(revenge->IsShown());
  Rejoin();
  EXPECT_TRUE(revenge->IsShown());
  Tap(revenge, "_revengeButton");
  ASSERT_TRUE(revenge->TrackingEnemy());
  Cut(*anna);
  StepFor(0.2f);
  Rejoin();
  EXPECT_TRUE(revenge->TrackingEnemy());
  EXPECT_FALSE(revenge->IsShown());
  EXPECT_EQ(anna->Tank().WhoKilledMe(), boris->Tank().UserId());
}

TEST_F(OneLifeRespawnTest, NobodyWithoutALifeLeftIsOfferedRevenge) {
  SkipWaitingPhase();
  // Not `Die`, which insists that the HUD enters its respawn state. A fixed wait is enough here.
  ServerTank(*anna).InflictDamage(1'000'000, ServerTank(*boris), {}, false, false, true);
  StepFor(3);
  ASSERT_TRUE(anna->Tank().IsDead());
  Picture("respawn_never");
  EXPECT_FALSE(revenge->IsShown());
  anna->In([&] { hud->HideRespawnWindow(); });
  EXPECT_FALSE(revenge->IsShown());
}

// While the kill camera flies, his client doesn't know yet that he is dead.
TEST_F(OneLifeRespawnTest, TheRoomsWordAboutTheLastDeathOffersNoRevengeEither) {
  SkipWaitingPhase();
  anna->In([&] {
    ASSERT_TRUE(anna->Tank().IsAlive());
    // Raised by hand while Anna's tank still counts as alive, so a check for a dead tank alone
    // would let the offer through.
    Service<TankNetwork::TankRestNews>().Arrived.Raise({.killedBy = boris->Tank().UserId()});
  });
  EXPECT_FALSE(revenge->IsShown());
}

TEST_F(RespawnTest, RevengeIsOfferedAfterTheRespawnUntilItIsBought) {
  SkipWaitingPhase();
  Die();
  EXPECT_FALSE(revenge->IsShown());
  Tap(window, "_respawnButton");
  Picture("respawn_revenge");
  ASSERT_TRUE(revenge->IsShown());
  EXPECT_EQ(Part(hud, "_killFeed").Parent()->name, "_killFeedBottomPanel");

  // Both are read before the tap, because the purchase changes the gems and may change the price.
  const int gems = Gems(), price = anna->In([&] { return hud->GetRevengeCost(); });
  Tap(revenge, "_revengeButton");
  EXPECT_TRUE(revenge->TrackingEnemy());
  StepFor(0.5f);
  EXPECT_EQ(Part(hud, "_killFeed").Parent()->name, "_killFeedCenterPanel");
  EXPECT_FALSE(revenge->IsShown());
  EXPECT_EQ(Gems(), gems - price);
  // The bills now hold the respawn and the revenge together.
  EXPECT_EQ(Billed(), 50 - Gems());

  // A new death ends the bought tracking, and the next respawn brings a fresh offer. That offer
  // goes away once Boris himself is destroyed.
  Die();
  Tap(window, "_respawnButton");
  EXPECT_FALSE(revenge->TrackingEnemy());
  EXPECT_TRUE(revenge->IsShown());
  ServerTank(*boris).InflictDamage(1'000'000, ServerTank(*anna), {}, false, false, true);
  StepFor(1);
  EXPECT_FALSE(revenge->IsShown());
}

}  // namespace
