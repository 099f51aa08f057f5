// What the tutorial listens to, and which flows belong to which screen.
#include "tutorial/tutorial_controller.h"

#include "app/catalogue.h"
#include "app/menu_flags.h"
#include "app/menus/follow_profile.h"
#include "app/menus/gate.h"
#include "app/requests/tutorial_records.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/offers/date_time_recorder.h"
#include "commerce/store/free_item_manager.h"
#include "core/analytics/events/tutorial.h"
#include "data/activity/activity.h"
#include "data/customs/tank_customs_data.h"
#include "data/tanks/tank_data.h"
#include "data/tanks/tank_item.h"
#include "data/tanks/tank_upgrades.h"
#include "events/missions/missions_manager.h"
#include "events/missions/window/missions_window.h"
#include "events/tower_of_fortune/tower_entry_popup.h"
#include "events/victory_gift/step_gift_window.h"
#include "garage/action_panel/buy_button_window.h"
#include "garage/chests/slots/supply_boxes_screen.h"
#include "garage/commanders/commander_details_window.h"
#include "garage/commanders/commander_list_window.h"
#include "garage/home/garage_home.h"
#include "garage/left_panel/garage_left_panel.h"
#include "garage/level_select/level_select_controller.h"
#include "garage/modes/mode_select_window.h"
#include "garage/modes/mode_unlock_controller.h"
#include "garage/quick_equip/quick_equip_power_up_cards.h"
#include "garage/rewards/claims/garage_home_claim_reward_controller.h"
#include "garage/rewards/reveal/obtain_item_popup_view.h"
#include "garage/side_bar/side_bar_window.h"
#include "garage/tech_tree/tech_tree_window.h"
#include "garage/troop/troop_rules.h"
#include "garage/troop/unlock_tank_slot_pop.h"
#include "garage/troop_editor/tank_troop_editor.h"
#include "garage/upgrades/customs_store_window.h"
#include "profile/local_profile.h"
#include "social/clans/clan_state.h"
#include "social/clans/social_window.h"
#include "social/leagues/leaderboards_window.h"
#include "social/profiles/edit_name_tutorial_window.h"
#include "social/ranks/rank_list_window.h"
#include "tutorial/guidance/tutorial_overlay.h"
#include "tutorial/onboarding/leaderboard_tutorial.h"
#include "tutorial/tutorial_step_enum.h"
#include "tutorial/windows/hostess_window.h"
#include "tutorial/windows/unlock_function_effects.h"
#include "ui/screen_manager.h"

LIVES_WITH_GARAGE(TutorialController);

namespace {

// The types that `OnClanNoticesUpdated` accepts; it drops any other without a refresh. The garage
// passes "none" when it wants a refresh without a notice.
constexpr std::array kClanNotices{"buyClanPack",
                                  "constructionLevelUp",
                                  "allMissionFinished",
                                  "warParticipation",
                                  "warDraw",
                                  "warDefeat",
                                  "none",
                                  "warVictory",
                                  "missionRefreshed"};

// Tells a screen by the type of a window in it, subclasses included. A screen without windows
// gives false.
template <class Window>
bool HoldsA(const GameScreen::UIScreen& screen) {
  return std::ranges::any_of(screen.Windows(), [](const Ref<GameScreen::Window>& window) {
    return dynamic_cast<Window*>(window.Get()) != nullptr;
  });
}

// A flow that shows one of these goes on below it, and when it has closed.
bool BelongsToFlow(const GameScreen::UIScreen& screen) {
  // A window named here neither stops the running flows when it opens nor restarts them when it
  // closes. A popup that a flow opens and then waits for has to be in this list, or its opening
  // would end that flow.
  return HoldsA<HostessWindow>(screen) || HoldsA<UnlockFunctionEffects>(screen) ||
         HoldsA<ModeUnlockController>(screen) || HoldsA<LeaderboardTutorial>(screen);
}

}  // namespace

void TutorialController::OnCreated() {
  App::ClanNoticesUpdated().Bind(this, &TutorialController::OnClanNoticesUpdated);
  App::MissionsManager().ClanMissionsUpdated.Bind(
      this, [this] { OnClanNoticesUpdated("missionRefreshed"); });
  // The server names another mission once it has paid this one.
  App::MissionsManager().MainMissionsUpdated.Bind(this, [this] {
    // An update that names the same mission keeps the stored one, and with it the reward task that
    // the garage starts at each visit while a mission is stored. Only another id clears it.
    if (IdOf(App::MissionsManager().MainMissionDefinition()) != IdOf(_mainMissionData))
      _mainMissionData = nullptr;
  });
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    profile.RankChanged.Bind(this, &TutorialController::RankChanged);
    profile.GradeChanged.Bind(this, &TutorialController::RankChanged);
  });
  App::RefreshFreeItem();
}

