/*
 * Registers the piggy bank's rules and finds the terms for one bank.
 */
#include "data/packs/piggy_bank_data.h"

#include "core/definitions/definition_class.h"

REGISTER_DEFINITION(PiggyBankData);

PiggyBankData::PeriodsBankData PiggyBankData::Period(size_t index) const {
  // A negative count becomes a huge index, so it gets the empty terms too.
  return index < PeriodsBanks().size() ? PeriodsBanks()[index] : PeriodsBankData();
}
