// The rules of the missions of every kind.
#pragma once

#include "metagame/records/common/annex.h"
#include "metagame/records/common/item_amount.h"
#include "metagame/records/record.h"

namespace HandlerResponses::Metagame {

// Has no id member; the id is the key in DailyMissions::missions and has to be passed along when a
// mission is handed on by itself. The chests are texts here, unlike the UniqueIds of Pack::chests.
struct DailyMission {
  int hardCurrencyReward = 0, techTreePoints = 0, softCurrencyReward = 0, score = 0;
  std::vector<ItemAmount> ammos;
  int energy = 0;
  std::vector<std::string> chests;
  std::optional<Email::Annex> rewards;
  FIELDS(hardCurrencyReward, techTreePoints, softCurrencyReward, score, ammos, energy, chests,
         rewards)
};

struct DailyMissions {
  IdMap<DailyMission> missions;
  FIELDS(missions)
};

struct ClanMission {
  // Absent and empty are different states here, so test the optional before looking up a
  // coefficient.
  std::optional<TextMap<int>> progressEquationCoefficients;
  FIELDS(progressEquationCoefficients)
};

struct ClanMissionsMetadata {
  int claimBeginIsoWeekday = 0, maxLevel = 0;
  TextMap<int> rewardEquationCoefficients;
  FIELDS(claimBeginIsoWeekday, maxLevel, rewardEquationCoefficients)
};

struct ClanMissions {
  using Metadata = ClanMissionsMetadata;

  IdMap<ClanMission> missions;
  // Not optional, so it exists even when the data has none. The reader notes
  // "clanMissions.metadata" as lacking just when there are missions. When it is there,
  // rewardEquationCoefficients is required in it.
  ClanMissionsMetadata metadata;
  FIELDS(missions, metadata)
};

struct MainMission {
  int index = 0, target = 0;
  std::string type, condition;
  Email::Annex rewards;
  FIELDS(index, target, type, condition, rewards)
};

struct NewMission {
  std::string type;
  // Here `trigger` is a single number, while PalaceMissionPool has a list of raw Json under that
  // name.
  int target = 0, trigger = 0;
  bool refresh = false;
  std::optional<Email::Annex> rewards;
  FIELDS(type, target, trigger, refresh, rewards)
};

// Wraps the map because the data has an object with a member "missions" at this place. With the
// section present, that member is required.
struct NewMissions {
  IdMap<NewMission> missions;
  FIELDS(missions)
};

}  // namespace HandlerResponses::Metagame
