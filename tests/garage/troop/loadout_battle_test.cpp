// What the player sets up before a battle is what he fights with.
#include "app/scenes.h"
#include "app/services.h"
#include "battle/modes/game_status.h"
#include "battle/records/battle_profile.h"
#include "battle/session/tank_network_manager.h"
#include "battle/tank/tank_controller.h"
#include "data/gear/ammo_data.h"
#include "data/gear/power_up_card_data.h"
#include "data/tanks/tank_item.h"
#include "garage/bottom_bar/garage_botton_bar.h"
#include "garage/level_select/level_select_controller.h"
#include "garage/modes/mode_item.h"
#include "garage/modes/mode_select_window.h"
#include "garage/quick_equip/gear_option.h"
#include "garage/quick_equip/tank_equip_item.h"
#include "match/leave_battle.h"
#include "support/game/app_with_rooms_test.h"
#include "support/game/holdings.h"
#include "support/ui/ui_driver.h"
#include "ui/screen_manager.h"

namespace {

// Changes one tank, one card and one kind of shells on the page before a battle, then fights with
// them and compares lists of ids at each stage. LoadoutOf flattens a profile into one vector, so a
// single comparison covers the client's profile, the room's copy and the profile after a resync.
// The helpers that tap or go back play on for half a second, so the next step finds the page
// already open. The stages build on each other: the list taken after the changes is the measure
// for all that follows.
class LoadoutBattleTest : public AppWithRoomsTest {
 protected:
  // The tanks, cards and shells, slot by slot.
  static std::vector<UniqueId> LoadoutOf(const User::Profile& player) {
    // An empty slot of tanks or shells still gives a default id, so an index means the same slot
    // in two lists. Without it one empty tank slot would shift all ids after it.
    std::vector<UniqueId> ids;
    for (const auto& tank : player.EquippedTanks())
      ids.push_back(tank ? tank->UniqueId() : UniqueId());
    for (const Def<PowerUpCardData>& card : player.BattleDeck()) ids.push_back(IdOf(card));
    for (const auto& shells : player.EquippedAmmos())
      ids.push_back(shells ? shells->UniqueId() : UniqueId());
    return ids;
  }
  void Tap(ui::Driver::Owner owner, std::string_view part) {
    ui.Tap(owner, part);
    PlayFor(0.5);
  }
  void Back() {
    ui.PressBack();
    PlayFor(0.5);
  }
  // In the last visible cell that offers this button.
  template <class Cell>
  void TapLast(std::string_view button) {
    auto cells = world.FindAll<Cell>();
    std::erase_if(cells, [&](const auto& cell) {
      return !cell->ActiveInHierarchy() || !ui.Visible(cell, button);
    });
    // back() must not be called on an empty vector. The assertion leaves only this helper, not the
    // test that called it.
    ASSERT_FALSE(cells.empty()) << "Nothing offers " << button;
    Tap(cells.back(), button);
  }

  ui::Driver ui{world};
};

TEST_F(LoadoutBattleTest, TheChosenLoadoutFightsAndSurvivesAReconnect) {
  SignInAs(LocalServer::ReadyPlayer::Veteran());
  ReachHome();
  const std::vector<UniqueId> before = LoadoutOf(Profile());
  Tap(ui::Get<GarageBottonBar>(), "_battleButton");
  Tap(ui::Get<ModeSelectWindow>()->Cards().at(0), "_button");
  const Ref<LevelSelectController> levels = ui::Get<LevelSelectController>();

  Tap(levels, "tankInfos[0]/_button");
  TapLast<TankEquipItem>("_replaceButton");
  Back();
  Tap(levels, "_equipCardItems[1]/_button");
  TapLast<PowerUpCardOption>("_unequipButton");
  TapLast<PowerUpCardOption>("_equipButton");
  Back();
  Tap(levels, "_equipAmmoCardItems[2]/_button");
  TapLast<AmmoOption>("_equipButton");
  Back();
  const std::vector<UniqueId> chosen = LoadoutOf(Profile());
  int changed = 0;
  // Each slot that differs adds 1. A tank taken from the reserve, a card and a kind of shells give
  // 3; a swap of two tanks within the troop would change two slots and give 4.
  for (size_t i = 0; i < chosen.size(); ++i) changed += chosen[i] != before[i];
  EXPECT_EQ(changed, 3);

  Resync();
  EXPECT_EQ(LoadoutOf(Profile()), chosen);
  ReachHome();
  Tap(ui::Get<GarageBottonBar>(), "_battleButton");
  Tap(ui::Get<ModeSelectWindow>()->Cards().at(0), "_button");
  // The tank of the highest tier goes first.
  const UniqueId first = Profile().EquippedTank()->UniqueId();
  ui.Tap(levels, "_singleBattleButton");
  // The client's own tank is read right after this, so the wait has to succeed before the test
  // goes on.
  ASSERT_TRUE(PlayWithRooms([] {
    return App::State() == App::AppState::Battle && Session().SpawnedOnClient().size() >= 7 &&
           !Session().StopRegisteringInputs();
  }));
  EXPECT_EQ(Session().LocalController()->Tank()->UniqueId(), first);
  InRoom([&] {
    // The room has read it from the server's record.
    const TankController& player = *Session().ValidPlayerControllers().front();
    EXPECT_EQ(player.Tank()->UniqueId(), first);
    EXPECT_EQ(LoadoutOf(player.UserProfile()->Profile()), chosen);
    // Brings the end of the match near, so that the wait for IsMatchOver below can finish.
    Session().Status()->SetGameTime(1);
  });
  ASSERT_TRUE(PlayWithRooms([&] { return Session().IsMatchOver() && hosted->IsEmpty(); }));
  // As if he had come back with another one: leaving changes no tank.
  Profile().ChangeEquippedTankByIndex(Profile().EquippedTankIndex() == 0 ? 1 : 0);
  // Index 0 has become 1, and any other has become 0. Only the choice of the tank has moved, so
  // the slots must still equal the chosen list after leaving.
  const UniqueId driven = Profile().EquippedTank()->UniqueId();
  EXPECT_NE(driven, first);
  LeaveBattle();
  Settle();
  EXPECT_EQ(Profile().EquippedTank()->UniqueId(), driven);
  EXPECT_EQ(LoadoutOf(Profile()), chosen);
  Resync();
  EXPECT_EQ(LoadoutOf(Profile()), chosen);
  EXPECT_EQ(Holdings(Profile()), Holdings(server->Player(kPlayer)));
}

}  // namespace
