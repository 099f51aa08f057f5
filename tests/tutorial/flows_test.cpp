/*
 * Plays the garage's later lessons against the local server. A test names the lessons it leaves
 * open, and Known records the others as done so that they don't cut in. It then waits for a hand,
 * the hostess or a recorded step, and taps on or lets Follow do so. Where the stored player needs
 * more changes, Prepare, EditPlayer and SignIn come in that order, because the game starts from
 * the record it signs in with. Many lessons start when the garage is shown, so tests often visit
 * another screen and come back.
 */
#include "app/catalogue.h"
#include "app/menu_flags.h"
#include "app/menus/claim.h"
#include "app/requests/tutorial_records.h"
#include "app/scenes.h"
#include "commerce/offers/popups/special_offer_popup_window.h"
#include "commerce/popups/out_of_energy.h"
#include "core/server_clock.h"
#include "data/catalogue.h"
#include "data/customs/tank_customs_data.h"
#include "data/gear/power_up_card_data.h"
#include "data/missions/main_mission_data.h"
#include "data/missions/new_mission_data.h"
#include "data/modes/play_data.h"
#include "data/packs/pack_item_data.h"
#include "events/event_state.h"
#include "events/gashapon/gashapon_manager.h"
#include "events/missions/missions_manager.h"
#include "events/missions/window/missions_window.h"
#include "events/missions/window/new_mission_item.h"
#include "garage/bottom_bar/garage_botton_bar.h"
#include "garage/commanders/commander_list_window.h"
#include "garage/level_select/level_select_controller.h"
#include "garage/modes/mode_select_window.h"
#include "garage/quick_equip/quick_equip.h"
#include "garage/quick_equip/quick_equip_power_up_cards.h"
#include "garage/rewards/reveal/obtain_item_popup_view.h"
#include "garage/side_bar/side_bar_window.h"
#include "garage/tech_tree/tech_tree_window.h"
#include "garage/troop/tank_slot_build_factory_manager.h"
#include "garage/troop/tank_status_bar.h"
#include "garage/troop_editor/tank_troop_editor.h"
#include "local_server/economy/battle_pay.h"
#include "metagame/records/events/timed_events.h"
#include "social/leagues/leaderboards_window.h"
#include "social/profiles/edit_name_tutorial_window.h"
#include "social/ranks/rank_list_window.h"
#include "support/engine/hand.h"
#include "support/game/reveal.h"
#include "tests/tutorial/tutorial_fixture.h"
#include "tutorial/onboarding/leaderboard_tutorial.h"
#include "tutorial/windows/hostess_window.h"
#include "tutorial/windows/unlock_function_effects.h"
#include "ui/popups/popup.h"
#include "ui/popups/popup_builder.h"

