/*
 * Turns the tally of one battle into steps, each a mission id with a count, and trims such steps
 * to a round's progress. CountBattle works from the mission definitions alone and knows nothing of
 * progress already made. CapToNeed is the part that compares steps with the round's current
 * values.
 */
#include "events/missions/clan_rounds.h"

#include <algorithm>

namespace ClanRounds {

using Type = Clan9PalaceMissionData::MissionType;

Def<Clan9PalaceMissionData> FirstOf(const Missions& missions, Type type) {
  const auto found = std::ranges::find(missions, type, [](const auto& one) { return one->Type(); });
  return found == missions.end() ? nullptr : *found;
}

Steps CountBattle(const Missions& missions, const Battle& battle) {
  Steps steps;
  const auto add = [&](const Def<Clan9PalaceMissionData>& mission, int count) {
    if (mission) steps.push_back({mission->UniqueId(), count});
  };
  // Each card mission gets its own step, the sum over the tiers it lists: with tiers 1 and 2
  // listed, and 3 and 2 cards played, it counts 5.
  for (const auto& mission : missions) {
    if (mission->Type() != Type::UseCard) continue;
    int used = 0;
    for (const int tier : mission->ListParam()) used += battle.cardsByTier.ValueOr(tier);
    if (used > 0) add(mission, used);
  }
  // Only the first score mission counts, and its step is added even for a score of 0; kills below
  // work the same way.
  add(FirstOf(missions, Type::GetScore), battle.score);
  for (const auto& mission : missions) {
    if (mission->Type() != Type::CostAmmo) continue;
    const int spent = battle.shells.ValueOr(UniqueId::ParseOrEmpty(mission->SParam()));
    if (spent > 0) add(mission, spent);
  }
  if (battle.won) add(FirstOf(missions, Type::Win), 1);

  // An empty mode id matches no mission, whatever the mission's parameters hold.
  const auto inMode = std::ranges::find_if(missions, [&](const auto& mission) {
    const std::string mode = battle.modeId.ToString();
    return mission->Type() == Type::FinishBattle && !battle.modeId.IsEmpty() &&
           (mission->SParam() == mode || std::ranges::count(mission->ListParamStr(), mode) > 0);
  });
  if (inMode != missions.end()) add(*inMode, 1);
  add(FirstOf(missions, Type::KillTank), battle.kills);
  const auto forPlace = std::ranges::find_if(missions, [&](const auto& mission) {
    return mission->Type() == Type::Rank && mission->IntParam() == battle.place;
  });
  if (forPlace != missions.end()) add(*forPlace, 1);
  return steps;
}

Steps CapToNeed(Steps steps, const HandlerResponses::ClanMissions9Palace& round) {
  Steps capped;
  for (auto step : steps) {
    const auto state =
        std::ranges::find(round.mission, step.id, &HandlerResponses::PalaceMissionState::id);
    // A step whose mission isn't in the round passes through uncut.
    if (state != round.mission.end()) {
      if (state->currVal >= state->target) continue;
      // With a target of 10 and a value of 8, a step of 5 becomes 2.
      step.num = std::min(step.num, state->target - state->currVal);
    }
    capped.push_back(step);
  }
  return capped;
}

}  // namespace ClanRounds
