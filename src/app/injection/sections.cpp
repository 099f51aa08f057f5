#include "app/injection/sections.h"

namespace Injection {
namespace {

// The overrides callback hears of the definitions in this order. The packs need the tunables'
// energy maximum, and the activity's offers write into the packs.
constexpr Section* kSections[] = {
    InjectProfileTunables,
    InjectRewardsAndChestSchedules,
    InjectAdsPlacements,
    InjectFreeSpeedUps,
    InjectBattleAdditions,
    InjectOfferSchedules,
    InjectCommanders,
    InjectCompetitions,
    InjectSkipDeliveryCosts,
    InjectVipLevels,
    InjectLeagueSteps,
    InjectCoupons,
    InjectTokens,
    InjectLadders,
    InjectModesAndMaps,
    InjectRawOverwrites,
    InjectTeamAndBotTiers,
    InjectCustoms,
    InjectDrones,
    InjectTrails,
    InjectTanks,
    InjectAmmoAndChests,
    InjectPacks,
    InjectPiggyBankAndSeasons,
    InjectMissions,
    InjectClanRules,
    InjectClanWarAndPowerUps,
    InjectBattlePacksAndActivity,
};

}  // namespace

void DoInject(Frame& frame, const Document& document) {
  for (Section* section : kSections) section(frame, document);
}

}  // namespace Injection
