/*
 * Passes the restoring of purchases on to the OrderHandler.
 */
#include "app/requests/purchases.h"

#include "commerce/orders/handling/order_handler.h"

void App::RestorePurchases() { Get<OrderHandler>().RestorePurchases(); }
