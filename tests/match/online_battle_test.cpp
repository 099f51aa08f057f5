// From the garage into a room and back: the whole client, the local server, and its rooms.
#include "app/catalogue.h"
#include "app/clock.h"
#include "app/requests/clan_store.h"
#include "app/scenes.h"
#include "battle/bots/ai_controller.h"
#include "battle/cameras/game_camera.h"
#include "battle/cameras/spectator_controller.h"
#include "battle/modes/game_status.h"
#include "battle/modes/integral_loot_spawner.h"
#include "battle/records/battle_profile.h"
#include "battle/visual/tank_body.h"
#include "commerce/popups/alert_popup_window.h"
#include "core/analytics/services/recorder.h"
#include "data/chests/user_chest_slots.h"
#include "data/clans/clan_data.h"
#include "data/clans/social_card_item_data.h"
#include "data/gear/ammo_data.h"
#include "data/gear/drone_data.h"
#include "data/gear/power_up_card_data.h"
#include "data/modes/play_data.h"
#include "data/tanks/tank_item.h"
#include "engine/canvas/text/text.h"
#include "engine/graphics/screen.h"
#include "engine/netplay/enet_link.h"
#include "engine/storage/settings.h"
#include "events/integral_war/integral_war_manager.h"
#include "garage/rewards/claims/missed_rewards.h"
#include "garage/rewards/reveal/obtain_item_popup_view.h"
#include "local_server/economy/battle_pay.h"
#include "local_server/features/points_war/points_war.h"
#include "local_server/world/hooks.h"
#include "match/deck/gameplay_battle_deck.h"
#include "match/deck/power_up_card_button.h"
#include "match/hud/game_hud.h"
#include "match/leave_battle.h"
#include "match/results/mach_result_screen.h"
#include "match/results/unseen_battle_popup.h"
#include "match/scores/battle_status_player_info.h"
#include "match/start_battle_controller.h"
#include "metagame/records/competition/battle_history.h"
#include "metagame/session/metagame_handler_client.h"
#include "profile/inventory/inventory.h"
#include "social/clans/clan_store_manager.h"
#include "support/game/app_with_rooms_test.h"
#include "support/game/battle_test.h"
#include "support/game/dead_air.h"
#include "support/ui/inspection.h"
#include "support/ui/ui_driver.h"
#include "ui/popups/popup_builder.h"

namespace {

// The base of most tests here: a signed-in client, a way to look for a battle, and a snapshot of
// what the player owns. Tests compare snapshots from before and after a step to see that client
// and server agree on the pay.
class OnlineBattleTest : public AppWithRoomsTest {
 protected:
  OnlineBattleTest() { SignIn(); }

  // This only starts the search. The test has to go on playing afterwards, with the rooms if a
  // seat is expected, or nothing will come of it.
  void Search(std::string_view mode) {
    App::Get<StartBattleController>().FindMatch(Catalogue::Current().Find<ModeData>(mode));
  }
  // Tests compare the whole list, but some also read its ends: front() is the soft currency and
  // back() the number of shells. A new value belongs between them.
  auto Belongings() {
    const User::BattleStats& stats = Profile().Stats();
    const User::Inventory& inventory = Profile().Inventory();
    return std::vector{Profile().SoftCurrency(),
                       Profile().HardCurrency(),
                       Profile().TotalTechPoints(),
                       Profile().Energy(),
                       Profile().LeagueScore(),
                       stats.Battles,
                       stats.Wins,
                       stats.Kills,
                       stats.Score,
                       stats.ShotsFired,
                       Catalogue::Current().ranks.IndexOf(Profile().Rank()),
                       inventory.GetAmount(inventory.Find(shell))};
  }

