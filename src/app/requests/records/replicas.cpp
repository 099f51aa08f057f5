/*
 * Asks the replica manager for the period of a replica's commander at each call, so nothing is
 * cached and both dates follow the event it holds.
 */
#include "app/requests/records/replicas.h"

#include "app/services.h"
#include "events/pve/commander_replica_manager.h"

namespace HandlerResponses::Pve {
namespace {

PveEvent PeriodOf(const Replica& replica) {
  const PveEvent* period = App::CommanderReplicaManager().GetPveEvent(replica.commanderId);
  return period ? *period : PveEvent();
}

}  // namespace

DateTime startDate(const Replica& replica) { return PeriodOf(replica).startDate; }
DateTime endDate(const Replica& replica) { return PeriodOf(replica).endDate; }

}  // namespace HandlerResponses::Pve
