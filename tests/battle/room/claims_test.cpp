// What players ask of a room, honestly and not.
#include "battle/modes/game_status.h"
#include "battle/session/match/respawn_price.h"
#include "data/gear/ammo_data.h"
#include "data/gear/power_up_card_data.h"
#include "data/gear/skill_data.h"
#include "data/packs/pack_item_data.h"
#include "data/progress/player_level_data.h"
#include "data/progress/rank_data.h"
#include "data/tanks/tank_item.h"
#include "profile/inventory/inventory.h"
#include "support/battle/room_test.h"

namespace {

using namespace TankNetwork;
using namespace TankNetworkEvents;
using testing::ElementsAre;

// Anna asks and Boris looks on, or is her killer. Most requests are sent as raw messages, past the
// checks of her own client, so that the room has to judge them. Its verdict is read from the
// bills, from the answers on her display and from the copies of her tank.
class RoomClaimsTest : public RoomTest {
 protected:
  // The values are the places in Anna's deck below and must keep its order. The third card is in
  // the deck, but she owns none of it.
  enum Slot : int16_t { kNitro, kAirstrike, kNotHeld };

  RoomClaimsTest() {
    OpenRoom();
    anna = &Join([&](User::Profile& card) {
      card.SetRank(Get<RankData>("Sergeant"));
      card.SetPlayerLevel(Get<PlayerLevelData>("Level10"));
      card.SetBattleDeck({nitro, airstrike, Get<PowerUpCardData>("Shield")});
      card.SetCards({{nitro, 2}, {airstrike, 1}});
      card.SetAmmo({{dart, 1}});
    });
    boris = &Join([&](User::Profile& card) {
      card.SetBattleDeck({nitro});
      card.SetCards({{nitro, 2}});
    });
  }

  // The message is sent from within her client's world. The three steps let it reach the room and
  // the answer come back.
  void Send(int16_t id, const auto& body) {
    anna->In([&] { anna->session->SendToServer(id, body); });
    Steps(3);
  }
  void PlayCard(int16_t slot, Vector3 position = Vector3(0)) {
    Send(ClientActivatePowerUpCard, PowerUpCardEvent{Tank().UserId(), slot, position});
  }
  void KillAnna() {
    // The damage equals her full energy and is credited to Boris, which gives her a killer for a
    // revenge. It has to come after the shield of a new life has ended.
    Tank().InflictDamage(Tank().MaxEnergy(), ServerTank(*boris), {}, false, false, true);
    Steps(3);
  }
  // The room's copy of her tank, which decides; anna->Tank() is the copy in her client. Tests
  // compare the two to see that a verdict has arrived.
  TankController& Tank() const { return ServerTank(*anna); }
  UniqueId AnnaId() const { return anna->player->PublicId(); }
  int Spent() const {
    int sum = 0;
    // Spending is billed as a negative amount, so the sign is turned to give a positive total.
    for (const LocalServer::Bill& bill : bills) sum -= bill.hardCurrency;
    return sum;
  }
  // Counts shells and cards alike: what was bought adds to the sum and what was used lowers it, so
  // -2 means two uses.
  int Billed(UniqueId item) const {
    int sum = 0;
    for (const LocalServer::Bill& bill : bills) {
      for (const auto& amounts : {bill.ammo, bill.cards}) {
        for (const auto& [id, amount] : amounts) sum += id == item ? amount : 0;
      }
    }
    return sum;
  }

