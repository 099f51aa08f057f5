#include "app/services.h"

#include "app/managers.h"
#include "commerce/ads/ads_manager.h"
#include "commerce/offers/piggy_bank_manager.h"
#include "commerce/offers/remote_offers_manager.h"
#include "commerce/offers/special_remote_offer_manager.h"
#include "commerce/offers/user_offers_manager.h"
#include "commerce/offers/war_aid_manager.h"
#include "commerce/store/free_item_manager.h"
#include "commerce/store/powerup_shop_manager.h"
#include "commerce/store/store.h"
#include "data/modes/playing_modes.h"
#include "events/championship/championship_manager.h"
#include "events/gashapon/gashapon_manager.h"
#include "events/integral_shop/integral_shop_manager.h"
#include "events/integral_war/integral_war_manager.h"
#include "events/missions/missions_manager.h"
#include "events/pve/commander_replica_manager.h"
#include "garage/commanders/commander_manager.h"
#include "garage/garage_controllers.h"
#include "garage/inventory/inventory_notification.h"
#include "garage/upgrades/part_upgrade_item_manager.h"
#include "social/clans/clan_gift_manager.h"
#include "social/clans/clan_help_manager.h"
#include "social/clans/clan_store_manager.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"
#include "ui/texts/localized_texts_common.h"

namespace App {

::Store& Store() { return Manager<::Store>(); }
::RemoteOffersManager& RemoteOffersManager() { return Manager<::RemoteOffersManager>(); }
::PiggyBankManager& PiggyBankManager() { return Manager<::PiggyBankManager>(); }
::PowerupShopManager& PowerupShopManager() { return Manager<::PowerupShopManager>(); }
::AdsManager& AdsManager() { return Manager<::AdsManager>(); }
::ClanGiftManager& ClanGiftManager() { return Manager<::ClanGiftManager>(); }
::ClanHelpManager& ClanHelpManager() { return Manager<::ClanHelpManager>(); }
::MissionsManager& MissionsManager() { return Manager<::MissionsManager>(); }
::IntegralWarManager& IntegralWarManager() { return Manager<::IntegralWarManager>(); }
::InventoryNotification& InventoryNotification() { return Manager<::InventoryNotification>(); }
::PartUpgradeItemManager& PartUpgradeItemManager() { return Manager<::PartUpgradeItemManager>(); }
::CommanderReplicaManager& CommanderReplicaManager() {
  return Manager<::CommanderReplicaManager>();
}
::SpecialRemoteOfferManager& SpecialRemoteOfferManager() {
  return Manager<::SpecialRemoteOfferManager>();
}
::UserOffersManager& UserOffersManager() { return Manager<::UserOffersManager>(); }
::WarAidManager& WarAidManager() { return Manager<::WarAidManager>(); }
::FreeItemManager& FreeItemManager() { return Manager<::FreeItemManager>(); }
::ChampionshipManager& ChampionshipManager() { return Manager<::ChampionshipManager>(); }
::GashaponManager& GashaponManager() { return Manager<::GashaponManager>(); }
::IntegralShopManager& IntegralShopManager() { return Manager<::IntegralShopManager>(); }
::CommanderManager& CommanderManager() { return Manager<::CommanderManager>(); }
::ClanStoreManager& ClanStoreManager() { return Manager<::ClanStoreManager>(); }

void AddManagers() {
  Store();
  RemoteOffersManager();
  PiggyBankManager();
  PowerupShopManager();
  AdsManager();
  ClanGiftManager();
  ClanHelpManager();
  MissionsManager();
  IntegralWarManager();
  InventoryNotification();
  PartUpgradeItemManager();
  CommanderReplicaManager();
  SpecialRemoteOfferManager();
  UserOffersManager();
  WarAidManager();
  FreeItemManager();
  ChampionshipManager();
  GashaponManager();
  IntegralShopManager();
  CommanderManager();
  ClanStoreManager();
}

CurrentPlayingModes& PlayingModes() { return Service<CurrentPlayingModes>(); }
LocalizedTextsCommon& CommonLocalizedTexts() { return LocalizedTextsCommon::Instance(); }

GameScreen::ScreenManager* ScreenManager() { return GameScreen::ScreenManager::Instance(); }
::GarageControllers* GarageControllers() { return ::GarageControllers::Instance(); }
::GarageAudio* GarageAudio() { return GarageControllers() ? ::GarageAudio::Instance() : nullptr; }

}  // namespace App
