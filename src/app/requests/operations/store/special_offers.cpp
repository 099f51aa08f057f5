// The special offers, which are fetched by their type.
#include "core/device/build_info.h"
#include "metagame/records/store/special_offer.h"
#include "metagame/session/metagame_handler_client.h"

namespace Email = HandlerResponses::Email;
using HandlerResponses::SpecialOfferGears;
using HandlerResponses::SpecialRemoteOffer;
using HandlerResponses::SpecialRemoteOffers;

namespace {

// The type goes out as a single string under "type", together with the version of the app. Each
// request built here starts with Turn::QueuedFirst; a caller that wants another turn must change
// it before the request is handed to Call.
MetagameRequest OffersOfType(std::string_view type) {
  return {.route = "metagame.eventHandler.getSpecialOffers",
          .keys = {{"type", type}, {"clientVersion", ZRV::Core::BuildInfo::AppVersion()}},
          .turn = Turn::QueuedFirst};
}

// The list goes under "types" to a route of its own, so one call can ask for the offers of several
// types. A list of one type still takes this route and not that of OffersOfType.
MetagameRequest OffersOfTypes(const std::vector<std::string>& types) {
  return {.route = "metagame.eventHandler.getSpecialOffers2",
          .keys = {{"types", types}, {"clientVersion", ZRV::Core::BuildInfo::AppVersion()}},
          .turn = Turn::QueuedFirst};
}

// Appends "ammo" behind what "ammos" already holds and then empties "ammo", so a second run adds
// nothing twice. With "ammos" [a] and "ammo" [b, a] the result is "ammos" [a, b, a]: equal entries
// are not merged.
void MoveAmmo(Email::Annex& rewards) {
  rewards.ammos.insert(rewards.ammos.end(), rewards.ammo.begin(), rewards.ammo.end());
  rewards.ammo.clear();
}

// A reward may list ammunition under "ammo" and under "ammos". For the running offers of some
// types, all of it is moved to "ammos".
void GatherAmmo(SpecialRemoteOffers& fetched) {
  // Both loops go by reference, since the lists are changed in place; copies would leave the
  // fetched offers as they were. Rewards sit on the offer itself and on each of its gears, and
  // both places are covered.
  for (SpecialRemoteOffer& offer : fetched.offers) {
    MoveAmmo(offer.rewards);
    for (SpecialOfferGears& gear : offer.gears) MoveAmmo(gear.rewards);
  }
}

}  // namespace

// GatherAmmo is handed to Call beside the request, to work on the fetched record. The methods from
// here to GetActiveTankOffers pass it, so their callers can look for ammunition under "ammos".
Reply<SpecialRemoteOffers> MetagameHandlerClient::GetActiveUpgradeDiscountOffers() {
  return Call<SpecialRemoteOffers>(OffersOfType("upgrade"), GatherAmmo);
}

Reply<SpecialRemoteOffers> MetagameHandlerClient::GetActiveUpgradeSpeedDiscountsOffers() {
  return Call<SpecialRemoteOffers>(OffersOfType("xspeed"), GatherAmmo);
}

Reply<SpecialRemoteOffers> MetagameHandlerClient::GetActiveTankDiscountsOffers() {
  return Call<SpecialRemoteOffers>(OffersOfType("tank"), GatherAmmo);
}

Reply<SpecialRemoteOffers> MetagameHandlerClient::GetActiveCumulativeRechargeOffers() {
  return Call<SpecialRemoteOffers>(OffersOfType("recharge"), GatherAmmo);
}

Reply<SpecialRemoteOffers> MetagameHandlerClient::GetActiveVIPPackOffers() {
  return Call<SpecialRemoteOffers>(OffersOfType("vipPack"), GatherAmmo);
}

// The type asked for is "backPack", which the method's name does not tell.
Reply<SpecialRemoteOffers> MetagameHandlerClient::GetRegressionActivities() {
  return Call<SpecialRemoteOffers>(OffersOfType("backPack"), GatherAmmo);
}

Reply<SpecialRemoteOffers> MetagameHandlerClient::GetActiveTankOffers() {
  return Call<SpecialRemoteOffers>(OffersOfType("tankOffer"), GatherAmmo);
}

// No GatherAmmo from here on: ammunition stays under the list in which the reply has it, so a
// reader of these offers has to look at "ammo" as well as "ammos".
Reply<SpecialRemoteOffers> MetagameHandlerClient::GetActiveSpecialOfferOffers() {
  return Call<SpecialRemoteOffers>(OffersOfType("specialOffer"));
}

Reply<SpecialRemoteOffers> MetagameHandlerClient::GetActiveOfferGiftOffers() {
  return Call<SpecialRemoteOffers>(OffersOfType("offerGift"));
}

Reply<SpecialRemoteOffers> MetagameHandlerClient::GetActiveOfferGiftTankOffers() {
  return Call<SpecialRemoteOffers>(OffersOfType("offerGiftTank"));
}

Reply<SpecialRemoteOffers> MetagameHandlerClient::GetActiveRechargeRebateHardOffers() {
  return Call<SpecialRemoteOffers>(OffersOfType("storeHard"));
}

Reply<SpecialRemoteOffers> MetagameHandlerClient::GetActiveRechargeRebateSoftOffers() {
  return Call<SpecialRemoteOffers>(OffersOfType("storeSoft"));
}

Reply<SpecialRemoteOffers> MetagameHandlerClient::GetActiveRechargeRebateAmmoOffers() {
  return Call<SpecialRemoteOffers>(OffersOfType("storeAmmo"));
}

Reply<SpecialRemoteOffers> MetagameHandlerClient::GetActiveRechargeRebateChestOffers() {
  return Call<SpecialRemoteOffers>(OffersOfType("storeChest"));
}

Reply<SpecialRemoteOffers> MetagameHandlerClient::GetActiveRechargeRebateTankShredOffers() {
  return Call<SpecialRemoteOffers>(OffersOfType("storeTankShred"));
}

// Asks in one request for the five store types that the methods above fetch one by one. A further
// store type has to be added to this list as well as given a method.
Reply<SpecialRemoteOffers> MetagameHandlerClient::GetActiveStorePackOffers() {
  return Call<SpecialRemoteOffers>(
      OffersOfTypes({"storeHard", "storeSoft", "storeAmmo", "storeChest", "storeTankShred"}));
}

// Joins the types of GetActiveOfferGiftOffers and GetActiveOfferGiftTankOffers in one request.
Reply<SpecialRemoteOffers> MetagameHandlerClient::GetActiveGiftOffers() {
  return Call<SpecialRemoteOffers>(OffersOfTypes({"offerGift", "offerGiftTank"}));
}

Reply<SpecialRemoteOffers> MetagameHandlerClient::GetActiveAllUpgradeDiscountOffers() {
  // The request is kept in a variable because OffersOfTypes has already set its turn, which must
  // be replaced before the request is moved into Call.
  MetagameRequest sales = OffersOfTypes({"upgrade", "xspeed", "tank"});
  sales.turn = Turn::Free;  // Purchases wait for their prices.
  return Call<SpecialRemoteOffers>(std::move(sales));
}
