/*
 * Plays through the page where tanks are dressed, by taps as a player would make them, and checks
 * the result in the profile, on the shown tank and on the server. Open brings up a tab, Choose
 * tries a custom on from the list, and Press uses a button of the action panel and confirms it;
 * BuyOneOfEachKind joins the three for four kinds. Later steps rely on the waits inside these
 * helpers, since lists, purchases and the tank's look change over time. The last test carries the
 * purchases into a battle.
 */
#include "garage/customs/decorate_window.h"

#include "app/clock.h"
#include "app/menu_flags.h"
#include "battle/records/battle_profile.h"
#include "battle/session/tank_network_manager.h"
#include "battle/tank/tank_controller.h"
#include "battle/visual/tank_visual_customs.h"
#include "commerce/store/window/store_window.h"
#include "data/catalogue.h"
#include "data/customs/tank_customs_data.h"
#include "data/customs/tank_trail_data.h"
#include "data/gear/drone_data.h"
#include "data/modes/play_data.h"
#include "data/tanks/tank_item.h"
#include "data/tunables/user_local_profile_data.h"
#include "garage/attributes/attribute_stat_info.h"
#include "garage/customs/customs_list_window.h"
#include "garage/customs/wearing.h"
#include "garage/display/garage_tank_select_controller.h"
#include "garage/garage_controllers.h"
#include "garage/inventory/inventory_notification.h"
#include "garage/quick_equip/quick_equip_tank_popup.h"
#include "garage/troop/troop_rules.h"
#include "profile/inventory/consumable_inventory.h"
#include "profile/inventory/expired_inventory.h"
#include "profile/inventory/inventory.h"
#include "support/game/claims_test.h"
#include "ui/popups/popup_builder.h"

namespace {

struct DecorateWindowTest : ClaimsTest {
  DecorateWindowTest() { Enter(); }

