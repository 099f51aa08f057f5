// The ladder of tournaments by taps, against the real server and its rooms.
#include "app/menu_flags.h"
#include "app/overlays/loading.h"
#include "app/scenes.h"
#include "app/services.h"
#include "battle/modes/game_status.h"
#include "battle/session/tank_network_manager.h"
#include "data/catalogue.h"
#include "data/competitions/tournament_rules.h"
#include "data/modes/play_data.h"
#include "data/progress/medal_data.h"
#include "data/tanks/tank_item.h"
#include "events/tournament/challenge_preview_popup.h"
#include "events/tournament/tournament_item.h"
#include "events/tournament/tournament_list.h"
#include "events/tournament/tournament_panel.h"
#include "garage/bottom_bar/garage_botton_bar.h"
#include "garage/level_select/level_select_controller.h"
#include "garage/modes/mode_item.h"
#include "garage/modes/mode_select_window.h"
#include "garage/quick_equip/tank_equip_item.h"
#include "garage/tank_list/tank_unlocking_popup.h"
#include "local_server/economy/battle_pay.h"
#include "match/hud/game_hud.h"
#include "social/profiles/medal_views.h"
#include "support/engine/hand.h"
#include "support/game/app_with_rooms_test.h"
#include "support/game/battle_test.h"
#include "support/game/holdings.h"
#include "support/game/reveal.h"
#include "support/ui/ui_driver.h"
#include "ui/messages/notifications_controller.h"
#include "ui/popups/popup.h"
#include "ui/screen_manager.h"

namespace {

// Plays whole tournament runs from the garage by taps, with a local server that keeps the record.
// A test signs a player in, opens the challenges and presses one main button, whose effect follows
// the panel's state: enter, fight or collect. Wins and losses come either from a battle in a room
// or from entries booked straight on the server, after which the client is synchronised. Checks
// that compare both sides settle outstanding calls first.
constexpr char kHandler[] = "metagame.tournamentHandler.";

class TournamentTest : public AppWithRoomsTest {
 protected:
  // Turns "enterTournament" into "metagame.tournamentHandler.enterTournament", the text used both
  // to count received calls and to arrange mishaps.
  static std::string Route(std::string_view name) { return kHandler + std::string(name); }
  static const Def<TournamentData>& First() { return Catalogue::Current().tournaments[0]; }
  static LevelSelectController& Levels() { return *ui::Get<LevelSelectController>(); }
  TournamentPanel& Panel() { return ui.Get<TournamentPanel>(Levels(), "TournamentPanel"); }
  // Needs a run that has been entered, since the record is dereferenced as it is.
  const HandlerResponses::UserTournament& Record() { return *Tournaments::RecordOf(IdOf(First())); }

  // A troop of the first tier only.
  void SignInWithLightTanks(LocalServer::ReadyPlayer player = {.battles = 60}) {
    SignInAs(player);
    UniqueId light;
    for (const auto& tank : Catalogue::Current().tanks)
      if (tank->Tier() == 1 && light.IsEmpty()) light = tank->UniqueId();
    EditPlayer([&](Json& record) {
      // One tank and two empty slots. The index has to point at the filled slot, hence 0 below.
      record.Set("equippedTanks", Json::Array{light, Json(), Json()});
      record.Set("equippedTankIndex", 0);
      record.Set("battleDeck", Json::Array{Json(), Json(), Json(), Json()});
      Json::Array tanks = record["tanks"].Items();
      // A tank the player owns must not be listed twice, so it is appended only if its id is
      // missing.
      if (std::ranges::none_of(tanks,
                               [&](const Json& tank) { return tank["tankId"] == Json(light); }))
        tanks.push_back(Json::Object{{"tankId", light}});
      record.Set("tanks", std::move(tanks));
    });
    // The edit was made on the server's record; the client knows of it only after this.
    Resync();
  }
  void TapAndWait(ui::Driver::Owner owner, std::string_view part) {
    hand.Tap(ui.Part(owner, part));
    PlayFor(0.7);
  }
  // A failed ASSERT in here or in Fight returns from the helper only, and the test goes on with
  // its next line.
  void OpenChallenges() {
    ReachHome();
    TapAndWait(ui::Get<GarageBottonBar>(), "_battleButton");
    TapAndWait(ui::Get<ModeSelectWindow>(), "_tabs[2].button");
    TapAndWait(ui::Get<ModeSelectWindow>()->GetModeItem(ModeCardType::Challenge), "_button");
    ASSERT_TRUE(App::ScreenManager()->IsActiveScreen(Screens::LevelSelection));
    ASSERT_TRUE(Levels().IsTournamentsActive());
  }
  void TapMainButton() { TapAndWait(Levels(), "_tournamentButton"); }
  void PayEntry() {
    TapMainButton();
    ui.Agree();
    PlayFor(1);
  }

