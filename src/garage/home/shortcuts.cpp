/*
 * Takes the player to a place in the garage, or explains why it can't be reached. A shortcut
 * typically asks the profile or a feature's manager first, then either raises a prompt through
 * GameEventsController or shows a screen and tells its window what to point at. The battle
 * shortcuts meet in OpenModeSelection, and the request for clan help searches upgrades before
 * chests. The last two functions are plain queries that change nothing here.
 */
#include "garage/home/shortcuts.h"

#include "app/services.h"
#include "app/session.h"
#include "commerce/store/store.h"
#include "commerce/store/window/store_window.h"
#include "core/analytics/events/progression.h"
#include "data/chests/user_chest_slots.h"
#include "data/modes/mode_data.h"
#include "data/store/order_collection.h"
#include "data/tanks/tank_upgrades.h"
#include "events/gashapon/gashapon_manager.h"
#include "events/missions/missions_tips_popup.h"
#include "garage/battle_pack/battle_pack_manager.h"
#include "garage/bottom_bar/garage_botton_bar.h"
#include "garage/chests/slots/chest_slots_window.h"
#include "garage/chests/slots/supply_boxes_screen.h"
#include "garage/home/garage_home.h"
#include "garage/left_panel/garage_left_panel.h"
#include "garage/modes/mode_select_window.h"
#include "garage/tech_tree/tech_tree_window.h"
#include "garage/toasts/game_events_controller.h"
#include "garage/troop/troop_screens.h"
#include "garage/upgrades/customs_store_window.h"
#include "profile/local_profile.h"
#include "social/clans/clan_help_manager.h"
#include "ui/screen_manager.h"

namespace {

using GameEvents = GameEventsController::GameEvents;

// Wherever the player comes from, the hints are on the garage's home.
void GoHome() { App::ScreenManager()->ShowScreen(Screens::GarageHome); }

void OpenModeSelection(ModeCardType type) {
  const auto window = ui::Get<ModeSelectWindow>();
  // The type and the one-time handler are set before the screen is shown, so the end of the
  // transition can't come before them.
  window->selectModeType = type;
  window->EventOnOpenTransitionFinished.BindOnce(window.Get(),
                                                 &ModeSelectWindow::ShowChallengeModeToSelect);
  App::ScreenManager()->ShowScreen(Screens::SelectionMode);
}

void ShowHelpTip() {
  const auto popup = ui::Get<MissionsTipsPopup>();
  popup->ShowHelpInfo();
  App::ScreenManager()->AppendNewWindow(popup);
}

// The first paid order for an upgrade of this kind that the clan has not been asked to speed up.
template <class Upgrade>
std::shared_ptr<Upgrade> WaitingUpgrade() {
  for (const OrderPtr& order : App::UserProfile().Orders()) {
    if (order->State() != OrderState::PendingDelivery) continue;
    // The cast gives null for orders of another kind, and these are passed over.
    auto upgrade = std::dynamic_pointer_cast<Upgrade>(order->Buyable());
    if (upgrade && !App::ClanHelpManager().GetPlayerHelpByItemId(upgrade->UniqueId()))
      return upgrade;
  }
  return nullptr;
}

// Players know a branch by its skill, so a plain node stands for the skill below it.
const TechTreeNode& SkillAbove(const BuyableTechTreeUpgrade& upgrade) {
  const TechTreeNode& node = upgrade.Node();
  if (node.Skill()) return node;
  // Looks for a skilled node whose chain of parents leads to this one. If plain node A is the
  // parent of skilled node B, NodeContains(B, A) steps from B to A and B is returned. If none is
  // found, the plain node itself is used.
  for (const TechTreeNode* other : upgrade.Tank()->TechTreeInfo().AllNodes())
    if (other->Skill() && Utils::NodeContains(other, &node)) return *other;
  return node;
}

}  // namespace

void Utils::GoToBattleForMode(ModeCardType battleType) {
  const ModeEntryPtr entry = ui::Get<ModeSelectWindow>()->GetModeItemData(battleType);
  if (!entry) return;
  // With an unlock level of 8, a player at level 7 gets the prompt and one at level 8 goes on.
  if (entry->UnlockLevel() > App::UserProfile().Level())
    return App::GameEventsController().MissionBattle(entry->ModeData);
  OpenModeSelection(battleType);
}

void Utils::GoToBattleForModeCommon(ModeCardType battleType) { OpenModeSelection(battleType); }

void Utils::GoToChallengeBattle() {
  if (!App::IsValid() || !App::ScreenManager()) return;
  const ModeEntryPtr challenge =
      ui::Get<ModeSelectWindow>()->GetModeItemData(ModeCardType::Challenge);
  // The entry and its mode data are tested before the dereference. Unlike in GoToBattleForMode, a
  // missing entry leads to a prompt here.
  if (challenge && challenge->ModeData &&
      App::UserProfile().IsPlayerLevelUnlocked(&*challenge->ModeData))
    return GoToBattleForMode(ModeCardType::Challenge);
  App::GameEventsController().MissionPrompt(GameEvents::Challenge);
}

