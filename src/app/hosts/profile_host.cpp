/*
 * Carries out what the profile layer asks of the game's windows, managers and server requests.
 * AppProfileHost keeps no data of its own and forwards each call to the owner of the matter.
 * Windows that merely need a refresh are looked up with ui::Find and skipped when absent, so a
 * change in the profile can arrive while they are closed. ui::Get is used only after the screen
 * manager has been found. ProvideProfileHost registers the object in the current world.
 */
#include "profile/profile_host.h"

#include "app/clock.h"
#include "app/hosts/hosts.h"
#include "app/requests/tutorial_records.h"
#include "app/services.h"
#include "app/session.h"
#include "app/sync/clan_sync.h"
#include "commerce/ads/ads_manager.h"
#include "commerce/coupons/coupons_list_window.h"
#include "commerce/first_pay/first_iap_bonus_popup.h"
#include "commerce/offers/remote/special_remote_offer_manager.h"
#include "commerce/piggy_bank/piggy_bank_manager.h"
#include "commerce/store/purchase_state.h"
#include "commerce/vip/vip_notices.h"
#include "engine/world/world.h"
#include "events/championship/championship_data.h"
#include "events/missions/missions_manager.h"
#include "garage/chests/opening/show_multiple_chests_view_controller.h"
#include "garage/commanders/commander_details_window.h"
#include "garage/commanders/commander_manager.h"
#include "garage/customs/customs_lists.h"
#include "garage/customs/decorate_window.h"
#include "garage/inventory/inventory_notification.h"
#include "garage/inventory/window/inventory_window.h"
#include "garage/level_select/level_select_controller.h"
#include "garage/rewards/claims/reward_display.h"
#include "garage/toasts/game_events_controller.h"
#include "metagame/session/metagame_handler_client.h"
#include "ui/screen_manager.h"

