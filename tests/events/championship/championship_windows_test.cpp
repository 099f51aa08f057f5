// The championship by taps, from the home's button to the prize. The battles are fought in
// championship_battles_test.cpp.
#include "app/clock.h"
#include "data/gear/power_up_card_data.h"
#include "data/tanks/tank_item.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/events/event_system.h"
#include "events/championship/championship_content.h"
#include "events/championship/championship_data.h"
#include "events/championship/popups/championship_final_ranking_popup.h"
#include "events/championship/popups/championship_round_popups.h"
#include "events/championship/popups/championship_tip_popup.h"
#include "events/championship/prizes/championship_reward_display_popup.h"
#include "events/championship/rankings/championship_battle_ranking_window.h"
#include "events/championship/screen/championship_progress_banner.h"
#include "events/championship/sign_up/championship_subscription_cell.h"
#include "events/championship/sign_up/championship_subscription_list.h"
#include "events/championship/sign_up/championship_subscription_popup_window.h"
#include "events/championship/sign_up/sign_up_question.h"
#include "garage/level_select/level_select_controller.h"
#include "garage/quick_equip/gear_option.h"
#include "garage/quick_equip/quick_equip.h"
#include "garage/right_panel/garage_right_panel.h"
#include "garage/top_bar/top_bar.h"
#include "local_server/features/championships/championships.h"
#include "metagame/session/metagame_handler_client.h"
#include "metagame/session/room_info.h"
#include "support/game/claims_test.h"
#include "support/game/reveal.h"
#include "ui/popups/popup.h"

namespace {

using LocalServer::Mishap;

// Shared steps of the championship tests: the player is given tanks of one tier, the page is
// opened by a tap, and scores go straight into the server's state without a battle. The client
// keeps its own view of the entry, so each Play must be followed by a refresh or a Resync before
// the screens are looked at.
class ChampionshipWindowsTest : public ClaimsTest {
 protected:
  ChampionshipManager& Championships() { return App::ChampionshipManager(); }
  Ref<LevelSelectController> Levels() { return ui::Get<LevelSelectController>(); }

