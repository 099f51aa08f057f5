/*
 * Sends the server requests for a paid order and applies the answers to the player's profile. A
 * pack goes out as a single request; the contents of other goods are sent one by one as a tank, as
 * gear or as an upgrade. These requests share WhenAnswered, which unlocks the buttons, gives the
 * order its id and then calls the handler for that kind of goods. The handlers add what the server
 * granted, refresh offers or windows, and report sales through the purchase events.
 */
#include "commerce/orders/handling/purchase_requests.h"

#include "app/catalogue.h"
#include "app/requests/records/gear_additions.h"
#include "app/session.h"
#include "commerce/offers/offer_purchase.h"
#include "commerce/offers/remote/remote_offers_manager.h"
#include "commerce/offers/user_offers_manager.h"
#include "commerce/orders/handling/purchase_events.h"
#include "commerce/purchase_analytics.h"
#include "commerce/store/purchase_state.h"
#include "commerce/store/store.h"
#include "data/customs/tank_customs_data.h"
#include "data/customs/tank_trail_data.h"
#include "data/gear/ammo_data.h"
#include "data/gear/drone_data.h"
#include "data/packs/item_factories.h"
#include "data/packs/pack_item_data.h"
#include "data/packs/remote_offer_data.h"
#include "data/tanks/tank_upgrades.h"
#include "data/tokens/commander_item.h"
#include "garage/commanders/commander_details_window.h"
#include "garage/rewards/claims/missed_rewards.h"
#include "garage/rewards/claims/reward_display.h"
#include "garage/upgrades/part_upgrade_item_manager.h"
#include "metagame/records/store/orders.h"
#include "metagame/session/metagame_handler_client.h"
#include "profile/amounts.h"
#include "profile/local_profile.h"