  DecorateWindow& Open(CustomsKind tab = CustomsKind::Parrern) {
    // The screen is shown only if the page is not open yet, so a second call just changes the tab
    // and keeps the tank that was chosen. The value of the kind is also the index of its tab.
    if (!ui::Get<DecorateWindow>()->Active()) Stack().ShowScreen(Screens::DecorateScreen);
    ui.Settle();
    DecorateWindow& page = *ui::Get<DecorateWindow>();
    ui.Tap(page, fmt::format("_tabs[{}].button", std::to_underlying(tab)));
    Wait(1);
    return page;
  }
  // Scrolls to the custom, and taps its card.
  void Choose(DecorateWindow& page, std::string_view title) {
    auto& list = ui.Get<ListView>(page.ActiveWindow(), "_scroller");
    for (int i = 0; i < list.NumberOfCells(); ++i) {
      // A cell may exist only while its row is in view, so the list jumps to each index and waits
      // before it asks for the cell. A cell that is still null is skipped.
      list.JumpTo(i);
      Wait(0.1);
      auto* cell = static_cast<CustomsListItem*>(list.CellAt(i));
      if (!cell || cell->Standing().title != title) continue;
      cell->GetComponent<Button>()->Clicked.Raise();
      return Wait(1);
    }
    // Ends this helper but not the test that called it, which goes on with whatever was selected
    // before.
    FAIL() << title << " is not listed";
  }
  // Taps a button of the action panel, and agrees to what it asks.
  void Press(std::string_view button) {
    ui.Tap(*Windows::BuyDecorateWindow, button);
    // Gives a question time to appear. If none does, the loop finds no active popup and the press
    // stands by itself.
    Wait(0.5);
    for (auto* question : Stack().Object().GetComponentsInChildren<PopUpBuilder>())
      if (question->ActiveInHierarchy()) ui.Tap(question, "_buttons[1]");
    Wait(2);
  }
  // Tries each on first.
  void BuyOneOfEachKind() {
    struct Row {
      CustomsKind kind;
      const char* title;
    };
    for (const auto& [kind, title] :
         {Row{CustomsKind::Parrern, "Tiger"}, Row{CustomsKind::Decals, "Anchor"},
          Row{CustomsKind::Drones, "Nightjar"}, Row{CustomsKind::Trail, "Bubbles"}}) {
      SCOPED_TRACE(title);
      DecorateWindow& page = Open(kind);
      // Taken before the custom is tried on, so the same number serves twice: it must be unchanged
      // after the trial and higher than what is left after the purchase.
      const int gems = Profile().HardCurrency();
      Choose(page, title);
      EXPECT_EQ(Profile().HardCurrency(), gems) << "Trying it on costs nothing";
      ui.Picture(fmt::format("customs_try_{}", title));
      Press("_buyButton");
      EXPECT_LT(Profile().HardCurrency(), gems);
      const CustomPtr worn = WornCustom(kind, page.GetCurTankIndex());
      // A failure leaves this helper early, so the remaining kinds are not bought, while the
      // calling test still continues.
      ASSERT_TRUE(worn) << "A new piece goes on the tank at once";
      EXPECT_EQ(DescribeCustom(worn, 0).title, title);
      EXPECT_EQ(page.ActiveWindow()->Current(), worn) << "It stays selected";
      ui.Picture(fmt::format("customs_bought_{}", title));
      ExpectBothSidesAgree();
    }
  }
  // Fetched anew on each call instead of being kept, as the tank on display can change between two
  // checks. A tank must be standing in the garage, for no step of the chain is checked for null.
  TankVisualCustoms& Look() {
    return *App::GarageControllers()
                ->GarageTankSelectController()
                ->TankInstance()
                ->GetComponentInChildren<TankVisualCustoms>();
  }
  // Judges by the material that is drawn and not by the profile, which can already hold a pattern
  // that the tank does not show yet.
  bool WearsPattern() {
    return static_cast<bool>(Look().BaseBodyMaterial()->GetTexture("_PatternMap"));
  }
};

TEST_F(DecorateWindowTest, EachTabShowsItsCustoms) {
  // In the order of the values of CustomsKind, because the same index picks the tab and the name
  // of its picture.
  const char* names[] = {"patterns", "decals", "drones", "trails", "clan_cards", "clan_flags"};
  for (int tab = 0; tab < 6; ++tab) {
    const DecorateWindow& page = Open(CustomsKind(tab));
    EXPECT_EQ(std::to_underlying(page.GetCustomsWinowActive()), tab);
    ui.Picture(fmt::format("customs_{}", names[tab]));
  }
  ui.Tap(ui::Get<DecorateWindow>(), "_eyeButton");
  Wait(1);
  ui.Picture("customs_free_view");
}

TEST_F(DecorateWindowTest, LeavingThePageClearsTheMarksOfAllTabs) {
  const InventoryNotification& news = App::InventoryNotification();
  // All three marks must be set at the start, or the check at the end would pass without anything
  // having been cleared.
  EXPECT_TRUE(news.HasGameNewPattern() && news.HasGameNewDecol() && news.HasGameNewTrail());
  // Only the tab of patterns is opened, yet leaving the page must clear the marks of decals and
  // trails too.
  Open(CustomsKind::Parrern);
  Stack().Back();
  Wait(1);
  EXPECT_FALSE(news.HasGameNewPattern() || news.HasGameNewDecol() || news.HasGameNewTrail());
}

TEST_F(DecorateWindowTest, TheTabOfTrailsPointsItselfOutWhenTheyOpen) {
  const InventoryNotification& news = App::InventoryNotification();
  const Catalogue& catalogue = Catalogue::Current();
  UserLocalProfileData& rules = *catalogue.userProfileData;
  // Kept so that the level can be put back below, which is how the test opens the trails.
  const Def<PlayerLevelData> opens = rules.TrailUnlockLevel();
  // The last level of the list stands for one that the player has not reached, so the trails are
  // closed from here on and have no mark.
  rules.SetTrailUnlockLevel(catalogue.playerLevels.Items().back());
  EXPECT_FALSE(news.HasGameNewTrail());
  DecorateWindow& page = Open(CustomsKind::Trail);
  const CustomsListWindow& trails = *page.ActiveWindow();
  // Leaving the page counts the trails as seen while they are still closed. That is why the two
  // marks differ at the end: the inventory has no news, but the tab still points out that it has
  // opened.
  Stack().Back();
  Wait(1);
  EXPECT_FALSE(trails.HasNewTip());
  rules.SetTrailUnlockLevel(opens);
  EXPECT_FALSE(news.HasGameNewTrail()) << "He has seen them";
  EXPECT_TRUE(trails.HasNewTip());
}

TEST_F(DecorateWindowTest, ATankTellsTheBonusOfAPatternInPercent) {
  Choose(Open(CustomsKind::Parrern), "Tiger");
  const auto rows =
      Windows::BuyDecorateWindow->Object().GetComponentsInChildren<AttributeStatInfo>();
  // One row is enough, since a pattern need not raise each attribute. Visibility is tested first,
  // so that text left in a hidden field does not count. If AddAttributeStr gives 5, the text has
  // to start with "+5%".
  EXPECT_TRUE(std::ranges::any_of(rows, [&](AttributeStatInfo* row) {
    return ui.Visible(row, "_attributeGain") &&
           ui.TextOf(row, "_attributeGain")
               .starts_with(fmt::format("+{}%", App::AddAttributeStr()));
  }));
}

TEST_F(DecorateWindowTest, ThePageShowsOneListAfterAFreeView) {
  DecorateWindow& page = Open(CustomsKind::Decals);
  ui.Tap(page, "_eyeButton");
  Wait(1);
  Stack().Back();
  Wait(1);
  // Open works whether Back has left just the free view or the whole page, as it shows the screen
  // again only when the page is not active. The lists of both tabs are then checked, so one left
  // over from before would be noticed.
  Open(CustomsKind::Parrern);
  EXPECT_TRUE(ui.Visible(page, "_patternsListWindow"));
  EXPECT_FALSE(ui.Visible(page, "_decalsListWindow"));
}

TEST_F(DecorateWindowTest, WhatIsTriedOnOutlastsAReconnectButNoOtherPage) {
  // Starts on the decals because the page falls back to the patterns when it is entered anew; with
  // patterns chosen here, the last check could not tell the two cases apart.
  DecorateWindow& page = Open(CustomsKind::Decals);
  Choose(page, "Anchor");
  // Asks the page again at each call, so it sees what is selected after the reconnect. Slot 0
  // merely fills the parameter, as only the title is used.
  const auto chosen = [&] { return DescribeCustom(page.ActiveWindow()->Current(), 0).title; };
  Resync();
  Wait(1);
  EXPECT_EQ(chosen(), "Anchor") << "after a reconnect";
  Stack().ShowScreen(Screens::Store);
  Wait(1);
  Stack().Back();
  Wait(1);
  EXPECT_EQ(page.ActiveWindow()->Kind(), CustomsKind::Parrern) << "back from the store";
}

// The slots stand in the order 1, 0, 2.
TEST_F(DecorateWindowTest, AnArrowWithoutATankBehindItSaysSo) {
  // With slot 1 empty, the tank in slot 0 has none to its left and the one in slot 2 to its right.
  // The left arrow can still be tapped but must not move, and the right one leads to 2, the end of
  // the row, where it disappears.
  ASSERT_TRUE(Troop::Remove(Profile(), 1));
  DecorateWindow& page = Open();
  ASSERT_EQ(page.GetCurTankIndex(), 0);
  ui.Tap(page, "_leftButton");
  EXPECT_EQ(page.GetCurTankIndex(), 0);
  ui.Tap(page, "_rightButton");
  Wait(1);
  EXPECT_EQ(page.GetCurTankIndex(), 2);
  EXPECT_FALSE(ui.Visible(page, "_rightButton"));
}

TEST_F(DecorateWindowTest, TheNewPaintComesWithTheEndOfTheLight) {
  BuyOneOfEachKind();
  DecorateWindow& page = Open(CustomsKind::Parrern);
  // Sets the pattern that is already worn, so the profile stays as it is and only the change of
  // the tank's look starts over.
  Profile().SetEquippedPattern(Profile().EquippedPattern());
  Wait(0.3);
  EXPECT_FALSE(WearsPattern());
  // A refresh in the middle must not bring the paint early. The checks fall about 0.3, 0.4 and 1.9
  // seconds after the pattern was set, and only the last may find it.
  page.RefreshList();  // As after the server's answer.
  Wait(0.1);
  EXPECT_FALSE(WearsPattern());
  Wait(1.5);
  EXPECT_TRUE(WearsPattern());
}

TEST_F(DecorateWindowTest, TheTankToDressIsChosenByItsCard) {
  DecorateWindow& page = Open();
  ui.Tap(page, "_tankList[2]/_button");
  Wait(1);
  // The card changes the tank in use in the profile as well as the one on the page, so both are
  // compared.
  EXPECT_EQ(Profile().EquippedTankIndex(), 2);
  EXPECT_EQ(page.GetCurTankIndex(), 2);
  EXPECT_TRUE(ui.Visible(page, "_tankList[2]/_selectGo"));
  EXPECT_FALSE(ui.Visible(page, "_tankList[0]/_selectGo"));
}

TEST_F(DecorateWindowTest, ATrailThatWaitsIsPutOnWhereItsButtonLeads) {
  // A copy of the list, which has to live as long as the iterator found in it: the item is still
  // read at the end, after the trail has been used.
  const auto items = Profile().ConsumableInventory().OrderItems();
  const auto waiting = std::ranges::find_if(items, [](const auto& item) {
    return item.type == HandlerResponses::ConsumableType::TankTrail && !item.IsActivityItem();
  });
  ASSERT_NE(waiting, items.end());
  const std::string title = Catalogue::Current().tankTrailDatas.Get(waiting->itemId)->Title();
  DecorateWindow& page = Open(CustomsKind::Trail);
  Choose(page, title);
  ui.Picture("customs_waiting_trail");
  ui.Tap(*Windows::BuyDecorateWindow, "_activityButton");
  ASSERT_TRUE(Shows(ui::Get<QuickEquipTankPopup>()));
  ui.Picture("customs_waiting_trail_setup");
  // Cells can be hidden or lack the button to use them, so the right one is found by its title.
  // The loop stops after the tap, since that may change the cells it walks over.
  for (const auto* cell : world.FindAll<EquipCustomItem>()) {
    if (!cell->ActiveInHierarchy() || !ui.Visible(cell, "_inventoryUseButton") ||
        ui.TextOf(cell, "_titleText") != title)
      continue;
    ui.Tap(cell, "_inventoryUseButton");
    break;
  }
  ui.Agree();
  // The trail is not expected at once, so the game runs until it is worn. The slot may be empty
  // until then, hence the null check before the id is compared.
  EXPECT_TRUE(PlayUntil([&] {
    return Profile().EquippedTrail() && Profile().EquippedTrail()->UniqueId() == waiting->itemId;
  }));
  ui.Settle();
  ui.PressBack();
  EXPECT_TRUE(Shows(&page));
  ExpectBothSidesAgree();
}

using BeginnersCustoms = ClaimsTest;

TEST_F(BeginnersCustoms, ASlotWithoutATankSaysWhy) {
  // This fixture is plain ClaimsTest because DecorateWindowTest enters in its constructor, which
  // would leave no room to choose the number of battles.
  Enter({.battles = 8});
  Stack().ShowScreen(Screens::DecorateScreen);
  ui.Settle();
  Wait(1);
  const auto page = ui::Get<DecorateWindow>();
  EXPECT_FALSE(ui.Get<Button>(page, "_tankList[2]/_button").Interactable());
  EXPECT_TRUE(ui.Visible(page, "_tankList[2]/_notEquipped/_stateText"));
  ui.Picture("customs_locked_slot");
}

TEST_F(DecorateWindowTest, ACustomIsTriedOnBoughtMovedAndRunsOut) {
  BuyOneOfEachKind();

  // To the next tank, and back.
  DecorateWindow& page = Open(CustomsKind::Parrern);
  const int from = page.GetCurTankIndex();
  // Takes the right arrow if there is one and otherwise the left, so that the test does not depend
  // on standing in the middle of the row.
  ui.Tap(page, ui.Visible(page, "_rightButton") ? "_rightButton" : "_leftButton");
  Wait(1);
  const int to = page.GetCurTankIndex();
  ASSERT_NE(to, from);
  Choose(page, "Tiger");
  ui.Picture("customs_on_another_tank");
  // The panel may offer the move under either button. Both must take the Tiger from the first tank
  // to this one, as the next checks show.
  Press(ui.Visible(*Windows::BuyDecorateWindow, "_replaceButton") ? "_replaceButton"
                                                                  : "_buyReplaceButton");
  EXPECT_EQ(WornCustom(CustomsKind::Parrern, from), nullptr);
  ASSERT_TRUE(WornCustom(CustomsKind::Parrern, to));
  EXPECT_TRUE(WearsPattern());
  ExpectBothSidesAgree();

  // The card of the other tank's trail sells one more, which is selected then.
  Open(CustomsKind::Trail);
  Choose(page, "Bubbles");
  Press("_buyButton");
  ASSERT_TRUE(WornCustom(CustomsKind::Trail, to));
  EXPECT_EQ(page.ActiveWindow()->Current(), WornCustom(CustomsKind::Trail, to));
  ExpectBothSidesAgree();

  // It runs out on a tank that is not chosen, too.
  ui.Tap(page, to == 2 ? "_leftButton" : "_rightButton");
  Wait(1);
  ASSERT_EQ(Profile().EquippedTankIndex(), from);
  // The end of a league's week would connect anew.
  Profile().SetNextLeagueReset(App::ServerTime().AddDays(30));
  PassTime(TimeSpan::FromDays(8));
  Wait(2);
  // These two were put on the tank that is not chosen now, the pattern by the move and the trail
  // by the second purchase.
  for (const CustomsKind kind : {CustomsKind::Parrern, CustomsKind::Trail})
    EXPECT_EQ(WornCustom(kind, to), nullptr);
  EXPECT_TRUE(Profile().Expiredinventory().HasEquippedExpired()) << "The home tells him";
  Resync();
  // After the new connection the client must hold the same as the server, so the expiry has to
  // have happened on both.
  EXPECT_EQ(Holdings(Profile()), Holdings(server->Player(kPlayer)));
}

TEST_F(DecorateWindowTest, WhatHeBuysIsSeenInTheNextBattle) {
  BuyOneOfEachKind();
  Session().StartOfflineClient(
      TankNetwork::MatchInfo(IdOf(Catalogue::Current().Find<PlayData>("Offline"))), {});
  // The start returns before the player's tank is there, so the game runs until the local
  // controller exists; the lines below read through it.
  ASSERT_TRUE(PlayUntil([] { return Session().LocalController() != nullptr; }));
  Settle();
  ui.Picture("customs_in_battle");
  // Read from the profile that the battle uses, not from the garage's, so a custom that was lost
  // on the way in would show. The drone hangs on the tank, while the other three belong to the
  // profile itself.
  const TankNetwork::BattleProfile& own = *Ref(Session().LocalController())->UserProfile();
  EXPECT_EQ(own.EquippedPattern()->Title(), "Tiger");
  EXPECT_EQ(own.EquippedDecal()->Title(), "Anchor");
  EXPECT_EQ(own.EquippedTrail()->Title(), "Bubbles");
  EXPECT_EQ(own.EquippedTank()->EquippedDrone()->Title(), "Nightjar");
}

}  // namespace
