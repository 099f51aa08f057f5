#pragma once

#include "local_server/world/hooks.h"

class PackItemData;

namespace LocalServer {

// A player has paid real money for this pack, and it has been granted. A free trial is no payment.
using OnPayment = Hook<struct PaymentTag, Ledger&, const PackItemData&>;

}  // namespace LocalServer
