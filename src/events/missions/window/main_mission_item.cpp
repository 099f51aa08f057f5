/*
 * Shows the main mission's progress and reward, claims the reward and leads the player to where
 * the goal can be advanced. Setup stores the definition that the button handlers read later, and
 * until then they do nothing beyond a sound. A claim goes out through App::Claim, while its reward
 * comes back by the manager's ClaimMainMissionRewards event, and _asked links the two. The free
 * functions choose the tank or screen for a jump.
 */
#include "events/missions/window/main_mission_item.h"

#include "app/menus/claim.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/store/window/store_window.h"
#include "data/missions/main_mission_data.h"
#include "data/missions/new_mission_data.h"
#include "data/store/order_collection.h"
#include "data/tanks/tank_item.h"
#include "data/tanks/tank_upgrades.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "events/missions/missions_manager.h"
#include "events/missions/missions_tips_popup.h"
#include "events/tower_of_fortune/tower_of_fortune_controller.h"
#include "garage/home/garage_home.h"
#include "garage/home/shortcuts.h"
#include "garage/modes/mode_select_window.h"
#include "garage/rewards/cells/tiles_with_tips.h"
#include "garage/rewards/claims/reward_badges.h"
#include "garage/rewards/items/reward_looks.h"
#include "garage/rewards/popups/daily_mission_reward.h"
#include "garage/tank_list/tank_facts.h"
#include "garage/troop/troop_screens.h"
#include "garage/upgrades/customs_store_window.h"
#include "garage/upgrades/upgrade_list_window.h"
#include "match/start_battle_controller.h"
#include "metagame/session/metagame_handler_client.h"
#include "profile/local_profile.h"
#include "social/clans/social_window.h"
#include "tutorial/tutorial_controller.h"
#include "ui/garage_audio.h"
#include "ui/kit/progress_track.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(MainMissionItem);

namespace {

void GoToStoreChests() {
  App::ScreenManager()->ShowScreen(Screens::Store);
  ui::Get<StoreWindow>()->ShowChests();
}

// The tutorial gets the mission first, so that it already has it when it hears of a screen. If the
// home is active, no change of screen would follow, so OnScreenShown is called directly. Otherwise
// the current screen is left.
void FinishChain(const Def<MainMissionData>& last) {
  auto& tutorial = App::Get<TutorialController>();
  GameScreen::ScreenManager& screens = *App::ScreenManager();
  tutorial.SetMainMissionData(last);
  if (screens.IsActiveScreen(Screens::GarageHome))
    tutorial.OnScreenShown(*screens.Top());
  else
    screens.Back();
}

void OpenClan() {
  App::ScreenManager()->ShowScreen(Screens::Social);
  ui::Sounds().PlayBottomBarButtons();
}

void OpenTechTree() {
  const auto tank = App::UserProfile().EquippedTank();
  // Without an equipped tank there is no tree to open, and just the sound is played.
  if (tank)
    ui::Get<CustomsStoreWindow>()->GoToTab(CustomsStoreWindow::SellingCustom::TechTree,
                                           tank->Data());
  ui::Sounds().PlayBottomBarButtons();
}

// The weakest tank for which `passes` returns true. Tanks of the troop are preferred.
template <class Passes>
std::shared_ptr<TankItem> WeakestTank(Passes passes) {
  const auto choose = [&](const auto& tanks) {
    std::shared_ptr<TankItem> weakest;
    for (const auto& tank : tanks) {
      // The comparison is strict, so among equals the first one stays: powers of 300, 200 and 200
      // give the second tank. The result is null if no tank passes.
      if (tank && passes(tank) &&
          (!weakest || CurrentTankPower(*tank) < CurrentTankPower(*weakest)))
        weakest = tank;
    }
    return weakest;
  };
  const auto tank = choose(App::UserProfile().EquippedTanks());
  // The inventory is searched only when no tank of the troop passes, even if it holds a weaker one
  // that would.
  return tank ? tank : choose(App::UserProfile().Inventory().Items<TankItem>());
}

// Orders for other goods fail the cast and are skipped, as are finished ones. The first upgrade
// that is still running is returned, or null.
std::shared_ptr<BuyablePartUpgrade> UpgradeUnderWay() {
  for (const OrderPtr& order : App::UserProfile().Orders()) {
    auto upgrade = std::dynamic_pointer_cast<BuyablePartUpgrade>(order->Buyable());
    if (upgrade && !order->IsFinished()) return upgrade;
  }
  return nullptr;
}

// One part below its highest level is enough. The price plays no role here, which is why
// OpenPartUpgrades uses this test last.
bool HasPartsLeft(const std::shared_ptr<TankItem>& tank) {
  return std::ranges::any_of(kTankParts, [&](TankPartName part) {
    return tank->PartsUpgrades()[part] < tank->PartsUpgrades().GetMaxLevel(part);
  });
}

// Leads to a tank that can be upgraded now, else to the upgrade under way, else to one whose next
// upgrade is still too dear.
void OpenPartUpgrades() {
  const auto open = [](const TankItem& tank) {
    ui::Get<CustomsStoreWindow>()->GoToTab(CustomsStoreWindow::SellingCustom::UpgradeParts,
                                           tank.Data());
  };
  if (const auto tank = WeakestTank(Utils::CanTankUpgrade)) return open(*tank);
  if (const auto upgrade = UpgradeUnderWay()) {
    // The tab of the tank is opened first, and then the part under way is selected in the list.
    open(*upgrade->Tank());
    return ui::Get<UpgradeListWindow>()->UpgradeSelectedOnClickForInventory(upgrade->PartName());
  }
  if (const auto tank = WeakestTank(HasPartsLeft)) return open(*tank);
  // Reached when no upgrade is running and no tank has a part left to improve, so there is no tank
  // to lead to.
  const auto popup = ui::Get<MissionsTipsPopup>();
  popup->ShowTankInfo();
  App::ScreenManager()->AppendNewWindow(popup);
}

}  // namespace

