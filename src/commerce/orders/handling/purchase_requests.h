#pragma once

#include "data/store/order.h"

// Tells the server of an order that has just been paid, with one request for a pack or for each
// thing bought. The answers give the order its id, and bring what only the server can know: the
// contents of chests and the pieces of timed gear.
void SendPurchaseRequests(const OrderPtr& order);