  // Initialised before the constructor's body runs, so before SignIn. It can depend on the
  // catalogue, but not on the player's profile.
  const UniqueId shell = IdOf(Catalogue::Current().Find<AmmoData>("Piercing"));
};

TEST_F(OnlineBattleTest, TheServerPaysWhatTheResultsHaveShown) {
  EditPlayer([](Json& record) {
    record.Set("levelId", IdOf(Catalogue::Current().playerLevels[1]));  // It opens the shell.
  });
  Resync();
  const auto before = Belongings();
  Search("FreeForAll");
  // The battle counts as begun when the client has all eight tanks and takes inputs again. Waiting
  // for the tanks alone would end before the player can act.
  ASSERT_TRUE(PlayWithRooms([] {
    return Session().SpawnedOnClient().size() == 8 && !Session().StopRegisteringInputs();
  }));
  EXPECT_EQ(App::State(), App::AppState::Battle);
  ASSERT_NE(Session().LocalController(), nullptr);
  EXPECT_FALSE(Session().OfflineMode());

  // Within InRoom, Session() is the room's battle and not the client's. What is done here reaches
  // the client over the line, as it would from a distant server.
  InRoom([&] {
    TankController& player = *Session().ValidPlayerControllers().front();
    // One shot costs one shell, which is why the last value of the snapshot has to fall by exactly
    // 1 below.
    Session().TankFired(player, Catalogue::Current().ammo.Get(shell));
    player.UserProfile()->Stats().AddCollected(MapItemType::SoftCurrencyItem);
    // Seven bots and the player make the eight tanks, so this gives him 7 kills and, once the time
    // is up, the win.
    for (const Ref<TankController>& bot : Session().ValidBotControllers())
      bot->InflictDamage(bot->MaxEnergy(), player, {}, false, false, true);
    Session().Status()->SetGameTime(1);
  });
  // The first half is what the client knows, the second what the rooms know. With both, the battle
  // is over on either side before its pay is compared.
  ASSERT_TRUE(PlayWithRooms([&] { return Session().IsMatchOver() && hosted->IsEmpty(); }));
  EXPECT_EQ(Profile().Stats().Kills, 7);
  EXPECT_EQ(Profile().Stats().Wins, 1);
  // Taken before the client goes home and fetches anything new. The comparison at the end
  // therefore sets the client's own reckoning against the server's.
  const auto shown = Belongings();
  EXPECT_GT(shown.front(), before.front());
  EXPECT_EQ(shown.back(), before.back() - 1);

  LeaveBattle();
  Settle();
  EXPECT_EQ(App::State(), App::AppState::Menus);
  // The chest comes after the return to the menus, so the test waits for it and does not expect it
  // at once.
  ASSERT_TRUE(PlayUntil([&] { return Profile().ChestSlots()[0] != nullptr; }));
  EXPECT_EQ(Profile().ChestSlots()[0]->ItemId(), IdOf(Profile().GetChest(1)));
  Resync();
  EXPECT_EQ(Belongings(), shown);
}

struct VeteransBattleTest : AppWithRoomsTest {
  VeteransBattleTest() { SignInAs(LocalServer::ReadyPlayer::Veteran()); }
};

TEST_F(VeteransBattleTest, TheCardsOfTheClanCountInARoom) {
  ClanStoreManager& store = App::ClanStoreManager();
  // The store and its cards arrive after signing in. Reading them earlier would find no store or
  // an empty list.
  ASSERT_TRUE(PlayUntil([&] { return store.ClanStore() && !App::Clan().Store().cards.empty(); }));
  // A function and not a stored tank: the equipped tank is looked up anew at each use, so the
  // energy is that of the profile as it stands then.
  const auto tank = [&] { return Profile().EquippedTanks()[0]; };
  const int before = tank()->TotalEnergy();
  const auto card = Catalogue::Current().Find<SocialCardItemData>("Pennant");
  Await(App::BuyClanCard(IdOf(card)));
  Resync();
  ASSERT_TRUE(PlayUntil([&] { return store.IsOwnerClanCard(IdOf(card)); }));
  store.ApplyClanCard(store.ItemOf(card), 0);
  ASSERT_TRUE(PlayUntil([&] { return store.IsEquipClanCard(IdOf(card), 0); }));
  EXPECT_GT(tank()->TotalEnergy(), before);

  App::Get<StartBattleController>().FindMatch(Catalogue::Current().Find<ModeData>("FreeForAll"));
  ASSERT_TRUE(PlayWithRooms(
      [] { return Session().LocalController() && !Session().StopRegisteringInputs(); }));
  const TankController& own = *Session().LocalController();
  EXPECT_EQ(own.MaxEnergy(), tank()->TotalEnergy());
  EXPECT_EQ(own.UserProfile()->EquippedClanFlagId(), IdOf(card));
  // The client's number is copied when the lambda is made, outside the room. Inside, the same
  // expression would ask the room's session and compare the room with itself.
  InRoom([&, energy = own.MaxEnergy()] {
    EXPECT_EQ(Session().ValidPlayerControllers().front()->MaxEnergy(), energy);
  });
}

// Keeps the host but dials port 9 whatever port was asked for, so the client does not reach its
// room.
struct DeadEnd : engine::Dialer {
  std::unique_ptr<engine::NetworkLink> Dial(const std::string& host, int) override {
    return Dialer::Dial(host, 9);
  }
};

TEST_F(VeteransBattleTest, TheLastBattleOfThePointsWarComesBackIfItsRoomCannotBeReached) {
  // Four battles of the war are used up on the server beforehand. After the Resync the client must
  // count one as left, and that last one is at stake here.
  server->Transact([](LocalServer::Transaction& transaction) {
    for (int battle = 0; battle < 4; ++battle)
      LocalServer::SeatingForWarBattle(transaction.LedgerOf(kPlayer));
  });
  Resync();
  IntegralWarManager& war = App::IntegralWarManager();
  ASSERT_TRUE(PlayUntil([&] { return war.BattleNum() == 1; }));
  world.Provide<engine::Dialer>(std::make_shared<DeadEnd>());
  App::Get<StartBattleController>().FindMatch(Catalogue::Current().Find<ModeData>("PointsWar"));
  const auto& error = Windows::ServerErrorWindow;
  ASSERT_TRUE(PlayWithRooms([&] { return error.IsBuilt() && error->ActiveInHierarchy(); }));
  bool fetched = false;
  // Bound only when the error already stands, so an earlier refresh cannot set the flag. The count
  // read below then comes from data fetched after the failure.
  war.RefreshPlayerData.Bind(&war, [&] { fetched = true; });
  ASSERT_TRUE(PlayUntil([&] {
    hosted->Step(0.01);  // The rooms don't wait while a client connects.
    return fetched;
  }));
  // The failed search took the last battle, which would leave 0. It is 1 again because the seat
  // was given back, and the refresh has not closed the error window.
  EXPECT_EQ(war.BattleNum(), 1);
  EXPECT_TRUE(error->ActiveInHierarchy());
}

// Made once for the whole program, this hook is there for the other tests too. It does nothing
// unless the stake of the seating holds a testPrize, so their battles end as usual.
const LocalServer::OnBattleEnd kKeepStake([](LocalServer::Ledger& ledger,
                                             const LocalServer::BattleEnd& battle) {
  if (const Json* prize = battle.seating.stake.Find("testPrize"))
    ledger.transaction.Record(ledger.user.id).Set("testPrize", *prize);
});

TEST_F(OnlineBattleTest, ASeatingReachesTheRoomAndComesBackAtTheEnd) {
  // The test answers the client's request for a room itself, so that it can choose the side, the
  // private room and the stake. The rest of the way is the usual one.
  server->On("metagame.metagameHandler.getRoomServer", [](LocalServer::Call& call) {
    return SendToBattle(call.PlayerLedger(),
                        {Catalogue::Current().Find<PlayData>("ConquestSaltpan")},
                        {.side = 2,
                         .privateRoom = UniqueId::NamespaceDNS,
                         .stake = Json::Object{{"testPrize", 7}}});
  });
  Search("Conquest");
  ASSERT_TRUE(PlayWithRooms(
      [] { return Session().LocalController() && !Session().StopRegisteringInputs(); }));
  EXPECT_EQ(Session().LocalController()->UserProfile()->Team(), GameTeam::B);

  InRoom([] { Session().Status()->SetGameTime(1); });
  ASSERT_TRUE(PlayWithRooms([&] { return Session().IsMatchOver() && hosted->IsEmpty(); }));
  // The 7 has gone with the seating into the room and come back with the end of the battle, where
  // kKeepStake wrote it into the player's record.
  EXPECT_EQ(server->Player(kPlayer)["testPrize"], Json(7));

  const UniqueId play = IdOf(Catalogue::Current().Find<PlayData>("ConquestSaltpan"));
  // The port tells the rooms apart: two seats with the same port are in the same room.
  const auto seat = [&](UniqueId room) {
    return hosted->Seat({play}, {}, {.privateRoom = room})->port;
  };
  // The same private id leads to the same room, and a seat without one must not end up there.
  EXPECT_EQ(seat(UniqueId::NamespaceDNS), seat(UniqueId::NamespaceDNS));
  EXPECT_NE(seat(UniqueId::NamespaceDNS), seat({}));
  const auto seatWithTier = [&](int tier) {
    return hosted->Seat({play}, {}, {.bestTier = tier})->port;
  };
  // Best tiers 3 and 4 may share a room, while 5 gets another one.
  EXPECT_EQ(seatWithTier(3), seatWithTier(4));
  EXPECT_NE(seatWithTier(3), seatWithTier(5));
}

TEST_F(OnlineBattleTest, WhoNeverComesIntoABattleHasHisEntryBackWhileTheOthersFight) {
  constexpr UniqueId kOther = "5ec2e7aa-2222-4222-8222-222222222222"_id;
  server->MakePlayer(kOther, LocalServer::ReadyPlayer::Veteran());
  const auto seat = [](LocalServer::Ledger& ledger) {
    return SendToBattle(ledger, {Catalogue::Current().Find<PlayData>("ConquestSaltpan")},
                        {.privateRoom = UniqueId::NamespaceDNS});
  };
  server->On("metagame.metagameHandler.getRoomServer",
             [seat](LocalServer::Call& call) { return seat(call.PlayerLedger()); });
  const auto energy = [&] { return server->Player(kOther)["energy"].AsInt(); };
  const int before = energy();
  // The second player pays for a seat in the same private room, but no client of his ever
  // connects.
  server->Transact(
      [&](LocalServer::Transaction& transaction) { seat(transaction.LedgerOf(kOther)); });
  EXPECT_LT(energy(), before);
  Search("Conquest");
  ASSERT_TRUE(PlayWithRooms([] { return Session().HasDriven(); }));
  // Sixty steps of one second each let the room's patience with the absent player run out.
  for (int second = 0; second < 60; ++second) hosted->Step(1);
  EXPECT_TRUE(AwaitPeer([&] { return energy() == before; }));
  // The entry must come back during the battle, so the game has to be still going on when the
  // energy is already restored.
  InRoom([] { EXPECT_TRUE(Session().Status()->IsGameRolling()); });
}

TEST_F(OnlineBattleTest, ADrawnTeamMatchGivesItsEntryBack) {
  EditPlayer([](Json& record) { record.Set("hardCurrency", 50); });
  Resync();
  int paid = 0;
  server->On("metagame.metagameHandler.getRoomServer", [&](LocalServer::Call& call) {
    const Json answer = SendToBattle(call.PlayerLedger(),
                                     {Catalogue::Current().Find<PlayData>("TeamMatchMillbrook")});
    // Measured within the call, right after SendToBattle has charged the player. The price is not
    // written into the test, so a change of the data does not break it.
    paid = 50 - call.PlayerLedger().user.hardCurrency;
    return answer;
  });
  Search("TeamMatch");
  ASSERT_TRUE(PlayWithRooms(
      [] { return Session().LocalController() && !Session().StopRegisteringInputs(); }));
  EXPECT_GT(paid, 0);
  EXPECT_EQ(Profile().HardCurrency(), 50 - paid);
  InRoom([] { Session().Status()->SetGameTime(1); });
  ASSERT_TRUE(PlayWithRooms([&] { return Session().IsMatchOver() && hosted->IsEmpty(); }));
  // Nobody has scored when the clock runs out, so the match is drawn and the player has his 50
  // again: 50 - paid + paid.
  EXPECT_EQ(Profile().HardCurrency(), 50);
  // The refund has already been shown by the client. Leaving and fetching the profile must neither
  // lose it nor add it a second time.
  const auto shown = Belongings();
  LeaveBattle();
  Resync();
  EXPECT_EQ(Belongings(), shown);
}

TEST_F(OnlineBattleTest, ThePlayersCardsAndDroneComeAlongIntoTheRoom) {
  const Catalogue& all = Catalogue::Current();
  // The record gets all that the battle needs: the last level, a drone that is valid for another
  // day in the first of three places, and a deck of three cards with five copies each. The old
  // deck is emptied first, so that Shield, Sentry and Radar are slots 0, 1 and 2.
  EditPlayer([&](Json& record) {
    const UniqueId drone = UniqueId::Generate();
    record.Set("levelId", IdOf(all.playerLevels.Items().back()));
    record.Member("drones").Add(
        Json::Object{{"id", drone},
                     {"droneId", IdOf(all.Find<DronePowerUpData>("Gadfly"))},
                     {"expiresAt", App::ServerTime().AddDays(1)}});
    record.Set("equippedDrones", std::vector{drone, UniqueId(), UniqueId()});
    record.Set("battleDeck", Json::Array{});
    for (const char* name : {"Shield", "Sentry", "Radar"}) {
      const UniqueId card = IdOf(all.Find<PowerUpCardData>(name));
      record.Member("battleDeck").Add(card);
      record.Member("cardCollection").Set(card.ToString(), 5);
    }
  });
  Resync();
  Search("Flags");
  ASSERT_TRUE(PlayWithRooms([] {
    return Session().SpawnedOnClient().size() == 8 && !Session().StopRegisteringInputs();
  }));
  PlayFor(4);
  TankController& tank = *Session().LocalController();
  EXPECT_TRUE(tank.DroneVisual);

  GameHud& hud = *GameHud::Find();
  // Slot 0 goes last. About 1.6 + 9 = 10.6 seconds after its use it must be cooling down and no
  // longer active.
  for (const int slot : {1, 2, 0}) {
    // The offset is turned with the tank, so the place lies 12 ahead of it and 5 to its side
    // whichever way it faces.
    hud.ActivateCardPowerUpWithPosition(
        slot, tank.Position() + tank.Object().Rotation() * Vector3(5, 0, 12));
    PlayFor(1.6);
    EXPECT_TRUE(hud.BattleDeck().ButtonOf(slot)->Activated()) << slot;
    // One of the five copies is spent: 5 - 1 = 4.
    EXPECT_EQ(hud.BattleDeck().ButtonOf(slot)->Amount(), 4) << slot;
  }
  ui::Picture(world, "room_cards");
  PlayFor(9);
  EXPECT_TRUE(hud.BattleDeck().ButtonOf(0)->InCoonling());
  EXPECT_FALSE(hud.BattleDeck().ButtonOf(0)->Activated());
  ui::Picture(world, "room_cards_later");
}

TEST_F(OnlineBattleTest, WhoIsOutWatchesTheOthersDriveAndSeesTheDecidingShot) {
  Service<Screen>().SetSize(960, 540);
  Search("LastTank");
  ASSERT_TRUE(PlayWithRooms([] {
    return Session().SpawnedOnClient().size() == 8 && !Session().StopRegisteringInputs();
  }));
  ui::Picture(world, "room_0_start");
  // With one death fewer than he has tanks, the next one is his last. With three tanks, for
  // example, deaths becomes 2 and the hit makes it 3. Without this line he would come back and the
  // battle would go on.
  const auto destroyForGood = [](TankController& tank, TankController& killer) {
    tank.UserProfile()->Stats().deaths = tank.UserProfile()->Profile().EquippedTankCount() - 1;
    tank.InflictDamage(tank.MaxEnergy(), killer, ShotDamageSource(nullptr), false, false, true);
  };

  InRoom([&] {
    // With the AI off the bots neither shoot nor steer, so the test alone decides who is destroyed
    // and who drives.
    for (AIController* bot : World::Current().FindAll<AIController>()) bot->SetEnabled(false);
    destroyForGood(*Session().ValidPlayerControllers().front(),
                   *Session().ValidBotControllers().front());
  });
  PlayFor(0.5);
  ui::Picture(world, "room_1_death");
  const auto& watched = world.FindFirst<SpectatorController>()->CurrentSpectator();
  ASSERT_TRUE(PlayWithRooms([&] { return static_cast<bool>(watched); }));
  float topSpeed = 0;
  // Thirty inputs with rising ticks, 0.03 seconds apart, make about 0.9 seconds of driving
  // forward. They are given to the room, so movement seen by the client has come over the line.
  for (int tick = 10'000; tick < 10'030; ++tick) {
    InRoom([&] {
      for (const Ref<TankController>& bot : Session().ValidBotControllers())
        bot->RegisterNetworkInput(
            {.tick = tick, .direction = {0, 1}, .turretAngle = bot->Motion().rotation});
    });
    PlayFor(0.03);
    // The highest speed is kept, as the tank may be slower at the moment of a single reading.
    topSpeed = std::max(topSpeed, watched->Velocity());
  }
  EXPECT_GT(topSpeed, 2);
  ui::Picture(world, "room_2_watching");
  // The visible body has to keep up with the tank's position, or the spectator would watch a tank
  // that lags behind its own movement.
  EXPECT_LT(glm::distance(watched->TankBody().Position(), watched->Position()), 0.5f);
  const GameCamera& orbit = *world.FindFirst<GameCamera>();
  EXPECT_EQ(orbit.GetTarget(), &watched->Turret());

  int16_t lastId;
  InRoom([&] {
    std::vector<Ref<TankController>> bots;
    std::ranges::copy(Session().ValidBotControllers(), std::back_inserter(bots));
    // The first bot destroys the others, so only he is left and the last of these hits decides the
    // battle.
    for (const Ref<TankController>& bot : bots | std::views::drop(1))
      destroyForGood(*bot, *bots.front());
    // The room's tanks and the client's are different objects. The id is what they have in common,
    // so it is carried out of the room and looked up again in the client's session.
    lastId = bots.back()->UserId();
  });
  int explosions = 0;
  TankController& last = *Session().TankControllerFromId(lastId);
  last.ExplodeEvent().Bind(&last, [&] { ++explosions; });
  for (const char* picture : {"room_3_shot", "room_4_shot", "room_5_shot"}) {
    PlayFor(0.6);
    ui::Picture(world, picture);
  }
  // About 1.8 seconds after the hit in the room the client is still showing the shot: the orbit
  // camera is off, time runs slowly and the tank has not exploded yet. With the explosion the time
  // scale must be exactly 1 again, or the rest of the game would stay slow.
  EXPECT_FALSE(orbit.Enabled());
  EXPECT_LT(Time::Scale(), 1);
  EXPECT_EQ(explosions, 0);
  ASSERT_TRUE(PlayWithRooms([&] { return explosions == 1; }));
  EXPECT_EQ(Time::Scale(), 1);
  PlayFor(0.4);
  ui::Picture(world, "room_6_hit");
  // Nothing lies over the explosion.
  const ui::Driver screen(world);
  EXPECT_TRUE(screen.Visible(GameHud::Find(), "_killFeed"));
  for (const char* part : {"_battlePlayerInfoPanel/Panel", "_spectatorUI", "_joystick",
                           "_localLifeBar", "_ammoSelector", "_battleDeck"})
    EXPECT_FALSE(screen.Visible(GameHud::Find(), part)) << part;
  ASSERT_TRUE(PlayWithRooms([] { return Session().IsMatchOver(); }));
  PlayFor(2);
  ui::Picture(world, "room_7_over");
  EXPECT_TRUE(world.FindFirst<TankBody>()) << "The tanks still stand behind the verdict";
}

TEST_F(OnlineBattleTest, WhoLeavesAfterHisLastDeathKeepsHisRewards) {
  const int battles = Profile().Stats().Battles, coins = Profile().SoftCurrency();
  Search("LastTank");
  ASSERT_TRUE(PlayWithRooms([] {
    return Session().SpawnedOnClient().size() == 8 && !Session().StopRegisteringInputs();
  }));
  // All in one step of the room: the player picks up a coin, is set to his last tank and loses it.
  // He is then out for good, but the battle of the others goes on.
  InRoom([] {
    TankController& player = *Session().ValidPlayerControllers().front();
    TankNetwork::BattleStats& stats = player.UserProfile()->Stats();
    stats.AddCollected(MapItemType::SoftCurrencyItem);
    stats.deaths = player.UserProfile()->Profile().EquippedTankCount() - 1;
    player.InflictDamage(player.MaxEnergy(), *Session().ValidBotControllers().front(),
                         ShotDamageSource(nullptr), false, false, true);
  });
  PlayFor(0.5);
  LeaveBattle();
  // The menus can be there before the pay, so both are awaited.
  ASSERT_TRUE(PlayWithRooms(
      [&] { return App::State() == App::AppState::Menus && Profile().Stats().Battles > battles; }));
  // Five more seconds give a second payment the time to arrive. The count must still have risen by
  // one only.
  PlayFor(5);
  EXPECT_EQ(Profile().Stats().Battles, battles + 1);
  EXPECT_GT(Profile().SoftCurrency(), coins);

  const auto history =
      Await(App::GetMetagameHandlerClient().GetBattleHistory(Profile().PublicId()));
  ASSERT_EQ(history->Result()->battleHistories.size(), 1);
  const HandlerResponses::PastMatchResult& kept =
      history->Result()->battleHistories[0].matchResults;
  ASSERT_EQ(kept.playersResults.size(), 1);
  // He was the first of eight to go out, so his rank is 8. One player and seven bots make up the
  // full list.
  EXPECT_EQ(kept.playersResults[0].result.battlefieldRank, 8);
  EXPECT_EQ(kept.botsResults.size(), 7);
}

// A client names its troop itself.
TEST_F(OnlineBattleTest, OnlyOwnTanksFightAndEachOnce) {
  const auto& tanks = Catalogue::Current().tanks;
  // A tank from the catalogue that the player does not own. The catalogue must hold at least one,
  // since the result is used without a check.
  const auto stranger = std::ranges::find_if(
      tanks, [&](const Def<TankData>& tank) { return !Profile().HasTank(tank); });
  const UniqueId own = Profile().EquippedTankId();
  // Three entries, of which one may fight: the first is not his, and the last repeats the second.
  // So the count in the battle has to be 1.
  EditPlayer(
      [&](Json& record) { record.Set("equippedTanks", Json::Array{IdOf(*stranger), own, own}); });
  Search("FreeForAll");
  ASSERT_TRUE(PlayWithRooms([] { return Session().LocalController() != nullptr; }));
  const User::Profile& driver = Session().LocalController()->UserProfile()->Profile();
  EXPECT_EQ(driver.EquippedTankCount(), 1);
  EXPECT_EQ(driver.EquippedTank()->UniqueId(), own);
}

TEST_F(OnlineBattleTest, WithoutEnergyThereIsNoSeat) {
  // Installed before the search, so that the error it reports is among the entries.
  const Analytics::Recorder& recorder = Analytics::Recorder::Install();
  EditPlayer([](Json& record) { record.Set("energy", 0); });
  Search("FreeForAll");
  ASSERT_TRUE(PlayUntil([] { return !App::Get<StartBattleController>().IsSearching(); }));
  EXPECT_TRUE(hosted->IsEmpty());
  EXPECT_EQ(Session().ClientConnection(), nullptr);
  // Exactly one entry: a search that reported the same refusal twice would fail here.
  EXPECT_EQ(
      std::ranges::count(recorder.Entries(), "FindMatchError", &Analytics::Recorder::Entry::event),
      1);
}

TEST_F(LocalServerTest, AnEntryPaidJustBeforeTheGameClosesComesBack) {
  // Opens the game anew with fresh rooms, so battles of the old ones are gone. It is called once
  // before the payment and once after it, and both energies are read right after such a start.
  const auto open = [&] {
    rooms = std::make_shared<RoomServer::Rooms>(
        RoomServer::Rooms::Options{LocalServer::ShippedOptions().definitions});
    Restart();
  };
  const auto energy = [&] { return server->Player(AppTest::kPlayer)["energy"].AsInt(); };
  open();
  const int before = energy();
  server->Transact([](LocalServer::Transaction& transaction) {
    LocalServer::Ledger& ledger = transaction.LedgerOf(AppTest::kPlayer);
    SendToBattle(ledger, {Catalogue::Current().Find<PlayData>("FreeForAllMillbrook")},
                 LocalServer::SeatingForWarBattle(ledger));
  });
  EXPECT_LT(energy(), before);
  open();
  EXPECT_EQ(energy(), before);
  // A war has five battles, as four used ones leave BattleNum() at 1. The one taken above must be
  // free again for five seatings to fit.
  server->Transact([](LocalServer::Transaction& transaction) {
    for (int battle = 0; battle < 5; ++battle)
      LocalServer::SeatingForWarBattle(transaction.LedgerOf(AppTest::kPlayer));
  });
}

// Drives the real hud while the line to the room is cut, mended or replaced, or the client starts
// anew. Begin or BeginOnDevice comes first, since they set hud. The helpers use ASSERT, which only
// leaves the helper itself, so tests wrap the calls in ASSERT_NO_FATAL_FAILURE to stop as well.
struct RoomHudTest : OnlineBattleTest {
  void Begin(std::string_view mode) {
    Profile().Tutorials()["skipTutorials"] = {};
    Search(mode);
    ASSERT_TRUE(PlayWithRooms([] {
      // The hud is looked up right after this wait. While scenes are still changing, it could be
      // missing or belong to a scene that is about to go.
      return Session().SpawnedOnClient().size() == 8 && !Session().StopRegisteringInputs() &&
             !App::ChangingScene();
    }));
    hud = GameHud::Find();
    PlayFor(1.5);
  }
  // As the room has it.
  static TankController& Player() { return *Session().ValidPlayerControllers().front(); }
  // The first bot that is no ally does it, so the hit counts in team modes as well as in a battle
  // of all against all. The return ends the loop after one hit.
  void DestroyPlayer() {
    InRoom([] {
      for (const Ref<TankController>& bot : Session().ValidBotControllers()) {
        if (!bot->IsAllyOf(Player()))
          return void(Player().InflictDamage(Player().MaxEnergy(), *bot, {}, false, false, true));
      }
    });
  }
  // Cuts the line from the room's side and registers the loss at once, so the room need not find
  // out by waiting. The connection is kept first, so that both calls mean the same one.
  void CutLine() {
    InRoom([] {
      const ConnectionPtr connection = Player().Owner();
      connection->Disconnect();
      Session().RegisterDisconnection(connection);
    });
  }
  // The client needs no help, and has no time to show that the line was gone.
  void DropAndRejoin() {
    // This reference goes empty when the old tank is destroyed. The wait needs that as well as a
    // new local player: with the second half alone it would end at once, on the tank from before
    // the cut.
    const Ref<TankController> before = hud->LocalPlayer();
    CutLine();
    // Collected in each round of the wait, because a popup that came and went in between would no
    // longer be seen at the end.
    bool hasAsked = false;
    ASSERT_TRUE(PlayWithRooms([&] {
      hasAsked |= ui.Visible(hud, "_errorPopup");
      return !before && hud->LocalPlayer();
    }));
    EXPECT_FALSE(hasAsked);
    PlayFor(1.5);
  }
  // From now on the client's calls reach nobody.
  void BreakLine() {
    // The dialer is replaced before the cut. The other way round, the client could already be
    // calling over a working line.
    world.Provide<engine::Dialer>(std::make_shared<DeadAir>());
    CutLine();
    ASSERT_TRUE(PlayWithRooms([&] { return ui.Visible(hud, "_errorPopup"); }));
  }
  // With settings that outlast the program.
  void BeginOnDevice() {
    // The constructor has signed in already, but without this file. Signing in again after opening
    // it leaves in the file what the next start needs to know the player.
    Service<Settings>().Open(home / "settings.json").value();
    SignIn();
    Begin("FreeForAll");
  }
  // Without a word to the room, which finds out by itself.
  void StartAgainInBattle() {
    // The new client opens the same file before it signs in, and so finds the traces of the
    // battle. The old hud is gone after this, so a test that goes on in the battle must look it up
    // again.
    StartAgain();
    Service<Settings>().Open(home / "settings.json").value();
    SignIn();
  }
  // Waits for the popup, closes it, and then fetches the profile again and plays on. A battle that
  // was not marked as told would bring the popup back within that time.
  void ExpectPayToldOnce() {
    const auto popup = [&] { return world.FindFirst<UnseenBattlePopup>(); };
    ASSERT_TRUE(PlayWithRooms([&] { return popup() && popup()->Active(); }));
    PlayFor(1);
    ui::Picture(world, "way_back_paid");
    ui.Tap(popup(), "_okButton");
    Resync();
    PlayFor(5);
    EXPECT_TRUE(!popup() || !popup()->Active());
  }
  // Only the means to connect is given back. That the client then uses it by itself is for the
  // tests to show.
  void MendLine() { world.Provide<engine::Dialer>(std::make_shared<engine::Dialer>()); }

