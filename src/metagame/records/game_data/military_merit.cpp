/*
 * Works out a mission's kind from its text at each call, so the result follows any change of
 * `type`.
 */
#include "metagame/records/game_data/military_merit.h"

#include "engine/base/enum_names.h"

namespace HandlerResponses::Metagame {

IntegralMissionType DailyMilitaryMeritMission::Type() const {
  return ParseEnum<IntegralMissionType>(type).value_or(IntegralMissionType::login);
}

}  // namespace HandlerResponses::Metagame
