#pragma once

#include "app/injection/frame.h"

namespace Injection {

// Runs all sections, in the order of the table in sections.cpp.
void DoInject(Frame& frame, const Document& document);

using Section = void(Frame&, const Document&);

// tunables.cpp
Section InjectProfileTunables, InjectRewardsAndChestSchedules;
// battle_offers.cpp
Section InjectAdsPlacements, InjectFreeSpeedUps, InjectBattleAdditions, InjectOfferSchedules;
// commanders.cpp
Section InjectCommanders;
// competitions.cpp
Section InjectCompetitions, InjectSkipDeliveryCosts, InjectVipLevels, InjectLeagueSteps;
// progression.cpp
Section InjectCoupons, InjectTokens, InjectLadders;
// modes.cpp
Section InjectModesAndMaps, InjectRawOverwrites, InjectTeamAndBotTiers;
// customs.cpp
Section InjectCustoms, InjectDrones, InjectTrails;
// tanks.cpp
Section InjectTanks;
// packs.cpp
Section InjectAmmoAndChests, InjectPacks;
// missions.cpp
Section InjectPiggyBankAndSeasons, InjectMissions;
// clans_activity.cpp
Section InjectClanRules, InjectClanWarAndPowerUps, InjectBattlePacksAndActivity;

}  // namespace Injection