void MainMissionItem::Wire(Wiring& w) {
  w.Click(_jumpButton, &MainMissionItem::MissionJump);
  w.Click(_collectButton, &MainMissionItem::Collect);
  w.Click(_rewardButton, &MainMissionItem::ShowRewardView);
  w.StartsHidden(_rewardView);
}

void MainMissionItem::OnCreated() {
  if (App::IsValid())
    App::MissionsManager().ClaimMainMissionRewards.Bind(this, &MainMissionItem::OnClaimed);
}

// Without this, the list of rewards would still be open when the row is shown again.
void MainMissionItem::OnDisabled() { HideRewardView(); }

void MainMissionItem::Setup(const HandlerResponses::MainMissionState& data,
                            const Def<MainMissionData>& missionData) {
  _missionData = missionData;
  _descriptionText->SetText(missionData->DescriptionWithParams({std::to_string(data.target)}));
  // Capped at the target, so 12 of 10 is shown as 10 of 10.
  _progress->Show(std::min(data.target, data.progress), data.target);
  // A set rewardCollected is treated here as a reward that waits: it swaps the jump button for the
  // collect button and turns on the notification.
  _jumpButton->SetActive(!data.rewardCollected);
  _collectButton->SetActive(data.rewardCollected);
  _collectBG->SetActive(data.rewardCollected);
  _notification->SetActive(data.rewardCollected);

  // The last mission has a panel of its own for its reward, so the tiles are given an empty one.
  const bool isLast = missionData->MissionType() == MainMissionType::ALL;
  _completingMainMissionRewardPanel->SetActive(isLast);
  Rewards::ShowWithTips(_rewards, isLast ? LocalAnnex() : missionData->Reward(),
                        data.rewardCollected ? ui::RewardState::Ready : ui::RewardState::Plain);
}

// The last mission is paid by the tutorial, which ends the chain.
void MainMissionItem::Collect() {
  using Answer = std::shared_ptr<HandlerResponses::MainMissionResult>;
  ui::Sounds().PlayRewardSound();
  if (!_missionData) return;
  if (_missionData->MissionType() == MainMissionType::ALL) return FinishChain(_missionData);
  // Set before the request goes out, so that OnClaimed finds it whenever the answer comes. A
  // failure clears it, or else the row would later show a reward claimed elsewhere.
  _asked = true;
  App::Claim<Answer>(this, {.id = "main mission",
                            .button = _collectButton,
                            .request =
                                [id = _missionData->UniqueId()] {
                                  return App::GetMetagameHandlerClient().ClaimMainMission(id);
                                },
                            .failed = [this] { _asked = false; }});
}

// The manager has already booked the reward. It is shown only by the row that has claimed it.
void MainMissionItem::OnClaimed(const std::vector<HandlerResponses::ChestRewards>& chests) {
  // The exchange comes first, so the flag is cleared even if there is no mission, and a second
  // event shows nothing.
  if (std::exchange(_asked, false) && _missionData)
    App::ShowOneByOne(_missionData->Reward(), chests, &*_missionRewardAnim);
}

void MainMissionItem::MissionJump() {
  if (!_missionData) return;
  using enum MainMissionType;
  // Each goal leads to the screen or mode where it can be advanced. The types without a case of
  // their own fall to the default, which starts the next battle, so a new type needs a case only
  // if battles do not advance it.
  switch (_missionData->MissionType()) {
    case CLANDONATE:
    case LEGIONJOIN:
      return OpenClan();
    case BATTLEPERSONAL:
      return Utils::GoToBattleForMode(ModeCardType::FreeForAll);
    case BATTLETEAM:
      return Utils::GoToBattleForMode(ModeCardType::TeamDeathmacth_Individual);
    case BATTLESTRONGHOLD:
      return Utils::GoToBattleForMode(ModeCardType::Conquest_Individual);
    case BATTLERESOURCE:
      return Utils::GoToBattleForModeCommon(ModeCardType::Challenge);
    case BATTLEPACK:
    case FREEITEM:
      return GoToStoreChests();
    case DRAW:
      // The home is shown first, and the popup is then opened over it.
      App::ScreenManager()->ShowScreen(Screens::GarageHome);
      return App::Get<TowerOfFortuneController>().ShowPlayPopup();
    case EXPEDITE:
      return Utils::GoToRequestExpedite();
    case UNLOCKSKILL:
      return OpenTechTree();
    case UNLOCKTANK:
      App::ShowTankStore();
      return ui::Sounds().PlayBottomBarButtons();
    case UPGRADEEQUIP:
      return OpenPartUpgrades();
    case NONE:
    case ALL:
      return Log::Debug("The main mission {} leads nowhere", _missionData->AssetName());
    default:
      App::Get<StartBattleController>().NextBattle();
      ui::Sounds().PlayBottomBarButtons();
  }
}

void MainMissionItem::ShowRewardView() {
  if (!_missionData) return;
  std::string names;
  for (const auto& entry : Rewards::EntriesOf(_missionData->Reward())) {
    // The line break goes in before each entry but the first, so none is left at the end. An
    // amount of 3 gives a line that ends in "x3".
    if (!names.empty()) names += "\n";
    names += fmt::format("{} x{}", Rewards::TitleOf(Rewards::ItemOf(entry)), entry.amount);
  }
  _rewardText->SetText(names);
  _rewardView->SetActive(true);
}

void MainMissionItem::HideRewardView() { _rewardView->SetActive(false); }
