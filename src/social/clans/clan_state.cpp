/*
 * Keeps the clan war's records in one `ClanRecords` service and tells listeners when they change.
 * The setters store the new value first and raise the event afterwards, so a listener that reads
 * back gets the new state. Participation is the exception in storage: it lives in the record of
 * the player's own clan. The war's date is handed out as a reference that can be written, and
 * writing to it raises no event.
 */
#include "social/clans/clan_state.h"

#include "app/per_world.h"
#include "app/session.h"
#include "data/clans/player_clan_data.h"
#include "metagame/records/clans/clan_war.h"
#include "profile/local_profile.h"

namespace App {
namespace {

using namespace HandlerResponses::Clans;

struct ClanRecords {
  std::shared_ptr<ClanWarResult> clanWar;
  std::shared_ptr<HandlerResponses::ClanWarDate> clanWarDate;
  std::shared_ptr<ClanWarRewardsSummary> clanWarRewards;
  ClanWarContributionsMap contributions;
};

ClanRecords& Held() { return Service<ClanRecords>(); }

// Null in two cases: the player has no clan data at all, or the data holds no clan.
PlayerClan* OwnClan() {
  const auto& dealings = UserProfile().PlayerClan();
  return dealings ? dealings->Clan.get() : nullptr;
}

}  // namespace

const std::shared_ptr<ClanWarResult>& ClanWar() { return Held().clanWar; }

void SetClanWar(std::shared_ptr<ClanWarResult> war) {
  Held().clanWar = std::move(war);
  ClanWarUpdated().Raise();
}

// Merges a partial update into the current war. With A and B known, changes for B and C leave A as
// it was, overwrite B's `ready` and append C. Without a war the changes are dropped and no event
// is raised.
void ApplySyncBattleChanges(const ClanWarSyncBattleState& changes) {
  if (!ClanWar()) return;
  auto& battle = ClanWar()->syncBattle;
  if (!battle) battle.emplace();
  for (const SyncBattleJoinState& change : changes.joinStates) {
    const auto known =
        std::ranges::find(battle->joinStates, change.clanId, &SyncBattleJoinState::clanId);
    if (known != battle->joinStates.end())
      known->ready = change.ready;
    else
      battle->joinStates.push_back(change);
  }
  // Unlike the join states, the lobby is not merged but replaced as a whole.
  battle->lobby = changes.lobby;
  ClanWarUpdated().Raise();
}

std::shared_ptr<HandlerResponses::ClanWarDate>& ClanWarDate() { return Held().clanWarDate; }

bool ClanWarParticipation() { return OwnClan() && OwnClan()->participatingInClanWar; }

void SetClanWarParticipation(bool participating) {
  // Without a clan the value is not kept, yet the event is still raised. Listeners should read
  // `ClanWarParticipation()`, which is then false.
  if (PlayerClan* clan = OwnClan()) clan->participatingInClanWar = participating;
  ClanWarParticipationUpdated().Raise();
}

const std::shared_ptr<ClanWarRewardsSummary>& ClanWarRewards() { return Held().clanWarRewards; }

void SetClanWarRewards(std::shared_ptr<ClanWarRewardsSummary> rewards) {
  Held().clanWarRewards = std::move(rewards);
  ClanWarRewardsUpdated().Raise();
}

const ClanWarContributionsMap& ClanWarContributionsDict() { return Held().contributions; }

void SetClanWarContributionsDict(ClanWarContributionsMap contributions) {
  Held().contributions = std::move(contributions);
  ClanWarContributionsUpdated().Raise();
}

Event<>& ClanWarUpdated() { return PerWorld<ClanWarUpdated>(); }
Event<>& ClanWarParticipationUpdated() { return PerWorld<ClanWarParticipationUpdated>(); }
Event<>& ClanWarRewardsUpdated() { return PerWorld<ClanWarRewardsUpdated>(); }
Event<>& ClanWarContributionsUpdated() { return PerWorld<ClanWarContributionsUpdated>(); }
Event<const std::string&>& ClanNoticesUpdated() { return PerWorld<ClanNoticesUpdated>(); }

}  // namespace App
