/*
 * Builds the document of game data for the client and keeps it for an hour. GameDataOf runs the
 * writers of the separate sections over one empty document. GameDataAt rebuilds it when the hour
 * changes and then lets the OnGameData hooks work on the result. AnnexOf and PriceOf are
 * converters for rewards and prices that the sections can share.
 */
#include "engine/world/world.h"
#include "local_server/game_data/sections.h"
#include "local_server/world/calendar.h"
#include "local_server/world/hooks.h"

namespace LocalServer {

HandlerResponses::Email::Annex AnnexOf(const LocalAnnex& reward) {
  // Copies the plain amounts through the base that both types share. What follows are references
  // to records, which must be turned into ids.
  HandlerResponses::Email::Annex annex{
      static_cast<const HandlerResponses::Email::AnnexAmounts&>(reward)};
  // The id is both the key and part of the value. A card listed twice keeps its last amount, while
  // ammo and tokens listed twice stay as two entries.
  for (const auto& [card, amount] : reward.powerUpCards)
    annex.powerUpCards[IdOf(card)] = {IdOf(card), amount};
  for (const auto& [ammo, amount] : reward.ammos) annex.ammos.push_back({IdOf(ammo), amount});
  for (const auto& [token, amount] : reward.tokens) annex.tokens.push_back({IdOf(token), amount});
  annex.patterns = IdsOf(reward.patterns);
  annex.decals = IdsOf(reward.decals);
  annex.unlimitedEnergies = IdsOf(reward.unlimitedEnergies);
  annex.chests = IdsOf(reward.chests);
  annex.tanks = IdsOf(reward.tanks);
  annex.coupons = IdsOf(reward.coupons);
  annex.cashCoupons = IdsOf(reward.cashCoupons);
  annex.drones = IdsOf(reward.drones);
  annex.trails = IdsOf(reward.trails);
  return annex;
}

Metagame::PurchaseInfo PriceOf(const BuyableInfo& price) {
  return {.hard = price._hardCurrencyCost,
          .soft = price._softCurrencyCost,
          .tankShred = price._tankShredsCost,
          .pointCurrency = price._currencyPointsCost,
          .techPoints = price._techPointsCost,
          .freeIap = price.FreeIap(),
          .tankTierPriceMultiplier = price.TankTierPriceMultiplier(),
          .deliverTime = Whole(price.DeliveryTime().TotalSeconds()),
          .quantity = price.Quantity(),
          .primeExclusive = price.PrimeExclusive(),
          .isVipMultiplier = price.IsVipMultiplier(),
          .currencyType = price.CurrencyType(),
          .token = price.TokenCost()};
}

Metagame::Document GameDataOf(const Catalogue& catalogue) {
  Metagame::Document document;
  for (const auto write : {WriteTunables, WriteCompetitions, WriteBattle, WriteTanks, WriteGoods,
                           WriteMissionsAndClans})
    write(catalogue, document);
  return document;
}

const Metagame::Document& GameDataAt(DateTime now) {
  struct Written {
    DateTime hour;
    Metagame::Document document;
  };
  // One copy serves all callers. The reference that is returned shows new contents after the next
  // rebuild, so it should not be kept across hours.
  Written& written = Service<Written>();
  if (const DateTime hour = kHourly.Latest(now).start; hour != written.hour) {
    written = {hour, GameDataOf(Catalogue::Current())};
    // Runs once per rebuild, after the document is stored, so the hooks change the copy that is
    // handed out. They are given the start of the hour and not the exact time.
    OnGameData::Run(written.document, hour);
  }
  return written.document;
}

}  // namespace LocalServer
