/*
 * Drives the bottom bar of the home screen through taps, drags and direct calls, and checks the
 * troop, the status bars over the tanks and the marks on the buttons. Most tests sign in with
 * Enter, change the profile or touch a slot, let some time run and then compare the profile with
 * what is on the screen. Several also call Resync, which brings the player's state anew, to prove
 * that a change was kept beyond the local profile. Marks are worked out when the bar is shown, so
 * helpers call Show before they read them.
 */
#include <random>

#include "app/catalogue.h"
#include "app/clock.h"
#include "app/menu_flags.h"
#include "battle/layers.h"
#include "commerce/store/window/store_window.h"
#include "data/customs/tank_customs_data.h"
#include "data/gear/drone_data.h"
#include "data/progress/rank_data.h"
#include "data/store/order_collection.h"
#include "data/tanks/tank_item.h"
#include "data/tanks/tank_upgrades.h"
#include "engine/base/strings.h"
#include "engine/graphics/camera.h"
#include "engine/physics/collider.h"
#include "engine/storage/settings.h"
#include "garage/bottom_bar/activity_customs.h"
#include "garage/bottom_bar/troop_slot_view.h"
#include "garage/customs/decorate_window.h"
#include "garage/display/garage_tank_select_controller.h"
#include "garage/home/home_fixture.h"
#include "garage/tank_list/new_tanks.h"
#include "garage/troop/tank_status_bar.h"
#include "garage/troop/troop_rules.h"
#include "garage/upgrades/customs_store_window.h"
#include "garage/upgrades/upgrade_list_window.h"
#include "metagame/session/metagame_handler_client.h"
#include "profile/inventory/inventory.h"
#include "support/engine/hand.h"
#include "ui/messages/notifications_controller.h"

