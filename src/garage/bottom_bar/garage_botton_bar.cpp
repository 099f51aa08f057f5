/*
 * Sets up the home menu at the bottom of the garage and keeps it in step with the player's
 * profile. `Defaults` and `Wire` prepare the slots and buttons, and `OnCreated` then subscribes to
 * the profile through `Follow`. Later events redraw the part they concern, while `Show` redraws
 * the whole bar through `ShowAll`. The `_editing` flag changes what is drawn, because the troop
 * editor uses this bar too. Rank celebrations run on the screen manager and leave a setting
 * behind, so that they survive the loss of this garage.
 */
#include "garage/bottom_bar/garage_botton_bar.h"

#include "app/menu_flags.h"
#include "app/menus/follow_profile.h"
#include "app/services.h"
#include "app/session.h"
#include "app/shared/item_counts.h"
#include "commerce/offers/offer_controllers.h"
#include "commerce/offers/user_offers_manager.h"
#include "commerce/store/cards/discount_tag.h"
#include "commerce/vip/vip_notices.h"
#include "data/progress/vip_level_data.h"
#include "data/store/discount_offer.h"
#include "data/store/order_collection.h"
#include "data/tanks/tank_item.h"
#include "engine/animation/tween.h"
#include "engine/storage/settings.h"
#include "engine/world/component_class.h"
#include "garage/bottom_bar/activity_customs.h"
#include "garage/bottom_bar/troop_slot_view.h"
#include "garage/rewards/popups/daily_mission_reward.h"
#include "garage/troop/tank_slot_build_factory_manager.h"
#include "garage/troop/tank_status_bar.h"
#include "garage/unlocks/function_unlock_anim_status.h"
#include "garage/upgrades/customs_store_window.h"
#include "metagame/session/metagame_handler_client.h"
#include "profile/local_profile.h"
#include "social/ranks/player_rank_up_window.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(GarageBottonBar);

namespace {

constexpr float kHandSeconds = 5, kInventoryDelay = 1.5f;

// The empty profile that exists before the first connect has no battles either, and doesn't count.
bool IsBeforeFirstBattle() {
  const User::LocalProfile& profile = App::UserProfile();
  return !profile.Id().IsEmpty() && profile.Stats().Battles == 0;
}

// Holds the rank window back while the daily mission reward is on screen. The reward window is
// looked up once, at the start, and if there is none the rank window is queued without a wait.
// `presented` is passed on to the screen manager together with the window.
Routine RankChangedShow(std::function<void(GameScreen::UIScreen&)> presented) {
  const Ref<DailyMissionRewardWindow> reward = ui::Find<DailyMissionRewardWindow>();
  while (reward && reward->Active()) co_await NextFrame{};
  App::ScreenManager()->EnqueueWindow(ui::Get<PlayerRankUpWindow>(),
                                      GameScreen::WindowPriority::High, std::move(presented));
}

}  // namespace

void GarageBottonBar::Defaults() {
  _slots.resize(User::Profile::EquippedTanksCount);
  // Both lists share one index: entry 1 of each belongs to slot 1. `WireSlots` and
  // `ShowTankTroopInfo` rely on the equal length.
  _tankStatusBars.resize(_slots.size());
  // The tags are indexed by the offer type's value, so the list needs one entry more than the
  // value of `Chest`: a value of n gives the indexes 0 to n. A type with a higher value would fall
  // outside the list.
  _discountTags.resize(std::to_underlying(DiscountOffer::Type::Chest) + 1);
}

void GarageBottonBar::Wire(Wiring& w) {
  w.Click(_battleButton, &GarageBottonBar::ShowModeSeletScreen);
  w.Click(_storeButton, &GarageBottonBar::ShowStoreScreen);
  w.Click(_tankStoreButton, &GarageBottonBar::ShowTankStore);
  w.Click(_troopButton, &GarageBottonBar::ShowTankTroopEditer);
  w.Click(_upgradeButton, &GarageBottonBar::InterCustomWindow);
  w.Click(_decorateButton, &GarageBottonBar::ShowDecorateScreen);
  w.Click(_commanderButton, &GarageBottonBar::ShowCommanderScreen);
  w.Click(_socialButton, &GarageBottonBar::ShowSocialScreen);
  WireSlots(w);
  w.StartsHidden(_missionHandPanel, _chestMissionTip, _formationHandleTipGo, _hasNewOffer,
                 _hasFreeItem, _draggedCard);
}

