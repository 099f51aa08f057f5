/*
 * Tells currencies from other tokens by their class, and applies that to both sides of a pack.
 */
#include "data/tokens/currency_tokens.h"

#include "data/catalogue.h"
#include "data/packs/item_factories.h"
#include "data/packs/pack_item_data.h"
#include "data/tokens/token_data.h"

// Compares the exact dynamic type; a `dynamic_cast` would also accept every derived kind.
bool IsCurrency(const TokenData& token) { return typeid(token) == typeid(TokenData); }

bool TradesCurrency(const PackItemData& pack) {
  const auto cost = pack.BaseStoreInfo().TokenCost();
  const Def<TokenData> price = cost ? Catalogue::Current().tankTokenDatas.Get(cost->id) : nullptr;
  const auto tokens = pack.FirstFactory<TokenFactoryData>();
  // Either side is enough: a price in currency or currency as content.
  return (price && IsCurrency(*price)) ||
         (tokens && tokens->TokenData() && IsCurrency(*tokens->TokenData()));
}