void Utils::GoToSevenDaysWindow() {
  if (!GarageLeftPanel::CheckInRunning()) return App::GameEventsController().SevenDaysLockedTip();
  GoHome();
  ui::Get<GarageLeftPanel>()->ShowDailyLoginPopUp();
}

void Utils::GoToSupplyBoxes() {
  const UserChestSlots& slots = App::UserProfile().ChestSlots();
  const int slot = slots.GetIndexByHighestPriority();
  // A negative index means that no chest was chosen. The hint then falls back to slot 0, and the
  // last argument tells the window that there is no chest to open.
  const bool hasChest = !slots.AllSlotsEmpty() && slot >= 0;
  GoHome();
  ui::Get<ChestSlotsWindow>()->ChestMissionTips(true, hasChest ? slot : 0, hasChest);
}

void Utils::GoToLegendaryChest() {
  const int slot = App::UserProfile().ChestSlots().GetChestIndexByType(ChestType::Legendary);
  GoHome();
  // Slot 0 is a valid find; only a negative index sends the hint to the bottom bar.
  if (slot >= 0)
    ui::Get<ChestSlotsWindow>()->ChestMissionTips(true, slot, true);
  else
    ui::Get<GarageBottonBar>()->ChestMissionTip(true);
}

void Utils::GoToBattlePack() {
  if (!App::BattlePackManager().HasLoaded())
    return App::GameEventsController().MissionPrompt(GameEvents::BattlePack);
  App::ScreenManager()->ShowScreen(Screens::Store);
  ui::Get<StoreWindow>()->ShowChests();
}

void Utils::GoToTowerOfFortuneEntry() {
  // Being enabled is not enough: the metadata must be there as well, or the prompt is raised.
  if (!App::GashaponManager().IsEnable() || !App::GashaponManager().Metadata())
    return App::GameEventsController().MissionPrompt(GameEvents::TowerOfFortune);
  App::GashaponManager().ShowScreen();
}

void Utils::GoToEquipTankOrBattle(int needTankCount) {
  // With 3 tanks needed, 2 equipped open the troop editor and 3 open the mode selection.
  if (App::UserProfile().EquippedTankCount() < needTankCount)
    App::ShowTroopEditor();
  else
    App::ScreenManager()->ShowScreen(Screens::SelectionMode);
}

// The first match wins, in this order: a tech tree upgrade, a part upgrade, a chest. If the
// feature is off or nothing can be sped up, the help tip appears.
void Utils::GoToRequestExpedite() {
  if (!App::ClanHelpManager().IsFeatureEnabled()) return ShowHelpTip();
  if (const auto upgrade = WaitingUpgrade<BuyableTechTreeUpgrade>()) {
    const auto tree = ui::Get<TechTreeWindow>();
    const TechTreeNode& node = SkillAbove(*upgrade);
    // The tree is set up for the upgrade's tank before its screen is shown; the node is flashed
    // and selected afterwards.
    tree->SetUp(upgrade->Tank());
    App::ScreenManager()->ShowScreen(Screens::TechTreeStore);
    Analytics::ShowTechTree(*upgrade->Tank());
    tree->FlashPath(node);
    return tree->SelectNode(node);
  }
  if (const auto upgrade = WaitingUpgrade<BuyablePartUpgrade>())
    return ui::Get<CustomsStoreWindow>()->GoToTab(CustomsStoreWindow::SellingCustom::UpgradeParts,
                                                  upgrade->Tank()->Data());
  const UserChestSlots& slots = App::UserProfile().ChestSlots();
  for (int slot = 0; slot < slots.Count(); ++slot) {
    const auto& chest = slots[slot];
    // The chest must have an open time, still be on its way, and not have a help request already.
    if (chest && chest->OpenTime() && chest->Delivering() &&
        !App::ClanHelpManager().GetPlayerHelpByChest(*chest))
      return ui::Get<SupplyBoxesScreen>()->ViewBox(slot);
  }
  ShowHelpTip();
}

bool Utils::CanTankUpgrade(const std::shared_ptr<TankItem>& tank) {
  using enum TankPartName;
  if (!tank) return false;
  // One part is enough, but its next level must exist, be open to upgrade and be purchasable in
  // the store.
  return std::ranges::any_of(std::array{Chassis, Engine, Muzzle, Track, Turret}, [&](auto part) {
    const auto next = tank->GetBuyablePartUpgrade(part);
    return next && next->CanUpgrade() && App::Store().CanBuy(*next);
  });
}

bool Utils::NodeContains(const TechTreeNode* node, const TechTreeNode* treeNode) {
  if (!node || !treeNode) return false;
  // Climbs through the parents until the ids match or the parent is null. For A above B above C,
  // NodeContains(C, A) is true and NodeContains(A, C) is false. Ids are compared, so two objects
  // for the same node count as equal.
  return node->UniqueId() == treeNode->UniqueId() || NodeContains(node->Parent(), treeNode);
}
