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

void WarnOfLeaving(const LocalizationKey& title, std::function<void()> confirmed) {
  PopUp::Build()
      .WithOk(title, LocalizationKey("party.leaveMessage"),
              LocalizationKey("party.leave").GetLocalized(), std::move(confirmed))
      .Show();
}

Routine SendPartyLeave(UniqueId party) {
  const auto left = co_await BattleInvites().Leave(party);
  if (!left->ResultOr(true)) ReloadParties();
}

}  // namespace

bool AskToLeaveParty(std::function<void()> then) {
  if (!UserProfile().HasParty()) return false;
  WarnOfLeaving("party.leaveTitle", [then] {
    EnsureLeaveParty();
    then();
  });
  return true;
}

// Who has agreed is not asked again while the server lets him go.
bool AskToLeaveTeam(std::function<void()> then) {
  if (Get<TeamLobbyController>().Leaving()) return false;
  return AskToChangeTeam([then] {
    EnsureLeaveTeam();
    then();
  });
}

bool AskToChangeTeam(std::function<void()> then) {
  if (!UserProfile().HasTeam()) return false;
  WarnOfLeaving("team.leaveTitle", std::move(then));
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

void ReloadParties() { BattleInvites().GetParties(); }

}  // namespace App