namespace {

using Receipt = HandlerResponses::Order;
using HandlerResponses::ChestRewards;

// `bought` is skipped after a failure, which the request itself answers with a reconnect.
void WhenAnswered(const OrderPtr& order, const Reply<Receipt>& request,
                  std::function<void(Receipt&)> bought, std::function<void()> failed = {}) {
  // The lambda copies the order pointer and both callbacks, since this function has returned by
  // the time a later answer arrives.
  request->OnFinished(&App::UserProfile(), [=](auto& answer) {
    // Set before the result is examined, so that a failed request unlocks the buttons too.
    App::TankPartsUpdateClickCooling() = true;
    if (const std::shared_ptr<Receipt> receipt = answer.ResultOr(nullptr)) {
      // The id comes first, so the callback and the reports it makes work with an order that
      // already has it.
      order->SetUniqueId(receipt->orderId);
      bought(*receipt);
    } else if (failed) {
      failed();
    }
  });
}

// Applies the answer for a pack in one of three ways: an offer rewards its chests and shows the
// prizes, a chest pack hands them to the chest display, and any other pack rewards them quietly.
// Only the last two can report a sale.
void OnPackBought(const StoreOrder& order, const BuyablePackItem& pack, Receipt& receipt) {
  if (const Def<RemoteOfferData> offer = pack.Data().As<RemoteOfferData>()) {
    for (const ChestRewards& chest : receipt.chestRewards) App::UserProfile().Reward(chest);
    return App::ShowOfferPrizes(*offer, receipt.chestRewards);
  }

  // A coupon's pack has the contents of the pack that it stands for.
  const auto* cheaper = dynamic_cast<const PackDiscountItem*>(&pack);
  const Def<BuyablePackData> contents =
      cheaper ? Def<BuyablePackData>(cheaper->OriginalPackItem()->Data()) : pack.Data();
  const auto chest = contents->FirstFactory<ChestFactoryData>();
  const auto shells = contents->FirstFactory<AmmoFactoryData>();
  if (chest && chest->ChestData()) {
    // The whole list of rewards is handed over here, so this branch must return before the loop
    // below goes through the same list.
    App::HandleChestReward(chest->ChestData(), receipt.chestRewards, true);
    // The number of chests is counted from the answer rather than from the order, because the
    // server decides how many were granted.
    return ReportChestsBought(order, *chest->ChestData(), std::ssize(receipt.chestRewards));
  }
  // If the purchase has raised the VIP level, the answer also contains the chests of that level's
  // pack.
  for (const ChestRewards& rewards : receipt.chestRewards) App::UserProfile().Reward(rewards);
  if (shells && shells->Ammo()) ReportAmmoBought(order, *shells);
}

void SendPack(const OrderPtr& order, const std::shared_ptr<BuyablePackItem>& pack) {
  const auto* cheaper = dynamic_cast<const PackDiscountItem*>(pack.get());
  // Only a coupon that makes the pack free needs the id of the full-price pack; other orders send
  // a default UniqueId in its place.
  const bool freeByCoupon = cheaper && order->Currency() == Currency::FreeIap;
  const UniqueId fullPriceId = freeByCoupon ? cheaper->OriginalPackItem()->UniqueId() : UniqueId();
  WhenAnswered(
      order,
      App::GetMetagameHandlerClient().BuyPack(pack->UniqueId(), order->Currency(), fullPriceId,
                                              pack, order->Terms().count),
      [order, pack](Receipt& receipt) { OnPackBought(*order, *pack, receipt); },
      [order] {
        // The amount due is looked up when the failure arrives, and an order with nothing due
        // counts as 0.
        const std::optional<Due> due = App::Store().GetDue(*order);
        App::ExpectMissedRewards(order->Currency(), due ? due->amount : 0);
        App::HandleChestError();
      });
}

void SendTank(const OrderPtr& order, const std::shared_ptr<TankItem>& tank) {
  // Compared before the request is sent, because owning the tank may raise the highest tier. With
  // a highest tier of 4, a tank of tier 5 gives true now, but 5 > 5 would be false afterwards.
  const bool higherTier = tank->Tier() > App::UserProfile().MaxTankTier();
  WhenAnswered(order, App::GetMetagameHandlerClient().BuyTank(tank->UniqueId(), order->Currency()),
               [=](Receipt&) {
                 // Passed to RefreshOffers as a callback, so the active offer is looked up when
                 // that calls it, not when the answer arrives.
                 const auto report = [higherTier] {
                   const auto* offer = App::UserOffersManager().ActiveOffer();
                   if (higherTier && offer)
                     Analytics::TierOfferAvailable(Analytics::TierOfferOf(*offer));
                 };
                 App::UserOffersManager().RefreshOffers(report, true, 0);
                 App::RemoteOffersManager().RefreshTankOffers();
                 ReportGoodsBought(*order, "tank", tank->UniqueId(), tank->TitleCn());
               });
}

// Returns false if the thing is not a decal, a pattern, a drone or a trail.
bool SendGear(const OrderPtr& order, const std::shared_ptr<IClaimable>& thing) {
  MetagameHandlerClient& client = App::GetMetagameHandlerClient();
  const Currency currency = order->Currency();
  if (const auto pattern = std::dynamic_pointer_cast<TankPatternItem>(thing)) {
    WhenAnswered(order, client.BuyPattern(pattern->UniqueId(), currency), [=](Receipt& receipt) {
      // The pieces added are those in the answer, not the item that was ordered, since the server
      // creates them.
      std::ranges::for_each(receipt.patterns, AddPatternToInventory);
      ReportGoodsBought(*order, "pattern", pattern->UniqueId(), pattern->Title());
      // An empty list has no first element to read, so the event is raised only if a piece came
      // back. It names just the first one.
      if (!receipt.patterns.empty())
        App::BoughtCustomsCompleted().Raise(receipt.patterns[0].id, receipt.patterns[0].patternId);
    });
  } else if (const auto decal = std::dynamic_pointer_cast<TankDecalItem>(thing)) {
    WhenAnswered(order, client.BuyDecal(decal->UniqueId(), currency), [=](Receipt& receipt) {
      std::ranges::for_each(receipt.decals, AddDecalToInventory);
      ReportGoodsBought(*order, "decal", decal->UniqueId(), decal->Title());
      if (!receipt.decals.empty())
        App::BoughtCustomsCompleted().Raise(receipt.decals[0].id, receipt.decals[0].decalId);
    });
  } else if (const auto drone = std::dynamic_pointer_cast<DroneItem>(thing)) {
    // Drones and trails only enter the inventory: no sale is reported and no completion event is
    // raised.
    WhenAnswered(order, client.BuyDrone(drone->UniqueId(), currency), [](Receipt& receipt) {
      std::ranges::for_each(receipt.drones, AddDroneToInventory);
    });
  } else if (const auto trail = std::dynamic_pointer_cast<TankTrailItem>(thing)) {
    WhenAnswered(order, client.BuyTrail(trail->UniqueId(), currency), [](Receipt& receipt) {
      std::ranges::for_each(receipt.trails, AddTrailToInventory);
    });
  } else {
    // No request has been sent at this point, so the caller can pass the thing on to SendUpgrade.
    return false;
  }
  return true;
}

// Tries the four kinds of upgrade in turn. A thing that is none of them is passed over without a
// request.
void SendUpgrade(const OrderPtr& order, const std::shared_ptr<IClaimable>& thing) {
  MetagameHandlerClient& client = App::GetMetagameHandlerClient();
  const Currency currency = order->Currency();
  const auto refreshCommander = [](Receipt&) {
    // The window is searched for when the answer arrives, because the player may have closed it in
    // the meantime.
    if (const auto details = ui::Find<CommanderDetailsWindow>()) details->Refresh();
  };
  // Items without a delivery time are never claimed from the server, so the missions must count
  // them here.
  const auto countForMissions = [order] {
    // OrderHandler sends no ClaimOrder for goods that claim themselves, so this is the place where
    // such an upgrade reaches the missions.
    if (order->Buyable()->BaseStoreInfo().AutoClaim())
      MetagameHandlerClient::StoreItemForMission(*order);
  };
  if (const auto part = std::dynamic_pointer_cast<BuyablePartUpgrade>(thing)) {
    // The discount card is looked up only when the terms of the order include one; otherwise a
    // default id tells the server that no card is used.
    const UniqueId card =
        order->Terms().card > 0 ? IdOf(PartUpgradeItemManager::DiscountCard()) : UniqueId();
    WhenAnswered(order, client.BuyTankUpgrade(part->PartUpgrade().UniqueId(), currency, card),
                 [=](Receipt&) {
                   ReportPartUpgradeBought(*order, *part);
                   countForMissions();
                 });
  } else if (const auto tech = std::dynamic_pointer_cast<BuyableTechTreeUpgrade>(thing)) {
    WhenAnswered(order, client.BuyTechUpgrade(tech->UniqueId(), currency), [=](Receipt&) {
      ReportResearchBought(*order, *tech);
      countForMissions();
    });
  } else if (const auto star = std::dynamic_pointer_cast<BuyableStarUpgrade>(thing)) {
    // Star and level upgrades of commanders neither report a sale nor call countForMissions; their
    // answer only refreshes the details window.
    WhenAnswered(order, client.BuyCommanderUpstar(star->Star().UniqueId(), currency),
                 refreshCommander);
  } else if (const auto level = std::dynamic_pointer_cast<BuyableLevelUpgrade>(thing)) {
    WhenAnswered(order, client.BuyCommanderUpgrade(level->LevelData().UniqueId(), currency),
                 refreshCommander);
  }
}

}  // namespace

void SendPurchaseRequests(const OrderPtr& order) {
  if (const auto pack = std::dynamic_pointer_cast<BuyablePackItem>(order->Buyable())) {
    // A payment with real money has already been reported to the server by billing.
    if (order->Currency() != Currency::Iap) SendPack(order, pack);
    // Leaves even when no request was sent, or the contents of a pack paid with real money would
    // be bought again one by one below.
    return;
  }
  for (const std::shared_ptr<IClaimable>& thing : order->Buyable()->Claimables()) {
    // SendGear both tests and sends, so its result must decide whether SendUpgrade runs; calling
    // the two independently would offer the same thing to both.
    if (const auto tank = std::dynamic_pointer_cast<TankItem>(thing))
      SendTank(order, tank);
    else if (!SendGear(order, thing))
      SendUpgrade(order, thing);
  }
}