// Each screen that is not part of a flow starts afresh: the old flows stop, then their masks,
// highlights and raised objects are taken back, and the new flows start last. A flow that still
// ran during the cleanup could put its mask up again, and a cleanup after the start could take
// away what the new flows show.
void TutorialController::OnScreenShown(GameScreen::UIScreen& screen) {
  // Stands before the early return, so it also runs when a flow's own window opens.
  RecordEquiptedPropsTutorial();
  if (BelongsToFlow(screen)) return;
  StopAll();
  SetTutorialMaskPanel(false, kMask);
  SetVoluntaryTutorialMaskPanel(false, kMask);
  SetVoluntaryTutorialTopMaskPanel(false);
  DeactivateHighlights();
  CancelObjectsTop();
  _unlocking.Release();
  // An announcement that is still closing would keep the player here, and no flow would release
  // him.
  if (const auto news = ui::Find<UnlockFunctionEffects>())
    news->EventOnCloseTransitionFinished.RemoveAll(this);
  StartFlowsOf(screen);
}

// When an appended screen closes, the one below is visible again without having been opened anew,
// so it is treated as just shown and its flows start over. A flow's own window is left out, since
// the flow below it was never stopped. Nothing happens if no screen is left or the closing one is
// still on top.
void TutorialController::OnScreenHidden(GameScreen::UIScreen& screen) {
  if (!screen.IsAppended() || BelongsToFlow(screen)) return;
  GameScreen::UIScreen* top = App::ScreenManager()->Top();
  if (top && top != &screen) OnScreenShown(*top);
}

// Finds the flows by the screen itself or by a window it holds. The branches exclude each other
// and the first match wins, so their order matters for a screen that would fit two of them. Flows
// within one branch run side by side.
void TutorialController::StartFlowsOf(GameScreen::UIScreen& screen) {
  const auto is = [&](const ui::AnyKey& key) { return key == AnyRef(&screen); };
  // Stands apart from the chain below, where the same screen has a branch of its own.
  if (is(Screens::LevelSelection)) TankAdvisorBattleHint();
  // Who goes elsewhere by himself has other plans.
  if (!is(Screens::GarageHome) && !screen.IsAppended()) App::WantsNextBattle() = false;

  if (is(Screens::GarageHome)) {
    Start(StartTutorialsAtGarage());
    // Stands after the start, so any part of the garage's routine that runs at once still meets
    // the old value.
    _finishedBuyUpgrades = false;
  } else if (is(Screens::CustomsStore)) {
    Start(BuyUpgradesTutorial());
    Start(SeventhBattleFailedAtUpgrade());
    Start(CommanderGoToWarAtUpgrade());
  } else if (is(Screens::LevelSelection)) {
    if (!Done(Type::SeventhBattleVictory, 4)) Start(VictoryGiftBattleHint());
    // Has to be started before the ammo lesson, which is given its handle.
    const RoutineHandle cards = Start(PowerUpsEquipTutorial());
    Start(FirstBattleHint());
    Start(SecondBattleHint());
    Start(AmmoTutorial(cards));
  } else if (is(Screens::Leaderboard)) {
    // Both contests use the same lesson, once for each.
    Start(LadderAtLeaderboards(League()));
    Start(LadderAtLeaderboards(SegmentCompetition()));
  } else if (HoldsA<SupplyBoxesScreen>(screen)) {
    Start(ChestTutorialScreen());
  } else if (is(Screens::Social)) {
    // Open from the seventh battle on, while the garage's part of this lesson needs more than
    // seven.
    if (Battles() >= 7 && !Done(Type::Legion, 3)) Start(LegionTutorialAtSocial());
  } else if (is(Screens::TankTroop)) {
    Start(TankTroopScreenTutorial());
  } else if (is(Screens::RankWindow)) {
    Start(StartMilitaryRankTutorial());
  } else if (is(Screens::SelectionMode)) {
    Start(StartSelectionModeTutorial());
  } else if (HoldsA<TowerOfFortuneEntryPopupWindow>(screen)) {
    Start(StartTowerOfFortunePlay());
  } else if (is(Screens::MissionsScreen)) {
    Start(MissionsTutorialAtMissionScreen());
  } else if (is(Screens::PowerUpSelection)) {
    if (!Done(Type::EquipmentProps, TutorialStepEnum::EquippedProp::FinishSecondBattle_6))
      Start(StayAtCards());
  } else if (HoldsA<UnlockTankSlotPop>(screen)) {
    // The lesson goes on in this popup only while the flag is set. Opened at any other time, the
    // popup gets no lesson.
    if (_buildFactoryStep2) Start(BuildFactoryAtUnlockTankSlotPupup());
  } else if (is(Screens::TechTreeStore)) {
    if (App::Activity().NoviceRewardCollected(kTechTreeReward)) Start(ResearchTechTutorial());
  } else if (is(Screens::SideBar)) {
    Start(LeagueTutorialAtSideBar());
  } else if (is(Screens::KillTask)) {
    Start(KillTaskTutorial());
  } else if (is(Screens::CommanderListScreen)) {
    Start(CommanderTutorialAtList());
  } else if (is(Screens::CommanderDetailsScreen)) {
    Start(CommanderTutorialAtDetails());
  } else if (HoldsA<ObtainItemPopupView>(screen)) {
    Start(ResourcesTutorial());
  }
}

