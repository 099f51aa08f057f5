/*
 * Writes the piggy bank, military merit and the clan, daily and new missions. The piggy bank is a
 * single definition and is reported directly, military merit goes into the current activity, and
 * the missions pass through `Frame::Apply`. Clan and new missions can refuse an entry, which they
 * do before writing anything.
 */
#include "app/injection/sections.h"
#include "core/types/convert_all.h"
#include "data/activity/activity.h"
#include "data/missions/clan_mission_data.h"
#include "data/missions/mission_data.h"
#include "data/missions/new_mission_data.h"
#include "data/packs/piggy_bank_data.h"
#include "engine/base/strings.h"

namespace Injection {
namespace {

void WritePiggyBank(PiggyBankData& bank, const Server::PiggyBank& entry) {
  bank.SetBattleDeposit(entry.battleDeposit);
  bank.SetExpirationHours(entry.expirationHours);
  bank.SetMaxPiggyBanksPerUser(entry.maxPiggyBanksPerUser);
  bank.SetMinUserBattlesTillSavingsBegin(entry.minUserBattlesTillSavingsBegin);
  bank.SetUpgradeDeposit(entry.upgradeDeposit);
  // An empty date means that there is no limit, so it is stored as no value and not as an empty
  // text.
  bank.SetMaxUserCreationDate(
      entry.maxUserCreationDate.empty() ? std::nullopt : std::optional(entry.maxUserCreationDate));
  bank.SetPeriodsBanks(ConvertAll(entry.periodsBanks, [](const auto& period) {
    return PiggyBankData::PeriodsBankData{period.iap, period.minBuyLoad, period.maxCapacity};
  }));
}

// Joins two sources: the progress coefficients come from the mission's own entry, while the reward
// coefficients, the claim weekday and the highest level are the same for all clan missions.
// `shared` comes first so that it can be bound before `Apply` supplies the other two.
bool WriteClanMission(const Server::ClanMissionsMetadata& shared, ClanMissionData& mission,
                      const Server::ClanMission& entry) {
  if (!entry.progressEquationCoefficients)
    return Unsound(mission.UniqueId(), "it has no progressEquationCoefficients");
  mission.SetAProgressEquationCoefficient(entry.progressEquationCoefficients->ValueOr("a"));
  mission.SetBProgressEquationCoefficient(entry.progressEquationCoefficients->ValueOr("b"));
  mission.SetCProgressEquationCoefficient(entry.progressEquationCoefficients->ValueOr("c"));
  mission.SetARewardEquationCoefficient(shared.rewardEquationCoefficients.ValueOr("a"));
  mission.SetBRewardEquationCoefficient(shared.rewardEquationCoefficients.ValueOr("b"));
  mission.SetCRewardEquationCoefficient(shared.rewardEquationCoefficients.ValueOr("c"));
  mission.SetBeginClaimIsoWeekday(shared.claimBeginIsoWeekday);
  mission.SetMaxMissionLevel(shared.maxLevel);
  return true;
}

void WriteDailyMission(MissionData& mission, const Server::DailyMission& entry) {
  mission.SetRewards(Local(entry.rewards));
}

bool WriteNewMission(NewMissionData& mission, const Server::NewMission& entry) {
  if (entry.type.empty()) return Unsound(mission.UniqueId(), "it has no type");
  // `EnumOf` compares names exactly, so spaces are trimmed and letters raised first: " win " is
  // looked up as "WIN". If no type matches, the mission keeps the type it has, and the rest of the
  // entry is still written.
  if (const auto type = EnumOf<NewMissionType>(ToUpper(Trim(entry.type))))
    mission.SetMissionType(*type);
  mission.SetTarget(entry.target);
  mission.SetTrigger(entry.trigger);
  mission.SetRefresh(entry.refresh);
  mission.SetRewards(Local(entry.rewards));
  // The name is put together from the entry's own text, not from the type found above. Type win,
  // trigger 2 and target 5 give win_2_5.
  mission.SetName(fmt::format("{}_{}_{}", entry.type, entry.trigger, entry.target));
  return true;
}

}  // namespace

void InjectPiggyBankAndSeasons(Frame& frame, const Document& document) {
  if (document.store.piggyBank) {
    WritePiggyBank(*frame.catalogue.piggyBankData, *document.store.piggyBank);
    frame.Report(*frame.catalogue.piggyBankData);
  }
  // Replaces the whole list if the document has one, and otherwise leaves it alone. It is part of
  // the activity and no definition, so `DropOverrides` in inject.cpp clears it separately.
  if (document.militaryMerit)
    User::Activity::Current()._militaryMerit =
        ConvertAll(*document.militaryMerit, User::MilitaryMeritData::Of);
}

void InjectMissions(Frame& frame, const Document& document) {
  const Catalogue& catalogue = frame.catalogue;
  // Binds a copy of the shared metadata as the first argument, leaving the two that `Apply`
  // passes.
  frame.Apply(document.clanMissions.missions, catalogue.clanMissions, "ClanMissionData",
              std::bind_front(WriteClanMission, document.clanMissions.metadata));
  frame.Apply(document.dailyMissions.missions, catalogue.missions, "MissionData",
              WriteDailyMission);
  // New missions are optional in a document, and ids that the client doesn't know are passed over
  // without a warning.
  if (document.newMissions)
    frame.Apply(document.newMissions->missions, catalogue.newMissions, kSilent, WriteNewMission);
}

}  // namespace Injection
