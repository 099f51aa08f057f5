#include "social/teams/lobby/leave_group.h"

#include "app/requests/parties.h"
#include "app/session.h"
#include "profile/local_profile.h"
#include "social/chat/battle_invites_message_controller.h"
#include "social/teams/lobby/team_lobby_controller.h"
#include "ui/garage_audio.h"
#include "ui/popups/popup.h"

namespace App {
namespace {

// Sets the player to "not ready" while the question is open. Otherwise a battle could begin and
// cost him its price before he has answered.
class LeaveQuestion final : public Component {
  void OnEnabled() override {
    const User::LocalProfile& player = UserProfile();
    const auto* inTeam = player.CurrentTeamMembers();
    if (inTeam && inTeam->ready) _team = player.CurrentTeam()->teamId;
    const auto* inParty = player.CurrentPartyMembership();
    if (inParty && inParty->ready && !inParty->leader) _party = player.CurrentParty()->party;
    SetReady(false);
  }
  void OnDisabled() override {
    if (IsValid() && !IsLeavingGroup()) SetReady(true);
  }

  // A leader is always ready. But this request makes the server send the team again, after which
  // the leader's client restarts a postponed countdown.
  void SetReady(bool ready) const {
    const User::LocalProfile& player = UserProfile();
    auto* teams = Find<TeamLobbyController>();
    if (teams && player.HasTeam() && player.CurrentTeam()->teamId == _team)
      teams->UpdateStateTeam(_team, ready);
    if (player.HasParty() && player.CurrentParty()->party == _party)
      ready ? void(ReadyOnFriendlyBattleParty(_party)) : BattleInvites().StandDown();
  }

  UniqueId _team, _party;  // The groups in which he was ready.
};

// Who is alone in his group, whose name is `group`, leaves nobody behind.
void WarnOfLeaving(const LocalizationKey& group, const LocalizationKey& question, size_t members,
                   std::function<void()> confirmed) {
  const bool isAlone = members <= 1;
  PopUpBuilder& popup = PopUp::Build();
  popup.Object().AddComponent<LeaveQuestion>();
  popup
      .WithOk(isAlone ? group : question,
              isAlone ? question : LocalizationKey("party.leaveMessage"),
              LocalizationKey("party.leave").GetLocalized(), std::move(confirmed))
      .Show();
}

Routine SendPartyLeave(UniqueId party) {
  const auto left = co_await BattleInvites().Leave(party);
  if (!left->ResultOr(true)) ReloadParties();
}

}  // namespace

bool AsksToLeave() {
  const auto* question = World::Current().FindFirst<LeaveQuestion>();
  return question && question->ActiveInHierarchy();
}

bool AskToLeaveParty(std::function<void()> then) {
  const auto& party = UserProfile().CurrentParty();
  if (!party) return false;
  WarnOfLeaving("party.title", "party.leaveTitle", party->members.size(), [then] {
    EnsureLeaveParty();
    then();
  });
  return true;
}

// If the player is already leaving the team, he is not asked again.
bool AskToLeaveTeam(std::function<void()> then) {
  if (Get<TeamLobbyController>().Leaving()) return false;
  return AskToChangeTeam([then] {
    EnsureLeaveTeam();
    then();
  });
}

bool AskToChangeTeam(std::function<void()> then) {
  const auto& team = UserProfile().CurrentTeam();
  if (!team) return false;
  WarnOfLeaving("team.edit", "team.leaveTitle", team->members.size(), std::move(then));
  return true;
}

void EnsureLeaveParty() {
  ui::Sounds().PlayBattleButtonSound();
  User::LocalProfile& player = UserProfile();
  if (player.HasParty())
    GetInstance().Start(SendPartyLeave(player.CurrentParty()->party));
  else
    ReloadParties();
  player.SetCurrentParty(nullptr);
}

void EnsureLeaveTeam() {
  ui::Sounds().PlayBattleButtonSound();
  Get<TeamLobbyController>().LeaveTeam();
}

bool IsLeavingGroup() {
  const auto* squads = Find<BattleInvitesMessageController>();
  const auto* teams = Find<TeamLobbyController>();
  return (squads && squads->Leaving()) || (teams && teams->Leaving());
}

bool StaysBehind() {
  const auto* squads = Find<BattleInvitesMessageController>();
  const auto* teams = Find<TeamLobbyController>();
  return IsLeavingGroup() || AsksToLeave() || (squads && squads->StandingDown()) ||
         (teams && teams->StandingDown());
}

void ReloadParties() { BattleInvites().GetParties(); }

}  // namespace App
