/*
 * Decides whether an activity is running by asking the current DefinitionHost afresh on each call,
 * so the answer can change between calls.
 */
#include "data/missions/activity_data.h"

#include "core/definitions/definition_class.h"
#include "data/definition_host.h"

REGISTER_DEFINITION(ActivityData);

bool ActivityData::InProgress() const {
  switch (_activityType) {
    case ActivityType::VictoryGift:
      return DefinitionHost::Current().NoviceActivityRunning();
    case ActivityType::FirstPay:
      return DefinitionHost::Current().CanShowFirstPayWindow();
  }
  return false;
}
