// The tower of fortune: the card game of floors.
#include <gmock/gmock.h>

#include "app/clock.h"
#include "app/menu_flags.h"
#include "app/scenes.h"
#include "commerce/ads/local/sample_ad.h"
#include "data/catalogue.h"
#include "data/customs/tank_customs_data.h"
#include "data/gear/ammo_data.h"
#include "data/gear/power_up_card_data.h"
#include "engine/audio/audio_source.h"
#include "engine/canvas/controls/button.h"
#include "events/tower_of_fortune/play/tower_bottom_bar.h"
#include "events/tower_of_fortune/play/tower_card.h"
#include "events/tower_of_fortune/play/tower_cards_panel.h"
#include "events/tower_of_fortune/play/tower_map.h"
#include "events/tower_of_fortune/play/tower_of_fortune_window.h"
#include "events/tower_of_fortune/play/tower_picks.h"
#include "events/tower_of_fortune/play/tower_rewards_view.h"
#include "events/tower_of_fortune/play/tower_run_popups.h"
#include "events/tower_of_fortune/tower_entry_popup.h"
#include "events/tower_of_fortune/tower_of_fortune_controller.h"
#include "events/tower_of_fortune/tower_of_fortune_manager.h"
#include "events/tower_of_fortune/tower_popups.h"
#include "events/tower_of_fortune/tower_rewards.h"
#include "events/tower_of_fortune/tower_right_bar_button.h"
#include "local_server/world/pauses.h"
#include "metagame/session/metagame_handler_client.h"
#include "support/game/claims_test.h"
#include "support/game/reveal.h"

namespace {

using enum TowerOfFortuneState;

// Plays the tower through its windows, mostly in the order OpenEntry, Climb, Pick until MeetsBomb,
// then Leave. State and Floor read the active run anew at each call, so they can stand inside a
// PlayUntil. Both need a run to exist, since the pointer is followed unchecked.
struct TowerTest : ClaimsTest {
  static TowerOfFortuneManager& Tower() { return App::TowerOfFortuneManager(); }
  static TowerOfFortuneController& Garage() { return App::Get<TowerOfFortuneController>(); }
  static Ref<TowerOfFortuneWindow> Window() { return Garage().PlayWindow(); }
  static TowerOfFortuneState State() { return Tower().ActiveTowerOfFortune()->State; }
  static int Floor() { return Tower().ActiveTowerOfFortune()->Floor; }

  // Looked up at each call, so a window that was closed and built again never leaves a test with
  // the old panel.
  TowerOfFortuneCardsPanel& Board() {
    return ui.Get<TowerOfFortuneCardsPanel>(Window(), "_cardsPanel");
  }