// Goes through the garage's flows in a single pass and starts them without waiting for one
// another. The conditions are judged as they stand at this visit; one that comes true later counts
// when the garage is next shown.
Routine TutorialController::StartTutorialsAtGarage() {
  OnClanNoticesUpdated("none");
  // The number of battles alone decides, so this is reported at each visit to the garage before
  // the first battle.
  if (Battles() == 0) Analytics::FinishLoading();
  AskForName();

  // Asked once and kept for the whole pass. The controller may be missing, which counts as no
  // reward.
  const auto* claims = App::Find<GarageHomeClaimRewardController>();
  const bool receivesReward = claims && claims->ReceivingNoviceReward();
  Start(LetsFightOurFirstBattle());
  Start(GarageCustomsTutorial());
  // Both lessons must have their fourth step recorded. With only one of them done, the second
  // battle is not suggested yet.
  if (Done(Type::UpgradeTank, 4) && Done(Type::TutorialChestRewars, 4)) Start(FightSecondBattle());
  Start(ChestTutorial());
  // A feature that is due must not keep the camera away from the garage.
  if (changeCamera || !HasFunctiomTriggeredTutorial()) Start(BuildFactoryAtGarage());
  Start(TankTroopTutorialAtGarage());
  if (Battles() > 1) Start(VictoryGiftTutorialAtGarage());
  Start(GashaponTutorialAtGarage());
  if (DateTimeRecorder::IsVipActivityExpired("VipObtainTime"))
    ui::Get<GarageLeftPanel>()->ShowVipExpire();
  if (Troop::HasChoice(App::UserProfile())) Start(FormationTipTutorial());
  // Level 9 still gets the flashing button, level 10 does not.
  if (App::UserProfile().Level() <= 9) Point(GuideTip::_nextButtonFlashAndHighlight);
  if (_mainMissionData) Start(ShowMainMissionsRewardTask());
  // The value on the right is compared with the number of battles, so it works as a threshold: if
  // it were 3, the talk would start from the third battle on.
  if (!Done(Type::Missions, 2) && Battles() >= App::IsOldPlayerToNewMission())
    Start(TalkAboutDailyMissions());
  Start(CanCollectVictoryGiftByTank());
  Start(StartTowerOfFortunePlayTutorial());
  // The ranges of this line and the next overlap at eight battles, where both flows start. At
  // seven only the second does, at nine only the first.
  if (Battles() > 7) Start(LegionTutorialAtGarage());
  if (Battles() <= 8) Start(GoToBattleAtGarage());
  // Read after `BuildFactoryAtGarage` has had its chance to start above. While that lesson is
  // marked as running, the commanders' lesson is not started.
  const bool recruits = HasCommanderTutorialAtGarage() && !_buildFattoryTutorialRunning;
  const bool sendsToWar = HasCommanderGoToWarTutorial();
  // A legion lesson that is due, or a novice reward being received, holds back the tech tree, the
  // ranks and the ladders until a later visit. The commanders' flows further down do not depend on
  // this.
  if (!HasLegionTutorial() && !receivesReward) {
    Start(TechTreeTutorialAtGarage());
    Start(MilitaryRankTutorialAtGarage());
    // These hands return at each visit until the player follows them, and the commanders' lesson
    // waits until no hand is shown.
    if (!recruits && !sendsToWar) {
      Start(LadderAtGarage(League()));
      Start(LadderAtGarage(SegmentCompetition()));
    }
  }
  if (GarageLeftPanel::WatchAdUnlocked()) Start(AdsTutorial());
  if (recruits) Start(CommanderTutorialAtGarage());
  if (sendsToWar) Start(CommanderTutorialAtGarageForGoToWar());
  // Still set only if no full screen other than the garage has been shown since, because
  // `StartFlowsOf` clears it on each of those. Appended screens leave it as it is.
  if (App::WantsNextBattle()) Start(GoOnToNextBattle());
  Start(PopupDisableInput());
  // Nothing is left to wait for. This makes the function a coroutine, without which it would have
  // to return a `Routine` itself.
  co_await NextFrame{};
}

