// The piggy bank. The client adds the same deposits, and the server pays out the load to which both
// have agreed before the payment.
#include "data/packs/piggy_bank.h"

#include "data/catalogue.h"
#include "data/changes.h"
#include "data/modes/mode_data.h"
#include "data/packs/pack_item_data.h"
#include "data/packs/piggy_bank_data.h"
#include "engine/fields/mapping.h"
#include "local_server/economy/battle_end.h"
#include "local_server/economy/pack_sale.h"
#include "local_server/economy/wares.h"
#include "local_server/features/orders/payments.h"
#include "local_server/world/calendar.h"
#include "metagame/records/mapping.h"

namespace LocalServer {
namespace {

using TankNetwork::GameMode;

// What is saved of the player's bank. The inherited fields are also the answer to the client,
// while promisedUntil stays on the server, because GetPiggyBank writes only the base part.
struct Savings : HandlerResponses::PiggyBank {
  static constexpr char kKey[] = "piggyBank";
  // A bank that is being paid for does not expire meanwhile.
  DateTime promisedUntil;
  FIELDS_AND(HandlerResponses::PiggyBank, promisedUntil)
};

// An agreement at 12:00 holds the bank until 12:30 inclusive. After that SavingsOf asks again
// whether it has expired.
constexpr TimeSpan kTimeToPay = Minutes(30);

const PiggyBankData& Rules() { return *Catalogue::Current().piggyBankData; }

// After the last bank there is only an empty one, which asks for no load.
bool IsWorthBuying(const Savings& savings) {
  // The floor of 1 matters when the rules give a minimum of 0: without it a load of 0 would pass.
  return savings.bankLoad >= std::max(Rules().MinBuyLoad(savings.expiredBanksCount), 1);
}

void StartNextBank(Savings& savings) {
  // Only the count is carried over. The load, the dates and any promise go back to their defaults,
  // so read the load before this call.
  savings = {{.expiredBanksCount = savings.expiredBanksCount + 1}};
}

Savings& SavingsOf(Ledger& ledger) {
  // Replaces an expired bank before anyone sees it, so read the state through here and not from
  // the ledger directly.
  Savings& savings = ledger.State<Savings>();
  if (savings.promisedUntil < ledger.now &&
      PiggyBank::PiggyBank(savings, Rules()).Expire(ledger.now))
    StartNextBank(savings);
  return savings;
}

void Deposit(Ledger& ledger, int amount) {
  // The pointer is tested first because Rules() dereferences it.
  if (!Catalogue::Current().piggyBankData ||
      ledger.user.totalBattles < Rules().MinUserBattlesTillSavingsBegin())
    return;
  Savings& savings = SavingsOf(ledger);
  PiggyBank::PiggyBank bank(savings, Rules());
  if (bank.FullLoad()) return;
  savings.bankLoad = bank.Deposit(amount, ledger.now);
  savings.expiringDate = bank.ExpiringDate();
}

Json GetPiggyBank(Ledger& ledger, const Json&) {
  return WriteJson(static_cast<const HandlerResponses::PiggyBank&>(SavingsOf(ledger)));
}

Json AgreeToSale(Ledger& ledger, const Json& body) {
  if (body["type"].AsString() != "piggyBank") throw Refusal{"nothing to agree to"};
  Savings& savings = SavingsOf(ledger);
  // The fallback of -1 keeps a request without a load from matching an empty bank.
  if (savings.bankLoad != body["bankLoad"].AsInt(-1))
    throw Refusal{fmt::format("bankLoad mismatch: the server has {}", savings.bankLoad)};
  if (!IsWorthBuying(savings)) throw Refusal{"this bank cannot be opened yet"};
  savings.promisedUntil = ledger.now + kTimeToPay;
  return {};
}

Json FillBank(Ledger& ledger, const Json& body) {
  // A negative amount counts as 0, so this route cannot lower the load.
  Deposit(ledger, std::max(body["bankLoad"].AsInt(), 0));
  return {};
}

void PayOut(Ledger& ledger, const PackItemData& pack) {
  if (pack.Category() != PackCategory::PiggyBank) return;
  Savings& savings = SavingsOf(ledger);
  // The load is paid before the next bank starts, since StartNextBank clears it.
  ledger.Apply(CurrencyChange(0, savings.bankLoad));
  StartNextBank(savings);
}

void DepositForBattle(Ledger& ledger, const BattleEnd& battle) {
  const GameMode mode = battle.mode.GameMode();
  if (mode != GameMode::BountyWarMatch && mode != GameMode::IntegralWar &&
      mode != GameMode::PVEBattle)
    Deposit(ledger, Rules().BattleDeposit());
}

const Routes kPiggyRoutes("metagame.metagameHandler", {{"getPiggyBank", Booked(GetPiggyBank)},
                                                       {"serverAck", Booked(AgreeToSale)}});
const Routes kTestRoutes("metagame.userHandler", {{"giveBankLoad", ForTesters(Booked(FillBank))}});
const OnPaymentReported kRefuseNextBank([](Ledger& ledger, const PackItemData& pack,
                                           bool& useless) {
  // The |= keeps a refusal by another handler. After a payout the next bank is empty, so a second
  // payment for the same offer is refused here.
  useless |= pack.Category() == PackCategory::PiggyBank && !IsWorthBuying(SavingsOf(ledger));
});
const OnPackSold kPayOut(PayOut);
const OnBattleEnd kDepositForBattle(DepositForBattle);
const OnPartUpgraded kDepositForUpgrade([](Ledger& ledger) {
  // Tested here as well, because Rules() is evaluated before Deposit is entered.
  if (Catalogue::Current().piggyBankData) Deposit(ledger, Rules().UpgradeDeposit());
});
const OnVeteran kVeteranSavings([](Ledger& ledger) { Deposit(ledger, 215); });

}  // namespace
}  // namespace LocalServer
