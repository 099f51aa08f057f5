#include "app/sync/refresh.h"

#include "app/services.h"
#include "app/session.h"
#include "commerce/offers/remote_offers_manager.h"
#include "commerce/offers/special_remote_offer_manager.h"
#include "commerce/offers/user_offers_manager.h"
#include "commerce/offers/war_aid_manager.h"
#include "commerce/store/free_item_manager.h"
#include "engine/base/log.h"
#include "engine/base/pending.h"
#include "events/championship/championship_manager.h"
#include "events/gashapon/gashapon_manager.h"
#include "events/integral_shop/integral_shop_manager.h"
#include "events/missions/missions_manager.h"
#include "events/pve/commander_replica_manager.h"
#include "garage/commanders/commander_manager.h"
#include "social/clans/clan_store_manager.h"

namespace App {

void RefreshAfterEverySync() {
  for (const auto refresh :
       {RefreshChampionship, RefreshRechargeRebateOffers, RefreshRemoteOffers, RefreshRecharge,
        RefreshDiscountsRemoteOffers, RefreshUserOffers, RefreshTowerOfFortuneMetadata,
        RefreshFreeItem, RefreshUserWarAidOffers, CashCouponAnalytics, RefreshGashaponMetadata,
        RefreshCommanderMetadata, RefreshIntegralMetadata, RefreshClanData}) {
    ServerSyncDone().Bind(refresh);
  }
}

void RefreshRemoteOffers() {
  Log::Info("Refreshing remote offers");
  RemoteOffersManager().RefreshOffers();
}

void RefreshTankOffers() {
  Log::Info("Refreshing remote tank offers");
  RemoteOffersManager().RefreshTankOffers();
}

void RefreshRecharge() {
  Log::Info("Refreshing discounts remote offers");
  SpecialRemoteOfferManager().BuyRefreshRecharge();
}

void RefreshDiscountsRemoteOffers() {
  Log::Info("Refreshing discounts remote offers");
  SpecialRemoteOfferManager().RefreshOffers();
}

void RefreshRechargeRebateOffers() {
  Log::Info("Refreshing RefreshRechargeRebateActivity metadata");
  SpecialRemoteOfferManager().RefreshRechargeRebateOffers();
}

void RefreshUserOffers() {
  Log::Info("Refreshing user offers");
  UserOffersManager().RefreshOffers(nullptr, true, 0);
}

void RefreshUserWarAidOffers() {
  Log::Info("Refreshing user War Aid offers");
  WarAidManager().Refresh(true);
}

void RefreshFreeItem() {
  Log::Info("Refreshing store free item metadata");
  FreeItemManager().Refresh();
}

void RefreshChampionship() {
  Log::Info("Refreshing championships");
  ChampionshipManager().RefreshChampionships();
}

void RefreshGashaponMetadata() {
  Log::Info("Refreshing gashapon metadata");
  GashaponManager().RefreshMetadata();
}

void RefreshIntegralMetadata() {
  Log::Info("Refreshing Integral metadata");
  IntegralShopManager().RefreshMetadata();
}

void RefreshCommanderMetadata() {
  CommanderManager().RefreshMetadata();
  CommanderManager().RefreshTankCommanderData();
  CommanderReplicaManager().RefreshMetadata();
}

void RefreshClanData() {
  MissionsManager().GetClanMissionIndex();
  ClanStoreManager().GetClanStoreAllConfig();
}

void RefreshUserMilitaryRankOffers() { Log::Info("Refreshing user Military Rank offers"); }

void RefreshTowerOfFortuneMetadata() { Log::Info("Refreshing tower of fortune metadata"); }

void CashCouponAnalytics() { Pending("the coupon windows"); }

}  // namespace App