  Ref<GameHud> hud;
  // The member does not get in the way of the namespace: before :: only namespaces and types are
  // looked up, so ui::Picture still works in the tests.
  ui::Driver ui{world};
};

TEST_F(RoomHudTest, ADroppedPlayerRejoinsAliveOrDeadAndLeavesByGivingUp) {
  ASSERT_NO_FATAL_FAILURE(Begin("TeamBattle"));
  ASSERT_NO_FATAL_FAILURE(DropAndRejoin());
  ui::Picture(world, "room_rejoined");
  // The hud outlives the lost line and takes on the new tank. Eight energy bars, and not more,
  // show that those of the old tanks are gone.
  EXPECT_EQ(GameHud::Find(), hud.Get());
  EXPECT_EQ(hud->LocalPlayer(), Session().LocalController());
  EXPECT_EQ(hud->EnergyBars().size(), 8);
  EXPECT_TRUE(ui.Visible(hud, "_fireButton"));

  DestroyPlayer();
  ASSERT_TRUE(PlayWithRooms([&] { return hud->IsRespwan(); }));
  ASSERT_NO_FATAL_FAILURE(DropAndRejoin());
  ui::Picture(world, "room_rejoined_dead");
  // The room's clock may have brought him back to life while he was away, so the hud is compared
  // with the tank and not with a fixed answer.
  EXPECT_EQ(hud->IsRespwan(), hud->LocalPlayer()->IsDead());
  ASSERT_TRUE(PlayWithRooms([&] { return hud->LocalPlayer()->IsAlive(); }));
  PlayFor(0.5);
  EXPECT_FALSE(hud->IsRespwan());
  EXPECT_TRUE(ui.Visible(hud, "_fireButton"));

  ui.PressBack();
  PlayFor(0.5);
  ui::Picture(world, "room_give_up");
  ASSERT_NE(world.FindFirst<PopUpBuilder>(), nullptr);
  hud->GiveUp();
  PlayFor(1);
  // The line ends here because he wanted it, so the hud must not report it as an error.
  EXPECT_FALSE(ui.Visible(hud, "_errorPopup"));
  ASSERT_TRUE(
      PlayWithRooms([&] { return App::State() == App::AppState::Menus && hosted->IsEmpty(); }));
}

TEST_F(RoomHudTest, ARejoinShowsHiddenTanksAsBefore) {
  ASSERT_NO_FATAL_FAILURE(Begin("FreeForAll"));
  int16_t hidden = -1, seen = -1;
  InRoom([&] {
    for (AIController* bot : World::Current().FindAll<AIController>()) bot->SetEnabled(false);
    std::vector<Ref<TankController>> bots;
    std::ranges::copy(Session().ValidBotControllers(), std::back_inserter(bots));
    Session().UsePowerUp(Catalogue::Current().Find<PowerUpCardData>("Cloak"), *bots[0]);
    hidden = bots[0]->UserId();
    seen = bots[1]->UserId();
  });
  // Looks the tank up by id each time, because a rejoin gives the client new tank objects.
  const auto look = [](int16_t id) {
    return Session().TankControllerFromId(id)->TankVisual().VisualMode();
  };
  PlayFor(1);
  EXPECT_EQ(look(hidden), TankVisualMode::Cloak);
  // The card was used before the rejoin, so the client does not see it happen again. It has to
  // learn the look from the state that the room sends to a newcomer.
  ASSERT_NO_FATAL_FAILURE(DropAndRejoin());
  EXPECT_EQ(look(hidden), TankVisualMode::Cloak);

  // This time the player uses the card, but it is the look of another tank that changes on his
  // client.
  InRoom(
      [] { Session().UsePowerUp(Catalogue::Current().Find<PowerUpCardData>("XRay"), Player()); });
  PlayFor(1);
  EXPECT_EQ(look(seen), TankVisualMode::XRay);
  ASSERT_NO_FATAL_FAILURE(DropAndRejoin());
  EXPECT_EQ(look(seen), TankVisualMode::XRay);
}

TEST_F(RoomHudTest, WhoGivesALostLineUpSeesWhatTheBattlePaysAfterAll) {
  ASSERT_NO_FATAL_FAILURE(Begin("FreeForAll"));
  BreakLine();
  ui.Tap(hud, "_errorPopup/_quitButton");
  ASSERT_TRUE(PlayWithRooms([] { return App::State() == App::AppState::Menus; }));
  PlayFor(5);
  // Read when he has been at home for a while and his battle is still going on. The battle may be
  // counted only when it ends, not when he quits.
  const int battles = Profile().Stats().Battles;
  InRoom([] { Session().Status()->SetGameTime(1); });
  PlayFor(2);
  // First the server has to have paid, then the client has to hear of it. Two waits show on which
  // side it stops if it fails.
  ASSERT_TRUE(AwaitPeer([&] { return server->Player(kPlayer)["totalBattles"] == battles + 1; }));
  ASSERT_TRUE(PlayWithRooms([&] { return Profile().Stats().Battles > battles; }));
  // Taken before the popup is opened and closed: it tells of the pay, but must not add it again.
  const auto shown = Belongings();
  ASSERT_NO_FATAL_FAILURE(ExpectPayToldOnce());
  Resync();
  EXPECT_EQ(Belongings(), shown);
}

// The profile that his client fetches on the way home does not hold the battle yet.
TEST_F(RoomHudTest, WhoseLeftBattleEndsWhileHisClientConnectsIsPaidOnBothSides) {
  ASSERT_NO_FATAL_FAILURE(Begin("FreeForAll"));
  BreakLine();
  const int battles = Profile().Stats().Battles, coins = Profile().SoftCurrency();
  constexpr char kGetUser[] = "metagame.userHandler.getUser";
  const size_t fetches = server->Received(kGetUser).size();
  // The next answer to this call is held back. The profile in it dates from before the end of the
  // battle.
  server->Next(kGetUser, LocalServer::Mishap::Delay);
  ui.Tap(hud, "_errorPopup/_quitButton");
  // Counts calls from the number taken before quitting, so an earlier fetch does not end the wait.
  const auto fetched = [&] { return server->Received(kGetUser).size() > fetches; };
  ASSERT_TRUE(PlayWithRooms(fetched));
  InRoom([] {
    Player().UserProfile()->Stats().AddCollected(MapItemType::SoftCurrencyItem);
    Session().Status()->SetGameTime(1);
  });
  // Sixty steps of 0.05 are three seconds in which only the rooms move. The battle ends and is
  // paid while the client still waits for its answer.
  for (int i = 0; i < 60; ++i) hosted->Step(0.05);
  ASSERT_TRUE(AwaitPeer([&] { return server->Player(kPlayer)["totalBattles"] == battles + 1; }));
  // Released only after the payment, so the client receives a profile that is already out of date
  // and must get the pay in another way.
  server->ReleaseDelayed();
  ASSERT_TRUE(PlayWithRooms([&] { return Profile().Stats().Battles > battles; }));
  EXPECT_GT(Profile().SoftCurrency(), coins);
}

// The room pays him only then. If his client connected at once, it would lose its new seat.
TEST_F(RoomHudTest, WhoIsPaidOnHisWayToTheNextBattleGetsThereAndHasThePayAfterwards) {
  ASSERT_NO_FATAL_FAILURE(Begin("LastTank"));
  // He loses his last tank, so he is out while the battle goes on, and is then free to look for
  // another one from the menus.
  InRoom([] {
    Player().UserProfile()->Stats().deaths =
        Player().UserProfile()->Profile().EquippedTankCount() - 1;
  });
  DestroyPlayer();
  PlayFor(0.5);
  BreakLine();
  ui.Tap(hud, "_errorPopup/_quitButton");
  ASSERT_TRUE(PlayWithRooms([] { return App::State() == App::AppState::Menus; }));
  PlayFor(5);
  const int battles = Profile().Stats().Battles, coins = Profile().SoftCurrency();
  MendLine();
  Search("FreeForAll");
  ASSERT_TRUE(PlayWithRooms([] { return Session().HasDriven() && !App::ChangingScene(); }));
  // The server has already booked the first battle while he is in the second. His own profile
  // takes it in after he has left, which the wait below checks.
  EXPECT_EQ(server->Player(kPlayer)["totalBattles"], Json(battles + 1));
  EXPECT_TRUE(App::IsMetagameConnected());
  LeaveBattle();
  ASSERT_TRUE(PlayWithRooms([&] { return Profile().Stats().Battles > battles; }));
  EXPECT_GT(Profile().SoftCurrency(), coins);
}

TEST_F(RoomHudTest, WhoGivesUpAsTheBattleEndsHasWhatTheServerHasPaid) {
  ASSERT_NO_FATAL_FAILURE(Begin("FreeForAll"));
  hud->GiveUp();
  // No time passes between giving up and this end, so his leaving and the end of the battle cross
  // on the line. Whichever comes first, client and server must agree afterwards.
  InRoom([] {
    Player().UserProfile()->Stats().AddCollected(MapItemType::SoftCurrencyItem);
    Session().Status()->EndGame(0);
  });
  ASSERT_TRUE(PlayWithRooms([] { return App::State() == App::AppState::Menus; }));
  Settle();
  PlayFor(5);
  const auto shown = Belongings();
  Resync();
  EXPECT_EQ(Belongings(), shown);
}

TEST_F(RoomHudTest, ALineThatStaysAwayIsToldOfUntilItIsBack) {
  ASSERT_NO_FATAL_FAILURE(Begin("FreeForAll"));
  ASSERT_NO_FATAL_FAILURE(BreakLine());
  PlayFor(0.5);
  ui::Picture(world, "room_line_broken");
  EXPECT_TRUE(ui.Visible(hud, "_errorPopup/_reconnectLoading"));
  MendLine();
  // No button is pressed: the client has to keep trying by itself and find the mended line.
  ASSERT_TRUE(PlayWithRooms([&] { return hud->LocalPlayer() != nullptr; }));
  EXPECT_FALSE(ui.Visible(hud, "_errorPopup"));
}

TEST_F(RoomHudTest, WhoseRoomIsGoneIsToldSoAndLedHome) {
  ASSERT_NO_FATAL_FAILURE(Begin("FreeForAll"));
  // With DeadAir the client goes on trying; at this dead end it has to understand that the room no
  // longer exists. So there is no button to reconnect, as that could not help.
  world.Provide<engine::Dialer>(std::make_shared<DeadEnd>());
  CutLine();
  ASSERT_TRUE(PlayWithRooms([&] { return ui.Visible(hud, "_errorPopup"); }));
  PlayFor(0.5);
  ui::Picture(world, "room_gone");
  EXPECT_EQ(ui.TextOf(hud, "_errorPopup/_text"),
            LocalizationKey("battleError.roomGone").GetLocalized());
  EXPECT_FALSE(ui.Visible(hud, "_errorPopup/_reconnectButton"));
  // His squad does not wait for him for ever.
  ASSERT_TRUE(PlayWithRooms([] { return App::State() == App::AppState::Menus; }));
}

TEST_F(RoomHudTest, WhoStartsTheGameAgainInABattleIsAskedAndReturnsToHisTank) {
  ASSERT_NO_FATAL_FAILURE(BeginOnDevice());
  // A mark that only the room knows. Seeing 3 kills after the return shows that he has his old
  // tank and not a fresh one.
  InRoom([] { Player().UserProfile()->Stats().kills = 3; });
  ASSERT_NO_FATAL_FAILURE(StartAgainInBattle());
  ASSERT_TRUE(PlayWithRooms([&] { return world.FindFirst<PopUpBuilder>(); }));
  PlayFor(1);
  ui::Picture(world, "way_back_question");
  const auto before = Belongings();
  // The second button returns to the battle, the first one declines.
  ui.Tap(world.FindFirst<PopUpBuilder>(), "_buttons[1]");
  // The hud is looked up in each round, because the one from before the restart is gone and the
  // new one appears only with the battle.
  ASSERT_TRUE(PlayWithRooms([&] {
    hud = GameHud::Find();
    return hud && hud->LocalPlayer() && !App::ChangingScene();
  }));
  PlayFor(1.5);
  ui::Picture(world, "way_back_returned");
  // He comes back to a battle he has paid for, so nothing may be charged again.
  EXPECT_EQ(Belongings(), before);
  EXPECT_EQ(hud->LocalPlayer()->UserProfile()->Stats().kills, 3);
  EXPECT_TRUE(ui.Visible(hud, "_fireButton"));

  ASSERT_NO_FATAL_FAILURE(DropAndRejoin());
  InRoom([] { Session().Status()->SetGameTime(1); });
  ASSERT_TRUE(PlayWithRooms([&] { return Session().IsMatchOver() && hosted->IsEmpty(); }));
  LeaveBattle();
  Settle();
  PlayFor(5);  // The garage pays for the new level.
  const auto shown = Belongings();
  // He has seen the results himself, so the popup for battles that ended without him must stay
  // away.
  EXPECT_EQ(world.FindFirst<UnseenBattlePopup>(), nullptr);
  Resync();
  EXPECT_EQ(Belongings(), shown);
}

// The entry is back until he drives.
TEST_F(RoomHudTest, WhoReturnsToABattleThatHadNotBegunPaysItsEntryOnce) {
  // Not BeginOnDevice, which waits until the battle is under way. Here the game has to close after
  // the entry is paid and before he has driven.
  Service<Settings>().Open(home / "settings.json").value();
  SignIn();
  const int energy = Profile().Energy();
  Search("FreeForAll");
  ASSERT_TRUE(PlayWithRooms([] { return Session().LocalController() && !App::ChangingScene(); }));
  EXPECT_LT(Profile().Energy(), energy);
  ASSERT_NO_FATAL_FAILURE(StartAgainInBattle());
  EXPECT_EQ(Profile().Energy(), energy);
  ASSERT_TRUE(PlayWithRooms([&] { return world.FindFirst<PopUpBuilder>(); }));
  PlayFor(1);
  ui.Tap(world.FindFirst<PopUpBuilder>(), "_buttons[1]");
  // Driving is the moment at which the entry is due again, so the energy is compared after it and
  // not on arrival.
  ASSERT_TRUE(PlayWithRooms([] { return Session().HasDriven() && !App::ChangingScene(); }));
  EXPECT_LT(Profile().Energy(), energy);
  PlayFor(1);
  LeaveBattle();
  Settle();
  PlayFor(1);
  const auto shown = Belongings();
  Resync();
  EXPECT_EQ(Belongings(), shown);
}

TEST_F(RoomHudTest, WhoseBattleHasEndedBeforeTheNextStartIsToldWhatItHasPaid) {
  ASSERT_NO_FATAL_FAILURE(BeginOnDevice());
  // The room goes on without him. The coin makes sure there is pay, and three seconds of steps (60
  // times 0.05) are enough for the clock set to 1 to run out before the next start.
  CutLine();
  InRoom([] {
    Player().UserProfile()->Stats().AddCollected(MapItemType::SoftCurrencyItem);
    Session().Status()->SetGameTime(1);
  });
  for (int i = 0; i < 60; ++i) hosted->Step(0.05);
  ASSERT_NO_FATAL_FAILURE(StartAgainInBattle());
  ASSERT_NO_FATAL_FAILURE(ExpectPayToldOnce());
}

TEST_F(RoomHudTest, WhoseBattleEndsOnHisWayBackIntoItIsLedHomeAndToldWhatItHasPaid) {
  ASSERT_NO_FATAL_FAILURE(BeginOnDevice());
  ASSERT_NO_FATAL_FAILURE(StartAgainInBattle());
  ASSERT_TRUE(PlayWithRooms([&] { return world.FindFirst<PopUpBuilder>(); }));
  PlayFor(1);
  const int battles = Profile().Stats().Battles;
  ui.Tap(world.FindFirst<PopUpBuilder>(), "_buttons[1]");
  // Waits for the state alone and not for a tank, so that the battle ends while he is still on his
  // way in.
  ASSERT_TRUE(PlayWithRooms([] { return App::State() == App::AppState::Battle; }));
  InRoom([] {
    Player().UserProfile()->Stats().AddCollected(MapItemType::SoftCurrencyItem);
    Session().Status()->EndGame(0);
  });
  ASSERT_TRUE(PlayWithRooms([] { return App::State() == App::AppState::Menus; }));
  ASSERT_NO_FATAL_FAILURE(ExpectPayToldOnce());
  // The pay came while he was between the menus and the battle, and must still be counted once.
  EXPECT_EQ(Profile().Stats().Battles, battles + 1);
}

TEST_F(RoomHudTest, WhoLosesTheLineOnHisWayBackIntoHisBattleIsAskedAgainAndReturns) {
  ASSERT_NO_FATAL_FAILURE(BeginOnDevice());
  ASSERT_NO_FATAL_FAILURE(StartAgainInBattle());
  // Used twice, since he is asked again after the second loss. It returns nothing because ASSERT
  // needs a void function.
  const auto accept = [&] {
    ASSERT_TRUE(PlayWithRooms([&] { return world.FindFirst<PopUpBuilder>(); }));
    PlayFor(1);
    ui.Tap(world.FindFirst<PopUpBuilder>(), "_buttons[1]");
  };
  ASSERT_NO_FATAL_FAILURE(accept());
  ASSERT_TRUE(PlayWithRooms([] { return App::State() == App::AppState::Battle; }));
  // CutLine goes by the owner of the player's tank, which a client still on its way may not be
  // yet. Here the room drops all its connections.
  InRoom([] {  // The map is still loading.
    for (const ConnectionPtr& connection : Session().Connections()) {
      connection->Disconnect();
      Session().RegisterDisconnection(connection);
    }
  });
  ASSERT_TRUE(PlayWithRooms([] { return App::State() == App::AppState::Menus; }));
  ASSERT_NO_FATAL_FAILURE(accept());
  ASSERT_TRUE(PlayWithRooms([&] {
    hud = GameHud::Find();
    return hud && hud->LocalPlayer() && !App::ChangingScene();
  }));
  PlayFor(1.5);
  ui::Picture(world, "way_back_second_try");
  EXPECT_TRUE(hud->IsMode(GameMode::FreeForAll));
}

TEST_F(RoomHudTest, ABattleThatBreaksOffWithItsServerGivesItsEntryBackAndSaysSo) {
  Service<Settings>().Open(home / "settings.json").value();
  SignIn();
  const int energy = Profile().Energy();
  ASSERT_NO_FATAL_FAILURE(Begin("FreeForAll"));
  ASSERT_TRUE(PlayWithRooms([] { return Session().HasDriven(); }));
  PlayFor(1);
  EXPECT_LT(Profile().Energy(), energy);
  // New rooms take the place of the old ones, whose battles end without results. With ownThread
  // off they move only when they are stepped.
  rooms = std::make_shared<RoomServer::Rooms>(RoomServer::Rooms::Options{
      .definitions = LocalServer::ShippedOptions().definitions, .ownThread = false});
  ASSERT_NO_FATAL_FAILURE(StartAgainInBattle());
  // The battle can pay nothing any more, so the energy is back to what it was before the search.
  EXPECT_EQ(Profile().Energy(), energy);
  const auto popup = [&] { return world.FindFirst<LostBattlePopup>(); };
  ASSERT_TRUE(PlayWithRooms([&] { return popup() && popup()->Active(); }));
  PlayFor(1);
  ui::Picture(world, "way_back_broken_off");
  EXPECT_TRUE(ui.Visible(popup(), "_returned[0]"));
  ui.Tap(popup(), "_okButton");
  Resync();
  PlayFor(5);
  EXPECT_FALSE(popup() && popup()->Active());
}

TEST_F(RoomHudTest, WhoStaysInTheGameHearsOnceThatABrokenOffBattleGivesItsEntryBack) {
  ASSERT_NO_FATAL_FAILURE(BeginOnDevice());
  ASSERT_NO_FATAL_FAILURE(BreakLine());
  ui.Tap(hud, "_errorPopup/_quitButton");
  ASSERT_TRUE(PlayWithRooms([] { return App::State() == App::AppState::Menus; }));
  PlayFor(5);
  // Read after the entry was paid and while the battle still ran, so a higher value later can be
  // the returned entry.
  const int energy = Profile().Energy();
  App::ExpectMissedRewards();  // As after a claim that was lost with the server.
  rooms = std::make_shared<RoomServer::Rooms>(RoomServer::Rooms::Options{
      .definitions = LocalServer::ShippedOptions().definitions, .ownThread = false});
  Restart();
  Resync();
  ASSERT_TRUE(PlayUntil([&] { return Profile().Energy() > energy; }));
  const auto popup = [&] { return world.FindFirst<LostBattlePopup>(); };
  const auto reward = [&] { return world.FindFirst<ObtainItemPopupView>(); };
  // The check sits inside the wait and runs in each of its rounds. A reward popup that showed
  // itself only for a moment would fail too.
  ASSERT_TRUE(PlayWithRooms([&] {
    EXPECT_FALSE(reward() && reward()->Active());
    return popup() && popup()->Active();
  }));
  ui.Tap(popup(), "_okButton");
  PlayFor(5);
  EXPECT_FALSE(reward() && reward()->Active());
}

// His room has given his place away.
TEST_F(RoomHudTest, WhoComesMinutesLaterHearsThatTheBattleHasPaidNothing) {
  ASSERT_NO_FATAL_FAILURE(BeginOnDevice());
  CutLine();
  // Seventy seconds without him, after which the room no longer keeps his place.
  for (int i = 0; i < 70; ++i) hosted->Step(1);
  // The steps of StartAgainInBattle are written out here, because the dead line has to be in place
  // between the new start and signing in.
  StartAgain();
  Service<Settings>().Open(home / "settings.json").value();
  world.Provide<engine::Dialer>(std::make_shared<DeadAir>());
  SignIn();
  const auto popup = [&] { return world.FindFirst<LostBattlePopup>(); };
  PlayFor(15);
  EXPECT_FALSE(popup()) << "A call that has failed tells nothing";
  MendLine();
  ASSERT_TRUE(PlayWithRooms([&] { return popup() && popup()->Active(); }));
  PlayFor(1);
  ui::Picture(world, "way_back_nothing");
  // Nothing was paid and nothing came back, so the popup has no tiles to show.
  EXPECT_FALSE(ui.Visible(popup(), "_tiles"));
}

TEST_F(RoomHudTest, WhoDoesNotReturnIsNotAskedAgainAndStillPaid) {
  ASSERT_NO_FATAL_FAILURE(BeginOnDevice());
  ASSERT_NO_FATAL_FAILURE(StartAgainInBattle());
  ASSERT_TRUE(PlayWithRooms([&] { return world.FindFirst<PopUpBuilder>(); }));
  PlayFor(1);
  ui.Tap(world.FindFirst<PopUpBuilder>(), "_buttons[0]");
  PlayFor(2);
  // Declining must not open a line to the room, and a fresh profile must not bring the question
  // back.
  EXPECT_EQ(Session().ClientConnection(), nullptr);
  Resync();
  PlayFor(2);
  EXPECT_EQ(world.FindFirst<PopUpBuilder>(), nullptr);
  // The battle he did not return to still runs in the room. When it ends, he is told of its pay
  // like anyone who was away.
  InRoom([] { Session().Status()->SetGameTime(1); });
  ASSERT_NO_FATAL_FAILURE(ExpectPayToldOnce());
}

TEST_F(RoomHudTest, ARespawnLostWithTheLineIsNotPaidFor) {
  EditPlayer([](Json& record) {
    record.Set("hardCurrency", 50);
    record.Set("rankId", IdOf(Catalogue::Current().ranks[8]));
  });
  Resync();
  ASSERT_NO_FATAL_FAILURE(Begin("FreeForAll"));
  DestroyPlayer();
  ASSERT_TRUE(PlayWithRooms([&] { return hud->IsRespwan(); }));
  PlayFor(0.5);
  // The room has let the line go, but the client has not noticed yet, so the button can still be
  // pressed. The request goes nowhere, and the room still has him dead.
  CutLine();
  ui.Tap(hud, "_selectTankWindow/_respawnButton");
  ASSERT_TRUE(PlayWithRooms([&] { return !hud->LocalPlayer(); }));
  InRoom([] { EXPECT_TRUE(Player().IsDead()); });
  ASSERT_TRUE(PlayWithRooms([&] { return hud->LocalPlayer() && hud->LocalPlayer()->IsAlive(); }));
  PlayFor(1);
  InRoom([] { Session().Status()->SetGameTime(1); });
  ASSERT_TRUE(PlayWithRooms([&] { return Session().IsMatchOver() && hosted->IsEmpty(); }));
  LeaveBattle();
  Settle();
  PlayFor(5);
  // If the client had taken the price off by itself, its currency would now be lower than the
  // server's and the two lists would differ.
  const auto shown = Belongings();
  Resync();
  EXPECT_EQ(Belongings(), shown);
}

TEST_F(RoomHudTest, APointsWarCountsThePlayersPointsAndListsThemAtTheEnd) {
  ASSERT_NO_FATAL_FAILURE(Begin("PointsWar"));
  InRoom([] {
    for (AIController* bot : World::Current().FindAll<AIController>()) bot->SetEnabled(false);
  });
  // These three calls go to the client's hud alone. They try the display, while the room's own
  // count stays as it was.
  hud->AddIntegral(12);
  hud->ShowIntegralCountDown(5, false);
  hud->ShowIntegralState(hud->LocalPlayerId(), true, true);
  PlayFor(2);
  ui::Picture(world, "room_points");
  EXPECT_EQ(ui.TextOf(hud, "_integralHud/_integralText"), "12");
  EXPECT_TRUE(ui.Visible(hud, "_integralHud/_spawnCountDown"));
  DestroyPlayer();
  PlayFor(2.5);
  ui::Picture(world, "room_points_dead");
  ASSERT_TRUE(PlayWithRooms([&] { return hud->LocalPlayer()->IsAlive(); }));

  // A loss that still waits for the counter is among the points with which he comes back.
  hud->AddIntegral(1000);
  hud->ReduceIntegral(50);
  PlayFor(0.8);
  InRoom([] { Player().SetIntegral(70); });
  ASSERT_NO_FATAL_FAILURE(DropAndRejoin());
  // The room says 70. If the loss of 50 that was still waiting were taken off again, 70 - 50 = 20
  // would stand there. More than 70 is possible, as he may pick something up.
  EXPECT_GE(std::stoi(ui.TextOf(hud, "_integralHud/_integralText")), 70);

  InRoom([] {
    Player().SetIntegral(500);
    Player().InitPossessIntegralBooster(true, 1000, 0);
    Session().Status()->SetGameTime(1);
  });
  const std::vector<Ref<PlayerRow>>& rows = hud->ResultWindow().Players();
  ASSERT_TRUE(PlayWithRooms([&] { return !rows.empty(); }));
  ASSERT_EQ(rows.size(), 8);
  const auto& first = dynamic_cast<const BattleStatusPlayerInfo&>(*rows.front());
  EXPECT_TRUE(first.IsPlayer());
  // The booster's bonus is counted up before the player's eyes. He may have come back on a crystal.
  const int points = std::stoi(first.ScoreText().GetText());
  EXPECT_GE(points, 500);
  PlayFor(5);
  ui::Picture(world, "room_points_result");
  const int bonus = IntegralLootSpawner::Data().OverSpecialLootCount();
  ASSERT_GT(bonus, 0);
  // The first reading was taken before the bonus was counted up, so the end value is that reading
  // plus the bonus from the data: 500 points become 500 + bonus.
  EXPECT_EQ(first.ScoreText().GetText(), std::to_string(points + bonus));
  // Compared as numbers, from high to low. As text, "70" would come before "500".
  EXPECT_TRUE(std::ranges::is_sorted(rows, std::greater(), [](const Ref<PlayerRow>& row) {
    return std::stoi(row->ScoreText().GetText());
  }));
  EXPECT_FALSE(ui.Visible(hud, "_errorPopup"));
}

}  // namespace
