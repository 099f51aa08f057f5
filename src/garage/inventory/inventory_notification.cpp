#include "garage/inventory/inventory_notification.h"

#include "engine/base/pending.h"

LIVES_WITH_APPLICATION(InventoryNotification);

void InventoryNotification::Watch(User::LocalProfile& profile) { Pending("the inventory's marks"); }
