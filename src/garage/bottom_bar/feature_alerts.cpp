/*
 * Decides which marks, tags and words the garage's bottom bar shows. FollowFeatures ties the
 * managers' events to rules, and a rule reads the current state afresh instead of relying on what
 * an event carries. Several marks share a button and exclude one another, so some rules read marks
 * that others have set, and the order of those calls matters. The recharge report at the end
 * changes no mark; it stores the last reported level in the settings.
 */
#include "app/session.h"
#include "app/shared/show_rules.h"
#include "commerce/offers/offer_controllers.h"
#include "commerce/offers/personal/war_aid_manager.h"
#include "commerce/offers/remote/remote_offers_manager.h"
#include "commerce/offers/remote/special_remote_offer_manager.h"
#include "commerce/offers/user_offers_manager.h"
#include "commerce/promotions/discount_offers_controller.h"
#include "commerce/store/cards/discount_tag.h"
#include "commerce/store/free_item_manager.h"
#include "commerce/store/powerup_shop_manager.h"
#include "commerce/store/purchase_state.h"
#include "commerce/store/window/store_window.h"
#include "core/analytics/events/commerce/store.h"
#include "data/activity/feature_records.h"
#include "data/customs/tank_customs_data.h"
#include "engine/canvas/text/text.h"
#include "engine/storage/settings.h"
#include "events/gashapon/gashapon_manager.h"
#include "events/integral_shop/integral_shop_manager.h"
#include "events/missions/missions_manager.h"
#include "events/passport/passport_manager.h"
#include "events/pve/commander_replica_manager.h"
#include "events/tournament/tournament_standing.h"
#include "garage/bottom_bar/garage_botton_bar.h"
#include "garage/commanders/commander_manager.h"
#include "garage/home/store_news.h"
#include "garage/inventory/inventory_notification.h"
#include "metagame/records/store/special_offer.h"
#include "metagame/records/user/user_state.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"
#include "social/clans/clan_gift_manager.h"
#include "social/clans/clan_help_manager.h"
#include "social/clans/clan_state.h"
#include "social/clans/clan_store_manager.h"
#include "social/clans/social_window.h"
#include "social/teams/team_hours.h"
#include "tutorial/tutorial_steps.h"

namespace {

bool HasUnclaimedFreeItem() { return App::FreeItemManager().HasUnclaimedFreeItem(); }

bool KnowsChests() { return App::GetTutorialsDate(TutorialType::TutorialChestRewars, 4); }

// Slots may be empty, so a null entry is skipped before its id is compared.
bool IsWorn(const auto& slots, UniqueId piece) {
  return std::ranges::any_of(slots, [&](const auto& worn) { return worn && worn->Id() == piece; });
}

}  // namespace

void GarageBottonBar::FollowFeatures() {
  // Binds one rule to any number of events. The bar itself is passed as the owner of each binding.
  const auto on = [this](void (GarageBottonBar::*rule)(), auto&... events) {
    (events.Bind(this, [this, rule] { (this->*rule)(); }), ...);
  };
  RemoteOffersManager& offers = App::RemoteOffersManager();
  FreeItemManager& freeItems = App::FreeItemManager();
  on(&GarageBottonBar::NoNewHelpRequests, App::ClanHelpManager().ClanHelpsLoaded,
     App::ClanHelpManager().ClanHelpChanged, App::ClanHelpManager().ClanHelpRemoved,
     App::ClanHelpManager().ClanHelpSeenUpdated, App::ClanStoreManager().PackBoxsRefreshed,
     App::ClanNoticesUpdated(), App::ClanWarUpdated(), App::ClanGiftManager().CacheUpdated,
     App::MissionsManager().ClanMissionsUpdated);
  on(&GarageBottonBar::HasNewOffer, App::PowerupShopManager().OnShopUpdate, offers.OffersRefreshed,
     App::UserOffersManager().OffersRefreshed);
  auto& promotions = App::Get<DoubleActivityController>();
  // Personal offers and promotions are bound here too, because HasFreeItem also updates the marks
  // for new offers and activities.
  on(&GarageBottonBar::HasFreeItem, freeItems.Refreshed, offers.DailyOffersRefreshed,
     offers.TankOfferRefreshed, App::WarAidManager().OffersRefreshed,
     App::Get<FullLevelTankController>().OffersRefreshed, promotions.HardDoubleChanged,
     promotions.SoftDoubleChanged, promotions.AmmoDoubleChanged, promotions.ChestDoubleChanged);
  on(&GarageBottonBar::TeamBattleTip, App::TeamTimeUpdated());
  // The hours of the team battle may begin or end while the player is in the garage.
  InvokeRepeating("TeamHours", 5, 5, [this] { TeamBattleTip(); });
  on(&GarageBottonBar::SetUpgradeDiscountInfo,
     App::SpecialRemoteOfferManager().DiscountsOfferRefreshed);
  on(&GarageBottonBar::RefreshActiveCustoms, App::GashaponManager().GashaponMetadataRefreshed,
     App::IntegralShopManager().IntegralMetadataRefreshed, App::Get<PassportManager>().Changed);
  on(&GarageBottonBar::ShowDiscountTags, App::Get<DiscountOffersController>().Refreshed);
  on(&GarageBottonBar::OnCommanderRefreshed, App::CommanderManager().MetadataRefreshed);
  on(&GarageBottonBar::UpdateAlertForCommanderMode,
     App::CommanderReplicaManager().CommanderModeNewTip);
  // These two hide their mark directly without running its rule. The next event bound to the rule
  // works the mark out again.
  App::OffersSeen().Bind(this, [this] { _hasNewOffer->SetActive(false); });
  freeItems.Claimed.Bind(this, [this] { _hasFreeItem->SetActive(false); });
}

