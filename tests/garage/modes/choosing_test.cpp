// The mode selection and the level selection, up to the battle button's checks.
#include "app/clock.h"
#include "app/overlays/loading.h"
#include "app/scenes.h"
#include "app/services.h"
#include "commerce/popups/out_of_energy.h"
#include "commerce/store/window/store_window.h"
#include "commerce/subscription/subscription_offer_pop_up.h"
#include "data/catalogue.h"
#include "data/gear/ammo_data.h"
#include "data/gear/power_up_card_data.h"
#include "data/modes/play_data.h"
#include "data/modes/playing_modes.h"
#include "data/tanks/tank_item.h"
#include "engine/canvas/rect_transform.h"
#include "events/championship/championship_data.h"
#include "events/integral_war/integral_war_manager.h"
#include "events/pve/commander_replica_manager.h"
#include "garage/bottom_bar/garage_botton_bar.h"
#include "garage/home/debt.h"
#include "garage/inventory/loadout/loadout_slots.h"
#include "garage/level_select/level_select_controller.h"
#include "garage/modes/mode_item.h"
#include "garage/modes/mode_rule_popup.h"
#include "garage/modes/mode_select_window.h"
#include "garage/modes/mode_unlock_controller.h"
#include "match/search/join_match_window.h"
#include "match/start_battle_controller.h"
#include "metagame/records/parties/team_party.h"
#include "social/teams/team_hours.h"
#include "support/game/game_test.h"
#include "support/ui/ui_driver.h"
#include "ui/popups/popup_builder.h"
#include "ui/screen_manager.h"

namespace {

// Signs a player in per test, then works the real windows through `ui` and reads them back. `Tap`
// and `Back` wait for the interface to settle, so the next line sees the final state. Tests that
// must act while something is still moving or searching call `ui.Tap` directly instead.
class ChoosingTest : public AppTest {
 protected:
  void OpenModes() {
    ui.Settle();
    ui.Tap(ui::Get<GarageBottonBar>(), "_battleButton");
    ui.Settle();
  }
  // Looks the card up in the window on each call, so a test need not keep a reference while it
  // leaves the window and comes back.
  static ModeItem& Card(ModeCardType type) {
    return *ui::Get<ModeSelectWindow>()->GetModeItem(type);
  }
  void Tap(ui::Driver::Owner owner, std::string_view part) {
    ui.Tap(owner, part);
    ui.Settle();
  }
  void Back() {
    ui.PressBack();
    ui.Settle();
  }
  static bool OnTop(const AnyRef& window) { return App::ScreenManager()->IsOnTop(window); }

