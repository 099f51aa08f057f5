// Tank tokens turn into tank shards.
#include "data/tokens/token_data.h"
#include "local_server/economy/ledger.h"

namespace LocalServer {
namespace {

Json ExchangeToken(Ledger& ledger, const Json& body) {
  const Def<TokenData> token = Catalogue::Current().tankTokenDatas.Get(IdIn(body["itemId"]));
  const int count = body["num"].AsInt();
  // The rate is tested before it divides. Dividing the limit, not multiplying the count, keeps the
  // product below from overflowing.
  if (!token || token->ConversionType() != "tankShredCurrency" || token->ConversionRates() < 1 ||
      count < 1 || count > 1'000'000 / token->ConversionRates())
    throw Refusal{"this cannot be exchanged"};
  // The client asks for a number of shards: at a rate of 10, a num of 3 takes 30 tokens and adds 3
  // shards.
  const int tokens = count * token->ConversionRates();
  Ledger::Take(ledger.user.tokenCollection[IdOf(token)], tokens);
  Ledger::Add(ledger.user.tankShredCurrency, count);
  return Json::Object{{"conversionNum", tokens}};
}

const Routes kExchangeRoutes("metagame.teamHandler", {{"exchangeToken", Booked(ExchangeToken)}});

}  // namespace
}  // namespace LocalServer
