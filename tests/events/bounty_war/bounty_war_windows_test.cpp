// The bounty war by taps, from the home's button to the prize. Its battles are fought in
// bounty_war_battles_test.cpp.
#include <gmock/gmock.h>

#include "app/clock.h"
#include "engine/canvas/controls/dropdown.h"
#include "engine/canvas/events/event_system.h"
#include "engine/storage/settings.h"
#include "events/bounty_war/bounty_war_inventory.h"
#include "events/bounty_war/bounty_war_join_match_window.h"
#include "events/bounty_war/bounty_war_loadout.h"
#include "events/bounty_war/bounty_war_match_result_window.h"
#include "events/bounty_war/bounty_war_registration_window.h"
#include "events/bounty_war/bounty_war_results.h"
#include "events/bounty_war/bounty_war_store_window.h"
#include "events/championship/popups/championship_round_popups.h"
#include "events/championship/popups/championship_tip_popup.h"
#include "events/championship/rankings/championship_battle_ranking_window.h"
#include "events/championship/rankings/championship_ranking_list.h"
#include "garage/level_select/level_select_controller.h"
#include "garage/right_panel/garage_right_panel.h"
#include "local_server/features/championships/championships.h"
#include "local_server/world/pauses.h"
#include "support/game/claims_test.h"
#include "support/game/reveal.h"
#include "ui/messages/notifications_controller.h"
#include "ui/popups/popup.h"
#include "ui/tabs/tab_controller.h"

namespace {

using HandlerResponses::BountyItemType;
using LocalServer::Mishap;

// Takes a player through the war's windows while the helpers below move the war itself along.
// Matches are written straight into the server's books and days go by through PassTime, so no
// battle has to be fought. The client learns of either through a refresh or Resync, which
// therefore follows each such change, with a Wait for the answer.
class BountyWarWindowsTest : public ClaimsTest {
 protected:
  ChampionshipManager& Championships() { return App::ChampionshipManager(); }
  Ref<LevelSelectController> Levels() { return ui::Get<LevelSelectController>(); }
  // After a Resync this can be another war, so a test that compares wars keeps the id and not the
  // pointer.
  std::shared_ptr<ChampionshipData> War() { return Championships().BountyWarChampionship(); }

