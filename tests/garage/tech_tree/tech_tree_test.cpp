/*
 * Follows a tank's research from the first tap to an equipped skill, through the tree, the skill
 * tab of the upgrades, the details popup and the exchange of tech points. The fixture signs a
 * player in and gives him points and gems; the tests tap nodes, use the panel beside the tree and
 * read the resulting state from the tank's data. Research takes game time, so PassTime stands
 * between buying and claiming. A resync replaces the profile's tank, which is why tanks and nodes
 * are looked up afresh at each use. One test needs no fixture, as it only checks the direction of
 * a drag.
 */
#include "app/services.h"
#include "commerce/popups/alert_popup_window.h"
#include "data/gear/skill_data.h"
#include "data/store/order_collection.h"
#include "data/tanks/tank_item.h"
#include "engine/canvas/events/event_system.h"
#include "engine/storage/settings.h"
#include "garage/skills/skill_details_popup.h"
#include "garage/skills/skill_list_window.h"
#include "garage/tank_list/tank_facts.h"
#include "garage/tank_list/tank_item_list.h"
#include "garage/tech_tree/controller_tech_tree_move.h"
#include "garage/tech_tree/research/buy_tech_window.h"
#include "garage/tech_tree/research/convert_tech_points_window.h"
#include "garage/tech_tree/research/tank_details_popup.h"
#include "garage/tech_tree/research/tank_tech_list_window.h"
#include "garage/tech_tree/research/tank_tech_window.h"
#include "garage/tech_tree/research/tech_skill_cell.h"
#include "garage/tech_tree/tech_tree_panel.h"
#include "garage/tech_tree/tech_tree_window.h"
#include "garage/troop/troop_rules.h"
#include "garage/upgrades/customs_store_window.h"
#include "profile/inventory/inventory.h"
#include "support/engine/hand.h"
#include "support/game/buyer_test.h"
#include "support/ui/ui_driver.h"
#include "ui/popups/popup_builder.h"
#include "ui/screen_manager.h"

namespace {

using enum TechTreeUtils::NodeState;
using testing::ElementsAre;

// The tree of the first tank: Blueprints; HardenedTrials, which leads to Hardened and to a
// prototype with QuickHands; and FieldRepairTrials with FieldRepair.
class TechTreeTest : public BuyerTest {
 public:
  // Signing in comes first, since Become changes the player who is signed in. The points set here
  // are the global ones; a tank's own points lie in its entry under "tanks", and some tests set
  // those separately.
  TechTreeTest() {
    SignInAs({.battles = 8});
    (void)PlayUntil([] { return false; }, 5);  // The toasts that greet the player go.
    Become([](Json& user) {
      user.Set("techTreePoints", 2000);
      user.Set("hardCurrency", 500);
    });
  }

  // Looks the tank up on each call instead of keeping a pointer, which would still lead to the old
  // profile's tank after a resync.
  std::shared_ptr<TankItem> Tank() {
    return FirstOrCreate(Named(Catalogue::Current().tanks, "Thistle"));
  }
  // Throws on an unknown name, so a misspelt node ends the test with that name in the message. The
  // reference points at the tree's own node, and tests compare its address with the node a panel
  // has chosen.
  const TechTreeNode& Node(std::string_view name) {
    for (const TechTreeNode* node : Tank()->TechTreeInfo().AllNodes())
      if (node->Name() == name) return *node;
    throw ArgumentError(fmt::format("No node {}", name));
  }
  // Computed from the tank and not read from a cell, so it also works while the tree is closed.
  TechTreeUtils::NodeState StateOf(std::string_view name) {
    return TechTreeUtils::GetState(Tank(), Node(name));
  }

