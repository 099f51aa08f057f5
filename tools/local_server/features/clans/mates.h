// What the made-up players do for the clans of real ones.
#pragma once

#include "local_server/features/clans/clans.h"

namespace LocalServer {

// A made-up leader answers the application after a few seconds, or after a minute when a real
// officer is there to do it. A real leader does it himself.
void ExpectAnswer(Transaction& transaction, const Clan& clan, UniqueId applicant);
// A made-up player accepts the invitation after a few seconds.
void ExpectAcceptance(Transaction& transaction, const Clan& clan, UniqueId invitee);
// Somebody who looks around is noticed by a clan that lets in only whom it knows.
void InviteNewcomer(Ledger& ledger);
// Players without a clan find the new one, one after the other.
void ExpectVisitors(Transaction& transaction, const Clan& clan);

}  // namespace LocalServer
