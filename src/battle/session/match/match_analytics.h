// Reports the start and the end of a match to analytics.
#pragma once

#include "battle/fwd.h"
#include "core/analytics/events/match.h"
#include "core/definitions/def.h"

class MatchStanding;

Analytics::Match MatchFacts(const TankNetworkManager& session);
void ReportMatchStart(const TankNetworkManager& session);
// `reward` is the league's soft currency.
void MatchEndAnalytics(const TankNetworkManager& session, const MatchStanding& standing,
                       bool victory, int reward, const Def<ChestData>& gainedChest);
