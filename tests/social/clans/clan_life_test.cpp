// The clan's store, chests, missions, gifts and rankings, played by taps against the local server.
#include "app/catalogue.h"
#include "app/clock.h"
#include "app/services.h"
#include "app/sync/clan_sync.h"
#include "commerce/popups/buy_clan_ammo_popup.h"
#include "data/chests/chest_data.h"
#include "data/clans/clan_data.h"
#include "data/clans/palace_data.h"
#include "data/clans/player_clan_data.h"
#include "data/clans/social_card_item_data.h"
#include "data/clans/social_goods.h"
#include "data/missions/clan_mission_data.h"
#include "data/modes/play_data.h"
#include "data/tanks/tank_item.h"
#include "engine/canvas/controls/toggle.h"
#include "engine/canvas/scrolling/list_view.h"
#include "events/missions/missions_manager.h"
#include "events/missions/window/missions_window.h"
#include "garage/chests/opening/chest_opening_view.h"
#include "garage/home/garage_home.h"
#include "garage/left_panel/garage_left_panel.h"
#include "garage/rewards/cells/reward_item_tips_popup.h"
#include "garage/troop/troop_rules.h"
#include "local_server/economy/battle_pay.h"
#include "local_server/features/clans/clans.h"
#include "local_server/world/calendar.h"
#include "metagame/session/metagame_handler_client.h"
#include "social/clans/building/legion_building_window.h"
#include "social/clans/clan_gift_manager.h"
#include "social/clans/clan_store_manager.h"
#include "social/clans/gifts/clan_gift_panels.h"
#include "social/clans/legion_mission_rank_reward_popup.h"
#include "social/clans/missions/legion_mission_item.h"
#include "social/clans/missions/legion_mission_window.h"
#include "social/clans/page/clan_pages.h"
#include "social/clans/rankings/clan_ranking_list_window.h"
#include "social/clans/search/legion_search_popup.h"
#include "social/clans/store/social_store_record_window.h"
#include "social/clans/store/social_store_tip_popup.h"
#include "social/clans/store/social_store_window.h"
#include "social/clans/store/store_cells.h"
#include "social/clans/tabs/clan_club_window.h"
#include "social/clans/tabs/social_tab_controller.h"
#include "social/clans/war/history/clan_war_list.h"
#include "support/game/claims_test.h"
#include "support/game/letters.h"
#include "support/game/pay_sheet.h"
#include "support/game/reveal.h"
#include "ui/kit/list_status.h"
#include "ui/popups/popup.h"
#include "ui/screen_manager.h"

