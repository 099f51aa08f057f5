// The power-up shop: each day, a few of the cards that the player's rank has unlocked.
#include "metagame/records/store/powerup_shop.h"

#include "core/random/random_picks.h"
#include "data/catalogue.h"
#include "data/gear/power_up_shop_price.h"
#include "data/progress/rank_data.h"
#include "engine/base/strings.h"
#include "engine/fields/mapping.h"
#include "local_server/economy/ledger.h"
#include "local_server/features/store/store_content.h"
#include "local_server/world/calendar.h"
#include "local_server/world/content_file.h"

namespace LocalServer {
namespace {

using HandlerResponses::PowerupShopItem;

// A purchase of the day before may still be on its way when the client asks for the new selection.
constexpr TimeSpan kLatePurchase = Minutes(2);

// The selection that the client was last told. Purchases are from this one.
struct PowerupShopState {
  static constexpr char kKey[] = "powerupShop";
  int64_t edition = -1;
  // When a new day's cards are drawn, the old ones move to the second list together with their
  // purchase counts.
  std::vector<PowerupShopItem> cards, cardsBefore;
  FIELDS(edition, cards, cardsBefore)
};

// The seed comes from the day, and the shuffle precedes the filter, so the score decides only
// which cards drop out and not the order of the rest.
std::vector<PowerupShopItem> DrawShopCards(const Period& day, int score) {
  Random random(day.Seed("powerupShop"));
  auto pool = RandomizeUsing(Catalogue::Current().powerUpCards, random);
  // Cards without a rank stay, as do those whose rank needs exactly this score.
  std::erase_if(pool, [&](const Def<PowerUpCardData>& card) {
    return card->UnlockedRank() && card->UnlockedRank()->ScoreNeeded() > score;
  });
  // Highest rarity first, so the first card at or below a wanted rarity is also the nearest. Being
  // stable, the sort keeps the shuffled order among equals. With rarities 3, 2, 2, 1 in the pool,
  // two entries of 3 take the 3 and then the first 2.
  std::ranges::stable_sort(pool, std::greater(), [](const auto& c) { return c->CardRarity(); });

  std::vector<PowerupShopItem> cards;
  for (const PowerUpCardData::Rarity rarity : ContentOf<StoreContent>().shopRarities) {
    const auto found =
        std::ranges::find_if(pool, [&](const auto& card) { return card->CardRarity() <= rarity; });
    // With nothing that low left, the entry is skipped and the shop shows fewer cards.
    if (found == pool.end()) continue;
    cards.push_back({.id = IdOf(*found),
                     .name = (*found)->AssetName(),
                     .tier = (*found)->Tier(),
                     .rarity = ToLower(EnumName((*found)->CardRarity()))});
    // Keeps a card from being offered twice. It comes last because the lines above still read
    // through the iterator.
    pool.erase(found);
  }
  return cards;
}

Json GetPowerupShop(Call& call) {
  PowerupShopState& state = call.State<PowerupShopState>(call.PlayerId());
  const Period day = kDaily.Latest(call.now);
  const bool isNew = state.edition != day.number;
  // The right side is built in full before the assignment, so the last member still receives the
  // old cards.
  if (isNew)
    state = {day.number, DrawShopCards(day, call.PlayerLedger().user.totalScore), state.cards};
  return WriteJson(HandlerResponses::PowerupShop{isNew, day.end, {state.cards}});
}

Json BuyPowerup(Ledger& ledger, const Json& body) {
  PowerupShopState& state = ledger.State<PowerupShopState>();
  // Gives a pointer into the stored list, not a copy, so that the purchase count raised below is
  // kept in the state.
  const auto find = [&](std::vector<PowerupShopItem>& cards) {
    const auto found = std::ranges::find(cards, IdIn(body["powerupId"]), &PowerupShopItem::id);
    return found == cards.end() ? nullptr : &*found;
  };
  PowerupShopItem* card = find(state.cards);
  // If the new selection was fetched 30 seconds into the day, an old card can still be bought
  // until the two minutes are over.
  if (!card && ledger.now < kDaily.Latest(ledger.now).start + kLatePurchase)
    card = find(state.cardsBefore);
  const PowerUpShopData& shop = *Catalogue::Current().powerUpShopData;
  // A limit of 3 lets counts 0, 1 and 2 through.
  if (!card || card->timesBought >= shop.FindByRarity(card->rarity).buyLimitation)
    throw Refusal{"not on sale"};
  ledger.BecomeBuyer();
  // The price is worked out from the number of earlier purchases, 0 for the first, and the count
  // goes up afterwards.
  Ledger::Take(ledger.user.softCurrency, PowerUpShopPrice(shop, card->rarity, card->timesBought++));
  Ledger::Add(ledger.user.cardCollection[card->id], 1);
  return {};
}

const Routes kPowerupShopRoutes("metagame.storeHandler", {{"getPowerupShop", GetPowerupShop},
                                                          {"buyPowerup", Booked(BuyPowerup)}});

}  // namespace
}  // namespace LocalServer
