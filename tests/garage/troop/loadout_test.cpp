// The player sets up his troop, in the garage and right before a battle.
#include <random>

#include "app/clock.h"
#include "app/menu_flags.h"
#include "commerce/store/window/store_window.h"
#include "data/catalogue.h"
#include "data/customs/tank_customs_data.h"
#include "data/gear/ammo_data.h"
#include "data/gear/power_up_card_data.h"
#include "data/tanks/tank_item.h"
#include "garage/ammo/ammo_panel.h"
#include "garage/bottom_bar/troop_slot_view.h"
#include "garage/customs/equip_custom_item.h"
#include "garage/home/home_fixture.h"
#include "garage/inventory/loadout/loadout_slots.h"
#include "garage/inventory/use/consumption_window.h"
#include "garage/level_select/level_select_controller.h"
#include "garage/quick_equip/gear_option.h"
#include "garage/quick_equip/quick_equip.h"
#include "garage/quick_equip/quick_equip_ammo_popup.h"
#include "garage/quick_equip/quick_equip_power_up_cards.h"
#include "garage/quick_equip/quick_equip_tank_popup.h"
#include "garage/quick_equip/tank_equip_item.h"
#include "garage/troop_editor/tank_list_window.h"
#include "garage/troop_editor/tank_strip.h"
#include "garage/troop_editor/tank_troop_editor.h"
#include "local_server/economy/ledger.h"
#include "profile/inventory/consumable_inventory.h"
#include "profile/inventory/inventory.h"
#include "support/engine/hand.h"
#include "support/game/holdings.h"
#include "ui/popups/popup_builder.h"

