#include "social/teams/team_utils.h"

#include "app/clock.h"
#include "app/session.h"
#include "data/tanks/tank_item.h"
#include "engine/base/strings.h"
#include "profile/local_profile.h"
#include "social/teams/team_hours.h"

namespace TeamUtils {
namespace {

constexpr int kMostTiersAbove = 3;

int TierOf(const TeamBattleParty::Party& team) { return ParseNumber<int>(team.tier).value_or(0); }

}  // namespace

std::vector<std::pair<std::string, std::string>> GetTeamOpenLocalTimeString() {
  std::vector<std::pair<std::string, std::string>> texts;
  for (const TeamPeriods& period : App::TeamPeriods().value_or(std::vector<TeamPeriods>())) {
    const DateTime start =
        App::ServerTime().Date().AddHours(period.startHours).AddMinutes(period.startMinutes);
    texts.emplace_back(start.ToLocal().Format("HH:mm"),
                       start.AddMinutes(period.battleDuration).ToLocal().Format("HH:mm"));
  }
  return texts;
}

bool TierLimit(const TeamBattleParty::Party& team) {
  return App::UserProfile().MaxTankTier() > TierOf(team) + kMostTiersAbove;
}

bool TierDiscontent(const TeamBattleParty::Party& team) {
  return std::ranges::none_of(App::UserProfile().EquippedTanks(), [&](const auto& tank) {
    return tank && tank->Tier() == TierOf(team);
  });
}

}  // namespace TeamUtils
