/*
 * Trades tech points and tokens and brings the profile into line. `ConvertTechPoints` changes the
 * local numbers right after sending, without waiting for the answer. `ExchangeToken` waits for the
 * number of tokens the server took and then applies it through `Exchange`. Both report to
 * analytics after the profile has changed.
 */
#include "app/requests/exchanges.h"

#include "app/menus/claim.h"
#include "core/analytics/events/commerce/payments.h"
#include "core/analytics/events/commerce/store.h"
#include "core/analytics/events/progression.h"
#include "data/tanks/tank_item.h"
#include "data/tokens/token_kinds.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"

namespace App {
namespace {

// `after` is the balance once the change is made, and the earlier one is worked out from it. A
// change of -30 that leaves 70 is reported as "consume", 30, from 100 to 70. The callers must
// therefore set the new balance first.
void ReportConversion(std::string_view item, int change, int after, std::string_view reason) {
  Analytics::SendItemChangeThinkingLogEvent("", item, change > 0 ? "obtain" : "consume",
                                            std::abs(change), after - change, after, reason,
                                            "unKnow");
}

// Answers with the tank shreds gained, or -1.
int Exchange(TankTokenData& token, int taken) {
  User::LocalProfile& profile = UserProfile();
  int gained = -1;
  if (token.ConversionType() == "tankShredCurrency") {
    // The fraction is dropped: 25 tokens at a rate of 10 give 2 shreds. A rate of zero or less
    // gives none, which also keeps zero out of the division.
    gained = token.ConversionRates() > 0 ? taken / token.ConversionRates() : 0;
    profile.SetTankShredCurrency(profile.TankShredCurrency() + gained);
  }
  // The tokens go whatever their kind, so a result of -1 from here does not mean that none were
  // spent.
  profile.Inventory().TryRemove(profile.Inventory().Find<TokenItem>(token.UniqueId()), taken);
  return gained;
}

}  // namespace

void ConvertTechPoints(TankItem& tank, int amount, int hardCost) {
  GetMetagameHandlerClient().ConvertTechPoints(tank.UniqueId(), amount);
  User::LocalProfile& profile = UserProfile();
  tank.SetTechPoints(tank.TechPoints() - amount);
  profile.SetTechPoints(profile.TechPoints() + amount);
  profile.SetHardCurrency(profile.HardCurrency() - hardCost);
  Analytics::ConvertedTechPoints(tank, amount, hardCost);
  ReportConversion("Hard", -hardCost, profile.HardCurrency(), "ConvertTechPoints_hard");
  ReportConversion("LocalTechPoints", -amount, tank.TechPoints(), "ConvertTechPoints_localTech");
  ReportConversion("GlobalTechPoints", amount, profile.TechPoints(),
                   "ConvertTechPoints_currencyTech");
}

void ExchangeToken(Def<TankTokenData> token, int amount, std::function<void(int)> done) {
  // Holds its own copy of `done`, and is itself copied into the callbacks below, because the
  // answer can arrive after this function has returned.
  const auto tell = [done](int gained) {
    if (done) done(gained);
  };
  // The id is the same for all tokens, so it does not tell an exchange of one token from that of
  // another.
  const bool isFirst = Claim<int>(
      &GetInstance(),
      {.id = "token exchange",
       .request = [=] { return GetMetagameHandlerClient().ExchangeToken(IdOf(token), amount); },
       .accepts = [](int taken) { return taken > 0; },
       .pay =
           [=](int taken) {
             tell(Exchange(*token, taken));
             Analytics::ExchangeTimes(taken);
           },
       .failed = [=] { tell(-1); }});
  // When `Claim` returns false, the caller still hears of it through `done`.
  if (!isFirst) tell(-1);
}

}  // namespace App
