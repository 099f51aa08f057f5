#include "app/requests/purchases.h"

#include "engine/base/pending.h"

void App::RestorePurchases() { Pending("the handling of orders"); }
