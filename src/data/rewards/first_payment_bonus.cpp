/*
 * Fills an annex with the first purchase bonus that the catalogue's profile rules state: two
 * currencies and, where one is set, a pattern.
 */
#include "data/rewards/first_payment_bonus.h"

#include "data/catalogue.h"
#include "data/customs/tank_customs_data.h"
#include "data/tunables/user_local_profile_data.h"

HandlerResponses::Email::LocalAnnex FirstPaymentBonus() {
  const UserLocalProfileData& rules = *Catalogue::Current().userProfileData;
  HandlerResponses::Email::LocalAnnex bonus;
  bonus.hardCurrency = rules.FirstIapBonusHC();
  bonus.softCurrency = rules.FirstIapBonusSC();
  // Tested first, so that the list gets no empty handle.
  if (rules.FirstIapBonusPattern()) bonus.patterns.push_back(rules.FirstIapBonusPattern());
  return bonus;
}
