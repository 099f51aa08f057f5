#include "commerce/offers/piggy_bank_manager.h"

#include "engine/base/pending.h"

void PiggyBankManager::Init() { Pending("the piggy bank"); }