namespace {

class AppProfileHost final : public ProfileHost {
  void GetInventory() override { App::GetMetagameHandlerClient().GetInventory(); }
  void UpdatePlayerClan() override { App::UpdatePlayerClan(); }
  void RecordTutorialChestOpened() override {
    // AppBattleHost::TutorialChestRecorded asks for this same type and step. If only one of them
    // changed, an opened chest would look unrecorded.
    App::RecordTutorialStepDateResponse(TutorialType::TutorialChestRewars, 4);
  }
  ChatLimits ChatHostInfo() const override {
    return {App::ChatHostInfo().MinKills, App::ChatHostInfo().MinBattles};
  }
  // Asked in every frame, so it must not search the battle for one.
  bool HasScreenManager() const override { return GameScreen::ScreenManager::IsValid(); }
  // Without a screen manager no screen can be on top, so the answer is false.
  bool LevelSelectionOnTop() const override {
    const GameScreen::ScreenManager* screens = App::ScreenManager();
    return screens && screens->IsActiveScreen(Screens::LevelSelection);
  }
  // Without a screen manager the request is dropped, not kept for later.
  void ShowDisboardVipAmmoTip(int slot) override {
    if (App::ScreenManager())
      ui::Get<LevelSelectController>()->SetNeedShowDisboardVipAmmoSlotTips(slot);
  }
  // The call returns a reference to the flag, so the assignment sets it. This only leaves a mark;
  // GetInventory is the method that asks the server.
  void MarkInventoryStale() override { App::IsRefreshInventory() = true; }
  void RefreshDecorateLists() override {
    // Runs whether or not the page is open, and before its refresh, so that the page builds its
    // list after the slots are updated.
    App::UpdateTankPatternsSlot();
    if (const auto page = ui::Find<DecorateWindow>()) page->RefreshList();
  }
  void RefreshCouponWindows() override {
    if (const auto list = ui::Find<CouponsListWindow>()) list->UpdateDiscountCoupons();
    if (const auto notice = ui::Find<VipRewardExpireWindow>()) notice->Refresh();
  }
  LocalizationKey StoreOffKey() const override { return "store.percentOff"; }
  void ShowObtainedItems(std::vector<ObtainedItem> items, bool leaveStore) override {
    App::ShowObtainedItems(items, leaveStore);
  }
  // The popup is queued with its own priority and not opened at once. Without a screen manager it
  // is dropped.
  void ShowWhenFirstIapBonusCollected(std::vector<ObtainedItem> items) override {
    if (App::ScreenManager())
      App::ScreenManager()->EnqueueWindow(ui::Get<FirstIapBonusPopup>(),
                                          GameScreen::WindowPriority::FirstIapBonus);
  }
  // The controller gets a copy of the rewards, because a span owns nothing and the opening may
  // outlast the caller's data.
  void ShowRewardsChestsOpening(std::span<const HandlerResponses::ChestRewards> rewards,
                                bool closeScreen) override {
    if (auto* chests = App::Find<ShowMultipleChestsViewController>())
      chests->ShowRewardsChestsOpening({rewards.begin(), rewards.end()}, closeScreen);
  }
  void ClaimEmailAnnexRewards(const HandlerResponses::Email::LocalAnnex& annex) override {
    App::ClaimEmailAnnexRewards(annex);
  }
  void EnergyLeft(int amount) override {
    // The mails are fetched in any case; only the toast depends on its controller being there.
    App::GetMetagameHandlerClient().GetUserEmails();
    if (auto* toasts = App::Find<GameEventsController>())
      toasts->PlainTextPrompt(LocalizationKey("toast.energyLeft").GetLocalized(amount));
  }
  UniqueId AdsAmmoId() const override { return App::AdsManager().adsAmmoId; }
  void MarkNewItem(NewItemMark mark, int amount, UniqueId itemId) override;
  bool TryGetExpiredValue(InventoryTab tab, UniqueId id) const override {
    return App::InventoryNotification().TryGetExpiredValue(tab, id);
  }
  void AddExpired(InventoryTab tab, const std::vector<UniqueId>& ids) override {
    App::InventoryNotification().AddExpired(tab, ids);
  }
  bool InventoryScreenOnTop() const override {
    const GameScreen::ScreenManager* screens = App::ScreenManager();
    return screens && screens->IsActiveScreen(Screens::Inventory);
  }
  void AddExpireInfo(UniqueId id) override { App::InventoryNotification().AddExpireInfo(id); }
  CommanderRole* GetRoleResult(UniqueId commanderId) override {
    return App::CommanderManager().GetRoleResult(commanderId);
  }
  void RolesAdd(const CommanderRole& role) override { App::CommanderManager().RolesAdd(role); }
  void RoleChanged() override { App::CommanderManager().RoleChanged(); }
  std::vector<UniqueId> GetCurTankEquipCommanderIds(UniqueId tankId) const override {
    return App::CommanderManager().GetCurTankEquipCommanderIds(tankId);
  }
  void ShowCommanderDetails(const Def<CommanderData>& commander,
                            const CommanderRole& role) override {
    if (const auto details = ui::Find<CommanderDetailsWindow>()) details->Setup(commander);
  }
  std::shared_ptr<const IDiscount> SpecialOfferDiscount(const IBuyable& buyable) const override {
    return App::SpecialRemoteOfferManager().For(buyable);
  }
  // One upgrade feeds two things: the piggy bank, with the time taken from the server clock and
  // not from the device, and the clan mission.
  void PartUpgraded() override {
    App::PiggyBankManager().UpgradeDeposit(App::ServerTime());
    App::MissionsManager().ClanMissionCheckUpgradePart();
  }
  void CommanderUpgraded() override { App::MissionsManager().ClanMissionCheckUpCommander(); }
  bool CheckBountyWarExpiringItems() override {
    const auto war = App::ChampionshipManager().PlayerBountyWarChampionship();
    // The && keeps the check from running when there is no bounty war, and the answer is then
    // false.
    return war && war->CheckBountyWarExpiringItems(true);
  }
};

// Leads each mark to its own method of InventoryNotification. Only PartReduceWaitTime3h passes on
// itemId; for the other marks it has no effect. The switch has no default label, so a compiler
// that checks enum switches can report a new mark without a case. At run time such a mark does
// nothing.
void AppProfileHost::MarkNewItem(NewItemMark mark, int amount, UniqueId itemId) {
  InventoryNotification& marks = App::InventoryNotification();
  switch (mark) {
    using enum NewItemMark;
    case IntegralStoreCurrency:
      return marks.IntegralStoreCurrencyNewAdded(amount);
    case CommanderSoyalaFragment:
      return marks.CommanderSoyalaFragmentNewAdded(amount);
    case CommanderAaronFragment:
      return marks.CommanderAaronFragmentNewAdded(amount);
    case CommanderAleahFragment:
      return marks.CommanderAleahFragmentNewAdded(amount);
    case CommanderCommonFragment:
      return marks.CommanderCommonFragmentNewAdded(amount);
    case CommanderMedal:
      return marks.CommanderMedalNewAdded(amount);
    case PartUpgradeItem:
      return marks.PartUpgradeItemNewAdded(amount);
    case PartUpgradeFinsihItem:
      return marks.PartUpgradeFinsihItemNewAdded(amount);
    case PartReduceWaitTime3h:
      return marks.PartReduceWaitTime3hNewAdded(amount, itemId);
  }
}

}  // namespace

void App::ProvideProfileHost() {
  World::Current().Provide<ProfileHost>(std::make_shared<AppProfileHost>());
}
