#include "garage/destinations.h"

#include "app/services.h"
#include "data/tanks/tank_item.h"
#include "engine/base/pending.h"
#include "events/integral_shop/integral_shop_manager.h"
#include "events/passport/gift_controller.h"
#include "garage/collection/tank_collection_window.h"
#include "garage/tank_list/tank_info_popup.h"
#include "garage/tank_list/tank_unlocking_popup.h"
#include "garage/tech_tree/tech_tree_window.h"
#include "garage/troop/troop_screens.h"
#include "garage/upgrades/customs_store_window.h"
#include "social/clans/social_window.h"
#include "ui/screen_manager.h"

void Destinations::ShowTechTree(const std::shared_ptr<TankItem>& tank) {
  ui::Get<CustomsStoreWindow>()->IsTechButtonInter = true;
  ui::Get<TechTreeWindow>()->SetUp(tank);
  App::ScreenManager()->ShowScreen(Screens::TechTreeStore);
}

void Destinations::ShowTankInfo(const std::shared_ptr<TankItem>& tank) {
  ui::Get<TankInfoPopup>()->SetUp(tank->Data());
  App::ScreenManager()->AppendWindow(ui::Get<TankInfoPopup>());
}

void Destinations::ShowTankOfTier(int tier) {
  ui::Get<TankCollectionWindow>()->SelectTier(tier);
  App::ShowTankStore();
}

void Destinations::ShowUnlocking(const std::shared_ptr<IBuyable>& item) {
  ui::Get<TankUnlockingPopup>()->UnlockingInfo(item);
  App::ScreenManager()->AppendNewWindow(ui::Get<TankUnlockingPopup>());
}

void Destinations::ShowActivity(ActityCustomsType type, UniqueId id) {
  switch (type) {
    case ActityCustomsType::Passport:
      return App::Get<GiftController>().OpenPassport();
    case ActityCustomsType::BuyThreeFreeOne:
    case ActityCustomsType::BuyThreeFreeOneTank:
      return Pending("the conjoined offers");
    case ActityCustomsType::Recharge:
      return Pending("the special offers");
    case ActityCustomsType::Gashapon:
      return Pending("the prize draw");
    case ActityCustomsType::BountyWar:
      return Pending("the bounty war");
    case ActityCustomsType::SpringOffer:
      return Pending("the remote offers");
    case ActityCustomsType::IntegralWarStore:
      return App::IntegralShopManager().ShowSourceOf(id);
    case ActityCustomsType::ClanMission:
      App::ScreenManager()->ShowScreen(Screens::Social);
      return ui::Get<SocialWindow>()->ShowMission();
    case ActityCustomsType::ClanStore:
      return Pending("the clan's store");
    case ActityCustomsType::HolidayGiftBag:
    case ActityCustomsType::Null:
      return;
  }
}

bool Destinations::ShowSourceOf(const TokenData& token) {
  Pending("the special offers");
  Pending("the conjoined offers");
  return false;
}
