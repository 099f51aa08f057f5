// The cards of the troop's tanks on other pages, and the row of all tanks.
#include "data/tanks/tank_item.h"
#include "engine/fields/mapping.h"
#include "garage/bottom_bar/troop_slot_view.h"
#include "garage/display/garage_tank_select_controller.h"
#include "garage/garage_controllers.h"
#include "garage/home/home_fixture.h"
#include "garage/tech_tree/tech_tree_window.h"
#include "garage/troop/battle_tank_item.h"
#include "garage/troop/tank_list_item.h"
#include "garage/troop_editor/tank_list_window.h"
#include "profile/inventory/inventory.h"

namespace {

// Checks how the cards of the troop show a tank or an empty slot, and which tank the row of all
// tanks selects when it is opened in various ways. The card tests build single cards and set their
// slot by SetSlot, as the page would. The row is compared with TankInTheHall, because choosing a
// tank in the row must change the one on display too.
class TankViewsTest : public Home {
 protected:
  // The layout of the page that shows a card gives it its slot.
  static void SetSlot(auto& card, int slot) {
    // Fills the field through the reader that takes values from Json, so a card needs no setter
    // for its slot. It works for any card with a field of this name.
    engine::Reading().Read(card, Json::Object{{"_tankIndex", slot}});
  }
  std::shared_ptr<TankItem> TankInTheHall() {
    return App::GarageControllers()->GarageTankSelectController()->SelectedTank();
  }
};

TEST_F(TankViewsTest, ACardTellsOfTheTankOrOfTheSlot) {
  Enter({.battles = 0});
  const auto tank = Profile().EquippedTanks()[0];
  Stack().ShowScreen(Screens::TankList);  // It leaves the middle of the screen free.
  ui.Settle();
  ui.Present<TankListItem>("tank_list_item", [&](TankListItem& card) {
    card.SetTankTumbInfo(tank);
    EXPECT_EQ(ui.TextOf(card, "_tankName"), tank->Title());
    EXPECT_TRUE(ui.Visible(card, "_unequipTech"));
  });
  ui.Present<TankListItem>("tank_list_item_locked", [&](TankListItem& card) {
    // With no tank the card tells of its slot, so the slot has to be set before the empty tank is
    // handed over.
    SetSlot(card, 1);
    card.SetTankTumbInfo(nullptr);
    EXPECT_EQ(ui.TextOf(card, "_stateText"), "Rank Private and player level 3");
    EXPECT_FALSE(ui.Visible(card, "tankMessageGo"));
  });

  ui.Present<BattleTankItem>("battle_tank_item",
                             [&](BattleTankItem& card) { EXPECT_EQ(card.Tank(), tank); });
  BattleTankItem& card = ui.Build<BattleTankItem>();
  for (const auto& [slot, shown] : {std::pair(1, true), std::pair(3, false)}) {
    // The slot is changed while the card is off, and the card looks at it when it is switched on.
    // For slot 1 it stays on, though without a tank; for slot 3, past the troop's three slots, it
    // switches itself off.
    card.SetActive(false);
    SetSlot(card, slot);
    card.SetActive(true);
    EXPECT_EQ(card.ActiveSelf(), shown) << slot;
    EXPECT_EQ(card.Tank(), nullptr);
  }
}

TEST_F(TankViewsTest, TheRowOfAllTanksShowsTheSelectedOneInTheHall) {
  Enter();
  const std::shared_ptr<TankItem> equipped = Profile().EquippedTank();
  std::vector<std::shared_ptr<TankItem>> second = Profile().Inventory().Items<TankItem>();
  std::erase_if(second, [](const auto& tank) { return tank->Tier() != 2; });
  // With a single tank of tier 2 the first and the last would be the same, and the two ways of
  // opening the row could not be told apart.
  ASSERT_GT(second.size(), 1);

  Stack().ShowScreen(Screens::TankList);
  ui.Settle();
  const Ref<TankListWindow> list = ui::Get<TankListWindow>();
  EXPECT_EQ(list->SelectedTank(), equipped);
  list->ShowChampionshipTank(2);
  Wait(1);
  // A championship selects the last tank of the tier, and a tournament, below, the first.
  EXPECT_EQ(list->SelectedTank(), second.back());
  EXPECT_EQ(TankInTheHall(), second.back());
  ui.Picture("tank_list");
  list->ShowTournamentTank(2);
  Wait(1);
  EXPECT_EQ(list->SelectedTank(), second.front());

  // It opens on the same tank after a look at its tree, and at any other time on the equipped one.
  ui.Tap(list, "_techTreeButton");
  ui.Settle();
  ASSERT_TRUE(Stack().IsActiveScreen(Screens::TechTreeStore));
  ui.PressBack();
  ui.Settle();
  EXPECT_EQ(list->SelectedTank(), second.front());
  Resync();
  Wait(0.5);
  // Compared by data, as the resync may put new objects in place of the old tanks.
  EXPECT_EQ(list->SelectedTank()->Data(), second.front()->Data());
  ui.Tap(list, "_techTreeButton");
  ui.Settle();
  // Leaves the tree for the home page and not back to the row, so the tank chosen there is dropped
  // and the equipped one returns to the hall.
  Stack().ShowScreen(Screens::GarageHome);
  ui.Settle();
  EXPECT_EQ(TankInTheHall()->UniqueId(), equipped->UniqueId());
  Stack().ShowScreen(Screens::TankList);
  ui.Settle();
  EXPECT_EQ(list->SelectedTank()->UniqueId(), equipped->UniqueId());
}

}  // namespace