  // A connect builds the button and the popup anew, and a panel whose buttons are moving takes no
  // taps. So this may need another one, as a player does.
  void OpenEntry() {
    constexpr int kTaps = 3;
    // Being on top is not enough: while windows still move, the popup takes no taps, so a test
    // that went on here would tap in vain.
    const auto isOpen = [this] {
      const auto* popup = Garage().Entrypopupwindow();
      return popup && Stack().IsOnTop(popup) && !ui.WindowsMove();
    };
    for (int tap = 0; tap < kTaps && !isOpen(); ++tap) {
      // The button is missing for a while after a connect, and the tap below follows its pointer.
      ASSERT_TRUE(PlayUntil([] { return Garage().EntryButton() != nullptr; }));
      Wait(0.5);
      Garage().EntryButton()->GetComponent<Button>()->Tap();
      Wait(1);
      // This popup can come up over the entry and would keep isOpen false, so it is closed before
      // the next look.
      if (const auto vip = ui::Find<TowerOfFortuneDailyVipPopup>(); vip && vip->Active()) {
        ui.Picture("tower_vip");
        ui.PressBack();
      }
      (void)PlayUntil(isOpen, 3);
    }
    ASSERT_TRUE(isOpen());
    // Tests read the metadata, such as useTimes, right after this, so a refresh under way has to
    // end first.
    ASSERT_TRUE(PlayUntil([] { return !Tower().IsRefreshing(); }));
  }
  // Only a VIP's second climb of the day is free.
  void OpenEntryInTheLastHourOfVip() {
    // The first climb is used up by bare requests, with no window. Then VIP gets one hour to live,
    // and Resync brings that to the client before the popup opens. A caller who now passes two
    // hours has VIP end while the popup still offers the free climb.
    Enter();
    auto& client = App::GetMetagameHandlerClient();
    const auto first = TowerOfFortuneData::Of(*Await(client.StartTowerOfFortune())->Result());
    Await(client.FinishTowerOfFortune(first));
    EditPlayer([](Json& user) { user.Set("vipEndingDate", App::ServerTime().AddHours(1)); });
    Resync();
    OpenEntry();
  }
  // Needs the entry popup on top. The button is tapped twice, as a hasty player does, and still
  // one run window must come up. Tests for a paid climb pass "_playButton" instead.
  void Climb(const char* button = "_freePlayButton") {
    ui.Tap(Garage().Entrypopupwindow(), button);
    ui.Tap(Garage().Entrypopupwindow(), button);
    ASSERT_TRUE(PlayUntil([&] { return Window() && Shows(Window()); }));
    CloseExplanation();
  }
  // Turns the pages until the panel is gone, however many there are. With no explanation in sight
  // it does nothing but wait, so any step may call it while the window is open.
  void CloseExplanation() {
    Wait(1);
    while (ui.Visible(Window(), "_onboarding/_panel")) {
      ui.Tap(Window(), "_onboarding/_nextButton");
      Wait(0.5);
    }
  }
  // Taps a card that still lies on its face, twice, and waits for the answer.
  void Pick() {
    // The cards take no taps while the last answer is still being shown, and an explanation would
    // lie over them.
    ASSERT_TRUE(PlayUntil([&] { return Board().CanPick(); }));
    CloseExplanation();
    for (const auto& card : Board().Cards()) {
      // Cards may already lie open, such as the bombs after a continue, so the first covered one
      // is taken.
      if (!card->IsCovered()) continue;
      ui.Tap(card, "_coversButton");
      ui.Tap(card, "_coversButton");
      break;
    }
    // Floor and state are copied, because the run behind the reference changes with the answer. A
    // prize raises the floor, a bomb leads to InContinue and the last floor to Finished, so one of
    // the two differs after every answer.
    const auto& run = *Tower().ActiveTowerOfFortune();
    const int floor = run.Floor;
    const TowerOfFortuneState state = run.State;
    ASSERT_TRUE(PlayUntil([&] { return Floor() != floor || State() != state; }));
  }
  // Waits for the board after an answer; true when the player has to deal with a bomb.
  bool MeetsBomb() {
    // The state is known before the popup is drawn. On a floor without a bomb this returns at
    // once, which lets tests loop with "do Pick(); while (!MeetsBomb());". At a bomb it also waits
    // for the popup, so its buttons can be tapped next.
    if (State() != InContinue) return false;
    EXPECT_TRUE(PlayUntil([&] { return ui.Visible(Window(), "_bombPopup"); }));
    Wait(0.4);
    return true;
  }
  void Leave() {
    // Leaving starts from a board that can be picked from, so a bomb has to be settled first. This
    // does not wait for the server's answer to the last tap; a test that compares both sides has
    // to see to that itself.
    ASSERT_TRUE(PlayUntil([&] { return Board().CanPick(); }));
    CloseExplanation();
    ui.Tap(Window(), "_bottomBar/_exitButton");
    ASSERT_TRUE(Shows(Windows::TowerExit));
    ui.Tap(Windows::TowerExit.Get(), "_confirmButton");
    ui.Tap(Windows::TowerExit.Get(), "_confirmButton");
  }
  // Lets time pass for requests that get no answer.
  void WaitOut(double seconds) {
    // The end is set on the real clock, while the world goes on in steps of 0.25, so the client
    // keeps running and can repeat its requests or give them up meanwhile.
    const RealTime end = Time::Real() + seconds;
    EXPECT_TRUE(AwaitPeer([&] {
      world.Step(0.25);
      return Time::Real() > end;
    }));
    Settle();
  }
  // Climbs by bare requests, until the run stands on this floor.
  void ClimbFast(int floor) {
    // Each request carries the run from the answer before it, so run is replaced every time. Bombs
    // are paid for on the way, which is why callers first give the player plenty of gems. The
    // windows hear nothing of this climb until a Resync.
    auto& client = App::GetMetagameHandlerClient();
    auto run = TowerOfFortuneData::Of(*Await(client.StartTowerOfFortune())->Result());
    while (run.Floor < floor) {
      if (run.State == InContinue) {
        run = TowerOfFortuneData::Of(*Await(client.ContinueTowerOfFortune(run, false))->Result());
        continue;
      }
      // Noted before the answer overwrites run. Right after a continue the bombs lie open, so the
      // next card must never be another bomb.
      const bool bombsLieOpen = run.State == PlayingAfterContinue;
      run = TowerOfFortuneData::Of(Await(client.PlayTowerOfFortune(run))->Result()->towerOfFortune);
      EXPECT_FALSE(bombsLieOpen && run.State == InContinue) << "Floor " << run.Floor;
    }
  }
};

// One run with both ways past a bomb: an advertisement, which leaves the gems alone, and then
// gems. Every count is compared with the one taken at the first bomb.
TEST_F(TowerTest, APlayerClimbsMeetsABombGoesOnAndLeavesWithHisPrizes) {
  Enter();
  OpenEntry();
  ui.Picture("tower_entry");
  ui.Tap(Garage().Entrypopupwindow(), "_freePlayButton");
  ASSERT_TRUE(PlayUntil([&] { return Window() && Shows(Window()); }));
  Wait(1);
  ui.Picture("tower_explained");
  CloseExplanation();
  ui.Tap(Window(), "_ruleButton");
  Wait(1);
  ui.Picture("tower_rules");
  ui.PressBack();
  ASSERT_TRUE(Shows(Window()));
  ui.Tap(Window(), "_safeZoneSideLabel");
  ui.Picture("tower_safe_floors");
  CloseExplanation();
  ui.Picture("tower_board");
  // The first floor is left to chance, and the light runs over the cards.
  ui.Tap(Window(), "_cardsPanel/_randomButton");
  ui.Tap(Window(), "_cardsPanel/_randomButton");
  Wait(1.5);
  ui.Picture("tower_light");
  // While the light runs, the card is already being drawn, so the board must take no second pick.
  EXPECT_FALSE(Board().CanPick());
  // Chance decides the first floor: a prize leads to floor 2, a bomb leaves the run in InContinue.
  // Waiting for floor 2 alone would fail whenever the bomb comes first.
  ASSERT_TRUE(PlayUntil([] { return Floor() == 2 || State() == InContinue; }));
  bool sawPrize = false;
  while (!MeetsBomb()) {
    Wait(0.5);
    // The exchange yields false on the first pass alone, so one picture is taken. If the first
    // card was a bomb, the loop is skipped and there is none.
    if (!std::exchange(sawPrize, true)) ui.Picture("tower_prize");
    Pick();
  }
  ui.Picture("tower_bomb");
  const int gems = Profile().HardCurrency();
  ui.Tap(Window(), "_bombPopup/_adsButton");
  // The advertisement is an object of the world and not a window of the tower, and its collect
  // button comes up only after a while.
  ASSERT_TRUE(PlayUntil([] { return World::Current().FindFirst<SampleAd>() != nullptr; }));
  const Ref ad = World::Current().FindFirst<SampleAd>();
  ASSERT_TRUE(PlayUntil([&] { return ui.Visible(ad, "_collectButton"); }));
  ui.Tap(ad, "_collectButton");
  ASSERT_TRUE(PlayUntil([] { return State() == PlayingAfterContinue; }));
  EXPECT_EQ(Profile().HardCurrency(), gems);

  // The second bomb costs gems.
  do Pick();
  while (!MeetsBomb());
  ui.Picture("tower_second_bomb");
  // The advertisement helps once in a run, so at the second bomb its button must be gone.
  EXPECT_FALSE(ui.Visible(Window(), "_bombPopup/_adsButton"));
  // Read while the run still stands at this bomb, to know the price that was on show when the
  // button was tapped.
  const int cost = Tower().ActiveTowerOfFortune()->ContinueCost;
  ui.Tap(Window(), "_bombPopup/_continueButton");
  ui.Tap(Window(), "_bombPopup/_continueButton");
  ASSERT_TRUE(PlayUntil([] { return State() == PlayingAfterContinue; }));
  // Two taps, one payment: a second charge would leave gems - 2 * cost.
  EXPECT_EQ(Profile().HardCurrency(), gems - cost);
  Wait(1);
  ui.Picture("tower_higher");
  Leave();
  EXPECT_THAT(CollectRewards(*this), testing::Not(testing::IsEmpty()));
  ExpectBothSidesAgree();
}

TEST_F(TowerTest, AVipClimbsMoreOftenAndGoesOnForFreeOnce) {
  Enter();
  EditPlayer([](Json& user) { user.Set("vipEndingDate", App::ServerTime().AddDays(3)); });
  Resync();
  OpenEntry();
  // A VIP has 3 climbs a day where others have 1.
  EXPECT_EQ(Tower().Metadata()->useTimes, 3);
  Climb();
  do Pick();
  while (!MeetsBomb());
  ui.Picture("tower_bomb_vip");
  const int gems = Profile().HardCurrency();
  ui.Tap(Window(), "_bombPopup/_continueButton");
  ASSERT_TRUE(PlayUntil([] { return State() == PlayingAfterContinue; }));
  EXPECT_EQ(Profile().HardCurrency(), gems);
  // The continue cost no gems because it used up the one that VIP gives, so none is left.
  EXPECT_EQ(App::TowerRefreshBombTimes(), 0);
  Leave();
  // Leave returns before the finish is answered, and until then the two sides differ.
  ASSERT_TRUE(PlayUntil([] { return State() == Finished; }));
  ExpectBothSidesAgree();
}

TEST_F(TowerTest, ItsMusicEndsWhenABattleBegins) {
  Enter();
  OpenEntry();
  Climb();
  // Searches all audio sources of the world at each call, so it also finds music that plays
  // outside the tower's window.
  const auto isHeard = [&] {
    return std::ranges::any_of(world.FindAll<AudioSource>(), [](const AudioSource* source) {
      return source->IsPlaying() && source->clip.Path() == "audio/music/tower";
    });
  };
  EXPECT_TRUE(isHeard());
  App::GoToBattle(Catalogue::Current().playDatas[0]);
  Wait(0.1);
  // The window must still exist here. Otherwise the silence would only show that its source was
  // destroyed, and not that the music was stopped. Hence the short wait.
  EXPECT_TRUE(Window());
  EXPECT_FALSE(isHeard());
}

TEST_F(TowerTest, WhoBecomesAVipHasHisFreeClimbsAtOnce) {
  Enter();
  OpenEntry();
  EXPECT_EQ(Tower().Metadata()->useTimes, 1);
  const DateTime end = App::ServerTime().AddDays(3);
  // The date is written to the server and to the client by hand, with no Resync between. So the
  // jump from 1 climb to 3 has to come from the client noticing the new date and asking again.
  EditPlayer([end](Json& user) { user.Set("vipEndingDate", end); });
  Profile().SetVipEndingDate(end);
  EXPECT_TRUE(PlayUntil([] { return Tower().Metadata()->useTimes == 3; }, 5));
}

TEST_F(TowerTest, TheHomeOffersTheNewDaysFreeClimbAlsoAfterABattle) {
  Enter();
  OpenEntry();
  ui.PressBack();
  auto& client = App::GetMetagameHandlerClient();
  const auto climb = TowerOfFortuneData::Of(*Await(client.StartTowerOfFortune())->Result());
  Await(client.FinishTowerOfFortune(climb));
  // The climb above went by bare requests, so the manager has to ask before it knows that the free
  // one is gone.
  Tower().RefreshMetadata();
  const auto isFree = [] {
    auto* button = Garage().EntryButton();
    return button && button->HasReward();
  };
  // Without this check the last line could pass on the free climb of the old day.
  ASSERT_TRUE(PlayUntil([&] { return Garage().EntryButton() && !isFree(); }, 5));
  App::GoToBattle(Catalogue::Current().playDatas[0]);
  Settle();
  // The day changes in battle, away from the home, so the offer has to be right when the button is
  // built again.
  PassTime(TimeSpan::FromDays(1));
  Wait(2);
  App::GoToMenus();
  Settle();
  EXPECT_TRUE(PlayUntil(isFree, 5));
}

TEST_F(TowerTest, TheHomeFollowsItsDaysAndNoMidnightEndsAClimb) {
  const LocalServer::Schedule opening{.every = LocalServer::Days(7),
                                      .offset = LocalServer::Days(3)};
  const DateTime now = Time::Device().Utc();
  // Starts 5 minutes before an opening, so the steps below are: 10 minutes on, open for 5 minutes;
  // 2 days on, closed; 5 days on, 7 days and 5 minutes after the start, which is 5 minutes into
  // the next opening.
  PassTime(opening.Next(now).start.AddMinutes(-5) - now);
  // The days between two openings have to count here, since the test expects the tower to vanish
  // in them.
  server->Transact([](auto&) { Service<LocalServer::Pauses>().areSkipped = false; });
  Enter();
  // Makes a condition for PlayUntil. The tower is offered when both the button and the popup
  // exist, so isOffered(false) holds as soon as one of them is missing.
  const auto isOffered = [](bool offered) {
    return [offered] {
      return offered == (Garage().EntryButton() && App::TowerOfFortuneEntryPopup());
    };
  };
  // Before the metadata arrives the tower is missing in any case, so the next check would prove
  // nothing without this wait.
  EXPECT_TRUE(PlayUntil([] { return Tower().Metadata().has_value(); }));
  EXPECT_TRUE(isOffered(false)());
  PassTime(TimeSpan::FromMinutes(10));
  EXPECT_TRUE(PlayUntil(isOffered(true), 5));
  PassTime(TimeSpan::FromDays(2));
  EXPECT_TRUE(PlayUntil(isOffered(false), 5));
  PassTime(TimeSpan::FromDays(5));
  ASSERT_TRUE(PlayUntil(isOffered(true), 5));
  EditPlayer([](Json& user) { user.Set("hardCurrency", 1'000'000); });
  ClimbFast(60);
  Resync();
  OpenEntry();
  Climb();
  // The window is tested before Shows, because the reference is empty if the new day has closed
  // it.
  const auto outlastsMidnight = [this](const auto& window) {
    PassTime(TimeSpan::FromDays(1));
    Wait(3);
    return window && Shows(window);
  };
  ASSERT_TRUE(outlastsMidnight(Window()));
  Pick();
  const auto finale = ui::Get<TowerOfFortuneScreenFinale>();
  ASSERT_TRUE(Shows(finale));
  // This is the second day passed since the opening, the point at which the round before was
  // already closed. The finale must stay up all the same until the prizes are collected.
  ASSERT_TRUE(outlastsMidnight(finale));
  ui.Tap(finale, "_collectButton");
  const auto& prizes = Windows::TowerRewards;
  ASSERT_TRUE(PlayUntil([&] { return ui.Visible(prizes.Get(), "_skipAnimationButton"); }));
  ui.Tap(prizes.Get(), "_skipAnimationButton");
  ASSERT_TRUE(PlayUntil([&] { return ui.Visible(prizes.Get(), "_confirmButton"); }, 60));
  ui.Tap(prizes.Get(), "_confirmButton");
  EXPECT_TRUE(PlayUntil(isOffered(false)));
}

TEST_F(TowerTest, VipThatEndsBeforeTheClimbChangesNothingThatTheWindowHasPromised) {
  OpenEntryInTheLastHourOfVip();
  const int gems = Profile().HardCurrency();
  // Two hours against the one that VIP had left: it ends while the popup still shows the free
  // climb.
  PassTime(TimeSpan::FromHours(2));
  Climb();
  EXPECT_EQ(Profile().HardCurrency(), gems);
  do Pick();
  while (!MeetsBomb());
  ui.Tap(Window(), "_bombPopup/_continueButton");
  ASSERT_TRUE(PlayUntil([] { return State() == PlayingAfterContinue; }));
  // The free continue belongs to the same promise, though VIP had ended before the climb began.
  EXPECT_EQ(Profile().HardCurrency(), gems);
  // The server is asked too, since the client could show the right count while the record was
  // charged.
  EXPECT_EQ(server->Player(kPlayer)["hardCurrency"], Json(gems));
}

TEST_F(TowerTest, ATapOnASlowLineClimbsForThePriceThatWasShownOrNotAtAll) {
  OpenEntryInTheLastHourOfVip();
  const int gems = Profile().HardCurrency();
  // Opens the popup again with the answer to its metadata held back, so the tap hits a button that
  // still shows the old offer. The button must be locked by then, and only the released answer
  // decides whether the climb begins.
  const auto tapEarly = [&](const char* button) {
    ui.PressBack();
    Wait(1);
    // Set before the tap, because opening the popup is what sends the request.
    server->Next("metagame.towerOfFortuneHandler.getMetadata", LocalServer::Mishap::Delay);
    Garage().EntryButton()->GetComponent<Button>()->Tap();
    ui.Settle();
    ui.Tap(Garage().Entrypopupwindow(), button);
    ui.Settle();
    EXPECT_FALSE(ui.Get<Button>(Garage().Entrypopupwindow(), button).Interactable());
    server->ReleaseDelayed();
  };

  PassTime(TimeSpan::FromHours(2));  // VIP has ended, and with it the free climb.
  tapEarly("_freePlayButton");
  Wait(2);
  // The offer had changed from free to paid, so the early tap buys nothing, and the popup now
  // shows the button with the price.
  EXPECT_EQ(Profile().HardCurrency(), gems);
  EXPECT_TRUE(ui.Visible(Garage().Entrypopupwindow(), "_playButton"));
  tapEarly("_playButton");
  ASSERT_TRUE(PlayUntil([&] { return Window() && Shows(Window()); }));
  EXPECT_EQ(Profile().HardCurrency(), gems - Tower().ActiveTowerOfFortune()->EntryCost);
  // Guards the line above: with an EntryCost of 0 it would hold even if nothing had been paid.
  EXPECT_LT(Profile().HardCurrency(), gems);
}

// Whatever the line does, the run goes on, and both sides agree at its end.
TEST_F(TowerTest, ABadLineNeitherStopsARunNorPaysItTwice) {
  using LocalServer::Mishap;
  Enter();
  EditPlayer([](Json& user) { user.Set("hardCurrency", 100'000); });
  Resync();
  // Brings any situation back to a board that can be picked from. If the window is gone, it goes
  // in again through the entry, paying if no free climb is left, and a bomb is settled with gems.
  // The 100'000 gems above are for this.
  const auto goOn = [&] {
    if (!Window()) {
      OpenEntry();
      Climb(ui.Visible(Garage().Entrypopupwindow(), "_playButton") ? "_playButton"
                                                                   : "_freePlayButton");
    }
    if (MeetsBomb()) {
      ui.Tap(Window(), "_bombPopup/_continueButton");
      ASSERT_TRUE(PlayUntil([] { return State() != InContinue; }));
    }
    ASSERT_TRUE(PlayUntil([&] { return Board().CanPick(); }));
    CloseExplanation();
  };
  for (const Mishap mishap : {Mishap::Withhold, Mishap::Refuse, Mishap::Drop, Mishap::Repeat}) {
    SCOPED_TRACE(static_cast<int>(mishap));
    goOn();
    // The mishap is set first, so it strikes the very next play request, which the random pick
    // sends.
    server->Next("metagame.towerOfFortuneHandler.play", mishap);
    Board().OnRandomClickCards();
    Wait(5);
    WaitOut(25);
    goOn();
    // The prizes must come even if no repetition is answered.
    server->Next("metagame.towerOfFortuneHandler.finish", mishap,
                 mishap == Mishap::Withhold ? 2 : 1);
    Leave();
    WaitOut(25);
    // Checked within the loop, so a double payment is charged to the mishap that caused it and not
    // to a later one.
    ExpectBothSidesAgree();
  }
}

TEST_F(TowerTest, ARunGoesOnAfterALostLineAndPaysAtTheTop) {
  Enter();
  EditPlayer([](Json& user) { user.Set("hardCurrency", 1'000'000); });
  Resync();
  ClimbFast(60);
  Resync();
  OpenEntry();
  ui.Picture("tower_entry_open_run");
  Climb();
  // The entry must take up the run that the requests had begun, and not start another on floor 1.
  ASSERT_EQ(Floor(), 60);
  ui.Picture("tower_last_floor");
  Pick();
  // Floor 60 is the last, so a pick there changes the state and not the floor.
  EXPECT_EQ(State(), Finished);
  const auto finale = ui::Get<TowerOfFortuneScreenFinale>();
  ASSERT_TRUE(Shows(finale));
  Wait(2.5);
  ui.Picture("tower_top");
  ui.Tap(finale, "_collectButton");
  ui.Tap(finale, "_collectButton");
  // The prizes of a whole climb are presented one by one, unless the player has seen enough.
  const auto& prizes = Windows::TowerRewards;
  ASSERT_TRUE(PlayUntil([&] { return ui.Visible(prizes.Get(), "_specialPanel"); }));
  Wait(1);
  ui.Picture("tower_presented_thing");
  ui.Tap(prizes.Get(), "_skipAnimationButton");
  ASSERT_TRUE(PlayUntil([&] { return ui.Visible(prizes.Get(), "_confirmButton"); }, 60));
  Wait(2);
  ui.Picture("tower_presented");
  ui.Tap(prizes.Get(), "_confirmButton");
  ui.Tap(prizes.Get(), "_confirmButton");
  ASSERT_TRUE(BackAt(1));
  ExpectBothSidesAgree();
}

TEST_F(TowerTest, GivingUpAtABombPaysNothingAndTheNextClimbHasItsPrice) {
  Enter();
  OpenEntry();
  Climb();
  do Pick();
  while (!MeetsBomb());
  // The line is lost at the bomb, and the run stands there when the player comes back.
  Resync();
  // The window of the old connection has to be gone, or Climb would take it for the new one.
  ASSERT_TRUE(PlayUntil([] { return !Tower().IsRefreshing() && !Window(); }));
  OpenEntry();
  // Taken while the run still waits at the bomb, so the comparison at the end shows that giving up
  // neither pays nor costs anything.
  const auto before = Holdings(Profile());
  Climb();
  // No card was picked since the return, so the popup must come from the run as the server kept
  // it.
  ASSERT_TRUE(ui.Visible(Window(), "_bombPopup"));
  ui.Tap(Window(), "_bombPopup/_giveUpButton");
  ASSERT_TRUE(Shows(Windows::TowerGiveUp));
  ui.Picture("tower_give_up");
  // Declining must lead back to the bomb with its buttons still working, which the second tap on
  // give up proves.
  ui.Tap(Windows::TowerGiveUp.Get(), "_declineButton");
  Wait(0.5);
  ui.Tap(Window(), "_bombPopup/_giveUpButton");
  ASSERT_TRUE(Shows(Windows::TowerGiveUp));
  ui.Tap(Windows::TowerGiveUp.Get(), "_confirmButton");
  ASSERT_TRUE(PlayUntil([] { return State() == Finished && !Window(); }));
  ExpectHoldings(before);
  ExpectBothSidesAgree();
}

// A prize of each kind has its face on the board, and lands in its counter.
TEST_F(TowerTest, EveryKindOfPrizeHasAFace) {
  Enter();
  OpenEntry();
  Climb();
  const Catalogue& catalogue = Catalogue::Current();
  using enum TowerOfFortuneCardType;
  const std::vector<TowerOfFortuneCardData> cards{
      {Pattern, IdOf(catalogue.tankPatterns[2]), 1, 24},
      {Decal, IdOf(catalogue.tankDecals[1]), 1, 72},
      {PowerUpCommon, IdOf(catalogue.powerUpCards[0]), 2},
      {Ammo, IdOf(catalogue.ammo[1]), 30},
      {UnlimitedEnergy, IdOf(catalogue.unlimitedEnergyPacks[0]), 1},
      {SoftCurrency, {}, 900},
      {HardCurrency, {}, 20},
      {TechTreePoints, {}, 60}};
  // The answers are made by hand and given straight to the panel, so no server or chance decides
  // which faces come up.
  for (int i = 0; i < 3; ++i) {
    TowerOfFortunePlayData play{*Tower().ActiveTowerOfFortune(), cards, cards, i};
    // The drawn card must not lie among the others as well, so of the 8 cards 7 remain here.
    play.NotChosenCards.erase(play.NotChosenCards.begin() + i);
    Board().OnPlaySuccess(play);
    Wait(0.7);
    // Only cards 0 and 1, the pattern and the decal, have a fourth value (24 and 72), and only
    // they show a time tag.
    EXPECT_EQ(ui.Visible(Window(), "_cardsPanel/_specialCard/_timeTag"), i < 2);
    ui.Picture(Format("tower_face_{0}", i));
    ASSERT_TRUE(PlayUntil([&] { return Board().CanPick(); }));
  }
}

TEST_F(TowerTest, TwoWinsOfTheSameEnergyAreOneCardForTwo) {
  Enter();
  TowerOfFortuneRewardsData rewards;
  rewards.UnlimitedEnergies.push_back({Catalogue::Current().unlimitedEnergyPacks[0], 2});
  Stack().Start(App::ShowTowerRewards(rewards));
  // ElementsAre wants exactly one reward, so two cards of "x1" would fail as well.
  EXPECT_THAT(CollectRewards(*this), testing::ElementsAre(testing::EndsWith("x2")));
}

// A run and the popup before it can also wait for the player to come home.
TEST_F(TowerTest, TheWindowsCanBeQueued) {
  Enter();
  ASSERT_TRUE(PlayUntil([] { return Garage().EntryButton() != nullptr; }));
  Stack().DequeueWindow(Garage().Entrypopupwindow());  // It comes once a day by itself.
  holdsPopups = false;
  bool came = false;
  Garage().Entrypopupwindow()->Enqueue([&] { came = true; }, 0.5f);
  ASSERT_TRUE(PlayUntil([&] {
    // Other popups may stand before this one in the queue. Each is closed once the windows rest,
    // and came is tested first so that the awaited popup is not closed too.
    if (!came && Stack().Count() > 1 && !ui.WindowsMove()) Stack().Back();  // Another's turn.
    return came;
  }));
  EXPECT_TRUE(Shows(Garage().Entrypopupwindow()));
}

TEST(TowerPicksTest, TheLightEndsOnTheDrawnCard) {
  for (int card = 0; card < 8; ++card) {
    const auto steps = TowerLightWalk({}, 8, card);
    // 48 steps are 6 full rounds of 8 cards. A light that starts one past the drawn card and moves
    // one card a step ends on it: for card 7 it starts at 0, and 47 steps later 47 % 8 is 7.
    ASSERT_EQ(steps.size(), 48);
    EXPECT_EQ(steps.front().card, (card + 1) % 8);
    EXPECT_EQ(steps.back().card, card);
    EXPECT_GT(steps.back().wait, steps.front().wait);
  }
}

TEST(TowerPicksTest, TheBoardIsFullAndKeepsItsBombs) {
  const auto card = [](TowerOfFortuneCardType type) { return TowerOfFortuneCardData{type}; };
  using enum TowerOfFortuneCardType;
  const auto chosen = card(HardCurrency);
  // A short list gets a bomb, and is filled with copies.
  const auto filled = FillTowerCards({card(SoftCurrency), card(Ammo)}, chosen, 7, false);
  EXPECT_EQ(filled.size(), 7);
  EXPECT_TRUE(std::ranges::any_of(filled, &TowerOfFortuneCardData::IsBomb));
  // Even with no card to copy from the others, the board must get its 7.
  EXPECT_EQ(FillTowerCards({}, chosen, 7, true).size(), 7);

  std::vector<TowerOfFortuneCardData> others(7, card(SoftCurrency));
  // In the first round no bomb is among the others, yet one must lie at place 6, where it was seen
  // before. In the second round the bomb from others[5] must move there, and not be joined by a
  // second. The chosen card keeps place 2, so 7 others and 1 chosen make 8.
  for (const bool drewBomb : {false, true}) {
    if (drewBomb) others[5] = card(Defeat);
    const auto board = PlaceTowerCards(others, chosen, 2, std::vector{6});
    ASSERT_EQ(board.size(), 8);
    EXPECT_EQ(board[2].Type, HardCurrency);
    EXPECT_TRUE(board[6].IsBomb());
    EXPECT_EQ(std::ranges::count_if(board, &TowerOfFortuneCardData::IsBomb), 1);
  }
}

}  // namespace
