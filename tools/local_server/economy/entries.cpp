/*
 * Takes the entry fee for a seat, remembers it in the player's PaidEntry and returns it when the
 * seat came to nothing. PayForSeat notes what was really taken, GiveBack returns it, and
 * SettleSeat closes the note, takes the fee again or ties it to a battle, depending on the bill.
 * Energy must be brought up to date by Recharge before it is compared or charged.
 */
#include "local_server/economy/entries.h"

#include "data/catalogue.h"
#include "data/changes.h"
#include "data/modes/mode_data.h"
#include "data/progress/vip_level_data.h"
#include "data/tunables/user_local_profile_data.h"
#include "local_server/world/hooks.h"

namespace LocalServer {
namespace {

// The fee for the player's last seat, until his battle has ended or he has given the seat up.
struct PaidEntry {
  static constexpr char kKey[] = "battleEntry";

  bool IsUsed() const { return !battleId.IsEmpty(); }

  UniqueId id;
  int energy = 0, hardCurrency = 0;
  Json stake;
  bool isBack = false;
  UniqueId battleId, roomsId;  // Set when he begins to drive.
  FIELDS(id, energy, hardCurrency, stake, isBack, battleId, roomsId)
};

void GiveBack(Ledger& ledger) {
  PaidEntry& entry = ledger.State<PaidEntry>();
  // The mark makes a second call do nothing, so the fee comes back once. The note itself stays,
  // because TakeAgain and LastReturnedEntry still need its amounts.
  if (entry.id.IsEmpty() || std::exchange(entry.isBack, true)) return;
  ledger.Apply(EnergyChange(false, entry.energy));
  Ledger::Add(ledger.user.hardCurrency, entry.hardCurrency);
  OnEntryReturned::Run(ledger, entry.stake);
}

// Takes the fee again: the client had only lost its connection while it was loading the map.
void TakeAgain(Ledger& ledger, const PaidEntry& entry) {
  Recharge(ledger);
  // The player may have spent the returned fee meanwhile, so the balances stop at 0 and nothing is
  // refused.
  ledger.user.energy = std::max(ledger.user.energy - entry.energy, 0);
  ledger.user.hardCurrency = std::max(ledger.user.hardCurrency - entry.hardCurrency, 0);
  OnEntryTakenAgain::Run(ledger, entry.stake);
}

UniqueId RoomsNow(const Ledger& ledger) {
  const auto& rooms = ledger.transaction.host.options.rooms;
  return rooms ? rooms->id : UniqueId();
}

void GiveBackUnlessInBattle(Ledger& ledger) {
  const PaidEntry& entry = ledger.State<PaidEntry>();
  // A used entry stays paid as long as the same rooms are running. Other rooms, or none, mean that
  // the battle is gone, and the fee comes back.
  if (!entry.IsUsed() || entry.roomsId != RoomsNow(ledger)) GiveBack(ledger);
}

const OnSignIn kGiveBack(GiveBackUnlessInBattle);

}  // namespace

// The record holds the energy at some earlier time, and when the next unit comes.
void Recharge(Ledger& ledger) {
  const UserLocalProfileData& rules = *Catalogue::Current().userProfileData;
  HandlerResponses::UserProfile& user = ledger.user;
  const int most = user.paying ? rules.MaxEnergyPayingPlayer() : rules.MaxEnergyNormalPlayer();
  DateTime next = user.nextEnergy.value_or(ledger.now);
  // With 3 units, the next due at 10:00, one every 10 minutes and now 10:25, the loop adds units
  // for 10:00, 10:10 and 10:20: the result is 6, with the next at 10:30. At the maximum, a full
  // wait starts from now instead.
  for (; user.energy < most && ledger.now >= next; ++user.energy) next += rules.TimePerNextEnergy();
  user.nextEnergy = user.energy < most ? next : ledger.now + rules.TimePerNextEnergy();
}

void PayEntry(Ledger& ledger, const ModeData& mode) {
  Ledger::Take(ledger.user.hardCurrency, mode.HardCurrency());
  Recharge(ledger);
  // A free energy pass spares the energy alone; the hard currency has been taken above.
  if (ledger.user.freeEnergyEndingDate > ledger.now) return;
  const int discount = ledger.Vip() ? ledger.Vip()->EnergyDiscountPerBattle() : 0;
  Ledger::Take(ledger.user.energy, std::max(mode.EnergyCost() - discount, 0));
}

void PayForSeat(Ledger& ledger, const ModeData& mode, Seating& seating) {
  GiveBackUnlessInBattle(ledger);
  Recharge(ledger);
  // The balances are noted after Recharge, or energy that came back by itself would make the fee
  // look smaller. The differences then hold what was taken after VIP discounts, with the seating's
  // extra included.
  const int energy = ledger.user.energy, hardCurrency = ledger.user.hardCurrency;
  PayEntry(ledger, mode);
  Ledger::Take(ledger.user.hardCurrency, seating.hardCurrency);
  seating.entry = UniqueId::Generate();
  ledger.State<PaidEntry>() = {.id = seating.entry,
                               .energy = energy - ledger.user.energy,
                               .hardCurrency = hardCurrency - ledger.user.hardCurrency,
                               .stake = seating.stake};
}

void SettleSeat(Ledger& ledger, const Bill& bill) {
  PaidEntry& entry = ledger.State<PaidEntry>();
  // A late bill for an earlier seat carries another entry id and must not touch the present one.
  if (entry.id.IsEmpty() || entry.id != bill.seating.entry) return;
  if (bill.hasLeft) {
    if (entry.IsUsed()) entry = {};
    return;
  }
  // An unused seat returns the fee. If the seat was used although the fee had been returned, for
  // example at a sign-in during loading, the fee is taken once more.
  if (bill.isUnused)
    GiveBack(ledger);
  else if (std::exchange(entry.isBack, false))
    TakeAgain(ledger, entry);
  if (!bill.isUsed) {
    entry = {};
  } else {
    entry.battleId = bill.battleId;
    entry.roomsId = RoomsNow(ledger);
  }
}

std::optional<HandlerResponses::ReturnedEntry> LastReturnedEntry(Ledger& ledger) {
  const PaidEntry& entry = ledger.State<PaidEntry>();
  if (!entry.isBack) return std::nullopt;
  return HandlerResponses::ReturnedEntry{entry.battleId, entry.energy, entry.hardCurrency};
}

}  // namespace LocalServer
