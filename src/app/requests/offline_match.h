// Reporting the result of a battle that was played without a room server.
#pragma once

#include "app/requests/forward.h"

namespace App {

struct Balances;

inline constexpr auto OfflineMatchEnd = Forward<&MetagameHandlerClient::OfflineMatchEnd>;
// Keeps the result to send it at the next connect. It replaces a result that was kept earlier.
void OfflineMatchEndResend(Json result, const Balances& gains);

}  // namespace App
