#include "garage/inventory/inventory_notification.h"

#include "engine/base/pending.h"

void InventoryNotification::Watch(User::LocalProfile& profile) { Pending("the inventory's marks"); }
