// The commanders by taps, against the local server.
#include "app/scenes.h"
#include "data/catalogue.h"
#include "data/item.h"
#include "data/tanks/tank_item.h"
#include "data/tokens/commander_item.h"
#include "data/tokens/token_kinds.h"
#include "data/tunables/user_local_profile_data.h"
#include "engine/canvas/controls/button.h"
#include "garage/bottom_bar/garage_botton_bar.h"
#include "garage/commanders/cells/commander_custom_item.h"
#include "garage/commanders/commander_controller.h"
#include "garage/commanders/commander_details_window.h"
#include "garage/commanders/commander_list_window.h"
#include "garage/commanders/commander_manager.h"
#include "garage/commanders/commander_preview_window.h"
#include "garage/commanders/fragment_popups.h"
#include "garage/commanders/tank_commanders.h"
#include "garage/level_select/level_select_controller.h"
#include "garage/top_bar/top_bar.h"
#include "garage/troop/tank_status_info.h"
#include "garage/upgrades/customs_store_window.h"
#include "support/game/claims_test.h"
#include "ui/popups/popup_builder.h"

namespace {

using enum CommanderCardState;

// Tests prepare what is held or recorded, act by taps or through the manager, and then wait with
// PlayUntil, because the server's answers come later than the taps.
struct CommandersPage : ClaimsTest {
  // The name must belong to one of the profile's commanders, since the result is dereferenced at
  // once.
  static Def<CommanderData> Named(std::string_view name) {
    return *std::ranges::find(User::Profile::Data().CommanderDatas(), name,
                              [](const auto& commander) { return commander->AssetName(); });
  }
  // The toasts of the day's first visit have gone then.
  void Enter() {
    // This hides the fixture's own Enter. Tests that need another start or a changed record call
    // ClaimsTest::Enter themselves and do the long wait after their changes.
    ClaimsTest::Enter();
    Wait(8);
  }
  static CommanderManager& Manager() { return App::CommanderManager(); }