void GarageBottonBar::ShowDiscountTags() {
  // The position in _discountTags is used as the offer type, so the tags must stand in the order
  // of DiscountOffer::Type.
  for (size_t type = 0; type < _discountTags.size(); ++type)
    _discountTags[type]->SetUp(
        DiscountOffersController::TagOf(static_cast<DiscountOffer::Type>(type)).get());
}

void GarageBottonBar::HasNewOffer() {
  // The weakest of the store marks: a free item, a running promotion or another waiting offer each
  // suppresses it, even if there are unseen offers.
  _hasNewOffer->SetActive(!HasUnclaimedFreeItem() && StoreNews::HasUnseenOffers() &&
                          !StoreNews::PromotionRuns() && !StoreNews::OtherOfferWaits());
}

void GarageBottonBar::HasActivity() {
  // A free item takes precedence over a promotion only once KnowsChests is true. Until then the
  // promotion's mark stays on, although an item can be claimed.
  _hasActivity->SetActive(StoreNews::PromotionRuns() && !StoreNews::OtherOfferWaits() &&
                          !(HasUnclaimedFreeItem() && KnowsChests()));
}

// This mark also stands for the offers that the player gets personally, such as the war aid. It
// takes the place of the store button's other marks, so they are updated too.
void GarageBottonBar::HasFreeItem() {
  // While notifications are not allowed, the mark keeps its last state, but the word is still
  // updated. A waiting gift gives the word for free; otherwise it is the word for new, as with a
  // personal offer.
  const bool isFree = StoreNews::FreeGiftWaits();
  if (App::CanShowNotications()) _hasFreeItem->SetActive(isFree || StoreNews::OtherOfferWaits());
  _freeItemWord->SetText(LocalizationKey(isFree ? "home.free" : "home.new").GetLocalized());
  HasNewOffer();
  HasActivity();
}

bool GarageBottonBar::RefreshShopNewTip() {
  // The mark for a new chest pack takes the place of the whole group of other alerts. The result
  // tells the caller which of the two is showing.
  const bool isNew = StoreWindow::HasUnseenChestPack();
  _shopAlertNewObj->SetActive(isNew);
  _otherAlerts->SetActive(!isNew);
  return isNew;
}

void GarageBottonBar::NoNewHelpRequests() {
  // Gifts and chests count only for a player who is in a clan. The other two sources are asked
  // even without one.
  _hasSocialNews->SetActive(
      (App::UserProfile().HasClan() && App::ClanGiftManager().HasUnclaimedGiftOrChest()) ||
      App::ClanHelpManager().HasNewRequests() || SocialWindow::HasAlert());
}

void GarageBottonBar::SetUpgradeDiscountInfo() {
  using Type = HandlerResponses::SpecialOfferType;
  const SpecialRemoteOfferManager& offers = App::SpecialRemoteOfferManager();
  const bool tanks = offers.Any({Type::TANK}), upgrades = offers.Any({Type::UPGRADE});
  // Tank offers come before upgrade offers. If both run, only the tank mark is shown, with the
  // tank text. An UPGRADECLAIM offer alone shows the upgrade mark with the hard currency text.
  // With no offer the text is still set, but the panel is hidden.
  const bool any = tanks || upgrades || offers.Any({Type::UPGRADECLAIM});
  _upgradeDiscountPanel->SetActive(any);
  _tankBuyDiscountObj->SetActive(tanks);
  _upgradeDiscountObj->SetActive(any && !tanks);
  const LocalizationKey& text = tanks      ? _tankBuydiscountKey
                                : upgrades ? _upgradeDiscountSoftKey
                                           : _upgradeDiscountHardKey;
  _upgradeDiscountText->SetText(text.GetLocalized());
}