namespace {

using LocalServer::Mishap;

// Prefix of the request names. The tests append the method, as in kClan + "buyClanCard", to choose
// the request that a mishap is to hit or to count how often it was received.
constexpr char kClan[] = "metagame.clanHandler.";

// The fixture enters the game in its constructor, so each test starts in the garage. Tests act
// either by taps through ui or by calling the managers directly, and change the server's side
// through server->Transact or PassTime.
struct ClanLifeTest : ClaimsTest {
  ClanLifeTest() {
    Enter();
    Wait(4);  // Until the garage's greetings have gone.
  }
  // Shows the social screen on the given tab. The tab is set only when the clan's refresh is over,
  // and the frames after it let the tab's content be laid out before anything is tapped or
  // pictured.
  void Open(SocialTab tab) {
    App::ScreenManager()->ShowScreen(Screens::Social);
    EXPECT_TRUE(PlayUntil([this] { return !Page().ClanRefreshing(); }));
    Page().SetActiveTab(tab);
    Frames(30);
    ui.Settle();
  }
  SocialWindow& Page() { return *ui::Get<SocialWindow>(); }
  // Looks the clan up at each call. The profile must have a clan, since neither pointer is
  // checked.
  PlayerClan& Clan() { return *Profile().PlayerClan()->Clan; }
  // Collects the components of one type below a window, leaving out those that are inactive or lie
  // under an inactive parent. The list is a snapshot: after a change of the page it has to be
  // taken again. It may be empty, in which case the at(0) of the callers throws and fails the
  // test.
  template <class T>
  std::vector<Ref<T>> Shown(Component& in) {
    std::vector<Ref<T>> shown;
    for (T* one : in.Object().template GetComponentsInChildren<T>())
      if (one->ActiveInHierarchy()) shown.emplace_back(one);
    return shown;
  }
  // Lets the clan's missions reach this share of their targets.
  void Work(double share) {
    // The product is cut to a whole number and one step is added, so even a tiny share moves every
    // mission. A target of 10 gets 4 steps at a share of 0.3, and 11 at a share of 1, which is
    // past the target.
    for (const auto& mission : App::MissionsManager().GetCurrentClanMissions())
      App::MissionsManager().ClanMissionAddOne(IdOf(mission),
                                               static_cast<int>(mission->Target() * share) + 1);
  }
};

TEST_F(ClanLifeTest, ACardIsBoughtAndWorn) {
  Open(SocialTab::Store);
  SocialStoreWindow& store = *ui::Get<SocialStoreWindow>();
  ui.Picture("clan_store");
  ui.Tap(store, "_sections[1].button");
  Frames(60);
  ui.Picture("clan_store_cards");
  const Ref card = Shown<SocialStoreCardItemCell>(store).at(0);
  const Def<SocialCardItemData> data = card->CardData();
  // Both numbers are read before the purchase, since the check below compares the balance with
  // what it was.
  const int price = data->HardCurrency().Value(), gems = Profile().HardCurrency();
  EXPECT_GT(price, 0);
  // The mishap is set before the purchase because it applies to the next request of that name.
  // Together with the second call below it tries to have the card paid twice: with 500 gems and a
  // price of 50, 450 must be left, not 400.
  server->Next(std::string(kClan) + "buyClanCard", Mishap::Repeat);
  App::ClanStoreManager().BuyUserCard(data);
  App::ClanStoreManager().BuyUserCard(data);
  EXPECT_EQ(CollectRewards(*this).size(), 1);
  ui.Settle();
  EXPECT_EQ(Profile().HardCurrency(), gems - price);
  ExpectBothSidesAgree();
  // Buying alone does not put the card on. It is owned but unequipped until ApplyClanCard gives it
  // a slot.
  EXPECT_TRUE(App::ClanStoreManager().IsOwnerAndNoEquip(IdOf(data)));
  ui.Picture("clan_store_wear");
  PopUp::Build().Hide();

  ClanStoreManager& cards = App::ClanStoreManager();
  // ItemOf finds the bought card for its catalogue entry, so this has to follow the purchase. The
  // 0 is the slot, the same index that is read from EquippedTanks below.
  cards.ApplyClanCard(cards.ItemOf(data), 0);
  EXPECT_TRUE(PlayUntil([&] { return cards.IsEquipClanCard(IdOf(data), 0); }));
  EXPECT_TRUE(Profile().EquippedTanks()[0]->EquippedClanCardFlag());
  // In a battle too, whichever tank stands in the slot wears it.
  Troop::Exchange(Profile(), 0, 1);
  EXPECT_TRUE(Profile().EquippedTanks()[0]->EquippedClanCardFlag());
  // The tank that wore the card now stands in slot 1. Checking it too catches a flag that has
  // moved along with the tank.
  EXPECT_FALSE(Profile().EquippedTanks()[1]->EquippedClanCardFlag());
  Resync();
  // HasClan comes first in the condition, so the store is asked about the card only when the
  // profile has its clan again after the reconnect.
  EXPECT_TRUE(
      PlayUntil([&] { return Profile().HasClan() && cards.IsEquipClanCard(IdOf(data), 0); }));
  // It ends with its time, and the tank loses its effect.
  PassTime(TimeSpan::FromDays(7));
  EXPECT_FALSE(cards.IsOwnerClanCard(IdOf(data)));
}

// The card is bought and put on through the manager alone, without opening the store. The loss of
// the clan then happens on the server's side, and the client has to draw the consequence for the
// tank by itself.
TEST_F(ClanLifeTest, WhoLeavesTheClanWearsItsCardsNoLonger) {
  const Def<SocialCardItemData> data = App::Clan().Store().cards.at(0);
  ClanStoreManager& cards = App::ClanStoreManager();
  cards.BuyUserCard(data);
  EXPECT_EQ(CollectRewards(*this).size(), 1);
  // The flag is read from the tank in slot 0 at each call, so the same lambda serves to wait for
  // the card to appear and later to vanish.
  const auto isWorn = [&] { return !!Profile().EquippedTanks()[0]->EquippedClanCardFlag(); };
  cards.ApplyClanCard(cards.ItemOf(data), 0);
  ASSERT_TRUE(PlayUntil(isWorn));
  // The player is taken out of the clan in the server's ledger only. The client learns of it
  // through the UpdatePlayerClan that follows.
  server->Transact([](LocalServer::Transaction& transaction) {
    LocalServer::Leave(transaction, LocalServer::OwnClan(transaction.LedgerOf(kPlayer)), kPlayer);
  });
  App::UpdatePlayerClan();
  EXPECT_TRUE(PlayUntil([&] { return !isWorn(); }));
}

// Three purchases follow one another: two pieces at once, then more than the limit leaves, then
// one through the popup. The final count relies on the first having counted as two and the second
// as none.
TEST_F(ClanLifeTest, ShellsAreSoldAFewTimesAndPaidOnce) {
  Open(SocialTab::Store);
  const Def<SocialLimitItemData> item = App::Clan().Store().items.at(0);
  const int price = item->HardCurrency().Value(), gems = Profile().HardCurrency();
  // The repeated request must not be charged again, so exactly two prices are missing from the
  // gems afterwards.
  server->Next(std::string(kClan) + "buyClanItem", Mishap::Repeat);
  App::ClanStoreManager().BuyUserItem(item, 2);
  Page().SetActiveTab(SocialTab::FrontPage);  // Nobody listens any more.
  EXPECT_EQ(CollectRewards(*this).size(), 1);
  EXPECT_EQ(Profile().HardCurrency(), gems - 2 * price);
  ExpectBothSidesAgree();
  // Two pieces are bought already, so asking for the full limit again goes beyond it: with a limit
  // of 5 this would make 7. The whole order must fail, not just the surplus.
  App::ClanStoreManager().BuyUserItem(item, item->BuyLimit());
  // Nothing is expected to change, so there is no condition to wait for. The frames give a wrong
  // charge the time to show.
  Frames(60);
  EXPECT_EQ(Profile().HardCurrency(), gems - 2 * price);
  ExpectBothSidesAgree();

  // The popup stays open, and counts the purchase.
  const auto popup = ui::Get<BuyClanAmmoPopup>();
  // The popup is told the purchases made so far, so its counter starts at the two from above.
  popup->Setup(item, BuyClanAmmoPopup::OwnPurchasesOf(*item));
  App::ScreenManager()->AppendWindow(popup);
  ui.Settle();
  ui.Tap(popup, "_buyButton");
  EXPECT_EQ(CollectRewards(*this).size(), 1);
  // Two from the first order and one from the popup make 3. The refused order must not appear in
  // the count, and the limit has to be at least 3 for the button to work.
  EXPECT_EQ(ui.TextOf(popup, "_purchases"), fmt::format("3/{}", item->BuyLimit()));
}

// Follows a pack from the payment to what it does for the clan: a new box, a higher score, and a
// claim in the store's record that is sent only once.
TEST_F(ClanLifeTest, APackOpensABoxForTheClan) {
  Open(SocialTab::Store);
  SocialStoreWindow& store = *ui::Get<SocialStoreWindow>();
  // The score and the number of boxes are kept from before the purchase, as others in the clan
  // have raised both already and no fixed value could be expected.
  const int score = App::ClanStoreManager().ClanStore()->score;
  const size_t boxes = Clan().packBoxs.size();
  EXPECT_GT(boxes, 0);  // The others have bought some.
  ui.Tap(Shown<SocialStoreItemCell>(store).at(0), "_buyButton");
  AnswerPaySheet(*this);
  EXPECT_FALSE(CollectRewards(*this).empty());
  // The box is waited for, as it need not be there when the rewards are shown. Any growth will do,
  // not just one box more.
  EXPECT_TRUE(PlayUntil([&] { return Clan().packBoxs.size() > boxes; }));
  EXPECT_GT(App::ClanStoreManager().ClanStore()->score, score);
  ui.Tap(store, "_recordButton");
  Frames(30);
  ui.Settle();
  SocialStoreRecordWindow& record = *ui::Get<SocialStoreRecordWindow>();
  ui.Picture("clan_store_record");
  const Ref box = Shown<SocialStoreRecordItemCell>(record).at(0);
  // The second tap comes at once, before the answer to the first. The count of received requests
  // below shows that it is stopped in the client and never reaches the server.
  ui.Tap(box, "_receiveBtn");
  ui.Tap(box, "_receiveBtn");
  EXPECT_EQ(CollectRewards(*this).size() > 0, true);
  EXPECT_EQ(server->Received(std::string(kClan) + "claimPackBox").size(), 1);
  ExpectBothSidesAgree();
  ui.Tap(record, "_cardsButton");
  Frames(30);
  ui.Picture("clan_store_record_cards");
  // SocialCheckBack returns true when it has taken a step back within the page. Here the step
  // leads from the record to the store's tab.
  EXPECT_TRUE(Page().SocialCheckBack());
  EXPECT_EQ(Page().CurrTab(), SocialTab::Store);
  Page().ShowStoreRanking();
  Frames(30);
  ui.Picture("clan_store_ranking");
  ui.Present<SocialStoreTipPopup>("clan_store_tip");
}

TEST_F(ClanLifeTest, AChestOfTheClanIsOpenedOnce) {
  Open(SocialTab::Construction);
  LegionBuildingWindow& building = *ui::Get<LegionBuildingWindow>();
  // The chests can be judged only when the player's contribution has arrived and the alert is up,
  // so both are awaited before the list is searched.
  EXPECT_TRUE(
      PlayUntil([&] { return Clan().userContribution && LegionBuildingWindow::HasAlert(); }));
  Frames(30);
  ui.Picture("clan_building");
  Ref<LegionChestItem> ready;
  // Picks a chest by its visible button instead of a fixed index, as which one is ready depends on
  // the clan's progress. If several are ready, the last one is kept.
  for (const Ref<LegionChestItem>& chest : Shown<LegionChestItem>(building))
    if (ui.Visible(chest, "_receiveButton")) ready = chest;
  // An assertion, not an expectation: without a ready chest the taps below would have nothing to
  // act on.
  ASSERT_TRUE(ready);
  server->Next(std::string(kClan) + "claimClanChest", Mishap::Repeat);
  ui.Tap(ready, "_receiveButton");
  ui.Tap(ready, "_receiveButton");
  // The tab is left while the claim is still under way. The rewards must come up all the same and
  // be paid once, despite the double tap and the repeated request.
  Page().SetActiveTab(SocialTab::Members);
  EXPECT_FALSE(CollectRewards(*this).empty());
  ExpectBothSidesAgree();
  // The alert is gone after a single claim, so it follows the claimed state and does not wait for
  // the tab to be opened again.
  EXPECT_FALSE(LegionBuildingWindow::HasAlert());

  Page().SetActiveTab(SocialTab::Construction);
  ui.Tap(building, "_rankingButton");
  Frames(60);
  ui.Picture("clan_building_members");
  // The first step back closes the members' ranking and leaves the building in its detail view.
  // The second finds nothing more to close within the page and returns false.
  EXPECT_TRUE(Page().SocialCheckBack());
  EXPECT_TRUE(building.InDetail());
  EXPECT_FALSE(Page().SocialCheckBack());
}

// Plays a round from its start to its rewards: all missions are pushed past their targets, then
// the rewards in the list and the share are claimed one after the other, the first of them under a
// double tap and a repeated request.
TEST_F(ClanLifeTest, ARoundOfMissionsPaysItsLinesItsShareAndItsBest) {
  PassTime(TimeSpan::FromDays(2));  // A new round has begun by now.
  Resync();
  Open(SocialTab::Mission);
  LegionMissionWindow& missions = *ui::Get<LegionMissionWindow>();
  // Asks the manager at each call, since the result is null until the round has been loaded and
  // may be another object after an update.
  const auto& round = [] { return App::MissionsManager().ClanMissionResult(); };
  ASSERT_TRUE(PlayUntil([&] { return round() != nullptr; }));
  Frames(60);
  ui.Picture("clan_missions");
  // A share of 1 gives every mission its target and one step more, so all of them end in one go.
  Work(1);
  ASSERT_TRUE(
      PlayUntil([&] { return round()->mission.at(0).isover && round()->mission.at(8).isover; }));
  // The first picture is taken while the page is still moving, the second after a further 120
  // frames, when it has come to rest.
  Frames(30);
  ui.Picture("clan_missions_move");
  Frames(120);
  EXPECT_TRUE(LegionMissionWindow::HasAlert());
  ui.Picture("clan_missions_done");

  // A reward may contain a chest. Its opening view comes up only after the first rewards have been
  // dismissed, hence the frames between and the second collection, which is skipped when no view
  // is open.
  const auto collect = [&] {
    EXPECT_FALSE(CollectRewards(*this).empty());
    Frames(30);
    if (ui::Get<ChestOpeningView>()->IsOpen()) CollectRewards(*this);
  };
  // The reward can be claimed only once its red dot is shown, so a tap made earlier would not test
  // the claim.
  ASSERT_TRUE(PlayUntil([&] { return ui.Visible(missions, "_listRewards[6]/_redObj"); }));
  Wait(1);
  server->Next(std::string(kClan) + "claimMissionReward", Mishap::Repeat);
  ui.Tap(missions, "_listRewards[6]/_reward");
  ui.Tap(missions, "_listRewards[6]/_reward");
  collect();
  ui.Tap(missions, "_listRewards[0]/_reward");
  collect();
  // Calls the button's handler directly. The share is claimed apart from the rewards in the list
  // and has its own collection.
  missions.ClaimShareRewardOnClick();
  collect();
  ui.Settle();
  ExpectBothSidesAgree();
  ui.Picture("clan_missions_claimed");
  // The same control has two uses: before the claim a tap collects the reward, after it a tap
  // opens the popup that describes it.
  ui.Tap(missions, "_listRewards[6]/_reward");
  Wait(1);
  EXPECT_TRUE(RewardItemTipsPopup::Get()->ActiveInHierarchy()) << "It tells what it was";
}

// Steps are sent as amounts to add, so sending one again after a broken line could count it twice,
// and giving up could lose it. Each case must raise the mission by exactly 7.
TEST_F(ClanLifeTest, AStepOfTheRoundCountsOnceWhenTheLineBreaksAsItIsSent) {
  const UniqueId mission = IdOf(Catalogue::Current().Find<Clan9PalaceMissionData>("GridKillTank"));
  // Reads the mission's progress from the current round. A mission that is not in the round yields
  // -1, which cannot be mistaken for a progress of 0.
  const auto done = [&] {
    for (const auto& state : App::MissionsManager().ClanMissionResult()->mission)
      if (state.id == mission) return state.currVal;
    return -1;
  };
  // The lambda above uses the result without a check, so the round has to be loaded before the
  // first call of done.
  ASSERT_TRUE(PlayUntil([] { return App::MissionsManager().ClanMissionResult() != nullptr; }));
  // Every case adds up to 7 steps, so one check serves all. In the last one, 3 and 4 are sent as
  // two requests and the mishap is set once, so the second request follows a lost one.
  const std::pair<Mishap, std::vector<int>> cases[] = {
      {Mishap::Drop, {7}}, {Mishap::Lose, {7}}, {Mishap::Lose, {3, 4}}};
  for (const auto& [mishap, requests] : cases) {
    SCOPED_TRACE(fmt::format("{} {}", EnumName(mishap), fmt::join(requests, "+")));
    // Read anew for each case, since the progress adds up: from 0 the cases would end at 7, 14 and
    // 21.
    const int before = done();
    server->Next(std::string(kClan) + "setClanMission", mishap);
    for (const int steps : requests) App::MissionsManager().ClanMissionAddOne(mission, steps);
    EXPECT_TRUE(PlayUntil([&] { return done() == before + 7; }, 20));
    // The wait above ends as soon as the sum is right and would miss a late second count. After
    // the reconnect the value comes from the server again, so a step counted twice there would
    // show here as 14 more instead of 7.
    Resync();
    Wait(2);
    EXPECT_EQ(done(), before + 7);
  }
}

// The share belongs to the whole clan's progress, so a member without any contribution of his own
// must be able to claim it.
TEST_F(ClanLifeTest, WhoHasDoneNoMissionClaimsHisShareOnce) {
  PassTime(TimeSpan::FromDays(2));
  Resync();
  const auto& round = [] { return App::MissionsManager().ClanMissionResult(); };
  ASSERT_TRUE(PlayUntil([&] { return round() != nullptr; }));
  // By its last day, the others have brought the clan far enough.
  PassTime(round()->lastUpdate.AddDays(-1) - App::ServerTime());
  Resync();
  Open(SocialTab::Mission);
  LegionMissionWindow& missions = *ui::Get<LegionMissionWindow>();
  ASSERT_TRUE(PlayUntil([&] { return ui.Visible(missions, "_shareRedObj"); }));
  // Makes sure of the premise: the player is not among the contributors. Otherwise the test would
  // pass without trying the case that it is for.
  ASSERT_EQ(std::ranges::count(round()->contributions.playerInfos, Profile().Id(),
                               &HandlerResponses::PalaceContribution::uid),
            0);
  missions.ClaimShareRewardOnClick();
  EXPECT_FALSE(CollectRewards(*this).empty());
  // Once the share is claimed, its red dot is gone, so it is not offered a second time.
  EXPECT_FALSE(ui.Visible(missions, "_shareRedObj"));
}

// Finishes a round, lets a week pass with the page closed, and expects the ranking's rewards in a
// popup when the missions are opened in the next round. What was left unclaimed has to arrive by
// mail.
TEST_F(ClanLifeTest, TheBestOfARoundArePaidInTheNextOne) {
  Open(SocialTab::Mission);
  Work(1);
  // The round is checked for null first, since the lambda is also called after a reconnect.
  const auto isOver = [] {
    const auto* round = App::MissionsManager().ClanMissionResult();
    return round && round->mission.at(0).isover;
  };
  ASSERT_TRUE(PlayUntil(isOver));
  // The page is closed before the time passes, so that the popup has to come from opening it again
  // and not from a page that was open all along.
  ui.PressBack();
  ui.Settle();
  Wait(2);
  PassTime(TimeSpan::FromDays(7));
  Resync();
  Open(SocialTab::Mission);
  ASSERT_TRUE(PlayUntil([] { return ui::Get<LegionMissionRankRewardPopup>()->Active(); }));
  ui.Settle();
  ui.PressBack();
  ui.Settle();
  // The missions shown now belong to the new round: its first one is not over, although the old
  // one was.
  EXPECT_FALSE(isOver());
  ExpectBothSidesAgree();

  // The rewards of the board and of the clan's store, which nobody has claimed, are in letters.
  // The others have gone on buying while he was away.
  Await(App::GetMetagameHandlerClient().GetUserEmails());
  const auto chest = [](std::string_view name) {
    return IdOf(Catalogue::Current().Find<ChestData>(name));
  };
  // Other chests may lie in the same letter as the platinum one, so it is enough that the letter
  // contains it. Exactly one such letter may exist.
  EXPECT_EQ(CountLettersWith([&](const auto& annex) {
              return std::ranges::count(annex.chests, chest("Platinum")) > 0;
            }),
            1);
  // Stricter than the check above: the letter must hold one silver chest and no other chest, so
  // letters with a mixed content are not counted.
  EXPECT_EQ(CountLettersWith(
                [&](const auto& annex) { return annex.chests == std::vector{chest("Silver")}; }),
            1);
}

// Here the player does not return in time for the popup. The gems that he has won must reach him
// as letters, each of them once.
TEST_F(ClanLifeTest, GemsThatNobodyCollectedComeByMail) {
  Open(SocialTab::Mission);
  Work(1);
  ASSERT_TRUE(PlayUntil([] {
    const auto* round = App::MissionsManager().ClanMissionResult();
    return round && round->mission.at(0).isover;
  }));
  // He stays away until the best of the round can no longer collect theirs.
  PassTime(LocalServer::kWeekly.Next(App::ServerTime()).start.AddDays(4) - App::ServerTime());
  Resync();
  Await(App::GetMetagameHandlerClient().GetUserEmails());
  // Keeps the amounts, not just their number, so that the prize of the first place can be told
  // from the other letter.
  std::vector<int> gems;
  for (const App::NewEmailData& mail : App::MailboxDatas()) {
    // The letter may be missing from a mail, so it is tested before its body and its annex are
    // read.
    const auto& letter = mail.UserEmailData;
    if (letter && letter->body.contains("clanWeek") && letter->annex->hardCurrency > 0)
      gems.push_back(letter->annex->hardCurrency);
  }
  // Those of the round, and those of the weekly mission.
  EXPECT_EQ(gems.size(), 2);
  const auto& ofBest = App::MissionsManager().GetCurrentMissionConfig()->ScoreRank();
  // The first entry of the ranking's rewards is the prize of the first place. It must appear
  // exactly once among the two amounts, so the other letter has to carry a different sum.
  EXPECT_EQ(std::ranges::count(gems, ofBest[0].hardCurrency), 1);
}

// The page stays open over the end of a round, first with the connection up and then with a
// reconnect, and has to move on to the next round by itself both times.
TEST_F(ClanLifeTest, ANewRoundShowsItselfOnTheOpenPage) {
  Open(SocialTab::Mission);
  const auto end = [] { return App::MissionsManager().ClanMissionUpdateTime(); };
  ASSERT_TRUE(PlayUntil([&] { return end().has_value(); }));
  // A part of the work is done so that the old round has some progress. The new round must then
  // come without an alert.
  Work(0.3);
  Wait(2);
  // Copied by value, because end() returns the next round's time once it has begun.
  const DateTime first = *end();
  // Jumps to three seconds before the end, so that the wait below runs over it in the normal flow
  // of time.
  PassTime(first.AddSeconds(-3) - App::ServerTime());
  Wait(10);  // The server's clock is late, and it sends the old round once more.
  EXPECT_EQ(*end(), first);
  PassTime(TimeSpan::FromSeconds(10));
  // Only a later end proves a new round. The old one, sent again, would have the same end and must
  // not be taken for it.
  EXPECT_TRUE(PlayUntil([&] { return *end() > first; }, 100));
  EXPECT_FALSE(LegionMissionWindow::HasAlert());
  // The same when the line was lost meanwhile.
  PassTime(TimeSpan::FromDays(7));
  Resync();
  // After a week away the time in the client may still be that of a past round, so the end has to
  // lie ahead of the server's clock.
  EXPECT_TRUE(PlayUntil([&] { return *end() > App::ServerTime(); }));
  EXPECT_EQ(Page().CurrTab(), SocialTab::Mission);
}

TEST_F(ClanLifeTest, TheWeeklyMissionPaysOnceWhenItsWorkIsDone) {
  // Returns null while no weekly mission is loaded, which the loop below tests before it asks for
  // CanClaim.
  const auto weekly = [] {
    const ClanMissionUIData* shown = App::MissionsManager().ClanMission();
    return shown ? shown->mission : nullptr;
  };
  // Lets the days pass one by one and stops on the first on which the reward can be claimed, so
  // that it is not left until the week is over. After seven days it gives up, and the checks below
  // fail.
  for (int day = 0; day < 7 && !(weekly() && weekly()->CanClaim); ++day) {
    PassTime(TimeSpan::FromDays(1));
    Resync();
    ASSERT_TRUE(PlayUntil([&] { return weekly() != nullptr; }));
    Wait(1);
  }
  ui.Tap(ui::Get<GarageLeftPanel>(), "_missionsButton");
  MissionsWindow& missions = *ui::Get<MissionsWindow>();
  CollectRewards(*this);  // Those of the last days.
  ASSERT_TRUE(Shows(&missions));
  ui.Tap(missions, "_tabs[2].button");
  Wait(2);
  ui.Picture("missions_clan_claim");
  // While the reward waits to be collected, the icon of the next one is hidden.
  EXPECT_FALSE(ui.Visible(missions, "_clanMissionItem/_nextRewardIconPanel"));
  // The reward is noted before the claim, since the mission's state changes with it.
  const int gems = Profile().HardCurrency(), reward = weekly()->GetReward();
  EXPECT_GT(reward, 0);
  // This claim goes to another handler than the clan's, so the full name is written out instead of
  // using kClan.
  server->Next("metagame.metagameHandler.claimClanMissionReward", Mishap::Repeat);
  ui.Tap(missions, "_clanMissionItem/_collectButton");
  // The badge must show the reward exactly once. A second payment from the repeated request would
  // add another entry to the list.
  EXPECT_THAT(WatchBadge(*this), testing::ElementsAre(std::to_string(reward)));
  EXPECT_EQ(Profile().HardCurrency(), gems + reward);
  EXPECT_FALSE(weekly()->CanClaim);
  ExpectBothSidesAgree();
}

TEST_F(ClanLifeTest, WhoChangesClansHelpsTheFormerOneForAWeek) {
  // Ends a won battle with three kills directly on the server, so that the contribution can be
  // tested without playing one. The first entry of the catalogue's plays serves as the mode.
  const auto fight = [&] {
    server->Transact([](LocalServer::Transaction& transaction) {
      const Def<PlayData> play = Catalogue::Current().playDatas[0];
      const Json results = Json::Object{{"win", true}, {"kills", 3}};
      LocalServer::EndBattle(transaction.LedgerOf(kPlayer), {*play->Mode(), results, play});
    });
  };
  // Asks the server each time instead of reading what the client has kept, so the value includes
  // the battle that has just ended.
  const auto contribution = [&] {
    return Await(App::GetMetagameHandlerClient().AskForClanMission())
        ->Result()
        ->clanMission->ownContribution;
  };
  // The week's battles count from Monday on.
  PassTime(LocalServer::kWeekly.Next(App::ServerTime()).start.AddHours(1) - App::ServerTime());
  Resync();
  fight();
  EXPECT_GT(contribution(), 0);
  // Leaves the clan and joins another in a single transaction, so the client never sees the player
  // without one. The loop passes over the former clan and full ones, and the return ends it at the
  // first that takes him.
  server->Transact([](LocalServer::Transaction& transaction) {
    LocalServer::Clan& former = LocalServer::OwnClan(transaction.LedgerOf(kPlayer));
    LocalServer::Leave(transaction, former, kPlayer);
    for (LocalServer::Clan* other : LocalServer::AllClans(transaction)) {
      if (other == &former || other->IsFull()) continue;
      return LocalServer::Join(transaction, *other, kPlayer);
    }
  });
  App::UpdatePlayerClan();
  ASSERT_TRUE(PlayUntil([&] { return !Profile().ContributingToClan(); }));
  fight();
  // The battle fought after the change adds nothing to the new clan in the same week, though the
  // same battle counted before.
  EXPECT_EQ(contribution(), 0);
  ui.Tap(ui::Get<GarageLeftPanel>(), "_missionsButton");
  MissionsWindow& missions = *ui::Get<MissionsWindow>();
  CollectRewards(*this);  // The week's, from the former clan.
  ASSERT_TRUE(Shows(&missions));
  ui.Tap(missions, "_tabs[2].button");
  Wait(2);
  ui.Picture("missions_clan_former");

  // A week later the new clan counts him as its own, so the same battle gives a contribution
  // again.
  PassTime(TimeSpan::FromDays(7));
  Resync();
  EXPECT_TRUE(Profile().ContributingToClan());
  fight();
  EXPECT_GT(contribution(), 0);
}

TEST_F(ClanLifeTest, AReconnectKeepsWhatTheMembersHaveDoneThisWeek) {
  // Three days into the week the members have had time to contribute, so the list has scores that
  // a reconnect could lose.
  PassTime(LocalServer::kWeekly.Next(App::ServerTime()).start.AddDays(3) - App::ServerTime());
  Resync();
  ui.Tap(ui::Get<GarageLeftPanel>(), "_missionsButton");
  MissionsWindow& missions = *ui::Get<MissionsWindow>();
  CollectRewards(*this);  // The last week's.
  ASSERT_TRUE(Shows(&missions));
  ui.Tap(missions, "_tabs[2].button");
  Wait(2);
  // Reads the text of the first row as the player sees it, so a score that is right in the data
  // but not drawn would be noticed.
  const auto best = [&] {
    return ui.TextOf(*ui.Get<ListView>(missions, "_clanContributionsScroller").CellAt(0), "_score");
  };
  const std::string before = best();
  // With a score of 0 the comparison after the reconnect would prove nothing.
  EXPECT_NE(before, "0");
  Resync();
  Wait(3);
  EXPECT_EQ(best(), before);
}

TEST_F(ClanLifeTest, TheClubListsTheWarsAtEachVisit) {
  // The second visit finds the window already used once. The list has to fill again, and neither
  // visit may leave an error in the log.
  for (int visit = 0; visit < 2; ++visit) {
    App::ScreenManager()->ShowScreen(Screens::ClanClub);
    ui.Settle();
    ClanClubWindow& club = *ui::Get<ClanClubWindow>();
    ui.Get<SocialTabController>(club, "_tabs")
        .RawActivateTab(std::string(SocialTabController::CLAN_ClanWarsHistoryButton));
    const auto& wars = ui.Get<ClanWarList>(club, "_wars");
    EXPECT_TRUE(PlayUntil([&] { return !wars.Wars().empty(); })) << "visit " << visit;
    PressBackToHome();
  }
  EXPECT_THAT(log.Errors(), testing::IsEmpty());
}

// The club remembers its tab for a return by the back button, but starts on its first tab when it
// is entered anew from the garage.
TEST_F(ClanLifeTest, TheClubOpensOnItsLastTabOnTheWayBackOnly) {
  const auto open = [this](const ui::ScreenKey& screen) {
    App::ScreenManager()->ShowScreen(screen);
    ui.Settle();
  };
  open(Screens::ClanClub);
  // The controller is kept by reference over all changes of the screen below, so it has to be the
  // same object at each visit.
  auto& tabs = ui.Get<SocialTabController>(*ui::Get<ClanClubWindow>(), "_tabs");
  tabs.RawActivateTab(std::string(SocialTabController::CLAN_RANKINGS));
  open(Screens::LegionSearchScreen);
  ui.PressBack();
  ui.Settle();
  EXPECT_EQ(tabs.ActiveTabKey(), SocialTabController::CLAN_RANKINGS);
  // This time the way leads through the garage and forward into the club, not back to it, so the
  // rankings must not be restored.
  open(Screens::LegionSearchScreen);
  open(Screens::GarageHome);
  open(Screens::ClanClub);
  EXPECT_EQ(tabs.ActiveTabKey(), SocialTabController::CLAN_KEY);
}

TEST_F(ClanLifeTest, GiftsAndTheSharedChestArePaidOnce) {
  ClanGiftManager& gifts = App::ClanGiftManager();
  ASSERT_TRUE(PlayUntil([&] { return gifts.HasUnclaimedGiftOrChest(); }));
  App::ScreenManager()->ShowScreen(Screens::ClanClub);
  ui.Settle();
  ClanClubWindow& club = *ui::Get<ClanClubWindow>();
  auto& tabs = ui.Get<SocialTabController>(club, "_tabs");
  tabs.RawActivateTab(std::string(SocialTabController::CLAN_GIFT));
  Frames(30);
  ui.Picture("clan_gifts");
  // Counts the gifts whose IsClaimed is false. The row tapped below is one of them, so with 4
  // waiting, 3 must be left after the claim.
  const size_t waiting =
      std::ranges::count(gifts.GetClanGiftsCachedData(), false, &CachedClanGiftData::IsClaimed);
  const Ref row = Shown<ClanGiftListItem>(club).at(0);
  server->Next(std::string(kClan) + "claimClanGift", Mishap::Repeat);
  ui.Tap(row, "_claimButton");
  EXPECT_FALSE(CollectRewards(*this).empty());
  ui.Settle();
  ExpectBothSidesAgree();
  EXPECT_EQ(
      std::ranges::count(gifts.GetClanGiftsCachedData(), false, &CachedClanGiftData::IsClaimed),
      waiting - 1);

  // A refused claim leaves the gift on offer.
  server->Next(std::string(kClan) + "claimClanGift", Mishap::Refuse);
  // The rows are looked up again, since the gift in the row used before has been claimed.
  ui.Tap(Shown<ClanGiftListItem>(club).at(0), "_claimButton");
  // The button is visible before the tap too. Without these frames the wait below could succeed
  // before the refusal has arrived.
  Frames(60);
  EXPECT_TRUE(
      PlayUntil([&] { return ui.Visible(Shown<ClanGiftListItem>(club).at(0), "_claimButton"); }));

  auto& panel = ui.Get<ClanGiftsPanel>(club, "_gifts");
  panel.OpenInfoPopup();
  ui.Settle();
  ui.Picture("clan_gifts_about");
  ui.Get<Toggle>(panel, "_showNameToggle").SetIsOn(false);
  ui.PressBack();  // It closes the box, not the page.
  Frames(30);
  EXPECT_TRUE(club.Active());
  // The setting must have reached the server. The default of true makes the check fail if the
  // field was never written.
  EXPECT_FALSE(server->Player(kPlayer)["isIdentifiedGifter"].AsBool(true));

  tabs.RawActivateTab(std::string(SocialTabController::CLAN_RANKINGS));
  Wait(2);
  ui.Picture("clan_rankings_panel");
}

// The number of keys must change through what the server sends by itself. The client may not fetch
// the gifts again to learn it.
TEST_F(ClanLifeTest, EveryMemberSeesAtOnceHowFullTheSharedChestIs) {
  ClanGiftManager& gifts = App::ClanGiftManager();
  ASSERT_TRUE(PlayUntil([&] { return gifts.GetCurrentClanChestCachedData().has_value(); }));
  const auto keys = [&] { return gifts.GetCurrentClanChestCachedData()->CurrentClanKeys; };
  const int before = keys();
  // Clears the list of received requests, as the gifts were loaded at the start. Any
  // getClanGiftsData found at the end was then sent during the twelve hours.
  server->ForgetReceived();
  PassTime(TimeSpan::FromHours(12));  // Meanwhile others have given gifts.
  EXPECT_TRUE(PlayUntil([&] { return keys() != before; }));
  EXPECT_TRUE(server->Received(std::string(kClan) + "getClanGiftsData").empty());
}

TEST_F(ClanLifeTest, AGiftOutlastsTheWeekInWhichItWasGiven) {
  const DateTime now = App::ServerTime();
  // Counts the days since Monday with Sunday as 0: Monday gives (1 + 6) % 7 = 0, Wednesday 2 and
  // Sunday 6. Taking this from 7 leads to the coming Monday, 5 days on from a Wednesday and a full
  // week from a Monday.
  const int sinceMonday = (static_cast<int>(now.DayOfWeek()) + 6) % 7;
  const DateTime monday = now.Date().AddDays(7 - sinceMonday);
  // Half an hour before the week turns. The chest is made now, and the hour that passes below puts
  // its claim about half an hour into the next week.
  PassTime(monday.AddMinutes(-30) - now);
  App::GetMetagameHandlerClient().CreateClanChestCheat();
  ClanGiftManager& gifts = App::ClanGiftManager();
  ASSERT_TRUE(PlayUntil([&] { return !gifts.GetClaimableClanChestCachedData().empty(); }));
  // Only the id is kept over the change of the week, since the cached list may be replaced by
  // then.
  const UniqueId chest = gifts.GetClaimableClanChestCachedData().back().Id;
  PassTime(TimeSpan::FromHours(1));
  Settle();
  gifts.ClaimSharedChest(chest);
  EXPECT_FALSE(CollectRewards(*this).empty());
}

TEST_F(ClanLifeTest, TheRankingsAroundTheClan) {
  // The first loading is refused, so that the list shows its failed state. The retry below is a
  // new request, which the mishap no longer affects.
  server->Next(std::string(kClan) + "getClanRankings", Mishap::Refuse);
  App::ScreenManager()->ShowScreen(Screens::ClanRankingListScreen);
  ui.Settle();
  Wait(1);
  ui.Picture("clan_rankings_failed");
  ui.Tap(ui.Get<ui::ListStatus>(*ui::Get<ClanRankingListWindow>(), "_status"), "_retryButton");
  Wait(1);
  ui.Picture("clan_rankings_war");
  ui::Get<ClanRankingListWindow>()->ShowLegion();
  Frames(60);
  ui.Picture("clan_rankings_clans");
  Open(SocialTab::FrontPageRanking);
  Wait(1);
  ui.Picture("clan_rankings_page");
  ui.Tap(*ClanPageRanking, "_tabs[0].button");
  App::UpdatePlayerClan();  // As any notice in the clan's chat does.
  Wait(1);
  // The update of the clan must not throw the player out of the member list that he has just
  // opened.
  EXPECT_TRUE(ui.Visible(*ClanPageRanking, "_memberList"));
  EXPECT_TRUE(Page().SocialCheckBack());
}

}  // namespace
