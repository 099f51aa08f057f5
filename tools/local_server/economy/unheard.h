// What a client may not have heard of yet.
//
// With each purchase a client reports its balance, as it was when the player bought. On a slow line
// the server may have changed that balance before the purchase arrives, for example by a gift. So
// this remembers each player's latest changes for a while.
#pragma once

#include <map>
#include <string_view>
#include <vector>

#include "core/types/unique_id.h"
#include "engine/json/json.h"
#include "engine/time/date_time.h"

namespace LocalServer {

class Ledger;

// Amounts by the names that the balances have in a record and in a request.
using Amounts = std::map<std::string_view, int>;

// For the transaction that stores a player's record. The client knows what it has paid by itself.
void NoteChanges(UniqueId player, const Json& before, const Json& after, Amounts paidByClient,
                 DateTime now);

// By how much the server's balance may exceed the client's: by nothing, or by the sum of any of the
// latest changes.
std::vector<int64_t> UnheardChanges(const Ledger& ledger, std::string_view balance);

}  // namespace LocalServer
