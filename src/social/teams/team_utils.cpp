/*
 * Works out opening hours, modes, tier and fee checks, lobby messages and ranking rows for team
 * battles. Nothing is kept between calls: the answers come from the session, the profile and the
 * catalogue as they stand at that moment, so a result can be outdated soon after. The tier checks
 * share `TierOf`, which turns the party's tier text into a number. Lookups that find nothing
 * return an empty `Def`, which the caller has to test before using it.
 */
#include "social/teams/team_utils.h"

#include "app/clock.h"
#include "app/session.h"
#include "data/catalogue.h"
#include "data/competitions/position_rewards.h"
#include "data/modes/mode_data.h"
#include "data/tanks/tank_item.h"
#include "engine/base/strings.h"
#include "engine/fields/mapping.h"
#include "garage/toasts/game_events_controller.h"
#include "metagame/records/competition/rankings.h"
#include "profile/local_profile.h"
#include "social/teams/lobby/team_lobby_controller.h"

namespace TeamUtils {

TeamTime GetCurrentTeamTime() {
  App::TeamIsOpen();
  return {App::CurrentTeamStartTime(), App::CurrentTeamEndTime()};
}

std::vector<std::pair<std::string, std::string>> GetTeamOpenLocalTimeString() {
  std::vector<std::pair<std::string, std::string>> texts;
  // A missing list of periods counts as an empty one. Server time supplies the day on which a
  // period is placed, and the result is then turned into device time: a start at 18:30 reads
  // "20:30" on a device two hours ahead.
  for (const TeamPeriods& period : App::TeamPeriods().value_or(std::vector<TeamPeriods>())) {
    const TeamTime time = period.StartingOn(App::ServerTime());
    texts.emplace_back(time.startTime.ToLocal().Format("HH:mm"),
                       time.endTime.ToLocal().Format("HH:mm"));
  }
  return texts;
}

std::string OpenTimesText(const LocalizationKey& one, const LocalizationKey& two) {
  std::vector<std::string> periods;
  for (const auto& [start, end] : GetTeamOpenLocalTimeString())
    periods.push_back(start + "-" + end);
  // Must come before `periods[0]` is read below. From the third period on, the text leaves periods
  // out.
  if (periods.empty()) return {};
  return periods.size() == 1 ? one.GetLocalized(periods[0])
                             : two.GetLocalized(periods[0], periods[1]);
}

void TellOfClosing() {
  App::GameEventsController().PlainTextPrompt(LocalizationKey("team.closed").GetLocalized());
}

std::vector<Def<ModeData>> TeamModes() {
  std::vector<Def<ModeData>> modes = Catalogue::Current().modes.Items();
  std::erase_if(modes, [](const Def<ModeData>& mode) {
    return mode->GameMode() != TankNetwork::GameMode::TeamMatch;
  });
  // The sort is stable, so modes of equal tier keep their catalogue order, and `ModeOfTier` finds
  // the one that the catalogue lists first.
  std::ranges::stable_sort(modes, {}, &ModeData::Tier);
  return modes;
}

Def<ModeData> ModeOfTier(int tier) {
  const std::vector<Def<ModeData>> modes = TeamModes();
  const auto mode = std::ranges::find(modes, std::optional(tier), &ModeData::Tier);
  return mode == modes.end() ? Def<ModeData>() : *mode;
}

Def<ModeData> GetModeData(const TeamBattleParty::TeamInfo* team) {
  const Def<ModeData> mode = team ? Catalogue::Current().modes.Get(team->modeId) : Def<ModeData>();
  // A known mode of another kind than a team match is refused too, so a result that is not empty
  // can be used as a team mode without a further check.
  return mode && mode->GameMode() == TankNetwork::GameMode::TeamMatch ? mode : Def<ModeData>();
}

Def<TeamTierData> TierData(int tier) {
  const auto& tiers = Catalogue::Current().teamTierDatas;
  const auto data = std::ranges::find(tiers, tier, &TeamTierData::Tier);
  return data == tiers.end() ? Def<TeamTierData>() : *data;
}

int TierOf(const TeamBattleParty::Party& team) { return ParseNumber<int>(team.tier).value_or(0); }

bool TierLimit(const TeamBattleParty::Party& team) {
  // For a team of tier 4 the limit is 4 + 3 = 7: a best tank of tier 7 still passes, and one of
  // tier 8 makes this true.
  return App::UserProfile().MaxTankTier() > TierOf(team) + kMostTiersAbove;
}

bool TierDiscontent(const TeamBattleParty::Party& team) {
  // Empty entries are skipped by the null test. With no tank equipped at all, `none_of` is true,
  // so the player counts as unsuited.
  return std::ranges::none_of(App::UserProfile().EquippedTanks(), [&](const auto& tank) {
    return tank && tank->Tier() == TierOf(team);
  });
}

bool HardDiscontent(const TeamBattleParty::Party& team) {
  const Def<ModeData> mode = Catalogue::Current().modes.Get(team.modeId);
  // Owning exactly the fee is enough. An unknown mode gives false, since there is no fee to
  // compare with.
  return mode && App::UserProfile().HardCurrency() < mode->HardCurrency();
}

Json CreateAutoMatchMessage(TeamBattleParty::NoticeReadyType type, DateTime startBattleTime) {
  // The sender's own id goes into `cancelPId` whatever the type is.
  const TeamBattleParty::AutoMatch match{.cancelPId = App::UserProfile().PublicId(),
                                         .startBattleTime = startBattleTime,
                                         .state = type};
  return Json::Object{{"automatch", WriteJson(match)}};
}

Json CreatePrepareTipMessage(TeamBattleParty::PrepareType state, std::string name) {
  const TeamBattleParty::PrepareTipMessage tip{
      .preparePId = App::UserProfile().PublicId(), .name = std::move(name), .state = state};
  return Json::Object{{"preparetipmessage", WriteJson(tip)}};
}

TeamRankingRow ConvertPlayerInfo(const std::string& position,
                                 const HandlerResponses::LeaderboardPlayerStats& data) {
  // Position and score arrive as text, and become 0 when they are not numbers.
  return {.position = ParseNumber<int>(position).value_or(0),
          .score = ParseNumber<int>(data.score).value_or(0),
          .publicId = data.publicId,
          .countryFlagId = data.countryFlagId,
          .rankId = data.rankId,
          .nickname = data.name,
          .clanName = data.clanName,
          .isPlayer = data.publicId == App::UserProfile().PublicId(),
          .vipInfo = data.vipInfo};
}

Def<TeamRewardData> GetTeamRewardData(int position) {
  for (const Def<TeamRewardData>& reward : Catalogue::Current().teamRewardDatas) {
    // Both ends belong to the band: one from 4 to 10 holds the places 4 and 10. Should bands
    // overlap, the first in the catalogue wins.
    if (reward->FromPosition() <= position && position <= reward->ToPosition()) return reward;
  }
  return {};
}

}  // namespace TeamUtils