// All new players have the same name. Each of them is asked once to choose his own.
void TutorialController::AskForName() {
  constexpr int kBattles = 2, kRenamed = 2;
  // This priority comes after the gifts and before any offer.
  constexpr GameScreen::WindowPriority kPriority{2};
  const App::Gate gate("ChooseName");
  // A player with one battle, or with no change of name left, is not asked now. The gate stays
  // open, so a later visit checks again.
  if (Battles() < kBattles || App::UserProfile().AvaiableNicknameChanges() < 1 ||
      Done(Type::Rename, kRenamed) || !gate.IsOpen())
    return;
  // The gate is closed in the callback and not here, so putting the window in the queue does not
  // by itself use up the one chance. The callback holds its own copy, since this function has
  // returned by the time the window's turn comes.
  App::ScreenManager()->EnqueueWindow(ui::Get<EditNameTutorialWindow>(), kPriority,
                                      [gate](GameScreen::UIScreen&) { gate.CloseForGood(); });
}

// The type serves only as a filter and is not passed on to the flow.
void TutorialController::OnClanNoticesUpdated(const std::string& type) {
  if (std::ranges::count(kClanNotices, type) == 0) return;
  constexpr std::string_view kFlow = "RefreshSocialTipsAtGarage";
  // The flow has a fixed name so that its last run can be found and stopped. Without this, several
  // notices in a row would leave several runs working on the same tips.
  Stop(kFlow);
  Start(kFlow, RefreshSocialTipsAtGarage());
}

void TutorialController::SetMainMissionData(const Def<MainMissionData>& mission) {
  _mainMissionData = mission;
}

// The advice of the popups before a battle.

void TutorialController::GameGuideAdviseObject(const IdentifiedDefinition& obj) {
  StartAdvice();
  // Both flags are assigned, so advice on a custom also takes back earlier advice on a tank.
  _advisedTank = dynamic_cast<const TankData*>(&obj) != nullptr;
  _advisedCustom = dynamic_cast<const TankCustomsData*>(&obj) != nullptr;
}

void TutorialController::GameGuideAdviseUpgradeBuy(const BuyablePartUpgrade&) {
  StartAdvice();
  _advisedBuyUpgrade = true;
}

void TutorialController::GameGuideAdviseUpgradeClaim(const BuyablePartUpgrade&) {
  StartAdvice();
  _advisedClaimUpgrade = true;
}

// The three flags are tips still owed, and they are used up in order: focus, back, battle. All
// start as true. A purchase counts once the first is false and then clears the second; the next
// level selection shows the battle tip and clears the third. New advice starts the row again, even
// if the last one was not finished.
void TutorialController::StartAdvice() {
  _showGameGuideFocusTip = _showGameGuideBackButtonTip = _showGameGuideGoToBattleTip = true;
  for (BuyButtonWindow* panel :
       {ui::Get<BuyButtonWindow>().Get(), Windows::BuyDecorateWindow.Get()}) {
    panel->EventOnOpenTransitionFinished.Bind(this, &TutorialController::OnBuyWindowOpened);
    panel->SuccessOnBuying.Bind(this, &TutorialController::OnBuyWindowSuccesOnBuying);
  }
}

void TutorialController::OnBuyWindowSuccesOnBuying(const OrderPtr& order) {
  // Ignores a purchase while the focus tip is still owed, or once the back tip has been shown.
  if (_showGameGuideFocusTip || !_showGameGuideBackButtonTip || !order) return;
  const IBuyable* bought = order->Buyable().get();
  // Compares kinds and not single items: after advice on one tank, buying a different tank counts
  // as well.
  const bool isAdvised = (_advisedTank && dynamic_cast<const TankItem*>(bought)) ||
                         (_advisedCustom && dynamic_cast<const TankCustomsItem*>(bought)) ||
                         ((_advisedClaimUpgrade || _advisedBuyUpgrade) &&
                          dynamic_cast<const BuyablePartUpgrade*>(bought));
  // A purchase of another kind leaves the flags alone, so the tip still waits for the advised
  // kind.
  if (!isAdvised) return;
  Point(GuideTip::_backButtonFlashAndHighlight);
  Point(GuideTip::_backButtonTapToBack);
  _showGameGuideBackButtonTip = false;
}

// Runs whenever the level selection is shown, but gets past this check just once for each advice:
// it needs both earlier tips used up, and clears its own flag at the end.
void TutorialController::TankAdvisorBattleHint() {
  if (_showGameGuideFocusTip || _showGameGuideBackButtonTip || !_showGameGuideGoToBattleTip) return;
  Point(GuideTip::_battleButtonFlashAndHighlight);
  Point(GuideTip::_battleButtonTapToBattle);
  _showGameGuideGoToBattleTip = false;
}
