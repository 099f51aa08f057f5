/*
 * Contains the failures of hook functions: `Guard` turns whatever they throw into a reported
 * defect and false, and each `SavepointOf` makes the function with which `Hook::Run` undoes a
 * failed round before it runs the others again.
 */
#include "local_server/world/hooks.h"

#include "data/catalogue.h"
#include "engine/world/world.h"
#include "local_server/economy/ledger.h"
#include "local_server/world/transaction.h"

namespace LocalServer {

constexpr size_t kMostDefectsKept = 100;

void Defects::Report(std::string what) {
  Log::Error("[LocalServer] {}", what);
  std::vector<std::string>& reported = Service<Defects>().reported;
  // Beyond the limit defects are still logged but no longer kept, which bounds the memory.
  if (reported.size() < kMostDefectsKept) reported.push_back(std::move(what));
}

bool Defects::Guard(std::string_view who, const std::function<void()>& work) {
  try {
    work();
    return true;
  } catch (const Refusal& refusal) {
    Report(fmt::format("{} has refused: {}", who, refusal.error));
  } catch (...) {
    Report(fmt::format("{} has failed: {}", who, Fault::Current().ToString()));
  }
  return false;
}

std::function<void()> SavepointOf(Transaction& transaction) { return transaction.Savepoint(); }

std::function<void()> SavepointOf(Ledger& ledger) {
  return [&ledger, undo = ledger.transaction.Savepoint()] {
    undo();
    // The undo may read the ledger's user anew, so this has to follow it, as in
    // `Transaction::LedgerOf`.
    ledger.BecomeBuyer();
  };
}

std::function<void()> SavepointOf(Json& json) {
  // Holds a full copy, but only a reference to `json`, which must outlive the function.
  return [&json, earlier = json] { json = earlier; };
}

bool HasDefinitions() { return static_cast<bool>(Catalogue::Current().userProfileData); }

}  // namespace LocalServer