  // Sets the exact amount of a token, whatever was held before: with 5 held, Hold(token, 3)
  // removes all five and adds three. It changes the profile's inventory and not the server's
  // record, so no test compares the two sides after using it.
  void Hold(std::string_view token, int amount) {
    const auto data = Catalogue::Current().Find<TokenData>(token);
    User::Inventory& inventory = Profile().Inventory();
    const auto item = DataItemExtensions::FirstOrCreate(inventory.Items(), data);
    // Nothing is removed when none is held and nothing is added for an amount of zero, so both
    // calls only get amounts above zero.
    if (inventory.GetAmount(*item) > 0) inventory.RemoveAll(item);
    if (amount > 0) inventory.Add(item, amount);
  }
  Ref<CommanderDetailsWindow> Open(std::string_view name) {
    OpenCommander(Named(name));
    const auto page = ui::Get<CommanderDetailsWindow>();
    // An EXPECT, because an ASSERT cannot be used in a function that returns a value. The test
    // goes on even if the page did not show.
    EXPECT_TRUE(Shows(page));
    return page;
  }
};

TEST_F(CommandersPage, TheNextStepFollowsFromTheRecordAndWhatIsHeld) {
  Enter();
  struct Case {
    int star, level;  // Star 0 for a commander who is not owned.
    int own, common, medals;
    NextCommanderStep::Kind kind;
    CommanderCardState state;
  };
  using enum NextCommanderStep::Kind;
  // Recruiting takes 10 fragments, the commander's own and common ones together: 9 are too few, 6
  // + 4 are enough, and medals do not help. The first level takes 5 medals, and there fragments do
  // not help. Level 3 is the last one of a star; the second star then takes 20 fragments, so 19 +
  // 0 fails and 19 + 1 is enough. At six stars and level 3 nothing is left to do.
  const Case cases[] = {
      {0, 0, 0, 0, 0, Activate, NotActive},      {0, 0, 9, 0, 99, Activate, NotActive},
      {0, 0, 10, 0, 0, Activate, CanActivation}, {0, 0, 6, 4, 0, Activate, CanActivation},
      {1, 0, 99, 99, 4, Level, Activated},       {1, 0, 0, 0, 5, Level, CanUpLevel},
      {1, 3, 19, 0, 99, Star, Activated},        {1, 3, 19, 1, 0, Star, CanUpStar},
      {6, 3, 999, 999, 999, Complete, MaxStar},
  };
  const Def<CommanderData> nemi = Named("Nemi");
  for (const Case& c : cases) {
    Hold("NemiFragment", c.own);
    Hold("CommonFragment", c.common);
    Hold("CommanderMedal", c.medals);
    const CommanderManager::Role role{IdOf(nemi), c.star, c.level};
    // A commander who is not owned has no role, so star 0 is passed as null and not as a role with
    // zeros.
    const NextCommanderStep step = NextStep(nemi, c.star > 0 ? &role : nullptr);
    EXPECT_EQ(step.kind, c.kind) << c.star << '.' << c.level;
    EXPECT_EQ(step.CardState(), c.state) << c.star << '.' << c.level << ' ' << c.own;
  }
}

TEST_F(CommandersPage, ACommanderIsRecruitedTrainedAndPromotedByTapsAndEachStepIsPaidOnce) {
  Enter();
  ui.Tap(ui::Get<GarageBottonBar>(), "_commanderButton");
  ASSERT_TRUE(Shows(ui::Get<CommanderListWindow>()));
  ui.Picture("commanders_list");

  const UniqueId nemi = IdOf(Named("Nemi"));
  const auto page = Open("Nemi");
  ui.Picture("commander_not_owned");
  ui.Tap(page, "_buyButton");
  // The second tap comes while the first purchase is on its way and must not buy anything more.
  // The comparison of both sides below would show a difference.
  ui.Tap(page, "_buyButton");
  ASSERT_TRUE(Shows(ui::Get<CommanderPreviewWindow>()));
  ui.Picture("commander_recruited");
  ui.PressBack();
  ASSERT_TRUE(Shows(page));
  ASSERT_TRUE(Manager().GetRoleResult(nemi));
  ExpectBothSidesAgree();

  // Taps twice for one step and waits for the exact star and level. If both taps were paid, the
  // role would run a step ahead and miss the values that the later steps and the last check
  // expect.
  const auto upgrade = [&](int star, int level) {
    ui.Tap(page, "_buyButton");
    ui.Tap(page, "_buyButton");
    EXPECT_TRUE(PlayUntil([&] {
      // Looked up again on each try, since the role may be missing or replaced while the answer is
      // on its way.
      const auto* role = Manager().GetRoleResult(nemi);
      return role && std::pair(role->star, role->level) == std::pair(star, level);
    })) << star
        << '.' << level;
    Wait(2);
  };
  // Strikes the first of the four purchases below, which must still count as a single step.
  server->Next("metagame.storeHandler.buyItem", LocalServer::Mishap::Repeat);
  for (int level = 1; level <= 3; ++level) upgrade(1, level);
  // After level 3 comes the next star, and the level starts again at 0.
  upgrade(2, 0);
  ui.Picture("commander_two_stars");
  ExpectBothSidesAgree();
  const auto* role = Manager().GetRoleResult(nemi);
  ASSERT_TRUE(role);
  EXPECT_EQ(std::pair(role->star, role->level), std::pair(2, 0));

  // The number at the top follows what is given and spent.
  const auto top = world.FindFirst<TopBar>();
  Hold("CommanderMedal", 1234);
  EXPECT_TRUE(PlayUntil([&] { return ui.TextOf(top, "_commanderMedalNumber") == "1,234"; }));
}

TEST_F(CommandersPage, TheButtonBuysForTheCommanderThatIsShown) {
  Enter();
  const auto page = Open("Nemi");
  // The page was opened for another commander and is now given a new one. The button must follow
  // the new one, and the first must stay without a role.
  page->Setup(Named("Ilsabet"));
  ui.Tap(page, "_buyButton");
  ASSERT_TRUE(
      PlayUntil([&] { return Manager().GetRoleResult(IdOf(Named("Ilsabet")))->level == 2; }));
  EXPECT_FALSE(Manager().GetRoleResult(IdOf(Named("Nemi"))));
  ExpectBothSidesAgree();

  page->Setup(Named("Dario"));
  // A commander who is not open yet has another button in place of the one that buys.
  EXPECT_FALSE(ui.Visible(page, "_buyButton"));
  ui.Tap(page, "_notOpenButton");
  Wait(0.5);
  ui.Picture("commander_not_open");

  page->Setup(Named("Jorun"));
  // One fragment of each kind is too few to recruit, so the button must lead to the popup with the
  // sources instead of buying.
  Hold("JorunFragment", 1);
  Hold("CommonFragment", 1);
  // The inventory was changed behind the page's back, so the page has to read it again before the
  // tap.
  page->Refresh();
  ui.Tap(page, "_buyButton");
  ASSERT_TRUE(Shows(ui::Get<GetCommanderFragmentAndMilitaryPop>()));
  ui.Picture("commander_sources");
}

TEST_F(CommandersPage, ATankIsBetterWithItsCommanderAndARefusalTakesHimOffAgain) {
  Enter();
  const UniqueId torvek = IdOf(Named("Torvek"));
  const std::shared_ptr<TankItem> tank = Profile().EquippedTank();
  // Fetches the equipped tank on each call, so the rate stays right if a resync replaces the tank.
  const auto rate = [&] { return Profile().EquippedTank()->CurrentAttributes().RoundsPerMinute(); };
  const float before = rate();
  Manager().SetCommanderGotoWar(true, tank->UniqueId(), torvek);
  ASSERT_TRUE(PlayUntil([&] { return rate() > before; }));
  Wait(0.5);
  // After taking over the server's record the commander must still be on the tank, which shows
  // that the server has kept the change too.
  Resync();
  ASSERT_TRUE(PlayUntil([&] { return Manager().IsCommanderInWar(torvek); }));
  EXPECT_GT(rate(), before);

  server->Next("metagame.commanderHandler.setTankCommander", LocalServer::Mishap::Refuse);
  Manager().SetCommanderGotoWar(false, tank->UniqueId(), torvek);
  // The manager takes the commander off at once, without waiting for the server. When the refusal
  // comes, it has to put him back, which the next line waits for.
  EXPECT_FALSE(Manager().IsCommanderInWar(torvek));
  ASSERT_TRUE(PlayUntil([&] { return Manager().IsCommanderInWar(torvek); }));
  Wait(0.5);
  Manager().SetCommanderGotoWar(false, tank->UniqueId(), torvek);
  Wait(0.5);
  Resync();
  Wait(1);
  EXPECT_FALSE(Manager().IsCommanderInWar(torvek));
  // Compared exactly: taking the commander off must restore the old rate and leave no rest of the
  // bonus.
  EXPECT_EQ(rate(), before);
}

TEST_F(CommandersPage, ALoanCountsAtOnceAndEndsByItself) {
  ClaimsTest::Enter();
  // Without any commanders of his own, the player's only role later on is the one on loan.
  EditPlayer([](Json& record) { record.Set("userCommanders", Json::Array()); });
  Resync();
  Wait(8);
  const UniqueId torvek = IdOf(Named("Torvek"));
  const UniqueId card = IdOf(Catalogue::Current().Find<TokenData>("TorvekOnLoan"));
  const int cards = Profile().GetTokenDataAmount(card);
  ASSERT_TRUE(Manager().UseExperienceCardTask(card));
  // The first card is still waiting for its answer, so a second one is turned down and only one
  // card is used up.
  EXPECT_FALSE(Manager().UseExperienceCardTask(card)) << "one at a time";
  ASSERT_TRUE(PlayUntil([&] { return Manager().GetExperienceRoleResult(torvek) != nullptr; }));
  EXPECT_EQ(Profile().GetTokenDataAmount(card), cards - 1);
  EXPECT_EQ(Profile().UserCommanders().size(), 1);
  EXPECT_EQ(Manager().RoleInUse(torvek)->star, 2) << "this is what the tank's page shows";
  ExpectBothSidesAgree();
  // A commander on loan can go on the tank like one who is owned.
  Manager().SetCommanderGotoWar(true, Profile().EquippedTank()->UniqueId(), torvek);
  Wait(0.5);
  EXPECT_TRUE(Manager().IsCommanderInWar(torvek));
  // No Resync follows, so the client itself has to notice that the loan has ended. The role, the
  // place on the tank and the record must then all be gone.
  PassTime(TimeSpan::FromHours(25));
  ASSERT_TRUE(PlayUntil([&] { return Manager().GetExperienceRoleResult(torvek) == nullptr; }));
  EXPECT_FALSE(Manager().IsCommanderInWar(torvek));
  EXPECT_FALSE(Manager().RoleInUse(torvek));
  EXPECT_EQ(Profile().UserCommanders().size(), 0);
}

TEST_F(CommandersPage, FragmentsAreExchangedOneForOne) {
  Enter();
  const UniqueId common = IdOf(Catalogue::Current().Find<TokenData>("CommonFragment"));
  const int held = Profile().GetTokenDataAmount(common);
  const auto popup = ui::Get<ConvertCommanderFragmentPopup>();
  popup->Setup(Catalogue::Current().Find<TokenData>("NemiFragment").As<CommanderFragmentData>());
  Stack().AppendWindow(popup);
  ASSERT_TRUE(Shows(popup));
  ui.Tap(popup, "_plusButton");
  ui.Picture("commander_exchange");
  ui.Tap(popup, "_convertButton");
  // The amount stands at two after one tap on plus. The second tap here must not exchange again,
  // or the player would gain four.
  ui.Tap(popup, "_convertButton");
  ASSERT_TRUE(PlayUntil([&] { return Profile().GetTokenDataAmount(common) == held + 2; }));
  ExpectBothSidesAgree();
}

TEST_F(CommandersPage, TheUpgradePagePutsACommanderOnTheTank) {
  Enter();
  const auto rate = [&] { return Profile().EquippedTank()->CurrentAttributes().RoundsPerMinute(); };
  const float before = rate();
  ui::Get<CustomsStoreWindow>()->Inter(Profile().EquippedTank()->Data());
  Wait(1);
  ui.Tap(ui::Get<CustomsStoreWindow>(), "_commanderButton");
  Wait(1);
  const UniqueId torvek = IdOf(Named("Torvek"));
  // The cell is found by the commander's id, so the test does not depend on the order of the list.
  ui::Get<TankCommanderUpWindow>()->GetCell(torvek)->GetComponent<Button>()->Tap();
  Wait(0.5);
  ui.Picture("commander_tank_tab");
  const auto panel = ui::Get<TankCommanderBuyWindow>();
  ui.Tap(panel, "_btnGoWar");
  // Checked right after the tap, since the change counts on the client before the server has
  // answered.
  EXPECT_TRUE(Manager().IsCommanderInWar(torvek));
  EXPECT_GT(rate(), before);
  Wait(0.5);
  ui.Tap(panel, "_btnGoRest");
  EXPECT_EQ(rate(), before);
  ui.Tap(panel, "_btnGoToUp");
  Wait(1);
  ui.PressBack();
  Wait(1);
  EXPECT_TRUE(ui.Visible(panel, "_btnGoToUp")) << "He comes back to his commander";
}

TEST_F(CommandersPage, ATankShowsItsWholeCrewBeforeABattle) {
  ClaimsTest::Enter();
  Json::Array roles;
  std::vector<UniqueId> crew;
  for (const Def<CommanderData>& commander : User::Profile::Data().CommanderDatas()) {
    // Commanders who are not enabled get no role and are left out of the number expected on
    // screen.
    if (!commander->Enable()) continue;
    crew.push_back(IdOf(commander));
    // Uses the id that was added to the crew just above, so the two lists keep the same order.
    roles.push_back(Json::Object{{"roleId", crew.back()}, {"star", 1}, {"level", 0}});
  }
  EditPlayer([&](Json& record) { record.Set("userCommanders", roles); });
  Resync();
  Wait(8);
  const std::shared_ptr<TankItem> tank = Profile().EquippedTank();
  // All of them go on the same tank, one after the other, with time for each request.
  for (const UniqueId commander : crew) {
    Manager().SetCommanderGotoWar(true, tank->UniqueId(), commander);
    Wait(0.5);
  }
  App::GoToConquestMode();
  Wait(1);
  ui.Picture("level_select_crew");
  const auto slots =
      ui::Get<LevelSelectController>()->Object().GetComponentsInChildren<TankStatusInfo>();
  // The slots are expected in the order of the player's tanks, so the index of the equipped tank
  // picks its slot.
  const auto shown = ui.Part(*slots.at(Profile().EquippedTankIndex()), "_commanders").Children();
  // Only active children count, because the slot may keep hidden ones. The crew's size is taken as
  // a signed number to match the result of count_if.
  EXPECT_EQ(std::ranges::count_if(shown, &SceneObject::ActiveSelf), std::ssize(crew));
}

TEST_F(CommandersPage, ABeginnerSeesWhoWillJoinHim) {
  ClaimsTest::Enter({.battles = 8});
  Wait(8);
  Manager().ShowCommanderList();
  ASSERT_TRUE(Shows(ui::Get<CommanderListWindow>()));
  ui.Picture("commanders_locked");
  ui::Get<CommanderListWindow>()->GetCommanderFirstRoleItem()->Select();
  Wait(1);
  ui.Picture("commanders_locked_tap");
  // A tap on a commander who is still locked must not open his page, so the list stays on top.
  EXPECT_TRUE(Stack().IsOnTop(ui::Get<CommanderListWindow>()));
}

TEST_F(CommandersPage, ATrainingThatTakesTimeCanBeFinishedForGems) {
  ClaimsTest::Enter();
  const UniqueId torvek = IdOf(Named("Torvek"));
  // At four stars the next level is not reached at once but takes time, and only then is there a
  // button to finish it.
  EditPlayer([&](Json& record) {
    record.Set("userCommanders",
               Json::Array{Json::Object{{"roleId", torvek}, {"star", 4}, {"level", 0}}});
  });
  Resync();
  Wait(8);
  const auto page = Open("Torvek");
  ui.Tap(page, "_buyButton");
  ASSERT_TRUE(PlayUntil([&] { return ui.Visible(page, "_finishButton"); }));
  Wait(1);
  ui.Picture("commander_in_training");
  ExpectBothSidesAgree();
  // Checked again because the comparison above has made the client reconnect; a training under way
  // must survive that.
  ASSERT_TRUE(PlayUntil([&] { return ui.Visible(page, "_finishButton"); })) << "after a reconnect";
  ui.Tap(page, "_finishButton");
  Wait(1);
  // The question need not come up. It is answered only if it exists and is active, and the test
  // goes on either way.
  if (const auto question = world.FindFirst<PopUpBuilder>(); question && question->ActiveSelf())
    ui.Tap(question, "_yes");
  ASSERT_TRUE(PlayUntil([&] { return Manager().GetRoleResult(torvek)->level == 1; }));
  ExpectBothSidesAgree();
}

}  // namespace
