/*
 * Moves the result into a callback that sends it at the next connect, so it outlives the caller's
 * copy.
 */
#include "app/requests/offline_match.h"

#include "app/offline.h"

namespace App {

void OfflineMatchEndResend(Json result, const Balances& gains) {
  ResendMatchEndAtConnect([result = std::move(result)] { return OfflineMatchEnd(result); }, gains);
}

}  // namespace App
