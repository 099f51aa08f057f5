// Purchases for real money.
#pragma once

#include "app/requests/forward.h"

namespace App {

void RestorePurchases();
inline constexpr auto GetFirstPayResponse = Forward<&MetagameHandlerClient::GetFirstPayResponse>;

}  // namespace App