namespace {

using TankPtr = std::shared_ptr<TankItem>;

// Sets up tanks, shells, cards and looks through the troop editor, the quick equip popups and the
// page before a battle, and reads the result from Profile(). Some tests go through taps alone,
// while others write the profile or the server's record first to reach a rare state. A change to
// the server's record is seen by the client only after Resync. Tests that change the loadout by
// taps mostly end by comparing the holdings of the client with those of the server.
class LoadoutTest : public Home {
 protected:
  void Tap(ui::Driver::Owner owner, std::string_view part) {
    ui.Tap(owner, part);
    ui.Settle();
  }
  // The client changes its own profile first, and the server follows. The comparison therefore
  // waits until no answer is outstanding; made earlier, it could catch the two sides halfway
  // through a change.
  void ExpectBothSidesAgree() {
    Wait(0.5);
    EXPECT_TRUE(AwaitPeer([] { return !AwaitsServer(); }));
    EXPECT_EQ(Holdings(Profile()), Holdings(server->Player(kPlayer)));
  }
  // Asks for the candidates anew at each call, so the result follows the troop. A test that needs
  // the list as it was before a change has to keep its own copy.
  std::vector<TankPtr> Reserve() {
    return TankTroopEditor::Candidates(0, TankTroopEditor::FilterType::DefaultUp);
  }
};

TEST_F(LoadoutTest, TheTroopIsFormedInTheGarage) {
  Enter();
  Tap(Bottom(), "_troopButton");
  const Ref<TankTroopEditor> editor = ui::Get<TankTroopEditor>();
  ASSERT_TRUE(Stack().IsActiveScreen(Screens::TankTroop));
  ui.Picture("troop_editor");
  // Both lists are copies. The checks below need the old troop and the old reserve after the taps
  // have changed them.
  const std::vector<TankPtr> before = Profile().EquippedTanks(), reserve = Reserve();
  ASSERT_FALSE(reserve.empty());
  EXPECT_EQ(App::SelectedTank(), reserve[0]);

  // The slot takes the tank that is selected in the editor, which the line above has shown to be
  // the first of the reserve. The tank that stood in the slot goes back to the reserve.
  Tap(Bottom()->SlotView(1), "changeButton");
  EXPECT_EQ(Profile().EquippedTanks()[1], reserve[0]);
  EXPECT_TRUE(std::ranges::count(Reserve(), before[1]));
  Tap(Bottom()->SlotView(2), "removeButton");
  EXPECT_FALSE(Profile().EquippedTanks()[2]);
  // The exchange in slot 1 takes one tank from the list and returns one, and the removal from slot
  // 2 adds one more. With 5 tanks in reserve that is 5 - 1 + 1 + 1 = 6.
  EXPECT_EQ(editor->ListItemCount(), std::ssize(reserve) + 1);
  ui.Picture("troop_editor_empty_slot");

  editor->FilterConfirmButton(MaxTankTier(), 0);
  EXPECT_EQ(ui.TextOf(editor, "_noOtherTanks/_text"), "No tank fits the filter.");
  ui.Picture("troop_editor_filtered");
  Tap(editor, "_filterButton");
  ui.Picture("troop_editor_filter");
  Tap(ui::Get<TankTroopEditorFiterPop>(), "Apply");
  Tap(editor, "_sortButton");
  EXPECT_EQ(editor->SelectedTank(), App::SelectedTank());
  // Slot 2 was emptied above, so this brings the troop from two tanks back to three.
  Tap(Bottom()->SlotView(2), "equipButton");
  EXPECT_EQ(Profile().EquippedTankCount(), 3);
  ExpectBothSidesAgree();
  Resync();
  ui.Settle();
  EXPECT_TRUE(Stack().IsActiveScreen(Screens::TankTroop));
  ui.PressBack();
  ui.Settle();
  EXPECT_TRUE(ui.Visible(Bottom(), "_battleButton"));
}

TEST_F(LoadoutTest, ATapOnATankMovesItAsTheChosenSlotNeeds) {
  Enter();
  const TankPtr a = Profile().EquippedTanks()[0], b = Profile().EquippedTanks()[1],
                c = Profile().EquippedTanks()[2], d = Reserve().at(0);
  const TankPtr none;
  using Troop = std::vector<TankPtr>;
  // One tap: the troop before it, the slot the popup is open for, the tank tapped, the troop after
  // it, and the index of the tank that is then the equipped one.
  struct Case {
    Troop before;
    int slot;
    TankPtr tapped;
    Troop after;
    int equipped;
  };
  // The last column shows where the choice goes. When a tank is put into the slot, the index
  // follows it there, as in the first case from 0 to 1. When the tank in slot 0 is taken out, the
  // index moves on to slot 1, which still holds one. In the swap, c goes to slot 0, where a came
  // from, and the index follows a to slot 2.
  const Case cases[] = {
      {{a, none, none}, 1, b, {a, b, none}, 1},     // Fills.
      {{a, none, b}, 1, b, {a, b, none}, 1},        // Moves.
      {{a, b, c}, 0, a, {none, b, c}, 1},           // Removes.
      {{none, b, none}, 1, b, {none, b, none}, 1},  // Not the last one.
      {{a, b, c}, 2, d, {a, b, d}, 2},              // Replaces.
      {{a, b, c}, 2, a, {c, b, a}, 2},              // Swaps.
  };
  QuickEquip::ShowTankPopup(0, QuickEquip::Tab::Tank);
  const Ref<QuickEquipTankPopup> popup = ui::Get<QuickEquipTankPopup>();
  for (int i = 0; const Case& each : cases) {
    Profile().EquippedTanks() = each.before;
    // Finds the first slot that holds a tank: 0 for {a, none, b} and 1 for {none, b, none}. A case
    // must start with at least one tank; for an empty troop this would be 3, past the end of the
    // vector that is read below.
    const int filled =
        std::ranges::find_if(each.before, [](const TankPtr& tank) { return tank != nullptr; }) -
        each.before.begin();
    // The troop was written straight into the profile, so the index and the equipped tank are set
    // by hand as well. Otherwise they could still belong to the case before.
    Profile().SetEquippedTankIndex(filled);
    Profile().SetCustomEquippedTank(each.before[filled]);
    // Tells the popup which slot the next tap is for, so it has to come before the click. The
    // popup stays open through all the cases.
    popup->TakeAdvise(each.slot);
    popup->OnTankItemClick(each.tapped);
    EXPECT_EQ(Profile().EquippedTanks(), each.after) << i;
    EXPECT_EQ(Profile().EquippedTankIndex(), each.equipped) << i++;
  }
}

// Any taps in any order: no tank stands in two slots, one always stays, and each keeps its pattern
// while it is in the troop.
// Each card of the panel leads to what its shells need next.
TEST_F(LoadoutTest, TheShellsAreSeenAndLoadedInTheGarage) {
  Enter();
  const Def<AmmoData> empty = Profile().EquippedAmmos()[0]->Data();
  // Takes the last of these shells away in the server's record, though they are loaded in slot 0.
  // After the resync their card has nothing to equip and offers to buy more.
  EditPlayer([&](Json& user) { user.Member("ammoCollection").Set(IdOf(empty).ToString(), 0); });
  Resync();
  Tap(Bottom(), "_troopButton");
  // Finds the first visible card that fits. The result of the search is dereferenced unchecked, so
  // a fitting card must be there. The card is returned by value, since the list it was found in
  // ends with the call.
  const auto card = [&](const auto& fits) {
    const auto cards = world.FindAll<AmmoPanelCard>();
    return *std::ranges::find_if(
        cards, [&](const auto& each) { return each->ActiveInHierarchy() && fits(*each); });
  };
  ui.Picture("troop_shells");
  const auto spare =
      card([&](const AmmoPanelCard& each) { return ui.Visible(each, "_equipButton"); });
  Tap(spare, "_equipButton");
  ASSERT_TRUE(Stack().IsOnTop(ui::Get<QuickEquipAmmoPopup>()));
  // The popup has options of its own, apart from the cards of the panel, so the same shells are
  // found again by their data.
  for (const auto& each : world.FindAll<AmmoOption>())
    if (each->ActiveInHierarchy() && each->Data() == spare->Data()) Tap(each, "_equipButton");
  ui.PressBack();
  ui.Settle();
  EXPECT_TRUE(ui.Visible(spare, "_equippedButton"));
  Tap(card([&](const AmmoPanelCard& each) { return each.Data() == empty; }), "_buyButton");
  EXPECT_TRUE(Stack().IsActiveScreen(Screens::Store));
  ExpectBothSidesAgree();
}

TEST_F(LoadoutTest, RandomTapsKeepTheTroopSoundOnBothSides) {
  SignInAs(LocalServer::ReadyPlayer::Veteran());
  // The patterns are granted on the server and reach the client with the resync. Nine days keep
  // them from running out during the test.
  server->Transact([](LocalServer::Transaction& transaction) {
    LocalServer::Ledger& ledger = transaction.LedgerOf(kPlayer);
    for (int i = 0; i < 3; ++i)
      ledger.GrantGear(*Catalogue::Current().tankPatterns[i], TimeSpan::FromDays(9));
  });
  Resync();
  Rest();
  QuickEquip::ShowTankPopup(0, QuickEquip::Tab::Tank);
  ui.Settle();
  const Ref<QuickEquipTankPopup> popup = ui::Get<QuickEquipTankPopup>();
  // A fixed seed gives the same taps in each run, so the step number in a failure leads back to
  // the same state.
  std::mt19937 random(11);
  const auto tanks = Profile().Inventory().Items<TankItem>();
  const auto patterns = Profile().Inventory().Items<TankPatternItem>();
  ASSERT_EQ(patterns.size(), 3);
  for (int step = 0; step < 60; ++step) {
    // Gives the equipped tank a pattern if it has none and one is free. Once it has been set, the
    // second condition fails for the patterns that remain, so one round does not put on several.
    // This keeps patterns in play as tanks come and go.
    for (const auto& pattern : patterns) {
      if (!std::ranges::count(Profile().EquippedPatterns(), pattern) &&
          !Profile().EquippedPattern())
        Profile().SetEquippedPattern(pattern);
    }
    // Noted before the tap, because a tank that leaves the troop loses its pattern and could no
    // longer tell what it wore.
    std::map<TankPtr, std::shared_ptr<TankPatternItem>> worn;
    for (const TankPtr& tank : tanks) worn[tank] = tank->EquippedPattern();
    popup->TakeAdvise(random() % 3);
    // The draw is from all the tanks he owns, those in the troop included, so fills, swaps,
    // removals and replacements all can occur.
    popup->OnTankItemClick(tanks[random() % tanks.size()]);
    ASSERT_GE(Profile().EquippedTankCount(), 1);
    for (const TankPtr& tank : tanks) {
      const auto places = std::ranges::count(Profile().EquippedTanks(), tank);
      ASSERT_LE(places, 1) << step;
      // A tank in the troop must wear what it wore before the tap, even if it has moved from slot
      // 2 to slot 0. A tank outside must wear nothing, whether it has just left or was never in.
      ASSERT_EQ(tank->EquippedPattern(), places ? worn[tank] : nullptr) << step;
    }
  }
  ExpectBothSidesAgree();
}

// A championship needs a troop of one tier.
TEST_F(LoadoutTest, ATankOfAnotherTierCanBeTakenOutOfTheTroop) {
  Enter();
  const TankPtr other = Profile().EquippedTanks()[0];
  // Asks for a tier the tank does not have: 2 for a tank of tier 1, and 1 for any other. Its cell
  // must be there all the same, or it could not be taken out.
  QuickEquip::ShowTanksOfTier(other->Tier() == 1 ? 2 : 1);
  ui.Settle();
  for (const auto& cell : world.FindAll<TankEquipItem>()) {
    if (cell->ActiveInHierarchy() && ui.TextOf(cell, "_tankName") == other->Title()) {
      Tap(cell, "_removeButton");
      break;
    }
  }
  // This also fails if no cell with the tank's title was found, since the slot then keeps its
  // tank.
  EXPECT_FALSE(Profile().EquippedTanks()[0]);
}

TEST_F(LoadoutTest, EverythingCanBeChangedRightBeforeABattle) {
  Enter();
  const Ref<LevelSelectController> levels = ui::Get<LevelSelectController>();
  levels->OpenSingle(nullptr);
  ui.Settle();
  ui.Picture("prepare");

  Tap(levels, "tankInfos[1]/_button");
  const Ref<QuickEquipTankPopup> tanks = ui::Get<QuickEquipTankPopup>();
  ASSERT_TRUE(Stack().IsOnTop(tanks));
  ui.Picture("quick_tanks");
  const TankPtr other = Reserve().at(0);
  for (const auto& cell : world.FindAll<TankEquipItem>()) {
    if (cell->ActiveInHierarchy() && ui.TextOf(cell, "_tankName") == other->Title()) {
      Tap(cell, "_replaceButton");
      EXPECT_EQ(Profile().EquippedTanks()[1], other);
      // A tap on the card itself takes the tank out again, and another one puts it back. A double
      // tap counts as one.
      for (const bool isIn : {false, true}) {
        // The two taps are 0.3 seconds apart and must count as one: the first pair takes the tank
        // out, the second puts it back. If both taps of a pair counted, the tank would end where
        // it began and the first check would fail. The longer pause keeps a pair apart from the
        // tap before it.
        Wait(0.6);
        engine::Hand(world).Tap(ui.Part(cell, "_tumbnail"));
        Wait(0.3);
        engine::Hand(world).Tap(ui.Part(cell, "_tumbnail"));
        ui.Settle();
        EXPECT_EQ(Profile().EquippedTanks()[1] == other, isIn);
      }
      break;
    }
  }
  tanks->SelectTab(QuickEquipTankPopup::Tab::Decorate);
  ui.Settle();
  ui.Picture("quick_looks");
  tanks->SelectDecorateTab(CustomsKind::Drones);
  ui.Picture("quick_drones");
  // No tab of the inventory lists trails, so this is where they are used.
  tanks->SelectDecorateTab(CustomsKind::Trail);
  ui.Picture("quick_trails");
  const auto trails = [this] {
    return Profile().ConsumableInventory().CountByType(HandlerResponses::ConsumableType::TankTrail);
  };
  const int unused = trails();
  // Uses the first visible item that offers it, and confirms in the popup. One is enough, because
  // the check below expects the count to fall by exactly 1.
  for (const auto& cell : world.FindAll<EquipCustomItem>()) {
    if (!cell->ActiveInHierarchy() || !ui.Visible(cell, "_inventoryUseButton")) continue;
    Tap(cell, "_inventoryUseButton");
    Tap(world.FindFirst<PopUpBuilder>(), "_buttons[1]");
    break;
  }
  // The count falls only some time after the confirmation, so the test plays on until it does.
  EXPECT_TRUE(PlayUntil([&] { return trails() == unused - 1; }));
  tanks->SelectTab(QuickEquipTankPopup::Tab::Commander);
  ui.Picture("quick_crew");
  ui.PressBack();
  ui.Settle();

  // The deck: a card that is in it comes out, another one takes its place.
  const Def<PowerUpCardData> first = Profile().BattleDeck()[0];
  Tap(levels, "_equipCardItems[0]/_button");
  const Ref<QuickEquipPowerUpCards> cards = ui::Get<QuickEquipPowerUpCards>();
  ASSERT_TRUE(Stack().IsOnTop(cards));
  ui.Picture("quick_cards");
  // What the tank could wear is in the same place. It is put on there, and the cards come back.
  Tap(cards, "_customs/Patterns");
  ui.Picture("quick_unused_patterns");
  // Looks the cards up anew at each call, because they change with the tab and with what he holds.
  const auto held = [&] { return cards->Object().GetComponentsInChildren<HeldCard>(); };
  ASSERT_FALSE(held().empty());
  // The id and the count are taken before the click. Using the item removes it from the
  // consumables, and the pattern then worn must carry the same id.
  const UniqueId pattern = held()[0]->InventoryItem().itemId;
  const int count = Profile().ConsumableInventory().Count();
  held()[0]->OnClick();
  Tap(ui::Get<ConsumeCustomItemPopup>(), "_yesButton");
  ASSERT_TRUE(PlayUntil([&] { return Profile().ConsumableInventory().Count() < count; }));
  EXPECT_EQ(Profile().EquippedPattern()->UniqueId(), pattern);
  Wait(0.5);
  ui.Picture("quick_pattern_put_on");
  Tap(cards, "_customs/Decals");
  ASSERT_TRUE(Stack().IsOnTop(cards));
  // Empties the held items on the server while the popup is open. The resync has to clear the
  // cards already on show.
  EditPlayer([](Json& user) { user.Set("inventoryItems", Json::Array{}); });
  Resync();
  EXPECT_TRUE(held().empty());
  ui.Picture("quick_no_decals");
  Tap(cards, "_equipCards[0]/_button");
  EXPECT_FALSE(ui.Visible(cards, "_itemsPanel"));
  // As with the cards of the shell panel, the search must succeed, for its result is dereferenced
  // at once.
  const auto option = [&](const auto& fits) {
    const auto all = world.FindAll<PowerUpCardOption>();
    return *std::ranges::find_if(
        all, [&](const auto& each) { return each->ActiveInHierarchy() && fits(*each); });
  };
  Tap(option([&](const auto& each) { return each.Data() == first; }), "_unequipButton");
  EXPECT_FALSE(Profile().BattleDeck()[0]);
  // Runs after the first card has left the deck, so that card may be picked again if some are
  // left. The check is therefore against the card found here, and not against a card that must
  // differ from the first.
  const auto spare = option([&](const PowerUpCardOption& each) {
    return each.Count() > 0 && !std::ranges::count(Profile().BattleDeck(), each.Data());
  });
  const Def<PowerUpCardData> chosen = spare->Data();
  Tap(spare, "_equipButton");
  EXPECT_EQ(Profile().BattleDeck()[0], chosen);
  ui.PressBack();
  ui.Settle();

  Tap(levels, "_equipAmmoCardItems[1]/_button");
  const Ref<QuickEquipAmmoPopup> shells = ui::Get<QuickEquipAmmoPopup>();
  ASSERT_TRUE(Stack().IsOnTop(shells));
  ui.Picture("quick_ammo");
  for (const auto& each : world.FindAll<AmmoOption>()) {
    if (!each->ActiveInHierarchy() || !ui.Visible(each, "_equipButton")) continue;
    Tap(each, "_equipButton");
    // The option's data is the measure, so the test does not depend on which shells come first in
    // the popup.
    EXPECT_EQ(Profile().EquippedAmmos()[1]->Data(), each->Data());
    break;
  }
  ui.PressBack();
  ui.Settle();

  Tap(levels, "tankInfos[1]/_ammoButton");
  EXPECT_TRUE(Stack().IsActiveScreen(Screens::Store));
  ui.Picture("prepare_buy_shells");
  ui.PressBack();
  ui.Settle();
  EXPECT_TRUE(Stack().IsOnTop(levels));
  ExpectBothSidesAgree();
  // Taken once both sides agree, so a difference after the resync would mean that something was
  // not kept.
  const auto troop = Holdings(Profile());
  Resync();
  EXPECT_EQ(Holdings(Profile()), troop);
}

TEST_F(LoadoutTest, VipAmmunitionLeavesTheLoadoutWhenVipEnds) {
  Enter();
  const Ref<LevelSelectController> levels = ui::Get<LevelSelectController>();
  levels->OpenSingle(nullptr);
  ui.Settle();
  const auto vip = Profile().EquippedAmmos()[0];
  // Marks the shells already loaded as Vip in their data, so the slot itself is not touched before
  // the check of the date.
  vip->Data()->SetRarity("Vip");
  Profile().SetVipEndingDate(App::ServerTime().AddDays(1));
  Wait(0.2);
  EXPECT_EQ(Profile().EquippedAmmos()[0], vip);
  // An end that equals the present moment counts as over. The half second lets the page notice it
  // and unload the shells; the tip then appears at the same slot.
  Profile().SetVipEndingDate(App::ServerTime());
  Wait(0.5);
  EXPECT_NE(Profile().EquippedAmmos()[0], vip);
  EXPECT_TRUE(ui.Visible(levels, "_equipVipAmmoTips[0]"));
  ExpectBothSidesAgree();
}

TEST_F(LoadoutTest, TheCardsLeadANewcomerToTheStoreOnlyAfterHisFirstGift) {
  Enter({.battles = 4});
  for (const bool hasSeenGift : {false, true}) {
    // Each round starts without tutorial records, so the first one stands for a player who has not
    // had his gift, and the second adds just that record.
    Profile().Tutorials() = {};
    if (hasSeenGift) Profile().Tutorials() = {{"VictoryGift", {1}}};
    QuickEquip::ShowPowerUpCards(0);
    ui.Settle();
    const auto cards = ui::Get<QuickEquipPowerUpCards>();
    EXPECT_EQ(ui.Get<Button>(cards, "_getMorePowerUpsButton").Interactable(), hasSeenGift);
    ui.Picture(hasSeenGift ? "quick_cards_with_store" : "quick_cards_without_store");
    // Closes the popup, so that the next round opens it anew with the changed records.
    Stack().Back();
    ui.Settle();
  }
}

}  // namespace
