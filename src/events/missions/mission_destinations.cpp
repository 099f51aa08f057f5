/*
 * Takes the player from a mission to the garage page where it can be advanced. GoToDestination
 * picks one jump for a destination and returns with it; some jumps show a screen and then switch
 * on a pointing hand there. CanUpgradeAt and OpenUpgradeStoreAt deal with the two upgrade tabs,
 * one asking whether something can be bought and the other opening the store. Nothing is stored
 * here: the state lies in the windows, the garage controllers and the profile.
 */
#include "events/missions/mission_destinations.h"

#include "app/services.h"
#include "app/session.h"
#include "commerce/store/window/store_window.h"
#include "data/tanks/tank_item.h"
#include "garage/bottom_bar/garage_botton_bar.h"
#include "garage/garage_controllers.h"
#include "garage/home/garage_home.h"
#include "garage/home/shortcuts.h"
#include "garage/modes/mode_select_window.h"
#include "garage/troop/upgrade_news.h"
#include "garage/upgrades/customs_store_window.h"
#include "profile/local_profile.h"
#include "social/clans/social_window.h"
#include "ui/screen_manager.h"

namespace {

// The flag makes a hand point at the item when the store has opened.
void OpenStoreChests(bool StoreWindow::*tip) {
  // `tip` points to a member of the window, so one helper serves both the free chest and the ads
  // flag.
  const auto store = ui::Get<StoreWindow>();
  (*store).*tip = true;
  // The flag and the page are set before the store is asked to show.
  store->ShowChests();
  App::ScreenManager()->ShowScreen(Screens::Store);
}

}  // namespace

void App::GoToDestination(MissionDestination destination, int trigger) {
  GameScreen::ScreenManager* screens = ScreenManager();
  // Without a screen manager there are no menus to move in. The check covers all destinations, so
  // no window is touched when the player has to stay.
  if (!screens || !screens->CanDismissExternal()) return;
  switch (destination) {
    case MissionDestination::Back:
      return screens->Back();
    case MissionDestination::GarageHint:
      screens->ShowScreen(Screens::GarageHome);
      // The hand belongs to the bottom bar, so home is shown first and the hand is switched on
      // after it.
      return ui::Get<GarageBottonBar>()->ActiveMissionHandPanel(true);
    case MissionDestination::SevenDays:
      return Utils::GoToSevenDaysWindow();
    case MissionDestination::SocialHint:
      screens->ShowScreen(Screens::Social);
      return ui::Get<SocialWindow>()->ActiveMissionHandPanel(true);
    case MissionDestination::FreeForAll:
      return Utils::GoToBattleForMode(ModeCardType::FreeForAll);
    case MissionDestination::TeamDeathmatch:
      // This mode and Conquest lead to their individual cards.
      return Utils::GoToBattleForMode(ModeCardType::TeamDeathmacth_Individual);
    case MissionDestination::Conquest:
      return Utils::GoToBattleForMode(ModeCardType::Conquest_Individual);
    case MissionDestination::Challenge:
      return Utils::GoToBattleForMode(ModeCardType::Challenge);
    case MissionDestination::ModeSelection:
      return screens->ShowScreen(Screens::SelectionMode);
    case MissionDestination::SupplyBoxes:
      return Utils::GoToSupplyBoxes();
    case MissionDestination::FreeChestTip:
      return OpenStoreChests(&StoreWindow::FreeChestMissionTipAcice);
    case MissionDestination::AdsTip:
      return OpenStoreChests(&StoreWindow::AdsMissionTipAcice);
    case MissionDestination::TowerOfFortune:
      return Utils::GoToTowerOfFortuneEntry();
    case MissionDestination::TankStore:
      return ui::Get<GarageBottonBar>()->GoToTankStore();
    case MissionDestination::BattlePack:
      return Utils::GoToBattlePack();
    case MissionDestination::LegendaryChest:
      return Utils::GoToLegendaryChest();
    case MissionDestination::EquipTankOrBattle:
      // The one destination that uses `trigger`; the others ignore it.
      return Utils::GoToEquipTankOrBattle(trigger);
    case MissionDestination::RequestExpedite:
      return Utils::GoToRequestExpedite();
    case MissionDestination::StoreOffers:
      screens->Back();  // The way back from the store leads past the missions.
      ui::Get<StoreWindow>()->ShowOffers();
      return screens->ShowScreen(Screens::Store);
  }
}

// Looks up the player's own tank by its id, because what can be upgraded depends on that one and
// not on the item passed in.
bool App::CanUpgradeAt(const TankItem& tank, UpgradeTab tab) {
  const auto own = UserProfile().Inventory().Find<TankItem>(tank.UniqueId());
  // Any tab other than UpgradeParts is answered by the tech tree's news.
  return tab == UpgradeTab::UpgradeParts ? Utils::CanTankUpgrade(own)
                                         : UpgradeNews::Of(own).techAffordable;
}

void App::OpenUpgradeStoreAt(int slot, UpgradeTab tab) {
  using enum CustomsStoreWindow::SellingCustom;
  if (!ScreenManager()) return;
  // The selection moves before the tank is equipped, and it stays moved even if the slot yields no
  // tank.
  GarageControllers()->SelectIndex = slot;
  // When no tank comes back, the store is left alone. Otherwise it opens on the definition of the
  // tank just equipped.
  if (const auto tank = UserProfile().ChangeEquippedTankByIndex(slot))
    ui::Get<CustomsStoreWindow>()->GoToTab(
        tab == UpgradeTab::UpgradeParts ? UpgradeParts : TechTree, tank->Data());
}