  // The tank is set before the screen is shown, so the tree comes up with it. Some tests call this
  // again after going back, to have the tree filled anew.
  TechTreeWindow& OpenTree() {
    TechTreeWindow& tree = *ui::Get<TechTreeWindow>();
    tree.SetUp(Tank());
    App::ScreenManager()->ShowScreen(Screens::TechTreeStore);
    ui.Settle();
    return tree;
  }
  // Needs a tree that has been set up: at() throws if the node has no cell. The tap only selects
  // the node, and the panel's buttons then act on it.
  void TapNode(std::string_view name) {
    EventSystem::Tap(tree().Skills().at(Node(name).UniqueId())->Object());
    PlayOut();
  }
  TechTreeWindow& tree() { return *ui::Get<TechTreeWindow>(); }
  // Beside a skill, as long as it is blocked.
  bool HasLock(std::string_view name) { return ui.Visible(PlaceOf(name), "_lockButton"); }
  // The lock belongs to the place around the cell and not to the cell itself, so the search goes
  // up to the parent.
  TechTreePanelNode& PlaceOf(std::string_view name) {
    const auto cell = tree().Skills().at(Node(name).UniqueId());
    return *cell->Object().GetComponentInParent<TechTreePanelNode>();
  }
  // The button must fit the state of the selected node: Buy starts a research, Hurry pays gems to
  // end it, Claim collects it, and Equip or Unequip follow.
  void TapPanel(std::string_view control) {
    ui.Tap(tree().BuyTech(), control);
    PlayOut();
  }