  // Enters a room and wins or loses by destroying one whole side, then taps through the results
  // back to the tournaments. The run must be open already, as only then does the main button start
  // a battle.
  void Fight(bool win, std::string_view picture) {
    TapMainButton();
    ASSERT_TRUE(PlayWithRooms([] {
      return App::State() == App::AppState::Battle && !App::IsLoading() &&
             Session().SpawnedOnClient().size() >= 7 && !Session().StopRegisteringInputs();
    }));
    PlayFor(5);  // The tanks start with a shield.
    InRoom([&] {
      const Ref<TankController> player = Session().ValidPlayerControllers().front();
      // The player comes first in own, so a win is dealt by the player and a loss by the first
      // enemy. A loss therefore needs at least one enemy in the room.
      std::vector<Ref<TankController>> own{player}, others;
      for (const Ref<TankController>& bot : Session().ValidBotControllers())
        (bot->IsAllyOf(*player) ? own : others).push_back(bot);
      for (const Ref<TankController>& tank : win ? others : own)
        tank->InflictDamage(tank->MaxEnergy(), *(win ? own : others)[0], {}, false, false, true);
      Session().Status()->SetGameTime(1);
    });
    ASSERT_TRUE(PlayWithRooms([] { return Session().IsMatchOver(); }));
    ASSERT_TRUE(PlayWithRooms(
        [&] { return ui.Visible(GameHud::Find(), "_timeoutScreen/_continueButton"); }));
    PlayFor(4);
    TapThroughResults(*this, {}, [&] {
      PlayFor(0.4);
      ui.Picture(std::string(picture) + "_at_once");
      PlayFor(4);
      ui.Picture(picture);
    });
    ASSERT_TRUE(
        PlayWithRooms([&] { return App::State() == App::AppState::Menus && hosted->IsEmpty(); }));
    Settle();
    PlayFor(1);
    if (!Levels().IsTournamentsActive()) OpenChallenges();
  }
  // What a room would report.
  void BookBattles(int count, bool win) {
    // Books on the server without a room, in one transaction, with the tournament's id as the
    // stake of each battle. That id comes from the play's mode and must be the one the test reads
    // through Record.
    server->Transact([&](LocalServer::Transaction& transaction) {
      const Def<PlayData> play = Catalogue::Current().Find<PlayData>("ChallengeSaltpan");
      const Json results = Json::Object{{"win", win}, {"winChallengeBattle", int{win}}};
      for (int battle = 0; battle < count; ++battle) {
        LocalServer::Ledger& ledger = transaction.LedgerOf(kPlayer);
        LocalServer::EndBattle(
            ledger, {.mode = *play->Mode(),
                     .results = results,
                     .play = play,
                     .seating = {.stake = Json::Object{
                                     {"tournamentId", IdOf(play->Mode()->Tournament())}}}});
      }
    });
    Resync();
    PlayFor(0.5);
  }
  void ExpectBothSidesAgree() {
    Settle();
    EXPECT_EQ(Holdings(Profile()), Holdings(server->Player(kPlayer)));
  }

