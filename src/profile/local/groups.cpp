/*
 * Keeps the player's ties to a clan, a party and a team, and announces their changes. The setters
 * for party and team store the new group before raising events, so handlers read the new state.
 * The player's own entry in either group is found by public id, and answers such as IsTeamLeader
 * rest on it. Pending clan applications are followed by asking the host for the clan at intervals.
 */
#include "core/analytics/events/clans.h"
#include "data/clans/player_clan_data.h"
#include "engine/base/strings.h"
#include "engine/time/clock.h"
#include "metagame/records/parties/team_party.h"
#include "profile/local/state.h"

namespace User {
namespace {

constexpr float kClanPollSeconds = 10;
constexpr int kDaysBoundToClan = 6;

// The pointer leads into the party's own member list, so it must not be kept after the party is
// replaced or its members change. Null means no party or no such member.
template <class Party>
Party::Member* MemberOf(const std::shared_ptr<Party>& party, UniqueId publicId) {
  if (!party) return nullptr;
  const auto member = std::ranges::find(party->members, publicId, &Party::Member::publicId);
  return member == party->members.end() ? nullptr : &*member;
}

}  // namespace

UniqueId LocalProfile::ClanIdContributingTo() const { return _state->clanContributingTo; }
void LocalProfile::SetClanIdContributingTo(UniqueId clan) { _state->clanContributingTo = clan; }
DateTime LocalProfile::LastClanMissionContributionDate() const {
  return _state->lastClanContribution;
}
void LocalProfile::SetLastClanMissionContributionDate(DateTime date) {
  _state->lastClanContribution = date;
}

bool LocalProfile::ContributingToClan() const {
  if (ClanId().IsEmpty() || !HasClan()) return false;
  // Without an earlier contribution to another clan there is nothing to wait for.
  if (ClanIdContributingTo().IsEmpty() || ClanIdContributingTo() == PlayerClan()->Clan->publicId)
    return true;
  // Counts calendar days, whatever the hour. After a contribution to another clan on day 10, day
  // 16 is 6 days later and still refused; day 17 is the first allowed.
  return (ServerClock::Now().Date() - LastClanMissionContributionDate().Date()).Days() >
         kDaysBoundToClan;
}

void LocalProfile::ClanFinishedUpdate(bool changedClan) {
  ClanUpdated.Raise();
  if (!changedClan) return;
  // The clan has already been replaced here, so having none after a change means the player left.
  HasClan() ? Analytics::JoinedClan(PlayerClan()->Clan) : Analytics::LeftClan();
  ClanChanged.Raise();
}

void LocalProfile::CheckIfApplicationAccepted() {
  if (!PlayerClan() || PlayerClan()->PendingApplications.empty()) return;
  // Adds the time of one frame, so this has to be called once per frame. It counts only while
  // applications are pending.
  _state->secondsSinceClanPoll += Time::DeltaTime();
  if (_state->secondsSinceClanPoll <= kClanPollSeconds) return;
  _state->secondsSinceClanPoll = 0;
  ProfileHost::Current().UpdatePlayerClan();
}

const std::shared_ptr<FriendlyBattleParty::Party>& LocalProfile::CurrentParty() const {
  return _state->party;
}

void LocalProfile::SetCurrentParty(std::shared_ptr<FriendlyBattleParty::Party> party) {
  // Must be worked out before the old party is overwritten. Joining or leaving a party is not a
  // change of mode.
  const bool modeChanged = party && HasParty() && party->modeId != CurrentParty()->modeId;
  _state->party = std::move(party);
  CurrentPartyChanged.Raise();
  if (modeChanged) CurrentPartyModeChanged.Raise();
}

FriendlyBattleParty::PartyMember* LocalProfile::CurrentPartyMembership() const {
  return MemberOf(CurrentParty(), PublicId());
}

const std::shared_ptr<TeamBattleParty::Party>& LocalProfile::CurrentTeam() const {
  return _state->team;
}

void LocalProfile::SetCurrentTeam(std::shared_ptr<TeamBattleParty::Party> team) {
  _state->team = std::move(team);
  CurrentTeamChanged.Raise();
}

TeamBattleParty::PartyMember* LocalProfile::CurrentTeamMembers() const {
  return MemberOf(CurrentTeam(), PublicId());
}

bool LocalProfile::IsTeamLeader() const {
  const auto* self = CurrentTeamMembers();
  return self && self->leader;
}

void LocalProfile::TeamBattleTrySwitchToAvailableTank() {
  if (!HasTeam()) return;
  // The tier arrives as text: " 5 " is read as 5, and text that is not a number leaves the tank as
  // it is.
  if (const auto tier = ParseNumber<int>(Trim(CurrentTeam()->tier)))
    TryChangeEquippedTankByTier(*tier);
}

}  // namespace User
