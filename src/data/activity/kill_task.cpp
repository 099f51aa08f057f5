/*
 * Finds the step of an event whose reward the player can collect now. The event's id leads to an
 * offer in the user profile data, and that offer's rules hold the steps. Each step is then
 * measured against the player's wins or kills and against the ids already collected.
 */
#include "data/activity/kill_task.h"

#include <algorithm>

#include "data/catalogue.h"
#include "data/definition_host.h"
#include "data/tunables/user_local_profile_data.h"

namespace KillTask {

const Rules* RulesOf(UniqueId eventId) {
  const auto& offers = Catalogue::Current().userProfileData->OfferDatas();
  const auto offer =
      std::ranges::find(offers, eventId, &HandlerResponses::Metagame::OfferData::eventId);
  return offer == offers.end() ? nullptr : &offer->winAndKill;
}

bool IsReached(const Event& event, const Rules& rules, const Step& step) {
  using enum HandlerResponses::Metagame::OfferItemType;
  const DefinitionHost& player = DefinitionHost::Current();
  switch (rules.enableType) {
    case totalWins:
      // Wins from before the event don't count: with 120 at its start and 150 now, a step of 30 is
      // reached.
      return int64_t{player.Wins()} - event.info.initWin >= step.totalWins;
    case totalKills:
      return int64_t{player.Kills()} - event.info.initKill >= step.totalKills;
  }
  // Any other type reaches no step.
  return false;
}

bool IsCollected(const Event& event, const Step& step) {
  return std::ranges::count(event.info.rewardCollected, step.id) > 0;
}

const Step* FirstReadyStep(const Event& event) {
  const Rules* rules = RulesOf(event.eid);
  if (!rules) return nullptr;
  for (const Step& step : rules->conditions)
    if (IsReached(event, *rules, step) && !IsCollected(event, step)) return &step;
  return nullptr;
}

}  // namespace KillTask