  ui::Driver ui{world};
};

TEST_F(ChoosingTest, ABeginnerSeesWhatIsLockedAndWhatIsNew) {
  // Takes the battle count from the catalogue's own level table, so the player stands exactly on a
  // level's threshold and still below the level 4 that Conquest asks for.
  SignInAs({.battles = Catalogue::Current().playerLevels[2]->BattlesNeeded()});
  OpenModes();
  ui.Picture("modes_beginner");
  EXPECT_TRUE(ui.Visible(Card(ModeCardType::TeamDeathmacth_Individual), "_newGo"));
  EXPECT_FALSE(ui.Visible(Card(ModeCardType::FreeForAll), "_newGo"));
  EXPECT_EQ(ui.TextOf(Card(ModeCardType::Conquest_Individual), "_lockTips"), "Level 4");
  EXPECT_EQ(ui.TextOf(Card(ModeCardType::Championship), "_lockTips"), "Level 10");
  // Team battles are closed to him, but he can see how long their ranking runs.
  ASSERT_TRUE(PlayUntil([] { return App::TeamPeriods().has_value(); }));
  EXPECT_FALSE(App::TeamIsOpen());
  EXPECT_TRUE(App::CurrentTeamEndTime().IsSet());
  // A tap on a locked card must leave the mode window on top instead of opening the level
  // selection.
  Tap(Card(ModeCardType::Conquest_Individual), "_button");
  EXPECT_TRUE(OnTop(ui::Get<ModeSelectWindow>()));
  RunFor(5);

  Tap(Card(ModeCardType::TeamDeathmacth_Individual), "_button");
  const Ref<LevelSelectController> levels = ui::Get<LevelSelectController>();
  ASSERT_TRUE(OnTop(levels));
  EXPECT_EQ(levels->TopBarTitle(), "Team Battle");
  EXPECT_EQ(ui.TextOf(levels, "_energyCost"), "-2");
  ui.Picture("level_select_beginner");
  Back();
  // Having opened the mode once is enough to clear its mark as new, and the card stays selected on
  // the way back.
  EXPECT_TRUE(Card(ModeCardType::TeamDeathmacth_Individual).Selected());
  EXPECT_FALSE(ui.Visible(Card(ModeCardType::TeamDeathmacth_Individual), "_newGo"));

  // A mission may lead to a mode that is still locked.
  App::GoToConquestMode();
  ui.Settle();
  ui.Picture("level_select_locked");
  // The level selection does open for a locked mode; it is the battle button that stops the
  // player, with the subscription offer.
  Tap(levels, "_singleBattleButton");
  EXPECT_TRUE(OnTop(ui::Get<SubscriptionOfferPopUp>()));
}

TEST_F(ChoosingTest, TheVeteranReadsTheRulesAndIsRefusedForEachLack) {
  SignInAs(LocalServer::ReadyPlayer::Veteran());
  OpenModes();
  ui.Picture("modes_veteran");
  Tap(Card(ModeCardType::Conquest_Individual), "_ruleButton");
  EXPECT_EQ(ui.TextOf(Windows::ModeRulePanel.Get(), "_titleText"), "Conquest");
  ui.Picture("modes_rules");
  Back();
  Tap(Card(ModeCardType::Conquest_Individual), "_button");
  const Ref<LevelSelectController> levels = ui::Get<LevelSelectController>();
  ui.Picture("level_select_veteran");
  // The tank in use must be of the highest tier among the equipped ones. The tier check further
  // down relies on that tank's tier as its limit.
  for (const auto& tank : Profile().EquippedTanks())
    EXPECT_GE(Profile().EquippedTank()->Tier(), tank->Tier());
  for (const char* help : {"BonusRules", "RewardRules", "PowerUpsHelp", "AmmoHelp"}) {
    Tap(levels, help);
    ui.Picture(fmt::format("level_select_{}", help));
    Back();
  }

  // Judges the refusal before closing anything: the expected window is on top and no search runs.
  // It goes back only if something covers the level selection, so each case starts from the same
  // screen. Passing `levels` itself means a refusal that leaves no window over it.
  const auto isRefusedWith = [&](const AnyRef& window) {
    Tap(levels, "_singleBattleButton");
    const bool refused = OnTop(window) && !App::Get<StartBattleController>().IsSearching();
    if (!OnTop(levels)) Back();
    return refused;
  };
  // The free energy date is cleared together with the energy, so that a running free period cannot
  // pay for the battle.
  Profile().SetFreeEnergyEndingDate({});
  Profile().SetEnergy(0);
  EXPECT_TRUE(isRefusedWith(ui::Get<OutOfEnergy>()));
  // The lacks pile up, which fixes the order of the checks. Energy is still zero here, yet the
  // card one tier above the tank refuses first, without a window. With the negative currency added
  // as a third lack, the debt popup comes before both.
  Profile().BattleDeck()[0]->SetTier(Profile().EquippedTank()->Tier() + 1);
  EXPECT_TRUE(isRefusedWith(levels));
  Profile().SetSoftCurrency(-1);
  EXPECT_TRUE(isRefusedWith(ui::Get<DebtPopUpWindow>()));
}

TEST_F(ChoosingTest, ATeamStartsOnlyWhenItIsWholeAndASingleModeAsksToLeaveAParty) {
  SignInAs(LocalServer::ReadyPlayer::Veteran());
  const std::string route = "metagame.teamHandler.getRoomServer";
  // The answers are set before anything is tapped, so that leaving the party and starting the
  // search both find a reply waiting.
  server->Answer(route, Json::Object{{"success", true}, {"jid", "1"}});
  server->Answer("metagame.battleHandler.leaveParty", Json::Object{});
  OpenModes();
  Profile().SetCurrentParty(std::make_shared<FriendlyBattleParty::Party>());
  Tap(Card(ModeCardType::FreeForAll), "_button");
  ui.Picture("modes_leave_party");
  PopUpBuilder* warning = world.FindFirst<PopUpBuilder>();
  ASSERT_NE(warning, nullptr);
  // The first button agrees to leave: the party is gone from the profile and the level selection
  // opens for the chosen mode.
  Tap(warning, "_buttons[0]");
  EXPECT_FALSE(Profile().HasParty());
  const Ref<LevelSelectController> levels = ui::Get<LevelSelectController>();
  ASSERT_TRUE(OnTop(levels));

  // Puts a new team into the profile, with the first `ready` of its `members` marked ready, and
  // tells whether starting it began a search. For example, (tier, 4, 3) is a full team whose last
  // member is not ready.
  const auto starts = [&](int tier, int members, int ready) {
    auto team = std::make_shared<TeamBattleParty::Party>();
    team->modeId = IdOf(Catalogue::Current().Find<ModeData>("TeamMatch"));
    team->tier = std::to_string(tier);
    team->members.resize(members);
    for (int member = 0; member < ready; ++member) team->members[member].ready = true;
    Profile().SetCurrentTeam(team);
    levels->StartTeamBattle();
    return App::Get<StartBattleController>().IsSearching();
  };
  const int tier = Profile().EquippedTank()->Tier();
  // Each refused case breaks one condition alone: the tier, the number of members, or one member's
  // readiness. The case that succeeds comes last, because it leaves a search running that would
  // make `starts` return true for whatever followed.
  EXPECT_FALSE(starts(tier + 1, 4, 4));
  EXPECT_FALSE(starts(tier, 3, 3));
  EXPECT_FALSE(starts(tier, 4, 3));
  EXPECT_TRUE(starts(tier, 4, 4));
  AwaitRequest(route);
}

TEST_F(ChoosingTest, TheRowIsWholeAgainHoweverTheUnlockAnimationEnds) {
  SignInAs(LocalServer::ReadyPlayer::Veteran());
  OpenModes();
  const Ref<ModeUnlockController> unlock = ui::Get<ModeUnlockController>();
  ModeItem& card = Card(ModeCardType::TeamDeathmacth_Individual);
  ModeItem& next = Card(ModeCardType::Conquest_Individual);
  // The resting place of the neighbouring card, taken before the animation moves it, is what both
  // passes must return to.
  const float place = next.Body().AnchoredX();
  // The first pass lets the animation reach its end and the second closes the window halfway. Both
  // use the same window and cards, so the second also shows that the first left nothing displaced.
  for (const bool closedEarly : {false, true}) {
    bool completed = false;
    App::ScreenManager()->AppendWindow(unlock);
    unlock->Init(card, ui::Get<ModeSelectWindow>()->Cards());
    // The first callback goes on to `PlayCrads`; the second only records the end, which the pass
    // closed early must not reach.
    unlock->PlayUnlockMode(1, 0.33f, [&] { unlock->PlayCrads(0.33f); }, [&] { completed = true; });
    RunFor(0.8);
    // Proves that the row really is displaced at this moment. Without it, closing early could pass
    // simply because nothing had moved yet.
    EXPECT_LT(next.Body().AnchoredX(), place - 200);
    closedEarly ? App::ScreenManager()->Close(unlock) : ui.Picture("modes_unlock");
    RunFor(1.5);
    EXPECT_EQ(completed, !closedEarly);
    // Compared only after a full run, since an animation that was cut short need not have brought
    // the copy to the card's size.
    if (completed) EXPECT_EQ(RectOf(ui.Part(unlock, "_modeData")).Width(), RectOf(card).Width());
    EXPECT_TRUE(OnTop(ui::Get<ModeSelectWindow>()));
    EXPECT_TRUE(card.Body().ActiveInHierarchy());
    // An exact comparison on purpose: even a small leftover offset would add up over repeated
    // unlocks.
    EXPECT_EQ(next.Body().AnchoredX(), place);
  }
}

TEST_F(ChoosingTest, ARunningCommanderEventReordersTheEventsAndOpensItsCard) {
  SignInAs(LocalServer::ReadyPlayer::Veteran());
  // Until the teams' hours are known, a running bounty war stands before them.
  ASSERT_TRUE(PlayUntil(
      [] { return App::CommanderReplicaManager().Config != nullptr && App::TeamOpen(); }));
  // Cleared only after the wait above has seen the config arrive, so that the first order is the
  // one without a running event.
  App::CommanderReplicaManager().Config = nullptr;
  std::vector<ModeEntryPtr> entries = CreateModeEntries();
  // Sorts the same entries again on every call and keeps the types under the Legion tab, so a
  // change in the result comes from the state set in between and not from new entries.
  const auto events = [&] {
    SortModeEntries(entries);
    std::vector<ModeCardType> types;
    for (const ModeEntryPtr& entry : entries) {
      if (entry->WindowSelectType == ModeTab::Legion) types.push_back(entry->ModeType);
    }
    return types;
  };
  using enum ModeCardType;
  EXPECT_THAT(events(), testing::ElementsAre(IntegralWar, PVEBattle, TeamMacth, BountyWar));
  const ModeEntryPtr drill = *std::ranges::find(entries, PVEBattle, &ModeEntry::ModeType);
  // Shows a single card set up with the commander entry, under the given picture name, and checks
  // whether it carries the icon of a timed lock.
  const auto present = [&](const char* name, bool locked) {
    ui.Present<ModeItem>(name, [&](ModeItem& card) {
      card.Setup(drill);
      EXPECT_EQ(ui.Visible(card, "_lockTimeIcon"), locked);
    });
  };
  OpenModes();
  // Makes the row transparent, so that the cards presented below are pictured without the window's
  // own cards behind them.
  ui::Get<ModeSelectWindow>()->SetScrollerCanvasGroupAlpha(0);
  for (const char* tab : {"_tabs[2].button", "_tabs[3].button"})  // The card lies on them.
    ui.Part(ui::Get<ModeSelectWindow>(), tab).SetActive(false);
  present("mode_card_soon", true);

  auto config = std::make_shared<HandlerResponses::Pve::PveConfig>();
  // The event began a day ago and ends in two days, so it is running now. That moves the team
  // battle to the front and the integral war from first to third.
  config->events.push_back({App::ServerTime().AddDays(-1), App::ServerTime().AddDays(2)});
  App::CommanderReplicaManager().Config = config;
  EXPECT_THAT(events(), testing::ElementsAre(TeamMacth, PVEBattle, IntegralWar, BountyWar));
  EXPECT_TRUE(drill->HasNewActiveTips());
  present("mode_card_running", false);
  // The tip depends on the player as well as on the event: it goes once the event is marked as
  // seen, although the event is still running.
  drill->MarkEventSeen();
  EXPECT_FALSE(drill->HasNewActiveTips());

  // Both periods begin in the hour that is two ahead. At 12:40 that is 14, so they start at 14:00
  // and 14:30 and the teams are closed now. The card then shows the opening times instead of the
  // lock.
  const int hour = App::ServerTime().AddHours(2).Hour();
  App::SetTeamPeriods({{{hour, 0, 90}, {hour, 30, 60}}});
  ASSERT_FALSE(App::TeamIsOpen());
  ui.Present<ModeItem>("mode_card_between_periods", [&](ModeItem& card) {
    card.Setup(*std::ranges::find(entries, TeamMacth, &ModeEntry::ModeType));
    EXPECT_TRUE(ui.Visible(card, "_teamOpenTimes"));
    EXPECT_FALSE(ui.Visible(card, "_lockContent"));
  });
}

TEST_F(ChoosingTest, AnEventWithoutAttemptsOffersMoreBeforeItAsksForEnergy) {
  SignInAs(LocalServer::ReadyPlayer::Veteran());
  // Opens the level selection for a mode found by name in the catalogue, without passing through
  // the mode cards. The window it returns is the same one each time, which is why `levels` stays
  // usable after the second call.
  const auto open = [&](const char* mode) {
    const Ref<LevelSelectController> levels = ui::Get<LevelSelectController>();
    levels->OpenSingle(std::make_shared<PlayingMode>(Catalogue::Current().Find<ModeData>(mode)));
    ui.Settle();
    return levels;
  };
  ui.Settle();
  Profile().SetFreeEnergyEndingDate({});
  Profile().SetEnergy(0);
  // The first value appears below as the total in "0/3" and the third as the 1200 in the popup's
  // text.
  App::IntegralWarManager().integralWarConfig = {3, 5, 1200, 2};
  App::IntegralWarManager().IntegralWarUserData()->battleNum = 0;
  const Ref<LevelSelectController> levels = open("PointsWar");
  levels->IntegralWarSelected();
  EXPECT_EQ(ui.TextOf(levels, "_attemptsText"), "0/3");
  EXPECT_FALSE(ui.Visible(levels, "_battleBounsObj"));  // Its battles pay nothing for the troop.
  ui.Picture("level_select_points_war");
  // Energy is zero as well, so the popup about attempts shows that attempts are checked before
  // energy.
  Tap(levels, "_singleBattleButton");
  EXPECT_THAT(ui.TextOf(world.FindFirst<PopUpBuilder>(), "_content"), testing::HasSubstr("1200"));
  Back();

  CommanderReplicaManager& campaigns = App::CommanderReplicaManager();
  campaigns.Config = std::make_shared<HandlerResponses::Pve::PveConfig>();
  campaigns.Config->battleInfo = {5, 10, 1, 2};
  campaigns.pveInfo = {1, {.dailyBuyNum = 2}};
  EXPECT_EQ(campaigns.CostPrice(), 40);
  // Tier 2 and stage 3 are joined into "2-3". The rank limit is the catalogue's first rank, and
  // for this veteran the rank tip stays hidden while the tier tip shows.
  open("Drill")->CommanderWarSelected(
      {.tier = 2, .stage = 3, .rankLimit = IdOf(Catalogue::Current().ranks[0])});
  EXPECT_EQ(ui.TextOf(levels, "commanderstage"), "2-3");
  EXPECT_FALSE(ui.Visible(levels, "_battleBounsObj"));
  EXPECT_TRUE(ui.Visible(levels, "_commanderTierTipButton"));
  EXPECT_FALSE(ui.Visible(levels, "_commanderRankTipButton"));
  // The row of buttons must have room for those of the pickers too.
  for (const char* button : {"_tankButton", "_decorateButton", "_commanderObj"})
    ui.Part(levels, button).SetActive(true);
  ui.Picture("level_select_drill");
  // Here no offer of attempts comes up, so the button gets as far as the energy, which has been
  // zero since the start of the test.
  Tap(levels, "_singleBattleButton");
  EXPECT_TRUE(OnTop(ui::Get<OutOfEnergy>()));
}

TEST_F(ChoosingTest, TheTabsMoveTheRowFollowItAndMarkWhatIsNew) {
  SignInAs(LocalServer::ReadyPlayer::Veteran());
  const Ref<ModeSelectWindow> modes = ui::Get<ModeSelectWindow>();
  for (const ModeEntryPtr& entry : modes->ModeDatas()) entry->isAvailable = true;
  auto config = std::make_shared<HandlerResponses::Pve::PveConfig>();
  config->events.push_back({App::ServerTime().AddDays(-1), App::ServerTime().AddDays(2)});
  App::CommanderReplicaManager().Config = config;
  // Turns the tab into an index, giving a path such as "_tabs[1].on". This holds as long as the
  // values of `ModeTab` follow the order of the window's tabs.
  const auto shows = [&](ModeTab tab, std::string_view part) {
    return ui.Visible(modes, fmt::format("_tabs[{}].{}", static_cast<int>(tab), part));
  };
  OpenModes();
  ListView& row = ui.Get<ListView>(modes, "_scroller");
  EXPECT_TRUE(shows(ModeTab::Legion, "news"));
  EXPECT_FALSE(shows(ModeTab::Legion, "running"));

  // The second tap comes while the row is moving.
  ui.Tap(modes, "_tabs[1].button");
  ui.Tap(modes, "_tabs[3].button");
  RunFor(1);
  EXPECT_TRUE(shows(ModeTab::Legion, "on"));
  // The later tap wins: the row comes to rest at the card with index 5, give or take the left
  // padding and one unit.
  EXPECT_NEAR(row.Position(), row.PositionOf(5), row.padding.left + 1);
  ui.Picture("modes_events");
  // Now the row is moved and the tabs have to follow: its end lights the championships and its
  // start the random battles.
  row.SetPosition(row.ScrollSize());
  RunFor(0.2);
  EXPECT_TRUE(shows(ModeTab::Championship, "on"));
  ui.Picture("modes_championships");
  row.SetPosition(0);
  RunFor(0.2);
  EXPECT_TRUE(shows(ModeTab::Random, "on"));

  Back();
  App::OpenModeSelectScrrenSelectBountyWar();
  RunFor(1.5);
  EXPECT_TRUE(shows(ModeTab::Legion, "on"));
  // The two marks take turns. The tab was marked as news before it was visited, and on the next
  // opening it shows the running mark instead.
  EXPECT_FALSE(shows(ModeTab::Legion, "news"));
  EXPECT_TRUE(shows(ModeTab::Legion, "running"));
  for (const auto& [mode, tab] : {std::pair(ModeCardType::Championship, ModeTab::Championship),
                                  std::pair(ModeCardType::Conquest_Individual, ModeTab::Random)}) {
    // The mode is chosen first and the window is then told to show it, since the second call takes
    // no argument and works from the choice already made.
    modes->SetModeToSelectMode(mode);
    modes->ShowChallengeModeToSelect();
    RunFor(1.5);
    EXPECT_TRUE(shows(tab, "on"));
  }
  EXPECT_TRUE(Card(ModeCardType::Conquest_Individual).Selected());
}

TEST_F(ChoosingTest, APartyStartsWithTwoOfItsLevelAndWithoutTheUnreadyOnlyWhenConfirmed) {
  SignInAs(LocalServer::ReadyPlayer::Veteran());
  const std::string route = "metagame.battleHandler.getRoomServer";
  server->Answer(route, Json::Object{{"success", true}, {"jid", "1"}});
  ui.Settle();
  App::GoToConquestMode();
  const Ref<LevelSelectController> levels = ui::Get<LevelSelectController>();
  const auto party = std::make_shared<FriendlyBattleParty::Party>();
  // The party starts with the player alone, as its ready leader.
  party->members = {{.publicId = Profile().PublicId(), .ready = true, .leader = true}};
  Profile().SetCurrentParty(party);
  levels->PartySelected();
  // Tries to start and returns the popup that came up, or null. Each case expects no search at
  // this point, even the one that is confirmed afterwards.
  const auto start = [&] {
    levels->StartPartyBattle();
    ui.Settle();
    EXPECT_FALSE(App::Get<StartBattleController>().IsSearching());
    return world.FindFirst<PopUpBuilder>();
  };
  // A party of one is refused without any popup.
  EXPECT_EQ(start(), nullptr);
  // The second member is ready but stands at the first player level, so the popup names the level
  // as the reason.
  party->members.push_back({.levelId = IdOf(Catalogue::Current().playerLevels[0]), .ready = true});
  EXPECT_EQ(ui.TextOf(start(), "_content"), LocalizationKey("party.levelTooLow").GetLocalized());
  Back();
  // This member has all maps unlocked, which gets past the level check, but is not marked ready.
  // The popup now asks about starting without him, and its second button sends the request.
  party->members[1] = {.isAllMapsUnlocked = true};
  ui.Tap(start(), "_buttons[1]");
  AwaitRequest(route);
}

TEST_F(ChoosingTest, ASlotThatABattleHasEmptiedIsPointedOutOnce) {
  SignInAs(LocalServer::ReadyPlayer::Veteran());
  server->Answer("metagame.metagameHandler.getRoomServer", Json::Object{{"success", true}});
  ui.Settle();
  App::GoToConquestMode();
  ui.Settle();
  const Ref<LevelSelectController> levels = ui::Get<LevelSelectController>();
  EXPECT_TRUE(ui.Visible(levels, "_battleBounsObj"));
  auto& deck = Profile().BattleDeck();
  ASSERT_TRUE(levels->Equipcarditems()[3]->Locked());  // So three cards are a full deck.
  // Begins a battle with every open slot filled and does not wait for it to settle. Slot 1 is
  // emptied while the start is under way, and the start is then cancelled to return here.
  ui.Tap(levels, "_singleBattleButton");
  levels->Refresh();
  deck[1] = {};
  App::Get<StartBattleController>().CancelDownloadMap();
  ui.Settle();
  // Leaves for the store and comes back twice. The tip must appear over slot 1 the first time and
  // be gone the second, and slot 0, which still holds its card, must show none.
  for (const bool pointedOut : {true, false}) {
    Tap(levels, "Store");
    EXPECT_TRUE(App::ScreenManager()->IsActiveScreen(Screens::Store));
    Back();
    levels->Refresh();
    EXPECT_EQ(ui.Visible(levels->Equipcarditems()[1], "_noPowerUpsTip"), pointedOut);
    EXPECT_FALSE(ui.Visible(levels->Equipcarditems()[0], "_noPowerUpsTip"));
  }
}

TEST_F(ChoosingTest, AShellForVipsIsTakenOffWithATip) {
  SignInAs({.battles = 120});
  ui.Settle();
  ASSERT_FALSE(Profile().HasVip());
  const Def<AmmoData> shell = Profile().EquippedAmmos()[1]->Data();
  // The rarity is changed on the shell's shared data while it sits in the second slot, before the
  // level selection opens and checks the equipment.
  shell->SetRarity("Vip");
  App::GoToConquestMode();
  ui.Settle();
  const Ref<LevelSelectController> levels = ui::Get<LevelSelectController>();
  // Another shell has taken its place, and the tip belongs to that slot alone.
  EXPECT_NE(Profile().EquippedAmmos()[1]->Data(), shell);
  EXPECT_TRUE(ui.Visible(levels, "_equipVipAmmoTips[1]"));
  EXPECT_FALSE(ui.Visible(levels, "_equipVipAmmoTips[0]"));
  ui.Picture("level_select_vip_shell");
}

TEST_F(ChoosingTest, TheMapOfTheDayChangesAndAHiddenSearchKeepsItsMode) {
  SignInAs(LocalServer::ReadyPlayer::Veteran());
  // Searches the modes anew each time, because a resync may change them. `today` keeps the earlier
  // mode alive for comparison, and the result is dereferenced, so one rotating mode must exist.
  const auto rotating = [] {
    return *std::ranges::find_if(App::PlayingModes().PlayingModes(),
                                 [](const auto& mode) { return mode->IsRotative; });
  };
  const std::shared_ptr<PlayingMode> today = rotating();
  ASSERT_TRUE(today->PlayData && today->EndDate);
  // One minute past the end of the current map; the resync then brings the map that follows.
  server->SetTime(today->EndDate->AddMinutes(1));
  Resync();
  EXPECT_NE(rotating()->PlayData, today->PlayData);

  const std::string route = "metagame.metagameHandler.getRoomServer";
  server->Answer(route, Json::Object{{"success", true}});
  const Ref<LevelSelectController> levels = ui::Get<LevelSelectController>();
  ui.Settle();
  levels->OpenSingle(rotating());
  ui.Settle();
  ui.Picture("level_select_map_of_the_day");
  ui.Tap(levels, "_singleBattleButton");
  AwaitRequest(route);
  RunFor(0.5);
  ui.Tap(ui::Get<JoinMatchWindow>(), "Hide");
  RunFor(0.6);
  // With the search hidden but still running, the player picks another mode and presses the battle
  // button again. The window must come back with the title of the mode being searched for, and no
  // second request may go out.
  ui.Tap(Card(ModeCardType::FreeForAll), "_button");
  RunFor(0.6);
  ui.Tap(levels, "_singleBattleButton");
  EXPECT_EQ(ui.TextOf(ui::Get<JoinMatchWindow>(), "_battleMode"), today->ModeData->Title());
  EXPECT_EQ(server->Received(route).size(), 1u);
}

TEST_F(ChoosingTest, TheBattleButtonLeadsANewPlayerThroughTheTutorialsGates) {
  SignInAs({.battles = 1});
  Profile().Tutorials() = {{"TutorialRewards", {1}}, {"TutorialChestRewars", {4}}};
  // With these two tutorials recorded but not "BattleField", the battle button skips the modes and
  // opens the level selection. Once "BattleField" is recorded too, it opens the mode selection.
  OpenModes();
  EXPECT_TRUE(OnTop(ui::Get<LevelSelectController>()));
  Back();
  Profile().Tutorials()["BattleField"] = {1};
  OpenModes();
  EXPECT_TRUE(OnTop(ui::Get<ModeSelectWindow>()));
  Profile().Tutorials().clear();
  // With no tutorial recorded, looking for a match enters a battle at once, without a search.
  App::Get<StartBattleController>().OnFindMatch(App::PlayingModes().PlayingModes()[0]);
  EXPECT_EQ(App::State(), App::AppState::Battle);
  EXPECT_FALSE(App::Get<StartBattleController>().IsSearching());
  Settle();
}

TEST_F(ChoosingTest, ARoundsClockCountsDownToWhatComesNext) {
  SignIn();
  using enum ChampionshipRoundType;
  // Captures the time once, so that all dates of all cases are counted from the same moment.
  const auto in = [now = App::ServerTime()](int hours) { return now.AddHours(hours); };
  const struct {
    ChampionshipRoundType type;
    int startsIn, hoursLeft;  // A round lasts 4 hours, and closes 2 hours after its end.
    bool isPlayable;
  } cases[] = {{Round1, 1, 1, false}, {Round1, -1, 3, true}, {Round1, -5, 9, false},
               {Round2, 1, 9, false}, {Round2, -1, 3, true}, {Round2, -5, 1, false},
               {Round2, -7, 0, false}};
  // A round counts to its start, then to its end, then to what follows. Round1 begun 5 hours ago
  // ended 1 hour ago and waits 9 hours for the second round. Round2 begun 5 hours ago counts the 1
  // hour until it closes, and begun 7 hours ago it has nothing left.
  for (const auto& [type, startsIn, hoursLeft, isPlayable] : cases) {
    ChampionshipEntryData entry{.championship = std::make_shared<ChampionshipData>(),
                                .round = {in(startsIn), in(startsIn + 4), in(startsIn + 6)}};
    entry.round.type = type;
    entry.championship->round2.startDate = in(9);
    const auto clock = LevelSelectController::ClockOf(entry);
    // A clock without a time left reads as zero here, and the tolerance of a tenth of an hour
    // absorbs the time that passes during the test.
    EXPECT_NEAR(clock.left.value_or(TimeSpan()).TotalHours(), hoursLeft, 0.1) << startsIn;
    EXPECT_EQ(clock.isPlayable, isPlayable) << startsIn;
  }
}

TEST(LevelSelectRules, OnlyInABountyWarTheNextMatchReplacesTheWorstOneWhenAllArePlayed) {
  const UniqueId player = UniqueId::NamespaceDNS;
  ChampionshipEntryData entry;
  entry.round.numberOfMatches = 3;
  EXPECT_EQ(LevelSelectController::NextMatchNumber(entry, player), 1);
  entry.playerMatches[player] = {3, 8};
  EXPECT_EQ(LevelSelectController::NextMatchNumber(entry, player), 3);
  // All three matches are played, with the scores 3, 8 and 5. The ordinary number stays at 3, the
  // last match, while the bounty war returns 1, the position of the lowest score.
  entry.playerMatches[player] = {3, 8, 5};
  EXPECT_EQ(LevelSelectController::NextMatchNumber(entry, player), 3);
  EXPECT_EQ(LevelSelectController::NextWarMatchNumber(entry, player), 1);
}

TEST(LoadingTips, TheGroupFollowsTheBattlesAndTheTipItsProbability) {
  const std::vector<Loading::MessageGroup> groups{
      {5, {{{"never"}, 0}, {{"a"}, 0.2f}, {{"b"}, 0.3f}}}, {50, {}}, {10, {}}};
  // The groups are out of order on purpose. For 12 battles the group of 10 is chosen, the highest
  // that does not exceed 12; for 0 battles none qualifies and the group of 5 serves.
  EXPECT_EQ(Loading::GroupFor(groups, 12), &groups[2]);
  EXPECT_EQ(Loading::GroupFor(groups, 0), &groups[0]);
  // The probabilities add up along the list: "a" covers rolls up to 0.2 and "b" those up to 0.5. A
  // roll of 0.4 therefore gives "b", and 0.6 lies beyond them all and falls back to the first
  // message, although its own probability is zero.
  for (const auto& [roll, key] : {std::pair(0.0f, "a"), {0.4f, "b"}, {0.6f, "never"}})
    EXPECT_EQ(Loading::GetMessage(groups[0], roll)->Message.Name(), key);
  EXPECT_EQ(Loading::GetMessage(groups[1], 0), nullptr);
}

}  // namespace