void GarageBottonBar::ShowDecorateAlerts() {
  // A new decoration hides the other two marks. Without one, the drone mark and the customs mark
  // are independent and may both show.
  const bool isNew = App::InventoryNotification().IsAnyNewDecora();
  _decorateAlertNewObj->SetActive(isNew);
  _decorateAlertObj->SetActive(!isNew && App::UserProfile().HaveAvailableDrone());
  _customsAlert->SetActive(!isNew && HasCustomsNotEquipped());
}

bool GarageBottonBar::HasCustomsNotEquipped() {
  const User::LocalProfile& profile = App::UserProfile();
  // One owned piece that is worn neither as a pattern nor as a decal is enough. With three owned
  // and two equipped, the result is true. Items with an empty id are ignored.
  return std::ranges::any_of(profile.Inventory().Items<TankCustomsItem>(), [&](const auto& item) {
    return !item->Id().IsEmpty() && !IsWorn(profile.EquippedPatterns(), item->Id()) &&
           !IsWorn(profile.EquippedDecals(), item->Id());
  });
}

void GarageBottonBar::OnCommanderRefreshed() {
  _commanderAlert->SetActive(App::CommanderManager().HasNotificition());
  TanKTroopAlertShow();
}

// The battle button has at most two marks: one tells where it leads now, the other what is on in
// the game's modes.
void GarageBottonBar::UpdateAlertForCommanderMode() {
  // The order matters: the prize mark reads whether the squad mark is on, and TeamBattleTip reads
  // the commander mark. With a party and a waiting prize, only the squad mark shows.
  _squadWaits->SetActive(App::UserProfile().HasParty());
  _challengePrize->SetActive(!_squadWaits->ActiveSelf() && Tournaments::PrizeWaits());
  commanderNewAlertGo->SetActive(App::CommanderReplicaManager().StartNewCommanderBattle(
      CommanderReplicaManager::AlerState::MainMenuBattleButton));
  TeamBattleTip();
}

void GarageBottonBar::TeamBattleTip() {
  // Brings the hours up to date before TeamOpen is asked. The commander mark is only read, so a
  // call from the timer goes by the state that was last set.
  App::UpdateTeamHours();
  _teamBattleTipGo->SetActive(!commanderNewAlertGo->ActiveSelf() && App::TeamOpen() &&
                              App::TeamEnabled() &&
                              App::UserProfile().IsPlayerLevelUnlockedForTeamWar());
}

// Reports each level of the recharge event once, when the player's spending has passed it.
void GarageBottonBar::CumulaticeRecharge() {
  const User::LocalProfile& profile = App::UserProfile();
  if (profile.Id().IsEmpty()) return;
  Settings& settings = Service<Settings>();
  // The key contains the profile's id, so that accounts on the same device keep separate levels.
  // Before a profile has an id there is nothing to store under, hence the return above.
  const std::string key = fmt::format("{}CumulaticeRechargeLevel", profile.Id());
  const User::AccRechargeActivity* event = App::SpecialRemoteOfferManager().GetRechargeActivity();
  const auto* spent = event ? profile.AccRecharge().Find(event->startDate) : nullptr;
  // Without an event, or without spending in it, the stored level goes back to 0, so that the next
  // event can be reported from its first level.
  if (!spent) return settings.SetInt(key, 0);
  // The level is the number of targets that the spending exceeds; one that is just reached does
  // not count. With targets of 10, 50 and 100, spending 50 gives level 1 and spending 60 gives
  // level 2.
  const auto level = static_cast<int>(std::ranges::count_if(event->content1, [&](const auto& row) {
    return row.target < static_cast<float>(spent->totalRecharge);
  }));
  // Only a rise is reported, so repeated calls at the same level send nothing. If the level goes
  // from 1 to 3 between two calls, a single event with 3 is sent.
  if (level <= settings.GetInt(key)) return;
  settings.SetInt(key, level);
  Analytics::SendCumulativeRechargeGearThinkingLogEvent(level);
}
