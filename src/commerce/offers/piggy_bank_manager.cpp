/*
 * Every method calls `Pending`; the two that answer return false and an empty JSON object.
 */
#include "commerce/offers/piggy_bank_manager.h"

#include "engine/base/pending.h"

LIVES_WITH_APPLICATION(PiggyBankManager);

void PiggyBankManager::Init() { Pending("the piggy bank"); }

bool PiggyBankManager::NotifyBattleRewardAtBattleEnd() const {
  Pending("the piggy bank");
  return false;
}

Json PiggyBankManager::GetAckRequestData() const {
  Pending("the piggy bank");
  return Json::Object{};
}
