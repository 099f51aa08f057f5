#pragma once

#include "local_server/world/hooks.h"

class PackItemData;

namespace LocalServer {

// Billing reports a payment for this pack. Setting `useless` refuses it, and then billing takes no
// money: another device of the player may have bought the same while this one still offered it.
using OnPaymentReported = Hook<struct PaymentReportedTag, Ledger&, const PackItemData&, bool&>;
// A player has paid real money for this pack, and it has been granted. A free trial is no payment.
using OnPayment =
    Hook<struct PaymentTag, Ledger&, const PackItemData&, DateTime /* when he began to pay */>;

}  // namespace LocalServer
