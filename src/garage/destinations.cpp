#include "garage/destinations.h"

#include "app/services.h"
#include "engine/base/pending.h"
#include "social/clans/social_window.h"
#include "ui/screen_manager.h"

void Destinations::ShowTechTree(const std::shared_ptr<TankItem>& tank) {
  Pending("the tech tree's windows");
}

void Destinations::ShowTankInfo(const std::shared_ptr<TankItem>& tank) {
  Pending("the tank list");
}

void Destinations::ShowTankOfTier(int tier) { Pending("the tank list"); }

void Destinations::ShowUnlocking(const std::shared_ptr<IBuyable>& item) {
  Pending("the tank list");
}

void Destinations::ShowActivity(ActityCustomsType type, UniqueId id) {
  switch (type) {
    case ActityCustomsType::Passport: return Pending("the battle pass");
    case ActityCustomsType::BuyThreeFreeOne:
    case ActityCustomsType::BuyThreeFreeOneTank: return Pending("the conjoined offers");
    case ActityCustomsType::Recharge: return Pending("the special offers");
    case ActityCustomsType::Gashapon: return Pending("the prize draw");
    case ActityCustomsType::BountyWar: return Pending("the bounty war");
    case ActityCustomsType::SpringOffer: return Pending("the remote offers");
    case ActityCustomsType::IntegralWarStore: return Pending("the points store");
    case ActityCustomsType::ClanMission:
      App::ScreenManager()->ShowScreen(Screens::Social);
      return ui::Get<SocialWindow>()->ShowMission();
    case ActityCustomsType::ClanStore: return Pending("the clan's store");
    case ActityCustomsType::HolidayGiftBag:
    case ActityCustomsType::Null: return;
  }
}

bool Destinations::ShowSourceOf(const TokenData& token) {
  Pending("the special offers");
  Pending("the conjoined offers");
  return false;
}