  void EnterWithGems() {
    Enter();
    EditPlayer([](Json& player) { player.Set("hardCurrency", 1000); });
    Resync();
    Wait(1);
    // The war comes with the server's answer, and the tests use War() without checking it again.
    ASSERT_TRUE(PlayUntil([&] { return War() != nullptr; }));
  }
  // The same button opens different windows: the registration before the war and for whoever is
  // out of it, the final ranking while a prize is waiting, and the result once it has been
  // claimed.
  void OpenFromHome() {
    EventSystem::Tap(ui::Get<GarageRightPanel>()->ButtonOf(RightBarRow::BountyWar)->Object());
    Wait(1.5);
  }
  // Signs up without the registration window, for tests that start later in the war.
  void SignUp() {
    bool ended = false;
    Championships().SignUpPlayerInChampionship(War(), [&] { ended = true; });
    ASSERT_TRUE(PlayUntil([&] { return ended; }));
    ASSERT_TRUE(Championships().IsBountyWarPlayerSigned());
  }
  // Writes the player's matches of a round into the server's books.
  void Play(int round, std::vector<int> kills) {
    server->Transact([&](LocalServer::Transaction& transaction) {
      const auto seat = LocalServer::SeatOf(transaction, kPlayer, "bountyWar");
      auto& results = seat.contestant->rounds[round];
      // Score and kills are equal, and each match gets one death and no doubling, so that the
      // lists of a round keep the same length. {40, 41, 42} thus makes three matches and a total
      // of 123.
      results.scores = results.kills = kills;
      results.deaths.assign(kills.size(), 1);
      results.doubles.assign(kills.size(), false);
    });
    Championships().RefreshChampionshipEntry();
    Wait(2);
  }
  // Returns a copy of the server's loadout, which the caller may change without touching the
  // books.
  HandlerResponses::ChampionshipExtendBattleInfo Loadout() {
    HandlerResponses::ChampionshipExtendBattleInfo loadout;
    server->Transact([&](LocalServer::Transaction& transaction) {
      loadout = LocalServer::SeatOf(transaction, kPlayer, "bountyWar").contestant->loadout;
    });
    return loadout;
  }
  // Compares the server's loadout with the client's slot by slot, and the stock by its size. The
  // wait lets a change that is under way arrive first.
  void ExpectSameLoadout() {
    Wait(1);
    auto loadout = Loadout();
    for (auto* slots : {&loadout.equipDrone, &loadout.equipPattern, &loadout.equipCard})
      slots->resize(BountyWar::kSlots);  // The server keeps no empty ones.
    EXPECT_EQ(loadout.equipDrone, War()->Slots(BountyItemType::Drone));
    EXPECT_EQ(loadout.equipPattern, War()->Slots(BountyItemType::Pattern));
    EXPECT_EQ(loadout.equipCard, War()->Slots(BountyItemType::Card));
    // The tech slots are compared as they come, without being filled up.
    EXPECT_EQ(loadout.equipTech, War()->Slots(BountyItemType::Tech));
    EXPECT_EQ(loadout.stock.size(), War()->battleInfo->stock.size());
  }
  // Looks up the row of the store's list on each call, so that it gives the offer that stands
  // there now, also after a change of tab.
  SuitItem& Offer(int index) {
    ListView& list = ui.Get<ListView>(ui::Get<BountyWarStoreWindow>(), "_scroller");
    return static_cast<SuitItem&>(*list.CellAt(index));
  }
};

// Follows one player through a whole war: sign-up, both rounds, the prize, the result and the
// sign-up for the next war. Each stage relies on the time and the matches set by the one before.
TEST_F(BountyWarWindowsTest, FromTheSignUpToThePrizeByTaps) {
  EnterWithGems();
  ui.Picture("bounty_war_home");
  OpenFromHome();
  const auto page = ui::Get<BountyWarRegistrationWindow>();
  ASSERT_TRUE(Shows(page));
  Wait(4);
  ui.Picture("bounty_war_sign_up");
  // Moves the start three hours ahead in the client's data alone and keeps the true date, which is
  // put back before the test goes on.
  const DateTime start = std::exchange(War()->round1.startDate, App::ServerTime().AddHours(3));
  Wait(0.5);
  EXPECT_TRUE(ui.Visible(page, "_startsInButton"));
  ui.Picture("bounty_war_opens_soon");
  War()->round1.startDate = start;
  Wait(0.5);
  ui.Tap(page, "Prizes");
  ASSERT_TRUE(Shows(ui::Get<BountyWarRewardDisplayPopup>()));
  ui.Picture("bounty_war_prizes");
  ui.PressBack();
  Wait(1);
  ui.Tap(page, "_historyRankButton");
  Wait(1);
  ui.Picture("bounty_war_last_war");
  ui.PressBack();
  Wait(1);
  // Taken right before the sign-up, so that the entry fee is the whole difference.
  const int gems = Profile().HardCurrency();
  ui.Tap(page, "_joinNowButton");
  Wait(1);
  // Joining asks for confirmation first; the second button of the window on top agrees.
  ui.Tap(Stack().Top()->Windows()[0], "_buttons[1]");
  ASSERT_TRUE(PlayUntil([&] { return Championships().IsBountyWarPlayerSigned(); }));
  Wait(3);
  EXPECT_EQ(Profile().HardCurrency(), gems - War()->EntryCost());
  ASSERT_EQ(Levels()->Current(), LevelSelectController::Mode::BountyWar);
  ui.Picture("bounty_war_ranking");
  ExpectSameLoadout();
  // A tech is in the first slot straight after the sign-up, before anything has been bought.
  EXPECT_FALSE(War()->InSlot(BountyItemType::Tech, 0).IsEmpty());

  // Three matches complete the first round and carry the player into the second.
  Play(0, {40, 41, 42});
  ui.Tap(Levels(), "_bountyWarBanner.place/_championshipBattleButton");
  Wait(1);
  EXPECT_TRUE(ui.Visible(Levels(), "_lightEffects"));  // The store is pointed out once.
  ui.Picture("bounty_war_preparation");
  Wait(3);
  EXPECT_FALSE(ui.Visible(Levels(), "_lightEffects"));
  PressBackToHome();

  // The first round is over after a day, and the two hours more lead into the second.
  PassTime(TimeSpan::FromDays(1) + TimeSpan::FromHours(2));
  Resync();
  Wait(2);
  ASSERT_EQ(Championships().BountyWarPlayerRound(), ChampionshipRoundType::Round2);
  Play(1, {40, 41, 42});
  PressBackToHome();

  PassTime(TimeSpan::FromDays(1));
  Resync();
  Wait(2);
  ASSERT_TRUE(Championships().BountyWarPlayerHasPrizesToClaim());
  OpenFromHome();
  const auto ranking = ui::Get<BountyWarFinalRankingWindow>();
  ASSERT_TRUE(Shows(ranking));
  ui.Picture("bounty_war_final_ranking");
  // Whoever leaves before the answer sees his prize all the same.
  server->Next("metagame.championshipHandler.claimRewards", Mishap::Delay);
  // The answer to the claim is held back, and the window is closed before it comes. The prize must
  // appear when the answer is released, though the window that asked for it is gone.
  ui.Tap(ranking, "_buttonClaim");
  ui.PressBack();
  Wait(1);
  ASSERT_FALSE(ranking->Active());
  server->ReleaseDelayed();
  EXPECT_FALSE(CollectRewards(*this).empty());
  // The prize must be booked once on either side, so their holdings are compared after it has been
  // collected.
  ExpectBothSidesAgree();
  EXPECT_FALSE(Championships().BountyWarPlayerHasPrizesToClaim());

  // He can look at the result again and again, and after the client or the server has restarted.
  Ref<BountyWarFinalResultDisplayWindow> result;
  // The first pass looks at the result in the running client, the second after a restart, when it
  // can no longer come from memory.
  for (const bool restarts : {false, true}) {
    if (restarts) {
      Restart();
      Resync();
      Wait(2);
    }
    PressBackToHome();
    Wait(1);  // The buttons of the home page have just changed places.
    OpenFromHome();
    result = ui::Get<BountyWarFinalResultDisplayWindow>();
    ASSERT_TRUE(Shows(result));
    // 40 + 41 + 42 = 123: the score is that of the last round, not the 246 of both together.
    EXPECT_EQ(ui.TextOf(result, "_localPlayerItem/_scoreText"), "123");
    EXPECT_TRUE(ui.Visible(result, "_nextWarButton"));
  }
  ui.Picture("bounty_war_whole_ranking");

  // The next war does not have to wait.
  const UniqueId past = War()->id;
  // The id was taken before this tap, because War() changes to the next war with it.
  ui.Tap(result, "_nextWarButton");
  ASSERT_TRUE(Shows(page));
  Wait(2);
  EXPECT_NE(War()->id, past);
  EXPECT_TRUE(ui.Visible(page, "_joinNowButton"));
  SignUp();
  // Data that comes in afresh must not bring the finished war back.
  Resync();
  Wait(2);
  EXPECT_NE(War()->id, past);
  EXPECT_EQ(Championships().BountyWarChampionshipEntry()->Phase(), ChampionshipPhase::Running);
}

TEST_F(BountyWarWindowsTest, WhoIsKnockedOutSeesHowTheWarEnds) {
  EnterWithGems();
  SignUp();
  // He signed up but did not fight, so the end of the first round puts him out.
  PassTime(TimeSpan::FromDays(1) + TimeSpan::FromMinutes(20));
  Resync();
  Wait(2);
  ASSERT_TRUE(Championships().BountyWarChampionshipEntry()->PlayerDisqualified());
  PressBackToHome();
  OpenFromHome();
  // Without a place in the finals he gets the registration window and not a ranking.
  ASSERT_TRUE(Shows(ui::Get<BountyWarRegistrationWindow>()));
  ui.Picture("bounty_war_out");

  // Together with the time before, this is more than two days, so both rounds are over.
  PassTime(TimeSpan::FromHours(26));
  Resync();
  Wait(2);
  PressBackToHome();
  OpenFromHome();
  const auto result = ui::Get<BountyWarFinalResultDisplayWindow>();
  ASSERT_TRUE(Shows(result));
  // The result is shown to him as well, with his own row marked as not promoted.
  EXPECT_TRUE(ui.Visible(result, "_localPlayerItem/_notPromotedObj"));
  EXPECT_EQ(Championships().BountyWarChampionshipRanking().size(), 50);
  ui.Picture("bounty_war_result_of_others");
}

// A bounty war lends its own cards, so those of the player's deck do not matter.
TEST_F(BountyWarWindowsTest, ARetryIsOfferedEvenIfTheChampionshipBansACardOfTheDeck) {
  EnterWithGems();
  SignUp();
  // The matches are complete, so the battle button should offer a retry.
  Play(0, {1, 2, 3});
  const auto banned = Championships().BaseChampionship()->BannedCards();
  ASSERT_FALSE(banned.empty());
  // Puts a card that the championship bans into the player's own deck.
  Profile().SetPowerUpCardSlot(banned[0], 1, true);
  Levels()->GoToBountyWar();
  Wait(1);
  ui.Tap(Levels(), "_bountyWarBanner.place/_championshipBattleButton");
  Wait(1);
  ui.Tap(Levels(), "_bountyWar.battleButton");
  const auto retry = Ref(BountyWarBattleRankingPopup.Get());
  ASSERT_TRUE(Shows(retry));
  // The offer with its price is there, so the banned card has not stood in the way.
  EXPECT_TRUE(ui.Visible(retry, "_hcCost"));
}

TEST_F(BountyWarWindowsTest, TheWarsPageLeadsFromTheResultToTheNextWar) {
  EnterWithGems();
  SignUp();
  Play(0, {40, 41, 42});
  PassTime(TimeSpan::FromDays(1) + TimeSpan::FromHours(2));
  Resync();
  Wait(2);
  // The popup is filled and put on the stack by hand, so the test does not depend on when the game
  // would show it.
  const auto finals = Ref(BountyWarFinalRoundPopup.Get());
  finals->Setup(*Championships().BountyWarChampionshipEntry());
  Stack().AppendWindow(finals);
  ASSERT_TRUE(Shows(finals));
  ui.Tap(finals, "ToFinals");
  ASSERT_TRUE(Shows(Levels()));
  EXPECT_EQ(Levels()->Current(), LevelSelectController::Mode::BountyWar);

  // He has not fought, and the last places win nothing.
  PassTime(TimeSpan::FromDays(1));
  Resync();
  // The ranking comes up by itself once the war is over; nothing is tapped for it.
  const auto ranking = ui::Get<BountyWarFinalRankingWindow>();
  ASSERT_TRUE(Shows(ranking));
  EXPECT_FALSE(ui.Visible(ranking, "_buttonClaim"));
  ui.Picture("bounty_war_no_prize");
  constexpr char kButton[] = "_bountyWarBanner.place/_championshipBattleButton";
  // Going back does not settle the matter: the banner's button leads to the ranking again. After
  // Continue the same button leads to the next war.
  ui.PressBack();
  ASSERT_TRUE(Shows(Levels()));
  ui.Tap(Levels(), kButton);
  ASSERT_TRUE(Shows(ranking));
  ui.Tap(ranking, "_buttonContinue");
  ASSERT_TRUE(Shows(Levels()));
  // The next war has to arrive from the server before the banner can offer it.
  ASSERT_TRUE(PlayUntil([&] { return Championships().NextBountyWar() != nullptr; }));
  Wait(4);  // The numbers of the pool roll first.
  ui.Picture("bounty_war_next");
  ui.Tap(Levels(), kButton);
  ASSERT_TRUE(Shows(ui::Get<BountyWarRegistrationWindow>()));
  EXPECT_TRUE(War()->Signable());
}

TEST_F(BountyWarWindowsTest, ResultsThatComeInDoNotPushAsideTheNextWar) {
  PassTime(TimeSpan::FromHours(12));  // The wars begin at midnight.
  EnterWithGems();
  SignUp();
  PassTime(TimeSpan::FromHours(25));  // The finals have begun without him.
  Resync();
  // Since the sign-up 25 h and 23 h 5 min have passed, so 48 h 5 min in all. The player is out and
  // already sees the next war on offer.
  PassTime(TimeSpan::FromMinutes(23 * 60 + 5));
  Resync();
  Wait(2);
  PressBackToHome();
  OpenFromHome();
  const auto page = ui::Get<BountyWarRegistrationWindow>();
  ASSERT_TRUE(Shows(page));
  const UniqueId next = War()->id;
  ASSERT_TRUE(War()->Signable());
  PassTime(TimeSpan::FromMinutes(10));
  // Ten minutes later, at 48 h 15 min, the client asks for the championships again. The war on the
  // page must stay the one it was, still open for sign-up.
  Championships().RefreshChampionships();
  Wait(2);
  EXPECT_EQ(War()->id, next);
  EXPECT_TRUE(ui.Visible(page, "_joinNowButton"));
}

TEST_F(BountyWarWindowsTest, WhoClaimsLateSeesTheResultAsLongAsTheOthers) {
  EnterWithGems();
  SignUp();
  Play(0, {40, 41, 42});
  // Copies the first round into the second, so that he has fought in the finals and has a prize.
  server->Transact([](LocalServer::Transaction& transaction) {
    const auto seat = LocalServer::SeatOf(transaction, kPlayer, "bountyWar");
    seat.contestant->rounds[1] = seat.contestant->rounds[0];
  });
  // He comes back a month later, long after the war, and the prize is still there.
  PassTime(TimeSpan::FromDays(30));
  Resync();
  Wait(2);
  ASSERT_TRUE(Championships().BountyWarPlayerHasPrizesToClaim());
  Championships().ClaimChampionshipRewards(War());
  // The hours add up to 0, 23 and 25 since the claim. The result is shown at the first two and
  // gone at the third, so the time counts from his claim and not from the end of the war.
  for (const int hours : {0, 23, 2}) {
    PassTime(TimeSpan::FromHours(hours));
    Resync();
    Wait(2);
    EXPECT_EQ(Championships().BountyWarResultDisplay(), hours != 2);
  }
  EXPECT_TRUE(War()->Signable());
}

TEST_F(BountyWarWindowsTest, TheLastWarIsThePlayersOwnUntilTheNextOneIsOver) {
  EnterWithGems();
  // With the pauses between wars kept, the dates below follow the calendar. It is set inside the
  // transaction because services belong to a world, and this one is the server's.
  server->Transact([](auto&) { Service<LocalServer::Pauses>().areSkipped = false; });
  // Takes a point in time and passes whatever is left until then, so the waits in between do not
  // add up to an error.
  const auto goTo = [this](DateTime time) {
    PassTime(time - App::ServerTime());
    Resync();
    Wait(1);
  };
  // No time passes here; it just brings the client up to date before the start date is read.
  goTo(App::ServerTime());
  // Seven days after the start of the war at hand, so that the player joins one from its opening
  // on.
  const DateTime opening = War()->round1.startDate.AddDays(7);
  goTo(opening.AddHours(1));
  SignUp();
  server->Transact([](LocalServer::Transaction& transaction) {
    LocalServer::Contestant& player =
        *LocalServer::SeatOf(transaction, kPlayer, "bountyWar").contestant;
    // The same three scores go into both rounds, and the prize is marked as claimed so that no
    // claim stands before the next war.
    player.rounds[0].kills = player.rounds[0].scores = {40, 41, 42};
    player.rounds[1] = player.rounds[0];
    player.claimed = true;
  });
  // Seven days after the opening, and two days after that, the last war on record still has the
  // player in first place.
  for (const int day : {7, 9}) {
    goTo(opening.AddDays(day).AddHours(1));
    ASSERT_TRUE(War()->historyRank);
    EXPECT_EQ(War()->historyRank->rank.front(), Profile().PublicId()) << day;
  }
}

TEST_F(BountyWarWindowsTest, WhatTheStoreSellsGoesIntoTheChosenSlot) {
  EnterWithGems();
  SignUp();
  Wait(1);
  // The second argument is the slot the purchase is meant for; slot 1 is the second tank.
  BountyWarStoreWindow::Open(BountyWarStoreWindow::StoreTab::Drone, 1);
  const auto store = ui::Get<BountyWarStoreWindow>();
  ASSERT_TRUE(Shows(store));
  ui.Picture("bounty_war_store_drones");
  const int gems = Profile().HardCurrency();
  // The request is repeated and the button is tapped twice as well, yet the price of 10 gems may
  // be taken just once.
  server->Next("metagame.championshipHandler.buyPack", Mishap::Repeat);
  ui.Tap(Offer(0), "_buyButton");
  ui.Tap(Offer(0), "_buyButton");
  ASSERT_TRUE(PlayUntil([&] { return !War()->InSlot(BountyItemType::Drone, 1).IsEmpty(); }));
  EXPECT_EQ(Profile().HardCurrency(), gems - 10);
  // The drone has to sit on the tank itself and not merely in the list of slots.
  EXPECT_TRUE(War()->ActivateTanks()[1]->EquippedDrone());
  ExpectSameLoadout();
  std::vector<std::string> toasts;
  for (const auto& toast : ui::Get<NotificationsController>()->Notifications())
    toasts.push_back(toast.message);
  // Other messages may stand among them, so these two need only be included.
  EXPECT_THAT(toasts, testing::IsSupersetOf({"Bought", "Equipped"}));
  ui.Picture("bounty_war_store_equipped");
  // Taking the drone off leaves it in the stock, and it can be put back without being bought
  // again.
  ui.Tap(Offer(0), "_unequipButton");
  ExpectSameLoadout();
  EXPECT_TRUE(War()->InSlot(BountyItemType::Drone, 1).IsEmpty());
  ui.Tap(Offer(0), "_equipButton");
  ExpectSameLoadout();
  EXPECT_FALSE(War()->InSlot(BountyItemType::Drone, 1).IsEmpty());

  // Buys the first offer of each remaining tab. No slot is named here, so the store picks the
  // place itself.
  for (const auto& [tab, name] : {std::pair(BountyWarStoreWindow::StoreTab::Decorate, "paint"),
                                  std::pair(BountyWarStoreWindow::StoreTab::PowerUps, "cards"),
                                  std::pair(BountyWarStoreWindow::StoreTab::Ammo, "shells")}) {
    ui.PressBack();
    Wait(1);
    BountyWarStoreWindow::Open(tab);
    Wait(1);
    ui.Tap(Offer(0), "_buyButton");
    Wait(2);
    ui.Picture(fmt::format("bounty_war_store_{}", name));
  }
  ExpectSameLoadout();
  EXPECT_EQ(War()->battleInfo->stock.size(), 5);
  EXPECT_EQ(War()->InSlot(BountyItemType::Ammo, 0), BountyWar::kAmmoSort[0]);

  // A purchase that fails costs nothing.
  const int before = Profile().HardCurrency();
  // The server refuses this purchase, so the gems have to be what they were.
  server->Next("metagame.championshipHandler.buyPack", Mishap::Refuse);
  ui.Tap(Offer(1), "_buyButton");
  Wait(3);
  EXPECT_EQ(Profile().HardCurrency(), before);
  ExpectBothSidesAgree();

  PressBackToHome();
  BountyWarInventory::Open();
  Wait(1);
  ui.Picture("bounty_war_stock");
  // The stock leads to what the store sells of its kind, also from the store's other tab.
  BountyWarStoreWindow::Open(BountyWarStoreWindow::StoreTab::Drone);
  Wait(1);
  // The title of the first drone is kept, to tell later that the store shows something else.
  const std::string drone = ui.TextOf(Offer(0), "_titleText");
  ui.Tap(store, "Stock");
  Wait(1);
  const auto stock = ui::Get<BountyWarInventory>();
  // The store was left on its drones. "More" under the cards of the stock has to switch it to
  // cards, so its first offer bears another title.
  ui.Get<TabController>(stock, "_tabs").FindTab("PowerUps")->OnTabClick();
  ui.Tap(stock, "More");
  ASSERT_TRUE(Shows(store));
  EXPECT_NE(ui.TextOf(Offer(0), "_titleText"), drone);

  // What has expired is gone from the tanks too.
  PassTime(TimeSpan::FromHours(25));
  Resync();
  Wait(2);
  // Either form will do: no battle data at all, or an empty stock. The check for null comes first
  // because the stock is read through that pointer.
  EXPECT_TRUE(!War()->battleInfo || War()->battleInfo->stock.empty());
}

TEST_F(BountyWarWindowsTest, ACardThatWasUsedUpIsEquippedWhenItIsBoughtAgain) {
  EnterWithGems();
  SignUp();
  Wait(1);
  BountyWarStoreWindow::Open(BountyWarStoreWindow::StoreTab::PowerUps, 0);
  Wait(1);
  ui.Tap(Offer(0), "_buyButton");
  Wait(2);
  // The id is kept to see whether the same card comes back to a slot.
  const UniqueId card = War()->InSlot(BountyItemType::Card, 0);
  ASSERT_FALSE(card.IsEmpty());

  // The count drops to 0 in the server's books, as if the card had been played. The client should
  // then show an empty slot after its refresh.
  server->Transact([](LocalServer::Transaction& transaction) {
    LocalServer::SeatOf(transaction, kPlayer, "bountyWar").contestant->loadout.stock[0].num = 0;
  });
  Championships().RefreshChampionships();
  Wait(2);
  ASSERT_TRUE(War()->InSlot(BountyItemType::Card, 0).IsEmpty());
  ui.Tap(Offer(0), "_buyButton");
  Wait(2);
  // Exactly one: the new purchase is equipped, and the slot that held the card before does not
  // bring a second.
  EXPECT_EQ(std::ranges::count(War()->Slots(BountyItemType::Card), card), 1);
  ExpectSameLoadout();
}

TEST_F(BountyWarWindowsTest, ADoubleBattleCanBeChosenUpToTheLastMoment) {
  EnterWithGems();
  SignUp();
  Stack().ShowScreen(Screens::LevelSelection);
  Levels()->BountyWarChampionshipSelected();
  Wait(1);
  ui.Tap(Levels(), "_bountyWarBanner.place/_championshipBattleButton");
  Wait(1);
  // The reference is used again at the end, after the player has left the screen and come back.
  auto& choice = ui.Get<Dropdown>(Levels(), "_doubleBattle/_doubleBattleDropdown");
  // The first entry of the list is the double battle and the second the plain one, so 0 turns
  // doubling on.
  choice.SetValue(0);
  Wait(1);
  EXPECT_TRUE(Loadout().isDouble);
  EXPECT_EQ(ui.TextOf(Levels(), "_bountyWar.caption"), "Battle!");
  EXPECT_EQ(ui.TextOf(Levels(), "_doubleBattle/_doubleBattlePrice"), "10");
  ui.Picture("bounty_war_double");
  // The server refuses the change, so the list has to go back from 1 to 0 by itself.
  server->Next("metagame.championshipHandler.setIsDouble", Mishap::Refuse);
  choice.SetValue(1);
  Wait(2);
  EXPECT_EQ(choice.Value(), 0);  // As the server has it.
  // The page with the player's standing offers the same choice.
  PressBackToHome();
  Stack().ShowScreen(Screens::LevelSelection);
  Levels()->BountyWarChampionshipSelected();
  Wait(1);
  // This is the other list, on the banner. Its change must reach the server and also show in the
  // list of the preparation page.
  ui.Get<Dropdown>(Levels(), "_bountyWarBanner.place/_doubleBattleDropdown").SetValue(1);
  Wait(1);
  EXPECT_FALSE(Loadout().isDouble);
  EXPECT_EQ(choice.Value(), 1);
}

TEST_F(BountyWarWindowsTest, WhoTakesNothingAlongIsAsked) {
  EnterWithGems();
  SignUp();
  Stack().ShowScreen(Screens::LevelSelection);
  Levels()->BountyWarChampionshipSelected();
  Wait(1);
  ui.Tap(Levels(), "_bountyWarBanner.place/_championshipBattleButton");
  Wait(1);
  // Nothing has been bought, so the button asks first instead of starting a battle.
  ui.Tap(Levels(), "_bountyWar.battleButton");
  const auto question = ui::Get<BountyWarBattleTipPopup>();
  ASSERT_TRUE(Shows(question));
  ui.Tap(question, "Store");
  ASSERT_TRUE(Shows(ui::Get<BountyWarStoreWindow>()));
  ui.PressBack();
  Wait(1);
  // The player is back where he was, and a tap on a tank opens the store for it.
  ASSERT_EQ(Levels()->Current(), LevelSelectController::Mode::BountyWar);
  EXPECT_TRUE(ui.Visible(Levels(), "_bountyWar.battleButton"));
  ui.Tap(Levels(), "tankInfos[2]/_button");
  ASSERT_TRUE(Shows(ui::Get<BountyWarStoreWindow>()));
  // The third tank was tapped, and its index becomes the store's slot.
  EXPECT_EQ(ui::Get<BountyWarStoreWindow>()->CurrentSlot(), 2);
  ui.PressBack();
  Wait(1);

  // Its shells are sold there, and not in the player's own store.
  ui.Tap(Levels(), "tankInfos[2]/_ammoButton");
  ASSERT_TRUE(Shows(ui::Get<BountyWarStoreWindow>()));
  // The shells' button picks the tab as well as the window.
  EXPECT_EQ(ui.Get<TabController>(ui::Get<BountyWarStoreWindow>(), "_tabs").ActiveTabKey(), "Ammo");
  ui.PressBack();
  Wait(1);

  // A tap on what the tank lacks leads there too, and the panel shows what has been bought.
  for (const char* place : {"tankInfos[2]/_lentGear[0]", "tankInfos[2]/_lentGear[2]"}) {
    // Each of these places is still empty, so the tap opens the store where something for it is
    // sold, and the first offer is bought.
    ui.Tap(Levels(), place);
    ASSERT_TRUE(Shows(ui::Get<BountyWarStoreWindow>()));
    ui.Tap(Offer(0), "_buyButton");
    Wait(2);
    ui.PressBack();
    Wait(1);
    // The effect's text appears once the place is filled, which shows that the purchase went to
    // this tank and this place.
    EXPECT_TRUE(ui.Visible(Levels(), fmt::format("{}/_effectText", place)));
  }
  ui.Picture("bounty_war_loadout");
  ui.Tap(Levels(), "tankInfos[2]/_detailsButton");
  Wait(1);
  ui.Picture("bounty_war_tank");
}

TEST(BountyWarPrizes, BracketsFarApartFormARange) {
  std::vector<ChampionshipRewardData> brackets;
  // Neighbouring ranks stand alone, such as 1, 2 and 3. Where the next bracket is further off, the
  // two are joined: 4 and 10 become 4 to 10, and 11 and 20 become 11 to 20.
  for (const int rank : {1, 2, 3, 4, 10, 11, 20}) brackets.push_back({.rank = rank});
  std::vector<std::pair<int, int>> ranges;
  for (const auto& [first, last] : BountyWar::GetRewards(brackets))
    ranges.emplace_back(first.rank, last.rank);
  EXPECT_EQ(ranges, (std::vector<std::pair<int, int>>{{1, 1}, {2, 2}, {3, 3}, {4, 10}, {11, 20}}));
}

// Shows the windows that otherwise need a battle or a lost round, filled with made-up figures, so
// that each can be pictured by itself.
TEST_F(BountyWarWindowsTest, TheWindowsAroundTheBattle) {
  EnterWithGems();
  ui.Present<BountyWarBattleTipPopup>("bounty_war_ready");
  ui.Present<BountyWarJoinMatchWindow>("bounty_war_wait");
  // The window is filled before Show is called, so the picture has its title, rank and score.
  ui.Present<BountyWarMatchResultWindow>("bounty_war_result", [](auto& window) {
    window.SetTitle("Bounty War");
    window.SetRank(2);
    window.SetScore(7, 3);
    window.SetReward({});
    window.SetupBountyWarDoubleBattleInfo(true);
    window.Show();
  });
  BountyWarTipPopup->Setup(War());
  App::ScreenManager()->AppendWindow(BountyWarTipPopup);
  Wait(1);
  ui.Picture("bounty_war_tip");
  ui.PressBack();
  Wait(1);

  // An entry put together by hand stands in for a player who was knocked out, here in place 61.
  ChampionshipEntryData entry{.championship = War(), .round = War()->round1};
  entry.rank = 61;
  BountyWarDisqualifiedPopup->Setup(entry);
  App::ScreenManager()->AppendWindow(BountyWarDisqualifiedPopup);
  Wait(1);
  ui.Picture("bounty_war_out_popup");
  // The text has to speak of the bounty war by name.
  EXPECT_TRUE(ui.TextOf(BountyWarDisqualifiedPopup.Get(), "About").contains("bounty war"));
}

TEST_F(BountyWarWindowsTest, ThePlayerSeesHowFarHeHasClimbed) {
  EnterWithGems();
  SignUp();
  PassTime(TimeSpan::FromHours(15));
  Play(0, {2, 6});
  // The place he last saw is stored under the war's id. Setting it to 94 gives the list an old
  // place to climb from.
  Service<Settings>().SetInt(War()->id.ToString(), 94);  // When he looked last.
  OpenFromHome();
  ui.Tap(ui::Get<BountyWarRegistrationWindow>(), "_gotoBattleButton");
  // The list scrolls to his row first.
  const auto ownPlace = [&] {
    for (const auto* row :
         Levels()->Object().GetComponentsInChildren<ChampionshipUserPlayerRankingCell>())
      if (row->ActiveInHierarchy()) return ui.TextOf(*row, "_player/_playerPlacement");
    return std::string();
  };
  Wait(1);
  // After one second the row still shows the old place; three seconds later it has climbed to the
  // present one.
  EXPECT_EQ(ownPlace(), "94");
  Wait(3);
  EXPECT_EQ(ownPlace(), std::to_string(Championships().BountyWarLocalPlayerRanking()));
}

}  // namespace