  // A player with tanks of one tier only.
  void EnterWithTier(int tier) {
    Enter();
    EditPlayer([&](Json& player) {
      Json::Array troop;
      for (const auto& tank : Profile().EquippedTanks())
        if (tank && tank->Tier() == tier) troop.push_back(tank->UniqueId());
      // The inventory is searched when no equipped tank has the tier. The second troop.empty()
      // ends the picking after one match, so this way yields one tank and, after the padding to
      // three slots, a troop like {tank, Empty, Empty}.
      if (troop.empty())
        for (const auto& tank : Profile().Inventory().Items<TankItem>())
          if (tank->Tier() == tier && troop.empty()) troop.push_back(tank->UniqueId());
      while (troop.size() < 3) troop.push_back(UniqueId::Empty);
      player.Set("equippedTanks", troop);
      player.Set("softCurrency", 50'000);
    });
    // Takes the edited troop and coins over to the client. Without it the tests would read the
    // tier and the balance from before the edit.
    Resync();
    Wait(1);
  }
  void OpenFromHome() {
    EventSystem::Tap(ui::Get<GarageRightPanel>()->ButtonOf(RightBarRow::Championship)->Object());
    Wait(1.5);
  }
  // Tiers count from 1 and the cells from 0, so tier 1 is cell 0. The cast is unchecked and relies
  // on this list holding subscription cells. The tests ask for the cell anew at each use and don't
  // keep the reference.
  ChampionshipSubscriptionCellView& Offer(int tier) {
    ListView& list =
        ui.Get<ListView>(Levels(), "_signUpChampionshipPanel.place/_championships/_scroller");
    return static_cast<ChampionshipSubscriptionCellView&>(*list.CellAt(tier - 1));
  }
  // Writes the player's matches of a round into the server's books.
  void Play(int round, std::vector<int> scores) {
    // The round is an index: 0 is the first round and 1 the finals. The given scores replace what
    // the round held, so a later call must repeat the earlier matches: {9, 7} and then {9, 7, 8}
    // adds a third one.
    server->Transact([&](LocalServer::Transaction& transaction) {
      const auto seat = LocalServer::SeatOf(transaction, kPlayer, "championship");
      auto& results = seat.contestant->rounds[round];
      // The same numbers serve as scores and as kills, and the next line adds one death for each,
      // so that the three lists stay equally long.
      results.scores = results.kills = scores;
      results.deaths.assign(scores.size(), 1);
    });
  }
};

// Walks one player through a whole championship in one session: sign-up, matches, finals and
// prize. Each step starts where the last one ended, on the same screen and with the same books, so
// steps can't be moved or dropped on their own.
TEST_F(ChampionshipWindowsTest, FromTheSignUpToThePrizeByTaps) {
  EnterWithTier(1);
  ui.Picture("championship_home");
  OpenFromHome();
  ASSERT_EQ(Levels()->Current(), LevelSelectController::Mode::SignUpChampionship);
  // It opens on the player's highest tier.
  EXPECT_TRUE(ui.Visible(Offer(Profile().MaxTankTier()), "_deselected"));
  ui.Tap(Offer(1), "_cellButton");
  Wait(0.8);
  ui.Picture("championship_sign_up");
  // The cell follows the dates of this very object, so the states of the sign-up are staged by
  // swapping one date at a time. The old values are kept by std::exchange and put back, because
  // the joining below needs the sign-up to be open.
  const auto base = Championships().BaseChampionship();
  const DateTime start = std::exchange(base->round1.startDate, App::ServerTime().AddHours(3));
  Wait(0.5);
  EXPECT_TRUE(ui.Visible(Offer(1), "_startsInButton"));
  ui.Picture("championship_opens_soon");
  base->round1.startDate = start;
  Wait(0.5);
  // An end five seconds ago makes the sign-up over while its start stays in the past, which sets
  // this case apart from the one that opens in three hours.
  const DateTime end = std::exchange(base->round1.endDate, App::ServerTime().AddSeconds(-5));
  Wait(0.5);
  EXPECT_EQ(ui.TextOf(Offer(1), "_startsInButton/_startsInButtonText"), "Sign-up has ended");
  ui.Picture("championship_sign_up_over");
  base->round1.endDate = end;
  Wait(0.5);
  // All of the first place's prize has room, up to the gems.
  EXPECT_EQ(ui.TextOf(Offer(1), "_prizes[8]"), "30");
  // Read before joining, because the fee is checked as a difference. With a fifth taken off, a
  // price of 500 comes to the 400 expected below.
  const int before = Profile().SoftCurrency();
  ui.Tap(Offer(1), "Prizes");
  ASSERT_TRUE(Shows(ui::Get<ChampionshipRewardDisplayPopup>()));
  ui.Picture("championship_prizes");
  ui.PressBack();
  Wait(1);
  ui.Tap(Offer(1), "Rules");
  Wait(1);
  ui.Picture("championship_rules");
  ui.PressBack();
  Wait(1);
  ui.Tap(Offer(1), "_joinNowButton");
  Wait(1);
  ui.Picture("championship_join");
  // The question is the first window on the top screen, and its second button is the one that says
  // yes. The signing is then awaited, since the client learns of it from the server's answer.
  ui.Tap(Stack().Top()->Windows()[0], "_buttons[1]");
  ASSERT_TRUE(PlayUntil([&] { return Championships().IsPlayerSigned(); }));
  Wait(2);
  EXPECT_EQ(Profile().SoftCurrency(), before - 400);  // The discount is 20%.
  ASSERT_EQ(Levels()->Current(), LevelSelectController::Mode::Championship);
  ui.Picture("championship_ranking");

  Play(0, {9, 7});
  // The two matches were written behind the client's back. The refresh fetches the entry again, so
  // that the ranking in the picture includes them.
  Championships().RefreshChampionshipEntry();
  Wait(2);
  ui.Picture("championship_two_matches");
  Levels()->ChampionshipContent().SelectPrizes();
  Wait(1);
  ui.Picture("championship_own_prizes");
  Levels()->ChampionshipContent().SelectRules();
  Wait(1);
  ui.Picture("championship_own_rules");
  // Goes back to the ranking tab after the prizes and the rules, before the banner's battle button
  // is tapped. That button leads to the preparation and doesn't start a battle yet.
  Levels()->ChampionshipContent().SelectRanking();
  ui.Tap(Levels(), "_championshipBanner.place/_championshipBattleButton");
  Wait(1);
  EXPECT_TRUE(ui.Visible(Levels(), "_championship.battleButton"));
  ui.Picture("championship_preparation");
  // He looks at his troop, and comes back to where he was.
  ui.Tap(Levels(), "_tankButton");
  Wait(1);
  ui.PressBack();
  Wait(1);
  EXPECT_TRUE(ui.Visible(Levels(), "_championship.battleButton"));
  ui.Tap(ui::Get<TopBar>(), "_backButton");
  Wait(1);
  EXPECT_TRUE(ui.Visible(Levels(), "_championshipBanner.place"));

  // The third match fills the round. From here on the battle button of the preparation opens the
  // ranking window, which is checked once with {9, 7, 8} and once with three tens.
  Play(0, {9, 7, 8});
  Championships().RefreshChampionshipEntry();
  Wait(2);
  ui.Tap(Levels(), "_championshipBanner.place/_championshipBattleButton");
  Wait(1);
  ui.Tap(Levels(), "_championship.battleButton");
  ASSERT_TRUE(Shows(ui::Get<ChampionshipBattleRankingWindow>()));
  ui.Picture("championship_retry");
  ui.PressBack();
  Wait(1);
  Play(0, {10, 10, 10});
  Championships().RefreshChampionshipEntry();
  Wait(2);
  ui.Tap(Levels(), "_championship.battleButton");
  ASSERT_TRUE(Shows(ui::Get<ChampionshipBattleRankingWindow>()));
  ui.Tap(ui::Get<ChampionshipBattleRankingWindow>(), "_hcCost");
  Wait(1);
  ui.Picture("championship_full_mark");
  ui.PressBack();
  Wait(1);
  ui.PressBack();
  Wait(1);

  // The next day brings the finals.
  PassTime(TimeSpan::FromDays(1) + TimeSpan::FromHours(2));
  // The clock has moved by 26 hours, which carries it past the first round. The client has to be
  // synchronized before it can know that the player is in the finals.
  Resync();
  Wait(2);
  ASSERT_EQ(Championships().PlayerRound(), ChampionshipRoundType::Round2);
  // Index 1 in the server's books is the round that the client calls Round2.
  Play(1, {9, 9, 9});
  Championships().RefreshChampionshipEntry();
  Wait(2);
  ui.Picture("championship_finals");
  PressBackToHome();

  // And the day after, the prize. The double tap claims it once.
  PassTime(TimeSpan::FromDays(1));
  Resync();
  Wait(2);
  ASSERT_TRUE(Championships().PlayerHasPrizesToClaim());
  ui.Picture("championship_home_prize");
  // The reference is taken before the popup is on screen and serves for both visits. The popup
  // must come when the page is opened by code and again when it is opened from the home, since
  // going back without claiming leaves the prize waiting.
  const auto popup = ui::Get<ChampionshipFinalRankingPopup>();
  // The championship's own page brings the prize, too.
  Stack().ShowScreen(Screens::LevelSelection);
  Levels()->ChampionshipSelected();
  ASSERT_TRUE(Shows(popup));
  PressBackToHome();
  OpenFromHome();
  ASSERT_TRUE(Shows(popup));
  Wait(3);
  ui.Picture("championship_final_ranking");
  // The mishap is set for the next claim, so it has to come before the taps. Together with the
  // double tap it gives two ways to ask twice, and both sides must still hold the same rewards
  // afterwards.
  server->Next("metagame.championshipHandler.claimRewards", Mishap::Repeat);
  ui.Tap(popup, "_buttonClaim");
  ui.Tap(popup, "_buttonClaim");
  EXPECT_FALSE(CollectRewards(*this).empty());
  ExpectBothSidesAgree();
  EXPECT_FALSE(Championships().PlayerHasPrizesToClaim());
  // A claimed championship must make way for the next one. For a while there may be none at all,
  // hence the null check before its sign-up is looked at.
  ASSERT_TRUE(PlayUntil([&] {
    const auto next = Championships().BaseChampionship();
    return next && next->Signable() && !Championships().IsPlayerSigned();
  }));
}

// Checks the ban in three places that work separately: the battle button on the client, the
// server's answer to a search, and the picker of cards. Emptying the slot in between must free the
// button again.
TEST_F(ChampionshipWindowsTest, ABannedCardMustLeaveTheDeckFirst) {
  EnterWithTier(1);
  const auto championship = Championships().BaseChampionship();
  ASSERT_TRUE(championship);
  Championships().SignUpPlayerInChampionship(championship);
  ASSERT_TRUE(PlayUntil([&] { return Championships().IsPlayerSigned(); }));
  // The card is taken from the championship's own list, so the test doesn't depend on which cards
  // are banned. With an empty list at(0) throws, and the test fails here.
  const Def<PowerUpCardData> banned = championship->BannedCards().at(0);
  // Slot 1 is the same slot throughout: the deck item checked for its mark below, the slot emptied
  // with nullptr, and the one the picker is opened for.
  Profile().SetPowerUpCardSlot(banned, 1, true);
  Stack().ShowScreen(Screens::LevelSelection);
  Levels()->ChampionshipSelected();
  Wait(1);
  constexpr char kBattle[] = "_championshipBanner.place/_championshipBattleButton";
  EXPECT_EQ(ui.TextOf(Levels(), kBattle), "Remove the banned card");
  ui.Tap(Levels(), kBattle);
  Wait(1);
  EXPECT_TRUE(ui.Visible(Levels(), "_equipCardItems[1]/_forbidden"));
  EXPECT_FALSE(ui.Get<Button>(Levels(), "_championship.battleButton").Interactable());
  ui.Tap(Levels(), "_bannedCards/_cards[0]");
  Wait(1);
  ui.Picture("championship_banned_card");
  ui.PressBack();
  Wait(1);

  // The server does not rely on the client.
  const auto search = App::GetMetagameHandlerClient().FindChampionshipMatch(
      Championships().ChampionshipEntry()->Id);
  // The search is sent through the handler, past the disabled button. It does finish, but with the
  // error "banned" in its result, so waiting for the end alone would not prove a refusal.
  ASSERT_TRUE(PlayUntil([&] { return search->IsFinished(); }));
  EXPECT_TRUE(search->Result().Error.HasError("banned"));

  Profile().SetPowerUpCardSlot(nullptr, 1, true);
  Wait(1);
  EXPECT_TRUE(ui.Get<Button>(Levels(), "_championship.battleButton").Interactable());
  EXPECT_EQ(ui.TextOf(Levels(), "_championship.caption"), "Battle!");

  QuickEquip::ShowPowerUpCards(1);
  Wait(1);
  for (const PowerUpCardOption* card : world.FindAll<PowerUpCardOption>()) {
    // Options that are inactive or belong to other cards say nothing about the ban and are passed
    // over.
    if (!card->ActiveInHierarchy() || card->Data() != banned) continue;
    EXPECT_FALSE(ui.Visible(card, "_equipButton"));
    EXPECT_EQ(ui.TextOf(card, "_lock"), "Banned in this championship");
  }
  ui.Picture("championship_banned_in_picker");
}

TEST_F(ChampionshipWindowsTest, AFinalistSeesWhatHisPlaceWins) {
  EnterWithTier(1);
  ASSERT_TRUE(PlayUntil([&] { return Championships().HasActiveChampionship(); }));
  Championships().SignUpPlayerInChampionship(Championships().BaseChampionship());
  ASSERT_TRUE(PlayUntil([&] { return Championships().IsPlayerSigned(); }));
  // Three fifties take the player into the finals, and the threes written after 30 hours keep him
  // far down there. One Resync then brings both rounds to the client.
  Play(0, {50, 50, 50});
  PassTime(TimeSpan::FromHours(30));
  Play(1, {3, 3, 3});
  Resync();
  Wait(1);
  const int place = Championships().PlayerRankingPosition();
  // The test needs a place below the tenth, since the row looked at further down is the player's
  // own, apart from the list. It must show the same number that the ranking gives.
  ASSERT_GT(place, 10);
  const auto news = ui::Get<ChampionshipFinalRoundPopup>();
  news->Setup(*Championships().ChampionshipEntry());
  Stack().AppendWindow(news);
  ASSERT_TRUE(Shows(news));
  ui.Tap(news, "ToFinals");
  ASSERT_TRUE(Shows(Levels()));
  ui.Tap(Levels(), "_championshipBanner.place/Prizes");
  const auto prizes = ui::Get<ChampionshipRewardDisplayPopup>();
  ASSERT_TRUE(Shows(prizes));
  ASSERT_TRUE(ui.Visible(prizes, "_localPlayerPrizeCell"));
  EXPECT_EQ(ui.TextOf(prizes, "_localPlayerPrizeCell/_positionText"), std::to_string(place));
  ui.Picture("championship_prizes_of_finalist");
}

TEST_F(ChampionshipWindowsTest, WhoeverMissesASignUpIsOfferedTheNextOne) {
  constexpr double kInterval = 45;  // The list is not asked for more often.
  EnterWithTier(1);
  for (const auto kind :
       {ChampionshipManager::Kind::Championship, ChampionshipManager::Kind::BountyWar}) {
    const auto missed = Championships().Base(kind);
    ASSERT_TRUE(missed);
    // The callback stands for a yes, so it fails the test if it is ever called. The question has
    // to go away by itself when the sign-up ends.
    AskToSignUp(missed, "Join", "Really?", 0, [] { ADD_FAILURE() << "Nobody has said yes"; });
    Wait(1);
    const Ref<GameScreen::Window> question = Stack().Top()->Windows()[0];
    // Jumps to two seconds after the end of the sign-up. The wait of 45 + 3 = 48 seconds then
    // spans a full interval, so the list has been asked for again.
    PassTime(missed->round1.endDate - App::ServerTime() + TimeSpan::FromSeconds(2));
    Wait(kInterval + 3);
    // The window may be gone altogether or just hidden, and both count as closed.
    EXPECT_FALSE(question && question->ActiveInHierarchy());
    EXPECT_NE(Championships().Base(kind)->id, missed->id);
    EXPECT_TRUE(Championships().Base(kind)->Signable());
  }
}

TEST_F(ChampionshipWindowsTest, ThePopupsTellOnceHowTheFirstRoundEnded) {
  Enter();
  ASSERT_TRUE(PlayUntil([&] { return Championships().HasActiveChampionship(); }));
  const auto championship = Championships().BaseChampionship();
  // One handmade entry with rank 12 serves the popups for finalists and for those who are out, so
  // neither outcome has to be played. Setup is run on each popup before its picture.
  ChampionshipEntryData entry{.championship = championship, .round = championship->round2};
  entry.rank = 12;
  ui.Present<ChampionshipFinalRoundPopup>("championship_final_popup",
                                          [&](auto& popup) { popup.Setup(entry); });
  ui.Present<ChampionshipDisqualifiedPopup>("championship_out_popup",
                                            [&](auto& popup) { popup.Setup(entry); });
  ui.Present<ChampionshipTipPopup>("championship_tip",
                                   [&](auto& popup) { popup.Setup(championship); });
  ui.Present<ChampionshipRulesWindow>("championship_rules_window");
}

}  // namespace