  ui::Driver ui{world};
};

TEST_F(TechTreeTest, ASkillIsResearchedByTapsAndEquipped) {
  OpenTree();
  ui.Picture("tech_tree_start");
  EXPECT_TRUE(HasLock("Hardened"));
  EXPECT_FALSE(HasLock("HardenedTrials"));
  // Tapping the lock buys nothing; Blueprints still has to be bought below.
  ui.Tap(PlaceOf("Hardened"), "_lockButton");
  ui.Picture("tech_tree_locked_skill");
  PlayOut();
  TapNode("Blueprints");
  TapPanel("Buy");
  EXPECT_EQ(StateOf("Blueprints"), Done);
  EXPECT_EQ(StateOf("HardenedTrials"), Available);
  // Finishing a node opens its direct followers only, so Hardened waits until HardenedTrials is
  // done as well.
  EXPECT_EQ(StateOf("Hardened"), Blocked);

  TapNode("HardenedTrials");
  TapPanel("Buy");
  TapPanel("Buy");  // The second tap finds it under way.
  EXPECT_EQ(StateOf("HardenedTrials"), InProgress);
  // While one research runs no other counts as possible, even though FieldRepairTrials needs
  // nothing more than Blueprints.
  EXPECT_FALSE(TechTreeUtils::TechTreeCanUpgrades(Tank()));
  ui.Picture("tech_tree_running");
  EXPECT_EQ(ui.Visible(tree().BuyTech(), "_clanHelp"), Profile().CanJoinClan());
  ExpectBothSidesAgree();

  // The line breaks meanwhile, and the panel goes on with the new profile's tank.
  Resync();
  ui.Settle();
  // Compares pointers: the open panel must hold the tank of the new profile and not the one it was
  // opened with.
  EXPECT_EQ(tree().SelectTank(), Tank());
  // Two minutes are enough for the trials. The time alone leads to ReadyToClaim, and only the
  // claim makes the node Done and opens Hardened.
  PassTime(TimeSpan::FromMinutes(2));
  PlayOut();
  EXPECT_EQ(StateOf("HardenedTrials"), ReadyToClaim);
  EXPECT_TRUE(TechTreeUtils::TechReminderViaUpgrades(Tank()));
  TapNode("HardenedTrials");
  EXPECT_EQ(ui.TextOf(tree().BuyTech(), "_claimText"), "Complete the research");
  ui.Picture("tech_tree_ready");
  TapPanel("Claim");
  EXPECT_EQ(StateOf("HardenedTrials"), Done);

  TapNode("Hardened");
  TapPanel("Buy");
  EXPECT_EQ(StateOf("Hardened"), InProgress);
  // Kept to show that hurrying costs gems. It also skips the claim: the node goes from InProgress
  // straight to Equipped.
  const int gems = Profile().HardCurrency();
  TapPanel("Hurry");
  EXPECT_EQ(StateOf("Hardened"), Equipped);  // The first skill is used at once.
  EXPECT_LT(Profile().HardCurrency(), gems);
  ui.Picture("tech_tree_equipped");
  TapPanel("Unequip");
  // Taking a skill off keeps the research, so the state falls back to Done and not to Available.
  EXPECT_EQ(StateOf("Hardened"), Done);
  TapPanel("Equip");
  ExpectBothSidesAgree();
  EXPECT_FALSE(HasLock("Hardened"));

  Resync();
  // Checked again after a resync, so the equipped skill must have been stored and not merely
  // shown.
  EXPECT_EQ(StateOf("Hardened"), Equipped);
  EXPECT_EQ(Tank()->EquippedTechSkill()->AssetName(), "Hardened");
  TapNode("Hardened");
  TapPanel("Unequip");
  EXPECT_EQ(StateOf("Hardened"), Done);
  ExpectBothSidesAgree();

  // The details that open before a battle offer the skill too.
  const Ref details = ui::Get<TankDetailsPopup>();
  details->TakeAdvise(Tank());
  App::ScreenManager()->AppendWindow(details);
  ui.Settle();
  ui.Tap(details, "_equipButton");
  EXPECT_EQ(StateOf("Hardened"), Equipped);
  PlayOut();
  ExpectBothSidesAgree();
}

TEST_F(TechTreeTest, ADoubleTapResearchesOneNode) {
  OpenTree();
  // Hardened is still blocked, so Buy goes to the first missing step on its way, which is
  // Blueprints.
  TapNode("Hardened");
  ui.Settle();
  Hand hand(world);
  SceneObject& buy = ui.Part(tree().BuyTech(), "Buy");
  hand.Tap(buy);
  // The second tap comes 0.4 later, with no PlayOut between, so it falls into the aftermath of the
  // first. Without protection it would start HardenedTrials, the next step; only the separate tap
  // below may do that.
  RunFor(0.4);
  hand.Tap(buy);
  PlayOut();
  EXPECT_EQ(StateOf("Blueprints"), Done);
  EXPECT_EQ(StateOf("HardenedTrials"), Available);
  TapPanel("Buy");
  EXPECT_EQ(StateOf("HardenedTrials"), InProgress);
}

TEST_F(TechTreeTest, ASecondResearchOffersToEndTheFirst) {
  // Of the tank's own points one is left then, so three currencies stand on the button.
  int own = 1;
  // Adds the prices of the two nodes bought first to the one point that is to remain: with prices
  // of 100 and 200 the tank gets 301.
  for (const char* name : {"Blueprints", "HardenedTrials"})
    own += Node(name).BaseStoreInfo().TechPoints().Value();
  Become([&](Json& user) {
    for (Json& tank : user.Member("tanks").MakeArray()) tank.Set("techTreePoints", own);
  });
  OpenTree();
  TapNode("Blueprints");
  TapPanel("Buy");
  TapNode("HardenedTrials");
  TapPanel("Buy");
  TapNode("FieldRepairTrials");
  TapPanel("Buy");
  ui.Picture("tech_tree_busy");
  PopUpBuilder* popup = nullptr;
  // Closed popups are found as well, so only an active one counts. The assertion below stops the
  // test if no question was asked.
  for (PopUpBuilder* each : world.FindAll<PopUpBuilder>())
    if (each->ActiveInHierarchy()) popup = each;
  ASSERT_TRUE(popup);
  // Agreeing ends the first research and starts the second in one go, with no further tap on Buy.
  ui.Tap(popup, "_buttons[1]");
  PlayOut();
  EXPECT_EQ(StateOf("HardenedTrials"), Done);
  EXPECT_EQ(StateOf("FieldRepairTrials"), InProgress);
  ExpectBothSidesAgree();
}

TEST_F(TechTreeTest, ATankThatIsNotOwnedHasABlockedTree) {
  const auto other = Named(Catalogue::Current().tanks, "Anvil");
  // OpenTree would set the player's own tank, so the steps are done here by hand for a tank he
  // does not have.
  tree().SetUp(FirstOrCreate(other));
  App::ScreenManager()->ShowScreen(Screens::TechTreeStore);
  ui.Settle();
  for (const auto& [id, cell] : tree().Skills()) EXPECT_EQ(cell->CurrentState(), Blocked);
  ui.Picture("tech_tree_foreign");
  TapPanel("ShowWay");
  ui.Picture("tech_tree_foreign_locked");
}

TEST_F(TechTreeTest, TheFirstVisitExplainsTheTree) {
  // Makes the player count as one who has not seen the tutorial, so the tree and then the tab of
  // the upgrades are pictured as on a first visit.
  Become([](Json& user) { user.Set("finishedTechTreeTutorial", false); });
  OpenTree();
  PlayOut();
  ui.Picture("tech_tree_first_visit");
  ui::Get<CustomsStoreWindow>()->Inter(Tank()->Data());
  PlayOut();
  ui.Tap(ui::Get<CustomsStoreWindow>(), "_techTreeButton");
  PlayOut();
  ui.Picture("tech_tab_first_visit");
}

TEST_F(TechTreeTest, TheListFollowsTheTroop) {
  // Opens the tree anew on each call and counts the tanks that carry the troop mark, so the second
  // count sees the troop after the removal.
  const auto inTroop = [&] {
    return std::ranges::count_if(
        OpenTree().Object().GetComponentsInChildren<TankItemList>(),
        [&](const TankItemList* cell) { return ui.Visible(cell, "_troop"); });
  };
  // At least two tanks are needed, so that one is left to be marked after the first is removed.
  ASSERT_GT(Profile().EquippedTankCount(), 1);
  EXPECT_EQ(inTroop(), Profile().EquippedTankCount());
  App::ScreenManager()->Back();
  ui.Settle();
  ASSERT_TRUE(Troop::Remove(Profile(), 0));
  EXPECT_EQ(inTroop(), Profile().EquippedTankCount());
}

TEST_F(TechTreeTest, ATankOfABountyWarShowsItsSkills) {
  const Ref popup = ui::Get<TankDetailsPopup>();
  // The popup gets the catalogue's entry here, not an item from the inventory as in the test of
  // the researched skill.
  popup->TakeAdvise(Named(Catalogue::Current().tanks, "Cinder"));
  App::ScreenManager()->AppendWindow(popup);
  ui.Settle();
  ui.Picture("tank_details");
  // Nothing is sent while the player fights in no such war.
  ui.Tap(popup, "_equipButton");
  PlayOut();
}

TEST_F(TechTreeTest, AllSkillsAreListedAndExplained) {
  ui.Present<SkillListWindow>("skill_list");
  const auto& skills = Catalogue::Current().skills;
  ui.Present<SkillDetailsPopup>("skill_details", [&](SkillDetailsPopup& popup) {
    popup.Setup({skills[0], skills[1], skills[2]});
    // The second call brings two skills after three, so the surplus row must go. The row count and
    // the last title show that nothing of the first call remains.
    popup.Setup({skills[3], skills[4]});
    const auto rows = popup.Object().GetComponentsInChildren<SkillItem>();
    ASSERT_EQ(rows.size(), 2);
    EXPECT_EQ(ui.TextOf(rows[1], "_titleText"), skills[4]->Title());
    rows[0]->Setup(skills[0], 3);
  });
}

TEST_F(TechTreeTest, TechPointsOfATankBecomeGlobal) {
  Become([](Json& user) {
    for (Json& tank : user.Member("tanks").MakeArray()) tank.Set("techTreePoints", 300);
  });
  OpenTree();
  ui.Tap(tree(), "_topBar/_convertButton");
  ui.Settle();
  const Ref window = ui::Get<ConvertTechPointsWindow>();
  // More is typed than the tank has, so the entry is cut to its 300 points. Points change one to
  // one, and the minus button takes off 10, which leaves 290.
  ui.Type(window, "_localPointsSelector/_inputField", "999");
  EXPECT_EQ(ui.TextOf(window, "_globalPointsLabel"), "300");
  ui.Tap(window, "_localPointsSelector/_minus");
  EXPECT_EQ(ui.TextOf(window, "_globalPointsLabel"), "290");
  ui.Picture("tech_points_convert");
  // The gems are remembered because the next step lowers them to 7 below the cost, which must be
  // the shortfall the alert names. They are put back before the conversion that is to succeed.
  const int gems = Profile().HardCurrency(), cost = window->GetHcCost(290);
  Profile().SetHardCurrency(cost - 7);
  ui.Tap(window, "_convertButton");
  ui.Settle();
  EXPECT_EQ(ui.TextOf(*Windows::CurrencyAlertPopup, "_shortfall"), "7");
  ui.PressBack();
  ui.Settle();
  Profile().SetHardCurrency(gems);
  const int global = Profile().TechPoints();
  ui.Tap(window, "_convertButton");
  PlayOut();
  EXPECT_EQ(Profile().TechPoints(), global + 290);
  // Of the 300 points 290 became global, so 10 stay with the tank.
  EXPECT_EQ(Tank()->TechPoints(), 10);
  ExpectBothSidesAgree();
}

TEST_F(TechTreeTest, TheNodesBetweenTwoRunFromTheDeeperUpwards) {
  const auto names = [&](std::string_view from, std::string_view to) {
    std::vector<std::string> found;
    for (const auto* node : TechTreeWindow::NodesBetween(Node(from), Node(to)))
      found.push_back(node->Name());
    return found;
  };
  // The list starts at the second node and climbs to the first, both included. If the first does
  // not lie on the way up, as with Hardened and FieldRepair, only the second is returned.
  EXPECT_THAT(names("Blueprints", "QuickHands"),
              ElementsAre("QuickHands", "QuickHandsPrototype", "HardenedTrials", "Blueprints"));
  EXPECT_THAT(names("Hardened", "FieldRepair"), ElementsAre("FieldRepair"));
}

TEST_F(TechTreeTest, TheReminderRestsUntilTheEvening) {
  TechTreeUtils::UpdateNodeInfo(Tank(), false);
  const std::string key = Tank()->UniqueId().ToString();
  const Json stored = Json::Parse(Service<Settings>().GetString(key)).value();
  EXPECT_EQ(stored["AvailableCount"].AsInt(), 6);
  // The time is counted in seconds, so the remainder of a day is the time of day: 16 * 3600 =
  // 57,600 is four in the afternoon.
  EXPECT_EQ(stored["NextShowTicks"].AsInt64() % 86'400, 16 * 3600);
  // Puts unreadable text under the tank's key. Reading it must not throw, and the next update must
  // replace it with a valid entry, whose time is 0 when the flag is true.
  Service<Settings>().SetString(key, "{broken");
  TechTreeUtils::InitNodeInfos();  // Must not fail.
  TechTreeUtils::UpdateNodeInfo(Tank(), true);
  EXPECT_EQ(Json::Parse(Service<Settings>().GetString(key)).value()["NextShowTicks"].AsInt(), 0);
}

TEST(TechTreeMove, ADragScrollsAlongOneAxis) {
  using Move = ControllerTechTreeMove;
  // An exact diagonal is the border case and counts as vertical; the other four pairs are the
  // plain directions.
  for (const auto& [drag, sideways] : {std::pair(Vector2(1, 1), false),
                                       {{1, 0}, true},
                                       {{-1, 0}, true},
                                       {{0, -1}, false},
                                       {{0, 1}, false}})
    EXPECT_EQ(Move::IsSideways(Move::AngleOf(drag)), sideways) << drag.x << ' ' << drag.y;
}

TEST_F(TechTreeTest, TheUpgradesHaveATabForSkills) {
  const Ref page = ui::Get<CustomsStoreWindow>();
  page->Inter(Tank()->Data());
  ui.Settle();
  PlayOut();
  ui.Tap(page, "_techTreeButton");
  PlayOut();
  ui.Picture("tech_tab");
  // The tab chooses a node by itself, so there is something to open the tree with before the
  // player has tapped a skill.
  EXPECT_TRUE(ui::Get<TankTechWindow>()->TechNode());
  ui.Tap(ui::Get<TankTechWindow>(), "_openSkillTreeButton");
  PlayOut();
  EXPECT_TRUE(App::ScreenManager()->IsActiveScreen(Screens::TechTreeStore));
  ui.PressBack();
  PlayOut();
  EXPECT_TRUE(App::ScreenManager()->IsActiveScreen(Screens::CustomsStore));

  // The other button opens the tree without a chosen node.
  ui.Tap(page, "_techTreeButton");
  PlayOut();
  ui.Tap(ui::Get<TankTechWindow>(), "WholeTree");
  PlayOut();
  // With no node chosen the panel shows its hint where the node's details would stand.
  EXPECT_TRUE(ui.Visible(tree().BuyTech(), "_techButtonInterTipContent"));
  ui.Picture("tech_tree_whole");
  ui.PressBack();
  PlayOut();

  // The way to a locked skill is shown in the whole tree.
  ui.Tap(page, "_techTreeButton");
  PlayOut();
  ui.Tap(ui::Get<TankTechWindow>(), "ShowWay");
  PlayOut();
  EXPECT_TRUE(App::ScreenManager()->IsActiveScreen(Screens::TechTreeStore));
  // Nothing is researched yet, so the way to the locked skill begins at the root, and the tree
  // opens with that node chosen.
  EXPECT_EQ(tree().BuyTech()->TechNode(), &Node("Blueprints"));
}

// The nodes on the way to a skill stand beside it, and lead into the tree.
TEST_F(TechTreeTest, TheTabShowsTheWayToTheSkill) {
  const Ref page = ui::Get<CustomsStoreWindow>();
  page->Inter(Tank()->Data());
  ui.Settle();
  ui.Tap(page, "_techTreeButton");
  PlayOut();
  const Ref panel = ui::Get<TankTechWindow>();
  // Chooses through the list and not the panel, so the panel must learn of the choice from the
  // list.
  const auto choose = [&](std::string_view skill) {
    ui::Get<TankTechListWindow>()->TrySelectCell(Node(skill).UniqueId());
    PlayOut();
  };
  // Goes through the cells of the whole world and keeps the active ones, as hidden cells may still
  // carry nodes from an earlier choice. The order counts in the comparisons.
  const auto steps = [&] {
    std::vector<std::string> names;
    for (const auto& cell : world.FindAll<TechTreeCell>())
      if (cell->ActiveInHierarchy()) names.push_back(cell->TechNode()->Name());
    return names;
  };
  // Taps a step, does something in the tree, and comes back.
  const auto inTree = [&](std::string_view step, std::string_view control) {
    // The tab's cell leads into the tree with that node already chosen, so the panel's button can
    // be tapped without TapNode. The node is recognised by its address.
    for (const auto& cell : world.FindAll<TechTreeCell>())
      if (cell->ActiveInHierarchy() && cell->TechNode() == &Node(step))
        EventSystem::Tap(cell->Object());
    PlayOut();
    ASSERT_TRUE(App::ScreenManager()->IsActiveScreen(Screens::TechTreeStore));
    TapPanel(control);
    ui.PressBack();
    PlayOut();
  };
  choose("QuickHands");
  // The way is shown from the root to the skill, the reverse of what NodesBetween returns.
  EXPECT_THAT(steps(),
              ElementsAre("Blueprints", "HardenedTrials", "QuickHandsPrototype", "QuickHands"));
  ui.Picture("tech_tab_far");
  inTree("Blueprints", "Buy");
  EXPECT_EQ(StateOf("Blueprints"), Done);
  EXPECT_EQ(panel->TechNode(), &Node("QuickHands")) << "He comes back to his skill";
  choose("FieldRepair");
  // Blueprints is done by now but still listed: finished steps stay as long as another step is
  // missing, and the row empties only once the last one has been claimed.
  EXPECT_THAT(steps(), ElementsAre("Blueprints", "FieldRepairTrials", "FieldRepair"));
  inTree("FieldRepairTrials", "Buy");
  ui.Picture("tech_tab_running");
  PassTime(TimeSpan::FromMinutes(2));
  inTree("FieldRepairTrials", "Claim");
  EXPECT_TRUE(steps().empty()) << "Only the skill itself is left";
  EXPECT_TRUE(ui.Visible(panel, "_noNodeShowContent"));
  ui.Picture("tech_tab_open");
  EXPECT_FALSE(ui.Visible(panel, "_noCostPanel"));
  // Takes the global points away while the tab is open. The panel must change from offering the
  // research to saying that the points don't suffice, without the skill being chosen again.
  Become([](Json& user) { user.Set("techTreePoints", 0); });
  ui.Settle();
  EXPECT_TRUE(ui.Visible(panel, "_noCostPanel"));
  EXPECT_EQ(ui.TextOf(panel, "_noCostPanel"), "Not enough tech points");
  ui.Picture("tech_tab_poor");

  Become([](Json& user) { user.Set("techTreePoints", 10'000); });
  ui.Settle();
  ui.Tap(panel, "Buy");
  PlayOut();
  PassTime(TimeSpan::FromHours(8));
  PlayOut();
  ui.Picture("tech_tab_skill_ready");
}

TEST_F(TechTreeTest, TheSkillListFillsTheResearchPanel) {
  // Neither the upgrades page nor a tap supplies the tank here, so it is equipped before the list
  // and the panel are shown.
  Profile().SetEquippedTank(Tank());
  const Ref list = ui::Get<TankTechListWindow>();
  const Ref panel = ui::Get<TankTechWindow>();
  list->Show();
  panel->Show();
  ui.Settle();
  // Nothing is passed to the panel directly: choosing a cell in the list must be enough to fill
  // it, and the result tells whether the node was found.
  ASSERT_TRUE(list->TrySelectCell(Node("QuickHands").UniqueId()));
  EXPECT_EQ(panel->TechNode(), &Node("QuickHands"));
  Resync();
  // The panel must have moved on to the new profile's tank, since Tank() looks it up again after
  // the resync.
  EXPECT_EQ(panel->Tank(), Tank());
}

}  // namespace
