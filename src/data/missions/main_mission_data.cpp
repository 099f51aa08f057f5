/*
 * Fills in the text of a main mission. Type, condition and tier are read through Authored(), so an
 * override of them does not change what the authored text names.
 */
#include "data/missions/main_mission_data.h"

#include "core/definitions/definition_class.h"
#include "data/catalogue.h"
#include "data/chests/chest_data.h"

REGISTER_DEFINITION(MainMissionData);

std::string MainMissionData::DescriptionWithParams(const FormatArguments& parameters) const {
  if (_type.Authored() == MainMissionType::RANK) {
    const auto rank = Catalogue::Current().ranks.Get(::UniqueId::TryParse(_condition.Authored()));
    // Naming the base class keeps this override from calling itself. If no rank is found, the
    // caller's parameters are used.
    if (rank) return DescribedMission::DescriptionWithParams({rank->TitleWithoutGrade()});
  } else if (_type.Authored() == MainMissionType::UNLOCKTANK) {
    return DescribedMission::DescriptionWithParams({static_cast<int>(_tankTier.Authored())});
  }
  return DescribedMission::DescriptionWithParams(parameters);
}

UniqueId MainMissionData::GetChestDataId() const { return IdOf(_chestData); }
