// The long-lived managers: components of the application object, made with it in services.cpp.
#pragma once

#include "core/fwd.h"
#include "ui/fwd.h"

class AdsManager;
class ChampionshipManager;
class ClanGiftManager;
class ClanHelpManager;
class ClanStoreManager;
class CommanderManager;
class CommanderReplicaManager;
class CurrentPlayingModes;
class FreeItemManager;
class GarageControllers;
class GashaponManager;
class IntegralShopManager;
class IntegralWarManager;
class InventoryNotification;
class MissionsManager;
class PartUpgradeItemManager;
class PiggyBankManager;
class PowerupShopManager;
class RemoteOffersManager;
class SpecialRemoteOfferManager;
class Store;
class UserOffersManager;
class WarAidManager;

namespace App {

::Store& Store();
::RemoteOffersManager& RemoteOffersManager();
::PiggyBankManager& PiggyBankManager();
::PowerupShopManager& PowerupShopManager();
::AdsManager& AdsManager();
::ClanGiftManager& ClanGiftManager();
::ClanHelpManager& ClanHelpManager();
::MissionsManager& MissionsManager();
::IntegralWarManager& IntegralWarManager();
::InventoryNotification& InventoryNotification();
::PartUpgradeItemManager& PartUpgradeItemManager();
::CommanderReplicaManager& CommanderReplicaManager();
::SpecialRemoteOfferManager& SpecialRemoteOfferManager();
::UserOffersManager& UserOffersManager();
::WarAidManager& WarAidManager();
::FreeItemManager& FreeItemManager();
::ChampionshipManager& ChampionshipManager();
::GashaponManager& GashaponManager();
::IntegralShopManager& IntegralShopManager();
::CommanderManager& CommanderManager();
::ClanStoreManager& ClanStoreManager();
CurrentPlayingModes& PlayingModes();
LocalizedTextsCommon& CommonLocalizedTexts();

// These belong to the menus, and are null in every other scene.
GameScreen::ScreenManager* ScreenManager();
::GarageControllers* GarageControllers();
::GarageAudio* GarageAudio();

}  // namespace App