namespace {

using testing::ElementsAre;

TroopSlotView& SlotView(int slot) { return Home::Bottom()->SlotView(slot); }

// Each slot's tank with what it wears, and the equipped slot.
std::vector<std::string> TroopOf(const User::LocalProfile& profile) {
  // The result is plain text, so a troop taken before a Resync can be compared with the one after
  // it, even if the objects have been replaced. With three slots it has four lines, the last being
  // the equipped index.
  std::vector<std::string> lines;
  // A tank that lacks a piece gives an empty id, so wearing nothing compares equal on both sides.
  const auto idOf = [](const auto& piece) { return piece ? piece->Id() : UniqueId(); };
  for (const auto& tank : profile.EquippedTanks()) {
    lines.push_back(!tank ? ""
                          : fmt::format("{} {} {} {}", tank->Name(), idOf(tank->EquippedPattern()),
                                        idOf(tank->EquippedDecal()), idOf(tank->EquippedDrone())));
  }
  lines.push_back(std::to_string(profile.EquippedTankIndex()));
  return lines;
}

TEST_F(Home, ANewPlayerHasOneTankAndNoMarks) {
  Enter({.battles = 1});
  EXPECT_TRUE(SlotView(0).card->ActiveInHierarchy());
  EXPECT_FALSE(SlotView(1).card->ActiveInHierarchy());
  // ActiveSelf looks at the mark's own switch, so a hidden parent cannot make this pass by
  // accident.
  for (const char* mark : {"_hasFreeItem", "_canUpgrade", "_canUpgradeT"})
    EXPECT_FALSE(ui.Part(Bottom(), mark).ActiveSelf()) << mark;
  ui.Picture("home_new_player");
}

TEST_F(Home, TheVeteransTroopStandsInTheHall) {
  Enter();
  for (const auto& slot : App::Get<GarageTankSelectControllerList>().All())
    EXPECT_TRUE(slot->TankInstance());
  // The picture is taken a second later, when the hall has had time to settle.
  Wait(1);
  ui.Picture("home_veteran");

  // The first tap chooses the tank. It has an upgrade to offer, so the second leads there.
  Hand(world).Tap(SlotView(2).button);
  Wait(0.5);
  Hand(world).Tap(SlotView(2).button);
  Wait(0.5);
  EXPECT_TRUE(Stack().IsActiveScreen(Screens::CustomsStore));
  Rest();
  // The index must still be 2 after the state is fetched again, so the tap has to have reached the
  // server.
  Resync();
  EXPECT_EQ(Profile().EquippedTankIndex(), 2);
  EXPECT_TRUE(SlotView(2).equippedMark->ActiveInHierarchy());

  // The features that come later bring these entries; all of them fit beside the chests.
  for (const char* part :
       {"_tankStoreButton", "_upgradeButton", "_decorateButton", "_commanderButton",
        "_socialButton", "_troopButton", "_upgradeDiscountPanel", "_teamBattleTipGo", "_squadWaits",
        "_hasSocialNews"}) {
    ui.Part(Bottom(), part).SetActive(true);
  }
  // The tip over the first slot takes room as well, so it belongs in the picture of the fullest
  // bar.
  SlotView(0).tipContent->SetActive(true);
  ui.Picture("home_all_entries");

  Wait(0.1);
  Hand(world).Tap(ui.Part(Bottom(), "_storeButton"));
  EXPECT_TRUE(Stack().IsActiveScreen(Screens::Store));
}

TEST_F(Home, AStatusFloatsOverEachTankInTheHall) {
  Enter();
  Wait(1);
  // The position is read anew at each call, because the bars move along with their tanks.
  const auto place = [](int slot) {
    return Vector2(Bottom()->GetTankStatusBar(slot).Object().Position());
  };
  const auto isSeen = [this](int slot) {
    return ui.Visible(Bottom()->GetTankStatusBar(slot), "_name");
  };
  for (int slot = 0; slot < 3; ++slot) {
    EXPECT_TRUE(isSeen(slot)) << slot;
    EXPECT_EQ(ui.TextOf(Bottom()->GetTankStatusBar(slot), "_name"),
              ToUpper(Profile().EquippedTanks()[slot]->Title()));
    // The bar must be centred over its tank's button, to within one pixel across the screen.
    const Rect status =
        RectOf(ui.Part(Bottom()->GetTankStatusBar(slot), "_lockButton")).ScreenRect();
    EXPECT_NEAR(status.Center().x, place(slot).x, 1) << slot;
  }

  // The tanks change places, and so do their names.
  const Vector2 middle = place(0), aside = place(1);
  Hand(world).Tap(ui.Part(Bottom()->GetTankStatusBar(1), "_lockButton"));
  Wait(2);
  EXPECT_EQ(Profile().EquippedTankIndex(), 1);
  EXPECT_LT(glm::distance(place(1), middle), 20);
  EXPECT_LT(glm::distance(place(0), aside), 20);

  // Something comes between one of them and the camera.
  SceneObject& wall = world.Create("Wall");
  wall.layer = Layers::IgnoreRaycast;
  const Vector3 tank = App::Get<GarageTankSelectControllerList>().All()[0]->Object().Position();
  // The wall stands a fifth of the way from the first tank to the camera, so it hides that tank's
  // bar and leaves the next one in view.
  wall.SetPosition(Lerp(tank, Camera::Main()->Object().Position(), 0.2f));
  BoxCollider& box = wall.AddComponent<BoxCollider>();
  box.size = {3, 20, 3};
  box.Reshape();
  Wait(0.1);
  EXPECT_FALSE(isSeen(0));
  EXPECT_TRUE(isSeen(1));

  // The lesson that counts up the tank's power ends when the player leaves the home.
  Bottom()->GetTankStatusBar(1).SetPowerUpPanelState(true);
  EXPECT_FALSE(isSeen(1));
  // Going to another page and back is what ends the lesson; nothing here calls
  // SetPowerUpPanelState(false).
  ui.Tap(Bottom(), "_battleButton");
  ui.Settle();
  Rest();
  EXPECT_TRUE(isSeen(1));
}

TEST_F(Home, StyleOpensWithTheTankThatWasJustChosen) {
  Enter();
  Hand(world).Tap(SlotView(2).button);
  // Half a second is enough for the choice, and the style page is then opened without a visit
  // elsewhere.
  Wait(0.5);
  ui.Tap(Bottom(), "_decorateButton");
  Wait(1);
  EXPECT_TRUE(Stack().IsActiveScreen(Screens::DecorateScreen));
  EXPECT_EQ(Profile().EquippedTankIndex(), 2);
}

TEST_F(Home, TheChosenTankIsInUseAgainAfterALookAtTheUpgradesOfOthers) {
  Enter();
  // The first tap chooses the tank and the second opens its upgrades, so the loop ends on the
  // store page that the next check requires.
  for (int tap = 0; tap < 2; ++tap) {
    Hand(world).Tap(SlotView(2).button);
    Wait(0.6);
  }
  ASSERT_TRUE(Stack().IsActiveScreen(Screens::CustomsStore));
  UpgradeListWindow& upgrades = ui::Get<CustomsStoreWindow>()->UpgradeList();
  // The upgrade list turns to the tank in slot 1, which puts that tank in use for as long as the
  // page is open.
  upgrades.SetTargetTank(Profile().EquippedTanks()[1]->Data());
  upgrades.TrySelectTank();
  EXPECT_EQ(Profile().EquippedTankIndex(), 1);
  // The state is fetched while the other tank is in use. Leaving the page must still bring back
  // slot 2, and EquippedTank must agree with the index.
  Resync();
  Rest();
  EXPECT_EQ(Profile().EquippedTankIndex(), 2);
  EXPECT_EQ(Profile().EquippedTank(), Profile().EquippedTanks()[2]);
}

TEST_F(Home, TheTroopIsEditedByTaps) {
  Enter();
  // This is a copy of the list, so the later checks can name the tanks by the slots they had at
  // the start.
  const auto before = Profile().EquippedTanks();
  Bottom()->SetEditing(true);
  ui.Tap(SlotView(0), "button");
  Bottom()->RefreshTankStatusBarAlertState();  // The choice outlasts news of the troop.
  ui.Picture("troop_exchange");
  // Slots 0 and 2 change places. The tank in use stays the same one, although it now stands in
  // slot 2.
  ui.Tap(SlotView(2), "exChangeButton");
  EXPECT_THAT(Profile().EquippedTanks(), ElementsAre(before[2], before[1], before[0]));
  EXPECT_EQ(Profile().EquippedTank(), before[0]);

  // Slots 0 and 2 are emptied first. The last tank, in slot 1, cannot be removed, so the third tap
  // changes nothing.
  for (int slot : {0, 2, 1}) ui.Tap(SlotView(slot), "removeButton");
  EXPECT_THAT(Profile().EquippedTanks(), ElementsAre(nullptr, before[1], nullptr));
  Bottom()->HidEquipButtons(true);
  // This tank is already in slot 1. Equipping it again must not give it a second place, so the
  // count stays at 1.
  App::SelectedTank() = before[1];
  ui.Tap(SlotView(0), "equipButton");
  EXPECT_EQ(Profile().EquippedTankCount(), 1);
  App::SelectedTank() = before[2];
  ui.Tap(SlotView(0), "equipButton");
  EXPECT_THAT(Profile().EquippedTanks(), ElementsAre(before[2], before[1], nullptr));
  ui.Picture("troop_editing");

  // A dropped card selects the slot under it, and moves no tank.
  Hand hand(world);
  hand.Press(SlotView(0));
  // The drag is the difference between two screen points, so the card ends exactly over slot 1
  // wherever the layout puts the slots.
  hand.MoveBy(Spot(SlotView(1)).pixel - Spot(SlotView(0)).pixel);
  EXPECT_EQ(ui.TextOf(Bottom(), "_draggedCard/_name"), ToUpper(before[2]->Title()));
  EXPECT_TRUE(
      RectOf(ui.Part(Bottom(), "_draggedCard")).ContainsScreenPoint(Spot(SlotView(1)).pixel));
  // Letting go puts the tank of slot 1 in use. The dragged card vanishes and the troop keeps its
  // order.
  hand.Release();
  EXPECT_EQ(Profile().EquippedTank(), before[1]);
  EXPECT_FALSE(ui.Visible(Bottom(), "_draggedCard"));
  EXPECT_THAT(Profile().EquippedTanks(), ElementsAre(before[2], before[1], nullptr));
}

TEST_F(Home, AnyOrderOfTroopChangesKeepsItSoundOnBothSides) {
  Enter();
  // The seed is fixed and the engine's output is laid down by the standard, so a failing run can
  // be repeated step for step.
  std::mt19937 random(7);
  for (int round = 0; round < 4; ++round) {
    // The reference is taken anew in each round, because the Resync at the end of a round may put
    // another profile in its place.
    User::LocalProfile& profile = Profile();
    const auto tanks = profile.Inventory().Items<TankItem>();
    // Patterns that are not in use are put on first, so that the steps below have something to
    // carry along or to lose.
    for (const auto& pattern : profile.Inventory().Items<TankPatternItem>()) {
      if (!std::ranges::count(profile.EquippedPatterns(), pattern))
        profile.SetEquippedPattern(pattern);
    }
    for (int step = 0; step < 12; ++step) {
      // This records what each tank wore just before the step, for the comparison after it.
      std::map<std::shared_ptr<TankItem>, std::shared_ptr<TankPatternItem>> worn;
      for (const auto& tank : tanks) worn[tank] = tank->EquippedPattern();
      // Of the four kinds, 0 removes, 1 equips, and both 2 and 3 exchange, so exchanges come up
      // twice as often. a and b may be equal, which also tries the exchange of a slot with itself.
      const int a = random() % 3, b = random() % 3, kind = random() % 4;
      if (kind == 0) Troop::Remove(profile, a);
      if (kind == 1) Troop::Equip(profile, a, tanks[random() % tanks.size()]);
      if (kind > 1) Troop::Exchange(profile, a, b);

      // The index and the tank in use must name the same tank after every step, even when that
      // tank was removed or moved.
      ASSERT_EQ(profile.EquippedTanks().at(profile.EquippedTankIndex()), profile.EquippedTank());
      for (const auto& tank : tanks) {
        // A tank may stand in one slot at most. While it stands in the troop it keeps its pattern,
        // and outside it wears none. After an exchange, for example, both tanks must still wear
        // what worn holds for them.
        const auto places = std::ranges::count(profile.EquippedTanks(), tank);
        ASSERT_LE(places, 1);
        ASSERT_EQ(tank->EquippedPattern(), places ? worn[tank] : nullptr);
      }
    }
    const auto troop = TroopOf(profile);
    // The server is given time to answer. A refusal would replace the profile object, which the
    // comparison of addresses below detects.
    Wait(3);
    ASSERT_EQ(&Profile(), &profile) << "The server has refused a change";
    Resync();
    EXPECT_EQ(TroopOf(Profile()), troop);
  }
}

TEST_F(Home, TheUpgradeMarksFollowMoneyAndOrders) {
  Enter();
  // The marks count commanders too. Without fragments, none can be activated or trained.
  EditPlayer([](Json& player) { player.Set("tokenCollection", Json::Object{}); });
  Resync();
  Rest();
  // The marks are gathered in the order of this list, with the two tips of slot 1 last.
  // ElementsAre depends on that order.
  const auto marks = [&] {
    Bottom()->Show();
    std::vector<std::string> shown;
    for (const char* mark : {"_arrivedUpgrade", "_canUpgradeT", "_UpgradIngT", "_arrivedCustom",
                             "_canUpgrade", "_UpgradIng"}) {
      if (ui.Part(Bottom(), mark).ActiveSelf()) shown.push_back(mark);
    }
    if (SlotView(1).claimTip->ActiveSelf()) shown.push_back("claimTip");
    if (SlotView(1).upgradeTip->ActiveSelf()) shown.push_back("upgradeTip");
    return shown;
  };
  // Without orders and with the veteran's money, only the marks for a possible upgrade are lit.
  Profile().Orders().Clear();
  EXPECT_THAT(marks(), ElementsAre("_canUpgradeT", "_canUpgrade", "upgradeTip"));
  // Every source of payment has to go, the points kept by each tank included, or an upgrade could
  // still be afforded and its mark would stay.
  Profile().SetSoftCurrency(0);
  Profile().SetHardCurrency(0);
  Profile().SetTechPoints(0);
  for (const auto& tank : Profile().Inventory().Items<TankItem>()) tank->SetTechPoints(0);
  EXPECT_THAT(marks(), ElementsAre());

  // Both end times lie a day ahead, so the order counts as under way until Deliver is called.
  const DateTime now = App::ServerTime(), later = now.AddDays(1);
  const OrderPtr order = Framework::MakeTask<StoreOrder>(
      Profile().EquippedTanks()[1]->GetBuyablePartUpgrade(TankPartName::Engine), later, later, now);
  Profile().Orders().Add(order);
  EXPECT_THAT(marks(), ElementsAre("_UpgradIngT", "_UpgradIng"));
  // The tip is checked before marks calls Show, so the delivery itself has to light it.
  order->Deliver();
  EXPECT_TRUE(SlotView(1).claimTip->ActiveSelf());
  EXPECT_THAT(marks(), ElementsAre("_arrivedUpgrade", "_arrivedCustom", "claimTip"));

  // The button leads to what has arrived, and not to what is still under way.
  Profile().Orders().Add(Framework::MakeTask<StoreOrder>(
      Profile().EquippedTanks()[0]->GetBuyablePartUpgrade(TankPartName::Engine), later, later,
      now));
  // Slot 0 now has an order under way and slot 1 has one that arrived. The button must choose slot
  // 1, although slot 0 comes first.
  Bottom()->Show();
  ui.Tap(Bottom(), "_upgradeButton");
  EXPECT_EQ(Profile().EquippedTankIndex(), 1);
}

TEST_F(Home, ATankThatWasUnlockedIsMarkedAndOneThatWasGivenIsNot) {
  Enter({.battles = 4});
  const auto tankNamed = [](std::string_view name) {
    return Catalogue::Current().Find<TankData>(name);
  };
  const auto isMarked = [&] {
    Bottom()->Show();
    return ui.Part(Bottom(), "_unlockedNewTankAlert").ActiveSelf();
  };
  // Both tanks are remembered, but one is then given and the other is reached by score. The mark
  // must follow the second only, and go out when that one has been seen.
  NewTanks::Remember(std::array{tankNamed("Anvil"), tankNamed("Longbill")});
  Profile().Inventory().Add(tankNamed("Longbill")->CreateItem(), 1);
  EXPECT_FALSE(isMarked());
  // The stats are a copy, so the new score counts only once SetStats hands it back.
  User::BattleStats stats = Profile().Stats();
  stats.Score = static_cast<int>(Catalogue::Current().Find<RankData>("Corporal")->ScoreNeeded());
  Profile().SetStats(stats);
  EXPECT_TRUE(isMarked());
  NewTanks::MarkSeen(*tankNamed("Anvil"));
  EXPECT_FALSE(isMarked());
}

TEST_F(Home, ANewSlotIsAnnouncedOnce) {
  Enter({.battles = 1});
  Settings& settings = Service<Settings>();
  // The toast is found by its localized text, so the check holds in whichever language is in use.
  const auto announced = [&] {
    Bottom()->Show();
    Wait(0.3);
    return std::ranges::any_of(
        ui::Get<NotificationsController>()->Notifications(), [](auto& toast) {
          return toast.message == LocalizationKey("troop.slotUnlocked").GetLocalized();
        });
  };
  settings.SetInt("FirstSlotPop", 1);
  EXPECT_FALSE(announced());
  // Score and battles are raised one after the other, to show that neither is enough alone.
  User::BattleStats stats = Profile().Stats();
  stats.Score = static_cast<int>(Catalogue::Current().Find<RankData>("Sergeant")->ScoreNeeded());
  Profile().SetStats(stats);
  EXPECT_FALSE(announced()) << "It needs battles too";
  stats.Battles = 3;
  Profile().SetStats(stats);
  EXPECT_FALSE(announced()) << "The new rank is still being celebrated";
  // Rest closes the celebration of the rank, which has held the announcement back.
  Rest();
  EXPECT_TRUE(announced());
  // The setting moves from 1 to 2 along with the announcement, which records that it was made.
  EXPECT_EQ(settings.GetInt("FirstSlotPop"), 2);
}

TEST_F(Home, OnlySomeActivitiesSkipTheCustomsOfTheStore) {
  const Def<TankPatternData> sold =
      *std::ranges::find_if(Catalogue::Current().tankPatterns, [](const auto& pattern) {
        return pattern->BaseStoreInfo().HardCurrency().OriginalValue() > 0;
      });
  const Def<TankDecalData> prize = Catalogue::Current().tankDecals[0];
  // The price is cleared, so this decal is surely not one that the store sells.
  prize->SetBaseStoreInfo({});
  const std::vector ids{sold->UniqueId(), prize->UniqueId()};

  ActivityCustomsCollector found;
  // With true, the pieces that the store sells are left out of the ids that follow; the later
  // Begin, without it, takes all of them.
  found.Begin(ActityCustomsType::Passport, true);
  found.Add(ids);
  found.Begin(ActityCustomsType::Gashapon);
  found.Add(ids);
  // The pattern is found once, from the second activity, and the decal twice. Each Begin opens a
  // record of its own, so the first holds one id and the second both.
  EXPECT_THAT(found.patterns, ElementsAre(ids[0]));
  EXPECT_THAT(found.decals, ElementsAre(ids[1], ids[1]));
  EXPECT_THAT(found.records[0].ids, ElementsAre(ids[1]));
  EXPECT_EQ(found.records[1].ids, ids);
}

}  // namespace
