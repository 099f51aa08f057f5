#include "events/gashapon/gashapon_manager.h"

#include "engine/base/pending.h"

void GashaponManager::RefreshMetadata() { Pending("the prize draw"); }