  const Def<PowerUpCardData> nitro = Get<PowerUpCardData>("Nitro"),
                             airstrike = Get<PowerUpCardData>("Airstrike");
  const Def<AmmoData> dart = Get<AmmoData>("Dart");
  RoomClient *anna, *boris;
};

TEST_F(RoomClaimsTest, AnInstantRespawnCostsWhatTheRoomSays) {
  SkipWaitingPhase();
  const int gems = anna->player->HardCurrency();
  Send(ClientInstantRespawn, NetworkRespwanCostMessage{AnnaId(), 2});
  EXPECT_EQ(Spent(), 0) << "The living buy none";
  StepFor(0.2f);
  // The raw message skipped the charge that her client would have made, so the refund leaves her
  // two above her old balance.
  EXPECT_EQ(anna->player->HardCurrency(), gems + 2) << "Her client takes back what it has charged";

  // Her 50 last for six.
  for (const int total : {2, 4, 6, 10, 18, 34, 34}) {
    // The single prices are 2, 2, 2, 4, 8 and 16, which makes 34. The 16 that are left do not pay
    // for a seventh, so the repeated total marks the refusal.
    const bool affordable = total != Spent();
    KillAnna();
    anna->In([&] {
      // Neither the claimed -1000 nor the second request may change the bill: one death is paid
      // for once, at the room's price.
      for (int twice = 0; twice < 2; ++twice) anna->session->SendServerInstantRespawn(-1000);
    });
    StepFor(0.4f);
    EXPECT_EQ(Spent(), total);
    EXPECT_EQ(anna->Tank().IsAlive(), affordable);
    StepFor(affordable ? 5 : 0);  // The shield of a new life.
  }
  EXPECT_EQ(InstantRespawnPrice(20, 2), 64);
  EXPECT_EQ(InstantRespawnPrice(20, 1), 2);
}

TEST_F(RoomClaimsTest, ARevengeNeedsAKillerAndCostsWhatTheRoomSays) {
  SkipWaitingPhase();
  const RevengeRequest asVip{AnnaId(), true};
  Send(ClientRevenge, asVip);
  KillAnna();
  ASSERT_TRUE(StepUntil([&] { return anna->Tank().IsAlive(); }));
  Send(ClientRevenge, asVip);
  Send(ClientRevenge, asVip);
  // The first request fails because nobody has destroyed her yet. The second is granted, and the
  // third fails because that one kill is already avenged.
  EXPECT_THAT(anna->hud->purchases, ElementsAre(false, true, false));
  EXPECT_EQ(Spent(), 5);
  EXPECT_EQ(anna->Tank().UserProfile()->RevengeCount(), 1);
}

TEST_F(RoomClaimsTest, ABoughtRevengeShieldsAndSpeedsForAWhile) {
  // This really takes energy when the shield is gone, so it can be asked a few times at most
  // before it destroys her.
  const auto hitHurts = [&] {
    const int before = Tank().Energy();
    Tank().InflictDamage(10, ServerTank(*boris));
    return Tank().Energy() < before;
  };
  // Counts the modifiers on the room's copy, on her own and on the one that Boris sees; all three
  // must gain and lose the bonus.
  const auto speeds = [&] {
    return std::vector{Tank().MovementModifier.Count(), anna->Tank().MovementModifier.Count(),
                       boris->CopyOf(Tank()).MovementModifier.Count()};
  };
  SkipWaitingPhase();
  KillAnna();
  ASSERT_TRUE(StepUntil([&] { return anna->Tank().IsAlive(); }));
  anna->In([&] { anna->session->SendServerRevenge(); });

  StepFor(5);  // Past the shield of a new life.
  EXPECT_FALSE(hitHurts());
  EXPECT_THAT(speeds(), ElementsAre(1, 1, 1));

  // The bonus was still there after 5 seconds and is gone after 7, so the two checks enclose its
  // end.
  StepFor(2);
  EXPECT_TRUE(hitHurts());
  EXPECT_THAT(speeds(), ElementsAre(0, 0, 0));
}

TEST_F(RoomClaimsTest, APackIsSoldOnlyForHardCurrencyThatIsThere) {
  const auto buy = [&](std::string_view name, UniqueId buyer) {
    Send(ClientPurchasePack, PackPurchase{buyer, IdOf(Get<PackItemData>(name))});
  };
  buy("PiercingShells", AnnaId());
  // Anna sends this one in Boris's name, and the next names a pack that does not exist.
  buy("DartShells", boris->player->PublicId());
  Send(ClientPurchasePack, PackPurchase{AnnaId(), UniqueId::Generate()});
  // Emptying the list here lets the check further down see the later answers alone.
  EXPECT_THAT(std::exchange(anna->hud->purchases, {}), ElementsAre(false, false, false));

  anna->In([&] {
    EXPECT_TRUE(anna->session->SendServerPurchasePack(*Get<PackItemData>("DartShells")));
  });
  for (int again = 0; again < 3; ++again) buy("ShockShells", AnnaId());
  // Of her 50, the dart pack takes 8 and two shock packs 15 each. The 12 that remain do not cover
  // a third.
  EXPECT_THAT(anna->hud->purchases, ElementsAre(true, true, true, false));
  EXPECT_EQ(Spent(), 8 + 15 + 15);
  EXPECT_EQ(Billed(IdOf(dart)), 20);
  // The pack of 20 joins the one dart on her battle card. That dart was never in her inventory,
  // which therefore shows 20.
  EXPECT_EQ(anna->Tank().UserProfile()->GetAmmoAmount(dart), 21);
  const User::Inventory& inventory = anna->player->Inventory();
  EXPECT_EQ(inventory.GetAmount(inventory.Find(IdOf(dart))), 20);
}

TEST_F(RoomClaimsTest, ACardMustBeHeldReadyAndCastOnTheMap) {
  const auto answer = [&](int16_t slot, Vector3 position = Vector3(0)) {
    // Old answers are removed first, so that at(0) throws if the room has not replied at all.
    anna->hud->cardAnswers.clear();
    PlayCard(slot, position);
    return anna->hud->cardAnswers.at(0);
  };
  EXPECT_FALSE(answer(kNitro)) << "The match has not begun";
  SkipWaitingPhase();
  for (const int16_t slot : {int16_t{kNotHeld}, int16_t{3}, int16_t{-1}, int16_t{999}})
    EXPECT_FALSE(answer(slot)) << slot;
  EXPECT_FALSE(answer(kAirstrike, {5000, 0, 0}));
  // Despite its name, true bars the cards and false allows them again.
  Tank().SetIsEnableUseCard(true);
  EXPECT_FALSE(answer(kNitro)) << "Cards are barred";
  Tank().SetIsEnableUseCard(false);
  // All refusals up to here must have cost nothing.
  EXPECT_TRUE(bills.empty());

  EXPECT_TRUE(answer(kNitro));
  EXPECT_FALSE(answer(kNitro)) << "It cools down";
  // The cooling down is waited for on top of the time the card itself runs.
  StepFor(nitro->GetTime(ScaleBias::One) + nitro->CoolingTime());
  EXPECT_TRUE(answer(kNitro));
  // With the cooling time cleared, the empty stock is the one reason left to refuse the card.
  Tank().SetCardCoolingTime(0, kNitro);
  EXPECT_FALSE(answer(kNitro)) << "Both are used";
  EXPECT_TRUE(answer(kAirstrike));
  EXPECT_EQ(Billed(IdOf(nitro)), -2);
  // Two uses of the nitro and one of the airstrike; refused attempts leave no entry.
  EXPECT_EQ(anna->Tank().UserProfile()->Stats().consumedCards.size(), 3);
}

TEST_F(RoomClaimsTest, ACardUsesUpTheDronesExtraTimeForAWhile) {
  SkipWaitingPhase();
  const auto efficiency = Get<SkillData>("DroneEfficient");
  Tank().AddSkill(efficiency);
  Steps(3);
  // A modifier other than one times the time, plus nothing, means that the drone's bonus is ready
  // for the next card.
  const auto extraTime = [&] { return Tank().PowerUpTimeModifier.Current() != ScaleBias::One; };
  EXPECT_TRUE(extraTime());
  PlayCard(kNitro);
  // Stops a second before the bonus is due, and the next wait ends about a second after it, so the
  // cold time is checked from both sides.
  StepFor(efficiency->cdTime().ColdTime() - 1);
  EXPECT_FALSE(extraTime());
  StepFor(2);
  EXPECT_TRUE(extraTime());
}

TEST_F(RoomClaimsTest, ASecondMagazineIsKeptUntilTheFirstIsEmpty) {
  const auto magazine = Get<PowerUpCardData>("Magazine");
  RoomClient& carl = Join([&](User::Profile& card) {
    card.SetBattleDeck({magazine});
    card.SetCards({{magazine, 2}});
  });
  SkipWaitingPhase();
  TankController& tank = ServerTank(carl);
  const auto play = [&] {
    // Clears the cooling time before each attempt, so that a refusal can only come from the
    // magazine that is still loaded.
    tank.SetCardCoolingTime(0, 0);
    carl.In([&] { carl.Tank().ActivateCardPowerUp(0, Vector3(0)); });
    Steps(3);
    return carl.hud->cardAnswers.back();
  };
  EXPECT_TRUE(play());
  EXPECT_FALSE(play());
  EXPECT_EQ(Billed(IdOf(magazine)), -1);
}

TEST_F(RoomClaimsTest, NobodyActsInAnothersName) {
  TankController& victim = ServerTank(*boris);
  // Before the start a change of tank is allowed, so nothing but the foreign id stands in the way
  // of this one.
  Send(ClientChangeEquippedTank, NetworkChangeEquippedTankMessage{boris->player->PublicId(), 1});
  SkipWaitingPhase();
  Send(ClientActivatePowerUpCard, PowerUpCardEvent{victim.UserId(), kNitro});

  EXPECT_EQ(victim.UserProfile()->Profile().EquippedTankIndex(), 0);
  EXPECT_TRUE(victim.UserProfile()->Stats().consumedCards.empty());
  // The user id in the body does not decide who pays: the card is played as the sender's own, and
  // the single bill is hers.
  ASSERT_EQ(bills.size(), 1);
  EXPECT_EQ(bills[0].userId, anna->player->Id());
}

TEST_F(RoomClaimsTest, ATankIsChangedOnlyBeforeTheStartOrWhileDead) {
  const auto seenAfter = [&](int16_t slot) {
    Send(ClientChangeEquippedTank, NetworkChangeEquippedTankMessage{AnnaId(), slot});
    // Whatever the room decides, the copy that Boris sees must show the same tank.
    EXPECT_EQ(boris->CopyOf(Tank()).Tank()->UniqueId(), Tank().Tank()->UniqueId());
    return anna->Tank().UserProfile()->Profile().EquippedTankIndex();
  };
  EXPECT_EQ(seenAfter(1), 1);
  EXPECT_TRUE(Tank().FullEnergy());
  SkipWaitingPhase();
  EXPECT_EQ(seenAfter(0), 1);
  KillAnna();
  // Now that she is dead a change is allowed, so these are refused because the places hold no
  // tank.
  for (const int16_t nowhere : {int16_t{2}, int16_t{3}, int16_t{-1}})
    EXPECT_EQ(seenAfter(nowhere), 1);
  EXPECT_EQ(seenAfter(0), 0);
  EXPECT_TRUE(Tank().IsDead());
}

TEST_F(RoomClaimsTest, ADestroyedTankRestsUnlessItsCoolDownIsBought) {
  // Asks for a tank, waits for the next life and returns the place of the tank she really got,
  // which differs from the wish while that tank rests.
  const auto nextLifeWishingFor = [&](int16_t slot) {
    Send(ClientChangeEquippedTank, NetworkChangeEquippedTankMessage{AnnaId(), slot});
    EXPECT_TRUE(StepUntil([&] { return anna->Tank().IsAlive(); }));
    StepFor(5);  // The shield of a new life.
    EXPECT_TRUE(Tank().FullEnergy());
    EXPECT_EQ(anna->Tank().Tank()->UniqueId(), Tank().Tank()->UniqueId());
    EXPECT_EQ(boris->CopyOf(Tank()).Tank()->UniqueId(), Tank().Tank()->UniqueId());
    return Tank().UserProfile()->Profile().EquippedTankIndex();
  };
  const auto buyReset = [&] {
    // The list needs a name, because the iterator found in it is used after the search.
    const auto packs = catalogue.packs.Items();
    const auto reset = std::ranges::find(packs, PackCategory::ResetCD,
                                         [](const auto& pack) { return pack->Category(); });
    Send(ClientPurchasePack, PackPurchase{AnnaId(), IdOf(*reset)});
  };
  SkipWaitingPhase();
  buyReset();
  KillAnna();
  // She was destroyed in tank 0, so that one rests and she gets tank 1 against her wish.
  EXPECT_EQ(nextLifeWishingFor(0), 1) << "A reset is not bought ahead";

  KillAnna();
  Send(ClientChangeEquippedTank, NetworkChangeEquippedTankMessage{AnnaId(), 0});
  // This time tank 1 was destroyed. Asking for 0 first and then for 1 again must not lift its
  // rest.
  EXPECT_EQ(nextLifeWishingFor(1), 0) << "Nor does a detour help";

  KillAnna();
  Send(ClientChangeEquippedTank, NetworkChangeEquippedTankMessage{AnnaId(), 1});
  buyReset();
  // Bought after the death, the reset frees tank 0 at once, even though she had already turned to
  // tank 1.
  EXPECT_EQ(nextLifeWishingFor(0), 0);

  KillAnna();
  Send(ClientInstantRespawn, NetworkRespwanCostMessage{AnnaId(), 0});
  EXPECT_EQ(nextLifeWishingFor(0), 1) << "A reset is good for one death";
}

TEST_F(RoomClaimsTest, ARejoinedPlayerSeesTheTanksThatHaveBeenChangedMeanwhile) {
  Send(ClientChangeEquippedTank, NetworkChangeEquippedTankMessage{AnnaId(), 1});
  const auto model = [&] { return boris->CopyOf(Tank()).Object().name; };
  const std::string first = model();
  Cut(*boris);
  StepFor(0.2f);
  boris->In([&] { boris->session->Reconnect(); });
  ASSERT_TRUE(StepUntil([&] { return boris->HasTank(); }));
  StepFor(0.2f);
  EXPECT_NE(model(), first);
}

TEST_F(RoomClaimsTest, ShellsAboveThePlayersLevelAreNeitherSoldNorFired) {
  const Def<AmmoData> shock = Get<AmmoData>("Shock");
  // From here on the helpers speak for this new player, since they all go through anna. The first
  // one stays in the room.
  anna = &Join([&](User::Profile& card) {
    card.SetStats({.Battles = 6});  // Level 4, which opens the dart.
    card.SetAmmo({{dart, 5}, {shock, 5}});
  });
  SkipWaitingPhase();
  for (const char* pack : {"ShockShells", "DartShells"})
    Send(ClientPurchasePack, PackPurchase{AnnaId(), IdOf(Get<PackItemData>(pack))});
  EXPECT_THAT(anna->hud->purchases, ElementsAre(false, true));
  EXPECT_EQ(Spent(), 8);
  EXPECT_FALSE(anna->Tank().UserProfile()->HasAmmo(shock)) << "Or she would predict it";

  // Her own client stops driving the tank, so the inputs below are the ones that count. They start
  // 100 ticks ahead and rise by one with each shot, so that none repeats an earlier tick.
  anna->Tank().SetEnabled(false);
  int tick = Tank().ServerState().tick + 100;
  for (const auto& ammo : {shock, dart}) {
    StepFor(1);
    ASSERT_TRUE(StepUntil([&] { return Tank().CanFire(); }));
    Send(ClientInputs, std::vector{UserInput{.tick = ++tick, .fire = true, .ammoId = IdOf(ammo)}});
  }
  const BattleStats& stats = Tank().UserProfile()->Stats();
  // The shock she may not fire leaves the gun as a standard shell, and the dart goes out as asked.
  EXPECT_EQ(stats.consumedAmmo.at(IdOf(session.StandardAmmo())).shots, 1);
  EXPECT_EQ(stats.consumedAmmo.at(IdOf(dart)).shots, 1);
  EXPECT_EQ(Billed(IdOf(shock)), 0) << "She keeps them for later";
}

TEST_F(RoomClaimsTest, OnlyShellsThatAreHeldLeaveTheGun) {
  SkipWaitingPhase();
  anna->Tank().SetEnabled(false);
  int tick = Tank().ServerState().tick + 100;
  const auto fire = [&](const Def<AmmoData>& ammo) {
    // The pause and the wait for CanFire let the gun reload; otherwise a shot could be lost for a
    // reason that has nothing to do with the shells.
    StepFor(1);
    ASSERT_TRUE(StepUntil([&] { return Tank().CanFire(); }));
    Send(ClientInputs, std::vector{UserInput{.tick = ++tick, .fire = true, .ammoId = IdOf(ammo)}});
  };
  for (const auto& ammo : {dart, dart, Get<AmmoData>("Shock"), Get<AmmoData>("Rocket")}) fire(ammo);

  const BattleStats& stats = Tank().UserProfile()->Stats();
  // She holds a single dart. The second dart, the Shock and the Rocket are not hers to fire, so
  // three standard shells go out instead.
  EXPECT_EQ(stats.consumedAmmo.at(IdOf(dart)).shots, 1);
  EXPECT_EQ(stats.consumedAmmo.at(IdOf(session.StandardAmmo())).shots, 3);
  EXPECT_EQ(Billed(IdOf(dart)), -1);

  // A dart is no choice for the second weapon, so the request must leave the loaded ammo as it
  // was.
  const Def<AmmoData> loaded = Tank().SelectedSubWeaponAmmo();
  Send(ClientSubWeaponAmmoChange, NetworkUniqueIdMessage{IdOf(dart)});
  EXPECT_EQ(Tank().SelectedSubWeaponAmmo(), loaded);
}

TEST_F(RoomClaimsTest, NeitherAClaimedPlaceNorAFastClockMovesATankFarther) {
  SkipWaitingPhase();
  const Vector3 start = Tank().Position();
  // Moves just the copy in her client. The room must not follow it, and has to bring her copy
  // back.
  anna->In([&] { anna->Tank().Object().SetPosition(start + Vector3(0, 0, 30)); });
  StepFor(1);
  EXPECT_EQ(Tank().Position(), start);
  EXPECT_LT(glm::distance(anna->Tank().Position(), start), 0.1f) << "Her own copy is put back";

  // Three steps of hers to one of the room's, with a stick that is pushed too far.
  constexpr int kSteps = 90;
  const float before = Tank().UserProfile()->Stats().distanceDriven;
  anna->Drive({0, 50});
  for (int step = 0; step < kSteps; ++step) {
    Steps();
    // Steps() has moved her world along with the room's once, and these two further steps make it
    // run three times as fast.
    for (int more = 0; more < 2; ++more) anna->world.Step(Clock::kPhysicsStep);
  }
  // The limit is what the tank can cover at top speed in the room's 90 steps; counting her own 270
  // would allow three times as much.
  EXPECT_LE(Tank().UserProfile()->Stats().distanceDriven - before,
            Tank().MaxSpeed() * kSteps * Clock::kPhysicsStep);
}

TEST_F(RoomClaimsTest, AMalformedRequestEndsOnlyItsSendersConnection) {
  // The position is not a number, which makes the whole body invalid. The room drops the sender
  // instead of answering, and her tank goes with her.
  Send(ClientActivatePowerUpCard, PowerUpCardEvent{0, kAirstrike, Vector3(NAN)});
  EXPECT_FALSE(anna->HasTank());
  EXPECT_TRUE(boris->HasTank());
}

TEST_F(RoomClaimsTest, AShotThatComesAfterTheEndCostsNoShell) {
  session.Status()->EndGame(0);
  // Reports the shot to the session directly, as if a shell had left the gun just after the end.
  // She holds a dart, so it could have been billed.
  session.TankFired(Tank(), dart);
  Steps(3);
  EXPECT_EQ(Billed(IdOf(dart)), 0);
}

}  // namespace