void GarageBottonBar::OnCreated() {
  Window::OnCreated();
  for (int slot = 0; slot < std::ssize(_tankStatusBars); ++slot)
    _tankStatusBars[slot]->TankIndex = slot;
  // Without the garage's controllers nothing below is subscribed, and `Show` stops at the same
  // check.
  if (!App::GarageControllers()) return;
  FunctionUnlockAnimStatus::AddTo(_commanderButton->Object(), UnlockType::Commander);
  FunctionUnlockAnimStatus::AddTo(_socialButton->Object(), UnlockType::legion);
  FollowFeatures();
  // The number of the changed slot is ignored, because `ShowTroop` redraws the whole troop. A
  // hidden bar can skip this, since `Show` draws the troop again.
  App::TankSlotBuildFactoryManager().SlotChanged.Bind(this, [this](int) {
    if (Active()) ShowTroop();
  });
  App::FollowProfile(this, [this](User::LocalProfile& profile) { Follow(profile); });
  // The setting is still true if an earlier garage went away before its celebration was presented,
  // so this one queues it again.
  if (App::TriggerRankUpgradePrompt()) QueueRankUp();
}

// Binds the handlers to the profile that it receives, then draws at once, because the profile may
// already hold data that no later event will report.
void GarageBottonBar::Follow(User::LocalProfile& profile) {
  if (IsBeforeFirstBattle()) App::SetItemInventorySettings(InventoryTab::Energies, true);
  // A new rank and a new grade are handled alike: the offers that depend on rank are refreshed
  // before the celebration is queued.
  for (Event<>* promoted : {&profile.RankChanged, &profile.GradeChanged}) {
    promoted->Bind(this, [this] {
      App::RefreshUserMilitaryRankOffers();
      QueueRankUp();
    });
  }
  profile.VipLevelChanged.Bind(this, &GarageBottonBar::VipLevelUp);
  profile.RankChanged.Bind(this, &GarageBottonBar::HasNewOffer);
  profile.MedalsChanged.Bind(this, &GarageBottonBar::HasNewOffer);
  profile.CurrentPartyChanged.Bind(this, &GarageBottonBar::UpdateAlertForCommanderMode);
  profile.TournamentsUpdated.Bind(this, &GarageBottonBar::UpdateAlertForCommanderMode);
  // These redraw the slots even while the bar is hidden, unlike the handler for `SlotChanged`.
  for (Event<>* changed : {&profile.EquippedTankChanged, &profile.BattleStatsChanged,
                           &profile.PartsUpgrade, &profile.DroneChanged}) {
    changed->Bind(this, &GarageBottonBar::ShowTroop);
  }
  profile.Orders().StateChanged.Bind(this, [this] {
    // In the editor the tips over the slots stay closed, and a hidden bar gets both marks from
    // `ShowAll` when it is shown.
    if (!Active() || _editing) return;
    TankUpgradeClaimTip();
    TanKTroopAlertShow();
  });
  // A hidden bar needs just its slots for now. `Show` brings the rest up to date.
  Active() ? ShowAll() : ShowTroop();
}

void GarageBottonBar::Show() {
  Window::Show();
  if (!App::GarageControllers()) return;
  ShowAll();
  App::Get<SpecialRemoteOfferController>().TryEnqueueVIPOfferPopup();
}

// `ShowInit` has to come before `ShowTroop`: it may set the slot notices to 1, and `ShowTroop`
// reads them when it decides whether to announce a slot.
void GarageBottonBar::ShowAll() {
  ShowEntries();
  ShowInit();
  ShowTroop();
  if (!_editing) TankUpgradeClaimTip();
  HasFreeItem();
  TanKTroopAlertShow();
  SetUpgradeDiscountInfo();
  ShowDiscountTags();
  ShowDecorateAlerts();
  OnCommanderRefreshed();
  UpdateAlertForCommanderMode();
  CumulaticeRecharge();
  RefreshActiveCustoms();
}

