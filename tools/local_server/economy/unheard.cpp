/*
 * Stores per player, newest first, how each saved record changed his balances beyond his own
 * payments, and combines the recent changes into the sums that his client may lack.
 */
#include "local_server/economy/unheard.h"

#include <deque>

#include "engine/world/world.h"
#include "local_server/economy/ledger.h"

namespace LocalServer {
namespace {

constexpr const char* kReported[] = {"softCurrency", "hardCurrency"};
constexpr TimeSpan kLongestWay = TimeSpan::FromMinutes(2);
constexpr size_t kMostChanges = 6;  // More would allow too many sums.

struct LateChange {
  std::string_view balance;
  int64_t amount;
  DateTime at;
};

struct LatestChanges {
  std::map<UniqueId, std::deque<LateChange>> byPlayer;
};

}  // namespace

void NoteChanges(UniqueId player, const Json& before, const Json& after, Amounts paidByClient,
                 DateTime now) {
  for (const char* balance : kReported) {
    // From 100 to 70 with 50 paid by the client makes -30 + 50 = 20, the part it has not heard of.
    const int64_t amount = int64_t{after[balance].AsInt()} - before[balance].AsInt();
    if (amount + paidByClient[balance] == 0) continue;
    std::deque<LateChange>& changes = Service<LatestChanges>().byPlayer[player];
    changes.push_front({balance, amount + paidByClient[balance], now});
    // Both balances share this limit.
    if (changes.size() > kMostChanges) changes.pop_back();
  }
}

std::vector<int64_t> UnheardChanges(const Ledger& ledger, std::string_view balance) {
  std::vector<int64_t> sums{0};
  for (const LateChange& change : Service<LatestChanges>().byPlayer[ledger.user.id]) {
    if (change.balance != balance || ledger.now - change.at > kLongestWay) continue;
    // Each change doubles the list: 5 and 3 turn {0} into {0, 5} and then {0, 5, 3, 8}. `known` is
    // fixed first, or the loop would run over its own additions.
    for (size_t known = sums.size(), i = 0; i < known; ++i) sums.push_back(sums[i] + change.amount);
  }
  return sums;
}

}  // namespace LocalServer