  ui::Driver ui{world};
  Hand hand{world};
};

TEST_F(TournamentTest, ARunIsEnteredFoughtAndItsPrizeCollectedByTaps) {
  SignInWithLightTanks();
  OpenChallenges();
  ui.Picture("tournament_free");
  // Two taps with no wait between them may enter only once; the count of received calls below
  // shows it.
  hand.Tap(ui.Part(Levels(), "_tournamentButton"));
  TapMainButton();
  ASSERT_EQ(Panel().State(), TournamentState::InTournament);
  EXPECT_EQ(server->Received(Route("enterTournament")).size(), 1);

  Fight(true, "tournament_battle_won");
  ASSERT_TRUE(Levels().IsTournamentsActive());
  EXPECT_EQ(std::pair(Record().currentWins, Record().currentLoses), std::pair(1, 0));
  ui.Picture("tournament_run");
  Fight(false, "tournament_battle_lost");
  EXPECT_EQ(std::pair(Record().currentWins, Record().currentLoses), std::pair(1, 1));
  ExpectBothSidesAgree();

  // 1 + 4 = 5 wins, past the first prize at 4. The 3 booked below make 8, which secures the top
  // prize and ends the run.
  BookBattles(4, true);
  ui.Picture("tournament_prize_secured");
  BookBattles(3, true);
  ASSERT_EQ(Panel().State(), TournamentState::RewardCollect);
  ui.Picture("tournament_won");
  ReachHome();
  EXPECT_TRUE(ui.Visible(ui::Get<GarageBottonBar>(), "_challengePrize"));
  ui.Picture("tournament_won_home");
  OpenChallenges();
  const int coins = Profile().SoftCurrency();
  hand.Tap(ui.Part(Levels(), "_tournamentButton"));
  TapMainButton();
  EXPECT_EQ(CollectRewards(*this).size(), 6);
  // The prize's score may bring a new rank, which pays too.
  EXPECT_GE(Profile().SoftCurrency(), coins + First()->Reward().softCurrency);
  EXPECT_TRUE(Tournaments::HasMedalOf(First()));
  PlayFor(1);
  ui.Picture("tournament_medal");
  TapAndWait(ui::Get<MedalRewardWindow>(), "Done");
  EXPECT_EQ(Panel().State(), TournamentState::CanEnter);
  ui.Picture("tournament_paid");
  EXPECT_EQ(server->Received(Route("collectTournamentReward")).size(), 1);
  ExpectBothSidesAgree();
  Resync();
  // The earlier check saw the medal on the client right after collecting, this one after the
  // server's state has been fetched.
  EXPECT_TRUE(Tournaments::HasMedalOf(First()));
}

TEST_F(TournamentTest, ThePriceDoublesAndThePrizeFollowsTheWins) {
  const TournamentData& tournament = *First();
  const int price = tournament.EntryPrice();
  // Each win of the tournament doubles the price: after 3 wins it is 2 * 2 * 2 = 8 times the
  // first. After 99 it stops at the largest int instead of overflowing.
  for (const auto& [won, expected] :
       {std::pair(0, price), {1, 2 * price}, {3, 8 * price}, {99, std::numeric_limits<int>::max()}})
    EXPECT_EQ(TournamentRules::EntryPrice(tournament, won), expected) << won;
  // Three wins bring nothing, 4 to 7 the smaller prize, 8 the top one. Comparing addresses asks
  // for the tournament's own objects, not copies.
  EXPECT_EQ(TournamentRules::PrizeFor(tournament, 3), nullptr);
  EXPECT_EQ(TournamentRules::PrizeFor(tournament, 4), &tournament.MinReward());
  EXPECT_EQ(TournamentRules::PrizeFor(tournament, 7), &tournament.MinReward());
  EXPECT_EQ(TournamentRules::PrizeFor(tournament, 8), &tournament.Reward());
}

TEST_F(TournamentTest, ARunThatIsLostEndsWithoutAPrizeAndTheNextOneIsPaid) {
  SignInWithLightTanks({.battles = 120, .isVeteran = true});
  OpenChallenges();
  // The veteran has won it once today, so the price has doubled.
  Levels().tournamentList().JumpToBtnIndex(0);
  PlayFor(0.5);
  const int price = 2 * First()->EntryPrice();
  EXPECT_EQ(Tournaments::EntryPriceOf(*First()), price);
  const int gems = Profile().HardCurrency();
  // A refused entry must leave both the state and the gems alone; the repeated one further down
  // must be charged once.
  server->Next(Route("enterTournament"), LocalServer::Mishap::Refuse);
  PayEntry();
  EXPECT_EQ(Panel().State(), TournamentState::CanEnter);
  EXPECT_EQ(Profile().HardCurrency(), gems);
  server->Next(Route("enterTournament"), LocalServer::Mishap::Repeat);
  PayEntry();
  ASSERT_EQ(Panel().State(), TournamentState::InTournament);
  EXPECT_EQ(Profile().HardCurrency(), gems - price);
  ExpectBothSidesAgree();

  // The run goes to 2:0, then 2:2, and the battle that was left makes it 2:3, which closes it. The
  // late loss is not counted and the late win is, so it ends at 3:3, one win short of the first
  // prize.
  BookBattles(2, true);
  BookBattles(2, false);
  // Who leaves a battle has lost it.
  server->Transact([&](LocalServer::Transaction& transaction) {
    LocalServer::Settle(
        transaction.LedgerOf(kPlayer),
        {.seating = {.stake = Json::Object{{"tournamentId", IdOf(First())}}}, .hasLeft = true});
  });
  // He was in the next one already, so it still counts if he wins it.
  BookBattles(1, false);
  BookBattles(1, true);
  EXPECT_EQ(std::pair(Record().currentWins, Record().currentLoses), std::pair(3, 3));
  // A lost run waits in the same state as a won one until the button closes it, though nothing is
  // paid.
  ASSERT_EQ(Panel().State(), TournamentState::RewardCollect);
  ui.Picture("tournament_lost");
  const auto before = Holdings(Profile());
  TapMainButton();
  EXPECT_EQ(Panel().State(), TournamentState::CanEnter);
  // Whoever taps again at once means the button that has closed the run.
  TapMainButton();
  // The popup may be absent or exist hidden; only a visible question would mean that the second
  // tap had asked for a new entry.
  const auto* question = world.FindFirst<PopUpBuilder>();
  EXPECT_FALSE(question && question->ActiveInHierarchy());
  EXPECT_EQ(Panel().State(), TournamentState::CanEnter);
  EXPECT_EQ(Holdings(Profile()), before);
  ExpectBothSidesAgree();

  PassTime(First()->FreeWaitTime());
  PlayFor(1);
  EXPECT_EQ(Tournaments::EntryPriceOf(*First()), 0);
  EXPECT_TRUE(ui.Visible(Levels(), "_tournamentButton/_freeEntry"));
}

TEST_F(TournamentTest, ALockedOneTellsWhatIsMissingAndAWrongTroopIsSentToTheGarage) {
  SignInAs(LocalServer::ReadyPlayer::Veteran());
  OpenChallenges();
  const TournamentList& list = Levels().tournamentList();
  // He comes back to the run that is under way, with tanks of other tiers.
  EXPECT_EQ(Panel().GetCurrentTournament(), IdOf(Catalogue::Current().tournaments[1]));
  // The run is open, but the troop does not fit its tier, so the panel asks for tanks and does not
  // offer a battle.
  EXPECT_EQ(Panel().State(), TournamentState::RequiredTankNeeded);
  ui.Picture("tournament_wrong_troop");
  TapAndWait(Panel(), "MaxPrize");
  ui.Picture("tournament_top_prize");
  ui.PressBack();
  PlayFor(0.7);
  TapAndWait(Panel(), "MinPrize");
  ui.Picture("tournament_first_prize");
  ui.PressBack();
  PlayFor(0.7);

  TournamentItem& locked = *list.tournamentItemList().at(2);
  ui.Tap(locked, "Select");
  PlayFor(0.5);
  EXPECT_EQ(Panel().State(), TournamentState::Locked);
  EXPECT_TRUE(ui.Visible(locked, "_requirementPanel"));
  EXPECT_FALSE(ui.Visible(Levels(), "_tournamentButton"));
  ui.Picture("tournament_locked");
  ui.Tap(locked, "CloseRequirements");
  EXPECT_FALSE(ui.Visible(locked, "_requirementPanel"));

  ui.Tap(list.tournamentItemList().at(1), "Select");
  PlayFor(0.5);
  // With a wrong troop the button leads away from the level screen and must not ask for a room.
  TapMainButton();
  EXPECT_FALSE(App::ScreenManager()->IsActiveScreen(Screens::LevelSelection));
  EXPECT_TRUE(server->Received(Route("getRoomServer")).empty());

  // A slot offers the same tanks as the button: those that may fight, and its own to take out.
  ui.PressBack();
  PlayFor(0.7);
  TapAndWait(Levels(), "tankInfos[2]/_button");
  const int tier = Catalogue::Current().tournaments[1]->Tier();
  const auto own = Profile().EquippedTanks()[2];
  std::set<std::string> expected, offered;
  // Titles and not items, to match the text on the cells. The slot's present tank belongs to the
  // list even if its tier is another.
  for (const auto& tank : Profile().Inventory().Items<TankItem>())
    if (tank->Tier() == tier || tank == own) expected.insert(tank->Title());
  for (const auto& cell : world.FindAll<TankEquipItem>())
    if (cell->ActiveInHierarchy()) offered.insert(ui.TextOf(cell, "_tankName"));
  EXPECT_FALSE(offered.empty());
  // Fewer may be shown than expected, but none beyond it. An empty list would pass this too, hence
  // the check before.
  EXPECT_THAT(expected, testing::IsSupersetOf(offered));
}

TEST_F(TournamentTest, ATankThatNeedsAMedalLeadsToItsTournament) {
  SignInAs({.battles = 60});
  ReachHome();
  const Ref popup = ui::Get<TankUnlockingPopup>();
  popup->UnlockingInfo(Catalogue::Current().Find<TankData>("Galewind")->CreateItem());
  App::ScreenManager()->AppendWindow(popup);
  PlayFor(0.7);
  ui.Picture("tournament_medal_needed");
  // The badge's button has to close the popup and open the tournaments on the second one in the
  // catalogue, not on the first.
  TapAndWait(popup, "_badges[0]/_goButton");
  EXPECT_FALSE(popup->Active());
  ASSERT_TRUE(Levels().IsTournamentsActive());
  EXPECT_EQ(Panel().GetCurrentTournament(), IdOf(Catalogue::Current().tournaments[1]));
}

TEST_F(TournamentTest, WhoComesBeforeItsLevelIsToldWhenItOpens) {
  SignInAs({.battles = 3});
  ReachHome();
  App::ScreenManager()->ShowScreen(Screens::LevelSelection);
  Levels().TournamentSelected();
  PlayFor(0.7);
  // The panel offers entry even below the level; it is the tap that gets refused, with a toast
  // filled in with 8 and no call sent.
  ASSERT_EQ(Panel().State(), TournamentState::CanEnter);
  TapMainButton();
  EXPECT_TRUE(server->Received(Route("enterTournament")).empty());
  const auto& toasts = ui::Get<NotificationsController>()->Notifications();
  ASSERT_FALSE(toasts.empty());
  EXPECT_EQ(toasts.back().message, LocalizationKey("toast.challengeLocked").GetLocalized(8));
}

}  // namespace