void GarageBottonBar::ShowInit() {
  // The list of locked tanks must be stored first, because the alert on the next line asks
  // `NewTanks` which of them have been unlocked.
  RememberLockedTanks();
  ShowInitTankNewAddAlert();
  if (IsBeforeFirstBattle()) {
    Settings& settings = Service<Settings>();
    // The value 1 marks a slot whose opening is still to be announced. It is set here just for
    // players without a battle, and `AnnounceSlot` passes over any other value, so an experienced
    // account on a new device gets no late toasts from this step.
    settings.SetInt("FirstSlotPop", 1);
    settings.SetInt("SecondSlotPop", 1);
    settings.SetInt("TankControllerMode", 0);
  }
  if (const auto upgrades = ui::Find<CustomsStoreWindow>()) upgrades->isClickTechButton = false;
  NoNewHelpRequests();
  RefreshShopNewTip();
}

void GarageBottonBar::OnDisabled() {
  Window::OnDisabled();
  // The timers that hide these two hands belong to this bar and may end with it, so the hands are
  // switched off here. The formation hand has no timer and stays until `SetFormation(false)`.
  for (const auto& hand : {_missionHandPanel, _chestMissionTip}) {
    if (hand) hand->SetActive(false);
  }
}

// Waits for the celebration on the screen manager, because showing or dismissing this bar would end
// a routine of its own.
void GarageBottonBar::QueueRankUp() {
  // If a battle begins before the celebration, this garage is destroyed. The setting tells the next
  // garage to celebrate.
  App::SetTriggerRankUpgradePrompt(true);
  // The callback may run after this bar is gone, so it holds a `Ref` and tests it. `atHome` is
  // taken now, when the rank is reached, and not when the window appears. The setting is cleared
  // in the callback and no earlier, otherwise a battle in between would lose the celebration.
  App::ScreenManager()->Start(RankChangedShow([bar = Ref(this), atHome = Active()](auto&) {
    if (bar && atHome) bar->MissionRewardShowStart = true;
    App::SetTriggerRankUpgradePrompt(false);
  }));
}

void GarageBottonBar::VipLevelUp() {
  const Def<VipLevelData> level = App::UserProfile().VipLevel();
  // The first two VIP levels pass without a window: a rise to 2 shows nothing, a rise to 3 shows
  // it.
  if (!level || level->VipLevel() <= 2) return;
  App::ScreenManager()->EnqueueWindow(ui::Get<VipLevelUpWindow>(),
                                      GameScreen::WindowPriority::VIPLevelUp);
}

void GarageBottonBar::RefreshInventory() {
  DelayedCall(*this, kInventoryDelay, [this] { GetInventory(); });
}

void GarageBottonBar::GetInventory() { App::GetMetagameHandlerClient().GetInventory(); }

void GarageBottonBar::ShowHand(const Ref<SceneObject>& hand, bool active) {
  hand->SetActive(active);
  // Hiding needs no timer, so `ShowHand(hand, false)` takes effect at once.
  if (active) DelayedCall(*this, kHandSeconds, [hand] { hand->SetActive(false); });
}

void GarageBottonBar::ActiveMissionHandPanel(bool active) { ShowHand(_missionHandPanel, active); }
void GarageBottonBar::ChestMissionTip(bool active) { ShowHand(_chestMissionTip, active); }
void GarageBottonBar::SetFormation(bool active) { _formationHandleTipGo->SetActive(active); }

void GarageBottonBar::RefreshActiveCustoms() {
  // The routine runs on this object, so it is started just while the bar is active in the
  // hierarchy. `ShowAll` calls this again at the next showing.
  if (!ActiveInHierarchy()) return;
  // Stopping the earlier routine keeps two collections from running side by side when refreshes
  // follow each other quickly.
  _activeCustoms.Stop();
  _activeCustoms = Start(IEnumeratorActiveCustoms());
}