namespace {

// Gives the test access to the server's state under this key. Through it, a player can be put at
// the end of the main missions without playing those before.
struct StoredMainChain {
  static constexpr char kKey[] = "mainMissions";
  int claimed = 0;
  FIELDS(claimed)
};

// Holds what these flows share: a record with chosen lessons open, a way home past popups, and
// battles that are booked without being fought. A helper that returns bool reports whether its
// wait succeeded, so a test has to check it or drop it on purpose.
struct TutorialFlowsTest : TutorialTest {
  // Steps that keep these flows out of the way.
  static Json::Object Known(std::initializer_list<std::string_view> open) {
    // A lesson named in open gets no entry, so a test may append one with its own steps: Known
    // with Legion open, then Legion with 1 and 2, leaves it at step 3. Name the lesson in open
    // first, or it would have two entries.
    Json::Object steps;
    // Runs over the enum's values up to 54. A lesson added with a higher value stays open in these
    // tests until the bound is raised.
    for (int value = 0; value <= 54; ++value) {
      const std::string type(EnumName(static_cast<TutorialType>(value)));
      Json::Array all;
      // Nine steps reach as far as the longest lesson checked here, Commander, whose last step is
      // 9.
      for (int step = 1; step <= 9; ++step) all.push_back(step);
      if (std::ranges::count(open, type) == 0) steps.push_back({type, std::move(all)});
    }
    return steps;
  }
  // A player of four battles with two tanks, of whom one stands in the troop.
  void BeginWithFreeSlot(std::initializer_list<std::string_view> open) {
    // Doesn't sign in, so the caller can still change the record before SignIn.
    Prepare({.battles = 4, .playsTutorials = true});
    EditPlayer([&](Json& record) {
      for (const auto& [type, done] : Known(open)) record.Member("tutorials").Set(type, done);
      // The default id leaves the second place of the troop empty, whatever the prepared player
      // had there.
      record.Member("equippedTanks").MakeArray().at(1) = Json(UniqueId());
    });
  }
  // Goes home from whatever the game has opened by itself.
  bool RestAtHome() {
    // A look presses Back at most once, and the next look deals with what lay below. The unlock
    // effect and the hostess are left alone, since closing them would cut off the lesson a test
    // waits for. It is done when one screen remains and no popup is awaited.
    return PlayUntil(
        [] {
          GameScreen::ScreenManager& screens = *App::ScreenManager();
          if (screens.Count() > 1 && screens.Top()->IsAppended() &&
              !ui::Get<UnlockFunctionEffects>()->Active() && !ui::Get<HostessWindow>()->Active())
            screens.Back();
          return screens.Count() == 1 && !AwaitsPopup();
        },
        60);
  }
  void BuildSecondStand() {
    // Cleared before SignIn, so that the game starts with no building on record.
    EditPlayer([](Json& record) { record.Set("buildFactory", Json()); });
    SignIn();
    // A missed stage prints the trail and the test goes on, so one run shows how far the lesson
    // came. The frames afterwards give the hand time to settle for the picture.
    const auto follow = [&](const std::function<bool()>& done) {
      EXPECT_TRUE(Follow(done)) << fmt::format("{}", fmt::join(trail, ", "));
      Frames(30);
    };
    follow([] { return Points(GuideTip::_buildFactoryHandTip); });
    ui.Picture("tutorial_factory");
    follow([] { return Points(GuideTip::_buildFactoryConfirmHandTip); });
    ui.Picture("tutorial_factory_confirm");
    // Leaving CanUnlock is enough here, whether the stand is then being built or is ready.
    follow([] {
      return TankSlotBuildFactoryManager::GetTankSlotStatus(1) != TankSlotStatus::CanUnlock;
    });
    // The lesson may outlast the change of the slot, so its end is awaited separately.
    follow([&] { return !Tutorial().GarageHomeTutorialRunning(); });
    EXPECT_FALSE(Tutorial().isTutorialRunning());
  }
  // Leaves the garage for a moment.
  void LookAround() {
    // Coming back shows the garage anew, which gives a waiting lesson its chance to start.
    App::ScreenManager()->ShowScreen(Screens::RankWindow);
    Frames(60);
    App::ScreenManager()->Back();
  }
  // Lets the server's own code settle a battle on one fixed map. The results hold the outcome and
  // nothing else.
  void EndBattleOn(LocalServer::Ledger& ledger, bool won) {
    const auto play = Catalogue::Current().Find<PlayData>("FreeForAllSaltpan");
    const Json results = Json::Object{{"win", won}};
    LocalServer::EndBattle(ledger, {.mode = *play->Mode(), .results = results, .play = play});
  }
  // Both sides count the battle, as after a real one.
  void FightTheSeventhBattle(bool won) {
    // Six battles on record and the one added here make seven. With won false, the client's
    // Battles goes up by one together with Loses, and Wins stays as it was.
    Begin(6, Known({"SeventhBattleFailed", "SeventhBattleVictory"}));
    server->Transact([&](LocalServer::Transaction& transaction) {
      EndBattleOn(transaction.LedgerOf(kPlayer), won);
    });
    // Changes a copy and sets it back whole, so that the profile gets the battle and its outcome
    // in one go.
    User::BattleStats stats = Profile().Stats();
    ++stats.Battles;
    ++(won ? stats.Wins : stats.Loses);
    Profile().SetStats(stats);
    EXPECT_TRUE(RestAtHome());
  }
  bool PlayUntilPointed(GuideTip tip) {
    // RestAtHome runs inside the condition, so windows that open during the wait are cleared away
    // as well. Its result is dropped, because the hand may point while something still keeps the
    // garage from resting.
    return PlayUntil(
        [&] {
          (void)RestAtHome();
          return Points(tip);
        },
        60);
  }
};

TEST_F(TutorialFlowsTest, AfterTwoBattlesThePlayerIsAskedOnceForHisName) {
  Begin(2, Known({"Rename"}));
  // The window may not exist yet, so the result of Find is tested before it is used.
  const auto isAsked = [] {
    const auto editor = ui::Find<EditNameTutorialWindow>();
    return editor && editor->Active();
  };
  ASSERT_TRUE(PlayUntil(isAsked, 30));
  Frames(60);
  ui.Picture("tutorial_name");
  App::ScreenManager()->Back();
  ASSERT_TRUE(PlayUntil([&] { return !isAsked(); }, 5));
  // He closed the window without giving a name, and still ten seconds must pass without a second
  // question.
  EXPECT_FALSE(PlayUntil(isAsked, 10));
}

TEST_F(TutorialFlowsTest, MissionsAreAnnouncedAndPointedAtOnce) {
  Begin(2, Known({"Missions"}));
  EXPECT_TRUE(PlayUntilPointed(GuideTip::_missionButtonHandTip));
  // Step 1 stands for the announcement, so it is on record by the time the hand points.
  EXPECT_TRUE(IsRecorded(TutorialType::Missions, 1));
  ui.Picture("tutorial_missions");
  // The hand is a mere hint: it still shows while no lesson runs any more.
  EXPECT_FALSE(Tutorial().isTutorialRunning());
}

TEST_F(TutorialFlowsTest, ARefusedStepLeavesNoMask) {
  Prepare({.battles = 2, .playsTutorials = true});
  // Set before SignIn, so that it is in place when the lesson reports its first step.
  server->Next("metagame.userHandler.finishCategoryTutorials", Mishap::Refuse);
  EditPlayer([&](Json& record) {
    for (const auto& [type, done] : Known({"Missions"})) record.Member("tutorials").Set(type, done);
  });
  SignIn();
  // Leaves time for the announcement and the refusal. Without it, the wait below could succeed
  // before the lesson has begun.
  Frames(900);
  EXPECT_TRUE(PlayUntil([&] { return !Tutorial().isTutorialRunning(); }, 20));
}

TEST_F(TutorialFlowsTest, TheNextLessonDoesNotWaitForTheServerToRecordTheLastOne) {
  Json::Object known = Known({"UpgradeTank", "EquipmentProps"});
  // Steps 1 to 3 are done, and step 4 is reported below while the server holds back its answer.
  // EquipmentProps is the lesson that has to come next.
  known.push_back({"UpgradeTank", Json::Array{1, 2, 3}});
  Begin(1, known);
  server->Next("metagame.userHandler.finishCategoryTutorials", Mishap::Delay);
  App::RecordTutorialStepDateResponse(TutorialType::UpgradeTank, 4);
  // A visit to another screen brings the garage back, where the next lesson can start.
  App::ScreenManager()->ShowScreen(Screens::RankWindow);
  RunFor(1);
  App::ScreenManager()->Back();
  EXPECT_TRUE(RunUntil([] { return ui::Get<HostessWindow>()->Active(); }, 5));
  // Proves the order: the hostess spoke while step 4 was still unrecorded, so the lesson can't
  // have waited for it.
  EXPECT_FALSE(App::IsTutorialStepRecorded(TutorialType::UpgradeTank, 4));
  // The late answer must still be taken in once it comes.
  server->ReleaseDelayed();
  EXPECT_TRUE(
      PlayUntil([] { return App::IsTutorialStepRecorded(TutorialType::UpgradeTank, 4); }, 10));
}

TEST_F(TutorialFlowsTest, TheLeagueIsAnnouncedThenLeadsThroughTheMenuToTheRanking) {
  Json::Object known = Known({"League", "Legion"});
  known.push_back({"Legion", Json::Array{1, 2}});  // He has left the clans alone.
  Begin(70, known);
  ASSERT_TRUE(PlayUntil(
      [&] {
        (void)RestAtHome();
        return IsRecorded(TutorialType::League, 1);
      },
      60));
  // The announcement brings no hand by itself. It comes at the next visit to the garage.
  EXPECT_FALSE(Points(GuideTip::_leagueAtGarageHandTip));
  App::ScreenManager()->ShowScreen(Screens::RankWindow);
  Frames(60);
  App::ScreenManager()->Back();
  ASSERT_TRUE(PlayUntilPointed(GuideTip::_leagueAtGarageHandTip));
  Frames(30);
  ui.Picture("tutorial_league_menu");
  hand.Tap(ControlOf(GuideTip::_leagueAtGarageHandTip));
  ASSERT_TRUE(PlayUntil([&] { return Points(GuideTip::_leagueAtSideBarHandTip); }, 20));
  Frames(30);
  ui.Picture("tutorial_league_side_bar");
  hand.Tap(ControlOf(GuideTip::_leagueAtSideBarHandTip));
  // Arriving at the ranking records step 3. The lesson inside needs the weekly table, so its
  // loading is awaited next.
  ASSERT_TRUE(PlayUntil([&] { return IsRecorded(TutorialType::League, 3); }, 20));
  // He looks at something else first.
  ASSERT_TRUE(PlayUntil(
      [] { return ui::Get<LeaderboardsWindow>()->Ranking(LeaderboardTabs::Weekly).loaded; }));
  App::ScreenManager()->AppendWindow(ui::Get<EditNameTutorialWindow>());
  Frames(60);
  App::ScreenManager()->Back();
  // Choosing the weekly tab after the detour must still bring the lesson up.
  ui::Get<LeaderboardsWindow>()->SetCurrentTab(LeaderboardTabs::Weekly);
  const auto lesson = ui::Get<LeaderboardTutorial>();
  ASSERT_TRUE(PlayUntil([&] { return ui.Visible(lesson, "_continueButton"); }, 20));
  ui.Picture("tutorial_league_lesson");
  // Nobody stands above the leader, so the lesson shows his own name in that row.
  EXPECT_EQ(ui.TextOf(lesson, "_abovePlayer/_name"), Profile().Nickname()) << "He leads his league";
  hand.Tap(ui.Part(lesson, "_continueButton"));
  ASSERT_TRUE(PlayUntil([&] { return Points(GuideTip::_leagueAtLeagueWindowStep1HandTip); }, 20));
  Frames(30);
  ui.Picture("tutorial_league_place");
  // Taps a spot on the screen and not a control, since the lesson goes on at a touch. This one
  // leads to step 5, and the second one ends the lesson.
  hand.Tap(Spot(640, 360));
  EXPECT_TRUE(PlayUntil([&] { return IsRecorded(TutorialType::League, 5); }, 20));
  Frames(30);
  ui.Picture("tutorial_league_top");
  hand.Tap(Spot(640, 360));
  Frames(10);
  EXPECT_FALSE(Tutorial().isTutorialRunning());
}

TEST_F(TutorialFlowsTest, WhoHasFoundTheWeeksRankingByHimselfIsStillLedToTheLeagues) {
  Json::Object known = Known({"League", "SegmentCompetition"});
  // Steps 2 and 3, the way through the menu, are missing, while 4 and 5 are done: he found the
  // ranking without the hand. These gaps must not hold back SegmentCompetition, whose first step
  // is recorded too.
  known.push_back({"League", Json::Array{1, 4, 5}});
  known.push_back({"SegmentCompetition", Json::Array{1}});
  Begin(70, known);
  EXPECT_TRUE(PlayUntilPointed(GuideTip::_segmentCompetitionAtGarageHandTip));
}

TEST_F(TutorialFlowsTest, TheVictoryGiftIsAnnouncedAndPointedAt) {
  Begin(3, Known({"VictoryGift", "VictoryGiftFirstClaim"}));
  // On failure the trail tells which stages were passed before the hand was missed.
  EXPECT_TRUE(Follow([&] { return Points(GuideTip::_victoryGiftTutorialStep1); }))
      << fmt::format("{}", fmt::join(trail, ", "));
  ui.Picture("tutorial_victory_gift");
}

TEST_F(TutorialFlowsTest, OneHandPointsAtATime) {
  Json::Object known = Known({"VictoryGift", "Missions"});
  // With step 1 done in both lessons, both hands are due at the same time and compete for the
  // garage.
  for (const char* announced : {"VictoryGift", "Missions"})
    known.push_back({announced, Json::Array{1}});
  Begin(4, known);
  const auto pointsAtGift = [] { return Points(GuideTip::_victoryGiftTutorialStep1); };
  const auto pointsAtMissions = [] { return Points(GuideTip::_missionButtonHandTip); };
  // Which of the two comes first is left open.
  ASSERT_TRUE(PlayUntil([&] { return RestAtHome() && (pointsAtGift() || pointsAtMissions()); }));
  // Looks for ten seconds, because the second hand could join the first one late.
  EXPECT_FALSE(PlayUntil([&] { return pointsAtGift() && pointsAtMissions(); }, 10));
}

TEST_F(TutorialFlowsTest, TheFirstTeamModeFliesIntoItsPlace) {
  Begin(3, Known({"TeamModel", "Conquest"}));
  ASSERT_TRUE(Follow([] { return App::ScreenManager()->IsActiveScreen(Screens::GarageHome); }));
  // The lesson starts in the mode selection, so the test goes there itself and doesn't wait to be
  // led.
  App::ScreenManager()->ShowScreen(Screens::SelectionMode);
  ASSERT_TRUE(PlayUntil([&] { return IsRecorded(TutorialType::TeamModel, 1); }, 20));
  Frames(60);
  ui.Picture("tutorial_mode");
  // After the flight, the player must be back on the same screen with nothing running.
  EXPECT_TRUE(
      PlayUntil([] { return App::ScreenManager()->IsActiveScreen(Screens::SelectionMode); }, 20));
  EXPECT_FALSE(Tutorial().isTutorialRunning());
}

TEST_F(TutorialFlowsTest, TheBattleThatWasAskedForInTheResultsFollowsUnlessALessonIsDue) {
  Begin(5, Known({}));
  ASSERT_TRUE(RestAtHome());
  // Leaves what the results screen would: the wish for another battle, and then the news that the
  // top screen has been shown. The wish comes first, so that it is there when the tutorial looks.
  const auto comeFromResults = [&] {
    App::WantsNextBattle() = true;
    Tutorial().OnScreenShown(*App::ScreenManager()->Top());
  };
  const auto goesOn = [] { return App::ScreenManager()->IsActiveScreen(Screens::SelectionMode); };
  comeFromResults();
  EXPECT_TRUE(PlayUntil(goesOn, 5));
  App::ScreenManager()->Back();
  ASSERT_TRUE(RestAtHome());
  // Without its entry, Missions counts as not yet learned, so a lesson is due where the first
  // round went straight on.
  Profile().Tutorials().erase("Missions");
  comeFromResults();
  EXPECT_FALSE(PlayUntil(goesOn, 8));
  // The wish is dropped and not put off, so no battle screen opens by surprise once the lesson is
  // over.
  EXPECT_FALSE(App::WantsNextBattle());
}

TEST_F(TutorialFlowsTest, ASecondStandIsBuiltAfterATourOfTheCamera) {
  // No lesson is left open, so the tour can't be the work of another one.
  BeginWithFreeSlot({});
  BuildSecondStand();
}

// No step belongs to this lesson.
TEST_F(TutorialFlowsTest, WhoSkipsTheLessonsBuildsTheSecondStandTheSameWay) {
  BeginWithFreeSlot({});
  // The entry has no steps: its presence alone marks the player as one who skips. It is added
  // before BuildSecondStand, which signs in.
  EditPlayer([](Json& record) { record.Member("tutorials").Set("skipTutorials", Json::Array{}); });
  BuildSecondStand();
}

TEST_F(TutorialFlowsTest, TheSecondBattleIsSpokenOfAtEachVisitButNotAgainWhenCutOff) {
  Begin(1, Known({"EquipmentProps"}));
  // Three visits are compared. She speaks at the first and is cut off by LookAround. The second
  // goes straight to the hand, and after that the third has her speak again.
  const auto speaks = [] { return ui::Get<HostessWindow>()->Active(); };
  const auto points = [] { return Points(GuideTip::_powerUpsTutorialObject); };
  ASSERT_TRUE(PlayUntil(speaks, 20));
  LookAround();
  // Waits for whichever comes first. Waiting for the hand alone would miss a hostess who speaks
  // before it.
  ASSERT_TRUE(PlayUntil([&] { return speaks() || points(); }, 20));
  EXPECT_FALSE(speaks());
  LookAround();
  ASSERT_TRUE(PlayUntil([&] { return speaks() || points(); }, 20));
  EXPECT_TRUE(speaks());
}

TEST_F(TutorialFlowsTest, ASecondTankIsPutIntoTheTroop) {
  // EquipTank and Formation are both open, and the empty second place in the troop is what the
  // lesson leads to.
  BeginWithFreeSlot({"EquipTank", "Formation"});
  SignIn();
  EXPECT_TRUE(Follow([&] { return Points(GuideTip::_troopLetPlayAtGarageTwo); }))
      << fmt::format("{}", fmt::join(trail, ", "));
  Frames(30);
  ui.Picture("tutorial_troop");
  EXPECT_TRUE(Follow([&] { return Points(GuideTip::_troopEditorSlotHandTipTwo); }))
      << fmt::format("{}", fmt::join(trail, ", "));
  Frames(30);
  ui.Picture("tutorial_troop_editor");
  // The step goes with the hand at the slot, so it has to follow soon after, without a tap by the
  // test.
  EXPECT_TRUE(PlayUntil([&] { return IsRecorded(TutorialType::EquipTank, 1); }, 5));
  EXPECT_FALSE(Tutorial().isTutorialRunning());
}

TEST_F(TutorialFlowsTest, TheClanIsAnnouncedAndPointedAtBeforeAnOfferThatWaits) {
  Begin(12, Known({"Legion"}));
  bool isOffered = false;
  const auto popup = ui::Get<DynamicOfferPopupWindow>();
  popup->Setup({.kind = StoreOffer::Kind::Tier,
                .pack = Catalogue::Current().Find<PackItemData>("Coins11000")});
  // The callback sets the flag when the offer gets its turn, which shows whether the queue has let
  // it past the lesson.
  popup->Enqueue(GameScreen::WindowPriority::Discount, [&] { isOffered = true; });
  EXPECT_TRUE(PlayUntilPointed(GuideTip::_legionTutorialStep1));
  // For three seconds the offer must hold back, and yet it must not be lost: the queue still has a
  // window in it.
  EXPECT_FALSE(PlayUntil([&] { return isOffered; }, 3));
  EXPECT_GT(App::ScreenManager()->WindowsCount(), 0);
  EXPECT_TRUE(Follow([&] { return IsRecorded(TutorialType::Legion, 3); }))
      << fmt::format("{}", fmt::join(trail, ", "));
  Frames(30);
  ui.Picture("tutorial_clan");
}

TEST_F(TutorialFlowsTest, TheTowerIsAnnouncedAndItsFirstClimbPointedAt) {
  Begin(40, Known({"TowerOfFortunePlay"}));
  EXPECT_TRUE(Follow([&] { return Points(GuideTip::_towerOfFortuneIconHandTip); }))
      << fmt::format("{}", fmt::join(trail, ", "));
  Frames(30);
  ui.Picture("tutorial_tower");
  EXPECT_FALSE(Tutorial().isTutorialRunning());
}

TEST_F(TutorialFlowsTest, RanksAreAnnouncedAfterAPromotionAndExplained) {
  Begin(40, Known({"MilitaryRank"}));
  // Raises the event that a promotion would raise, without changing the rank itself.
  Profile().RankChanged.Raise();
  // The announcement is expected at the return to the garage, so the test leaves it and comes
  // back.
  App::ScreenManager()->ShowScreen(Screens::SelectionMode);
  Frames(60);
  App::ScreenManager()->Back();
  EXPECT_TRUE(Follow([&] { return IsRecorded(TutorialType::MilitaryRank, 1); }))
      << fmt::format("{}", fmt::join(trail, ", "));
  // The effect has to be gone before the rank window is opened, since steps 2 and 3 are explained
  // there.
  EXPECT_TRUE(Follow([] { return !ui::Get<UnlockFunctionEffects>()->Active(); }));
  App::ScreenManager()->ShowScreen(Screens::RankWindow);
  EXPECT_TRUE(PlayUntil([&] { return IsRecorded(TutorialType::MilitaryRank, 2); }, 20));
  Frames(30);
  ui.Picture("tutorial_rank");
  EXPECT_TRUE(Follow([&] { return IsRecorded(TutorialType::MilitaryRank, 3); }));
  Frames(30);
  ui.Picture("tutorial_rank_rewards");
  EXPECT_TRUE(Follow([&] { return !Tutorial().isTutorialRunning(); }));
}

TEST_F(TutorialFlowsTest, ALostSeventhBattleLeadsToTheUpgrades) {
  FightTheSeventhBattle(false);
  // Goes straight to the button, whatever may lie above the bar at this moment.
  ui.Tap(ui::Get<GarageBottonBar>(), "_upgradeButton");
  EXPECT_TRUE(PlayUntil([] { return Points(GuideTip::_upgradePartsTip); }, 20));
  Frames(30);
  ui.Picture("tutorial_after_defeat");
  // Resync brings in the server's record, so the step below is one that the server knows as well.
  Resync();
  EXPECT_TRUE(IsRecorded(TutorialType::SeventhBattleFailed, 2));
}

TEST_F(TutorialFlowsTest, AWonSeventhBattleLeadsToTheNext) {
  FightTheSeventhBattle(true);
  App::ScreenManager()->ShowScreen(Screens::LevelSelection);
  // Opens the level selection itself in addition to showing its screen, since the hand points at
  // its battle button.
  ui::Get<LevelSelectController>()->Open();
  EXPECT_TRUE(PlayUntil([] { return Points(GuideTip::_battleButtonTapToBattle); }, 20));
  Resync();
  EXPECT_TRUE(IsRecorded(TutorialType::SeventhBattleVictory, 3));
}

TEST_F(TutorialFlowsTest, TheFirstPatternCountsUpTheTanksPower) {
  Begin(9, Known({"PatternSecondEffectDisplay"}));
  EXPECT_TRUE(RestAtHome());
  ui.Tap(ui::Get<GarageBottonBar>(), "_upgradeButton");
  EXPECT_TRUE(
      PlayUntil([] { return App::ScreenManager()->IsActiveScreen(Screens::CustomsStore); }));
  Frames(60);
  // The item comes from the catalogue, so it is given an id of its own before it goes onto the
  // tank.
  const auto tiger = Catalogue::Current().Find<TankPatternData>("Tiger")->CreatePatternItem();
  tiger->SetId(UniqueId::Generate());
  Profile().SetEquippedPattern(tiger);
  // Equipping the pattern in the store doesn't finish the lesson. Step 2 waits for the garage,
  // where the power is counted up.
  EXPECT_FALSE(IsRecorded(TutorialType::PatternSecondEffectDisplay, 2));
  App::ScreenManager()->Back();
  EXPECT_TRUE(PlayUntil([&] { return IsRecorded(TutorialType::PatternSecondEffectDisplay, 2); }));
  // Used here to look into the server's record, which must hold exactly steps 1 and 2.
  EditPlayer([](Json& record) {
    EXPECT_EQ(record["tutorials"]["PatternSecondEffectDisplay"], Json(Json::Array{1, 2}));
  });
  // While the power counts up, its panel takes the place of the tank's name.
  const TankStatusBar& bar = ui::Get<GarageBottonBar>()->GetTankStatusBar(0);
  EXPECT_TRUE(ui.Visible(bar, "_powerUpPanel"));
  EXPECT_FALSE(ui.Visible(bar, "_name"));
  // A popup cuts it short, and the name is there again at once.
  App::ScreenManager()->AppendWindow(ui::Get<OutOfEnergy>());
  // Two frames are too few for the counting to end by itself, so it is the popup that has brought
  // the name back.
  Frames(2);
  EXPECT_FALSE(ui.Visible(bar, "_powerUpPanel"));
  EXPECT_TRUE(ui.Visible(bar, "_name"));
}

TEST_F(TutorialFlowsTest, TheFirstBattleWithASkillEndsItsLesson) {
  Begin(9, Known({"BattleField"}));
  server->Transact([&](LocalServer::Transaction& transaction) {
    // Two battles are booked in one transaction. The first is without a skill and must leave the
    // lesson open. The second has one and must end it.
    LocalServer::Ledger& ledger = transaction.LedgerOf(kPlayer);
    EndBattleOn(ledger, true);
    EXPECT_FALSE(ledger.user.tutorials.contains("BattleField"));
    // A reference into the ledger's tank, so that setting it changes the tank with which the next
    // battle is fought.
    std::optional<UniqueId>& skill = ledger.Tank(ledger.user.equippedTanks.front())->techSkill;
    skill = UniqueId::Generate();
    EndBattleOn(ledger, true);
    // The skill was made up for that battle, so it is taken away before the record is saved.
    skill.reset();
  });
  // The step was written on the server's side alone, and the client learns of it through Resync.
  Resync();
  EXPECT_TRUE(IsRecorded(TutorialType::BattleField, 1));
}

TEST_F(TutorialFlowsTest, NewShellsAreAnnouncedOneByOneAndNothingKeepsThePlayerFromTheBattle) {
  Begin(40, Known({"AmmoSlot1", "AmmoSlot2"}));
  EXPECT_TRUE(Follow([] { return App::ScreenManager()->IsActiveScreen(Screens::GarageHome); }));
  App::ScreenManager()->ShowScreen(Screens::LevelSelection);
  ui::Get<LevelSelectController>()->Open();
  const auto news = ui::Get<UnlockFunctionEffects>();
  // Slot 1 is announced first, and the tap at the end of its round makes way for slot 2, so the
  // types must stay in this order.
  for (const auto type : {TutorialType::AmmoSlot1, TutorialType::AmmoSlot2}) {
    ASSERT_TRUE(PlayUntil([&] { return news->Active(); }, 10));
    Frames(60);
    ui.Picture(fmt::format("tutorial_shells_{}", EnumName(type)));
    ASSERT_TRUE(PlayUntil([&] { return Points(GuideTip::_GoToBattleSoftTutorial); }, 10));
    EXPECT_TRUE(IsRecorded(type, 2));
    // The hand is still there, but no lesson runs and the screen may be left: the player is free
    // to go into battle.
    EXPECT_FALSE(Tutorial().isTutorialRunning());
    EXPECT_TRUE(App::ScreenManager()->CanDismiss());
    // Taps near the top edge, away from the battle button, so that the hand goes and no battle
    // starts.
    hand.Tap(Spot(640, 30));
  }
  // Two lessons were open and both have been announced, so further news would be a repeat.
  EXPECT_FALSE(PlayUntil([&] { return news->Active(); }, 5));
}

TEST_F(TutorialFlowsTest, TheLuckyWheelsFreeSpinIsPointedAt) {
  Begin(40, Known({"Gashapon"}));
  EXPECT_TRUE(Follow([&] { return Points(GuideTip::_freeGashaponHandTip); }))
      << fmt::format("{}", fmt::join(trail, ", "));
  ui.Picture("tutorial_wheel");
  // Once it has been used, it is no longer promised.
  App::GashaponManager().Record()->isFreeCost = false;
  ASSERT_TRUE(PlayUntil([] { return !Points(GuideTip::_freeGashaponHandTip); }));
  // The long wait gives the lesson time to come round again, which it must not do while the spin
  // costs something.
  EXPECT_FALSE(PlayUntil([] { return Points(GuideTip::_freeGashaponHandTip); }, 40));
}

TEST_F(TutorialFlowsTest, DuringTheLuckyHoursTheFreeSpinIsNotPromised) {
  Begin(40, Known({"Gashapon"}));
  // The record is dereferenced below, so the wheel's data must have arrived first.
  ASSERT_TRUE(PlayUntil([] { return App::GashaponManager().Metadata() != nullptr; }));
  HandlerResponses::GashaponMetadata& wheel = *App::GashaponManager().Record();
  EXPECT_TRUE(wheel.isFreeCost);
  // The spin stays free of cost. It is the lucky hours that have to change what the hand says.
  wheel.isLuck = true;
  wheel.gashapon.luckTurnTime = ServerClock::Now();
  // The fields were written directly, so the event is raised to let the listeners know.
  App::GashaponManager().GashaponMetadataRefreshed.Raise();
  EXPECT_TRUE(Follow([&] { return Points(GuideTip::_freeGashaponHandTip); }));
  ui.Picture("tutorial_lucky_wheel");
  // The hand still points at the wheel, but its text speaks of the lucky hours and not of a free
  // spin.
  EXPECT_EQ(ui.TextOf(ui::Get<TutorialOverlay>(), "_pointerParent"),
            LocalizationKey("guide.luckyHours").GetLocalized());
}

TEST_F(TutorialFlowsTest, TheTechTreeOpensWithAGiftAndShowsASkill) {
  Begin(40, Known({"TechTree"}));
  // The server's answer would replace the gift below.
  ASSERT_TRUE(PlayUntil([] { return App::NoviceRewardContent() != nullptr; }));
  // The gift runs from now until a day later, and reward 4 is already collected.
  auto gift = std::make_shared<HandlerResponses::NoviceRewardContent>();
  gift->palyer_novice = {.startDate = ServerClock::Now(),
                         .endDate = ServerClock::Now() + TimeSpan::FromDays(1),
                         .rewardCollected = {4}};
  App::SetNoviceRewardContent(gift);
  // The gift was set while the garage was open. Leaving it and coming back lets the lesson see it.
  App::ScreenManager()->ShowScreen(Screens::SelectionMode);
  Frames(60);
  App::ScreenManager()->Back();
  EXPECT_TRUE(Follow([&] { return IsRecorded(TutorialType::TechTree, 1); }))
      << fmt::format("{}", fmt::join(trail, ", "));
  EXPECT_TRUE(Follow([] { return App::ScreenManager()->IsActiveScreen(Screens::GarageHome); }));
  // The window is given its tank before its screen is shown.
  ui::Get<TechTreeWindow>()->SetUp(Profile().EquippedTank());
  App::ScreenManager()->ShowScreen(Screens::TechTreeStore);
  EXPECT_TRUE(PlayUntil([&] { return Points(GuideTip::_techTreeAtTechStoreStep1HandTip); }, 20));
  Frames(30);
  ui.Picture("tutorial_tech_points");
  // A touch beside the hand moves the lesson from its first explanation to the second, and another
  // one ends it.
  hand.Tap(Spot(640, 300));
  EXPECT_TRUE(PlayUntil([&] { return Points(GuideTip::_techTreeAtTechStoreStep2HandTip); }, 20));
  Frames(60);
  ui.Picture("tutorial_tech_research");
  hand.Tap(Spot(640, 300));
  EXPECT_TRUE(PlayUntil([&] { return !Tutorial().isTutorialRunning(); }, 5));
}

TEST_F(TutorialFlowsTest, TheMissionsPageExplainsItself) {
  Begin(5, Known({}));
  // Missions is unlearned again, and going straight to the page must start the explanation there,
  // without the hand in the garage.
  Profile().Tutorials().erase("Missions");
  App::ScreenManager()->ShowScreen(Screens::MissionsScreen);
  ASSERT_TRUE(PlayUntil([] { return Points(GuideTip::_missionRewardHandTip); }, 5));
  Frames(30);
  ui.Picture("tutorial_missions_reward");
  hand.Tap(ControlOf(GuideTip::_missionRewardHandTip));
  EXPECT_FALSE(WatchBadge(*this).empty());
  const auto upgrade = ui::Get<MissionsWindow>()->GetMissionItem(NewMissionType::NEWUPGRADETANK);
  ASSERT_TRUE(PlayUntil(
      [&] {
        // The next main mission may wait, too.
        if (Points(GuideTip::_missionRewardHandTip)) hand.Tap(Spot(640, 30));
        return ui.Visible(upgrade, "_handTip");
      },
      20));
  Frames(30);
  ui.Picture("tutorial_missions_page");
  // On a slow line, the missions' progress comes only now.
  App::MissionsManager().MissionsUpdated.Raise();
  // The hand must outlive the refresh, or it would vanish on a slow line before the player has
  // used it.
  EXPECT_TRUE(ui.Visible(upgrade, "_handTip"));
  // This tap goes through the screen, so a mask that swallowed it would keep the store from
  // opening.
  hand.Tap(ui.Part(upgrade, "_goToButtonGo"));
  EXPECT_TRUE(
      PlayUntil([] { return App::ScreenManager()->IsActiveScreen(Screens::CustomsStore); }, 5))
      << "The first tap does what it is meant for";
  EXPECT_FALSE(ui.Visible(upgrade, "_handTip"));
}

// A player may fight his second battle before the lesson about the deck.
TEST_F(TutorialFlowsTest, AFullDeckCanBeChangedWithoutItsLesson) {
  Begin(40, Known({}));
  ASSERT_TRUE(RestAtHome());
  // The lesson has steps 1 and 6 but none between them, so its part about the deck is still to
  // come.
  Profile().Tutorials()["EquipmentProps"] = {1, 6};
  // Three cards fill slots 0 to 2, so the choice opened for slot 0 is about replacing a card.
  for (int slot = 0; slot < 3; ++slot)
    Profile().SetPowerUpCardSlot(Catalogue::Current().powerUpCards[slot], slot, false);
  QuickEquip::ShowPowerUpCards(0);
  Frames(60);
  EXPECT_TRUE(App::ScreenManager()->IsOnTop(ui::Get<QuickEquipPowerUpCards>()));
}

TEST_F(TutorialFlowsTest, TheLastMainMissionIsPaidOnceThoughTheServerRefusesAndThePlayerLeaves) {
  constexpr char kClaim[] = "metagame.userHandler.claimMainMission";
  Begin(5, Known({}));
  const auto last = App::MainMissions()[App::MainMissions().Count() - 1];
  server->Transact([&](LocalServer::Transaction& transaction) {
    // With ten missions, nine would be claimed, and the current one would be index 9, the last.
    transaction.State<StoredMainChain>(kPlayer).claimed = App::MainMissions().Count() - 1;
  });
  Resync();
  ASSERT_TRUE(
      PlayUntil([&] { return App::MissionsManager().MainMissionDefinition() == last; }, 20));
  EXPECT_TRUE(Follow([] { return App::ScreenManager()->IsActiveScreen(Screens::GarageHome); }));
  // Read before the claim, so that the balance can be checked at each stage: unchanged after the
  // refusal, higher by one pay afterwards.
  const int hard = Profile().HardCurrency(), pay = last->Reward().hardCurrency;
  const auto speaks = [] { return ui::Get<HostessWindow>()->Active(); };
  // Waits for the hostess to start and then to finish. Without the first wait, the second would
  // succeed before she has said a word.
  const auto listen = [&] {
    ASSERT_TRUE(PlayUntil(speaks, 20));
    ASSERT_TRUE(Follow([&] { return !speaks(); }, 20));  // After the refusal, the game reconnects.
    world.Step(kFrame);
  };

  // Prepared before the lesson starts, since the claim goes out without a tap by the test.
  server->Next(kClaim, Mishap::Refuse);
  Tutorial().SetMainMissionData(last);
  Tutorial().OnScreenShown(*App::ScreenManager()->Top());
  listen();
  // One request has come in and no claim is under way, so the refusal has been dealt with and the
  // balance can be compared.
  ASSERT_TRUE(PlayUntil(
      [&] { return server->Received(kClaim).size() == 1 && !App::IsClaimingAnything(); }, 20));
  EXPECT_EQ(Profile().HardCurrency(), hard);
  // The next visit tells of the mission again, which leads to the second claim.
  LookAround();
  listen();
  // Leaves as soon as she has finished. The pay must arrive although the garage is no longer on
  // the screen.
  App::ScreenManager()->ShowScreen(Screens::SelectionMode);
  EXPECT_TRUE(PlayUntil([&] { return Profile().HardCurrency() == hard + pay; }, 20));
  App::ScreenManager()->Back();
  // Once paid, the mission isn't spoken of again. A balance of 100 with a pay of 20 would be 120
  // here and still 120 after Resync.
  EXPECT_FALSE(PlayUntil(speaks, 5));
  Resync();
  EXPECT_EQ(Profile().HardCurrency(), hard + pay);
}

TEST_F(TutorialFlowsTest, TheCommandersComeThoughTheLeaguesHandIsNotFollowed) {
  Begin(40, Known({}));
  ASSERT_TRUE(RestAtHome());
  // The league has been announced and its hand is still to be followed. That must not keep the
  // commanders waiting.
  Profile().Tutorials()["League"] = {1};
  Profile().Tutorials().erase("Commander");
  // A window over the garage that is closed again gives the lessons a new start.
  App::ScreenManager()->AppendWindow(ui::Get<EditNameTutorialWindow>());
  Frames(60);
  App::ScreenManager()->Back();
  EXPECT_TRUE(PlayUntil([] { return Points(GuideTip::_commanderButtonHandTip); }, 20));
}

TEST_F(TutorialFlowsTest, TheFirstCommanderIsRecruitedTrainedAndSentToWar) {
  Begin(40, Known({"Commander"}));
  EXPECT_TRUE(Follow([&] { return Points(GuideTip::_commanderButtonHandTip); }))
      << fmt::format("{}", fmt::join(trail, ", "));
  ui.Picture("tutorial_commanders");
  // The first visit leads up to step 5. Steps 6 to 9 belong to a later garage, so the lesson is
  // followed in two parts.
  EXPECT_TRUE(Follow([&] { return IsRecorded(TutorialType::Commander, 5); }, 120))
      << fmt::format("{}", fmt::join(trail, ", "));
  Frames(200);
  ui.Picture("tutorial_commanders_done");
  // The garage of a later run goes on with it.
  App::GoToMenus();
  // The menus are set up anew, and they have to come to rest before Follow goes on in them.
  Frames(2);
  Settle();
  EXPECT_TRUE(Follow([&] { return IsRecorded(TutorialType::Commander, 9); }, 120))
      << fmt::format("{}", fmt::join(trail, ", "));
  EXPECT_FALSE(Tutorial().isTutorialRunning());
}

}  // namespace
