/*
 * Asks before the player leaves a party or a team, and carries out the leaving. The Ask functions
 * return false and show nothing if there is no such group; otherwise the popup's button runs the
 * matching Ensure function and then the caller's callback.
 */
#include "social/teams/leave_group.h"

#include "app/requests/parties.h"
#include "app/session.h"
#include "profile/local_profile.h"
#include "social/chat/battle_invites_message_controller.h"
#include "social/teams/team_lobby_controller.h"
#include "ui/garage_audio.h"
#include "ui/popups/popup.h"

namespace App {
namespace {

void WarnOfLeaving(void (*leave)(), std::function<void()> then) {
  const auto confirmed = [leave, then] {
    // The callback follows at once and does not wait for the server's answer.
    leave();
    then();
  };
  PopUp::Build()
      .WithOk(LocalizationKey("party.leaveTitle"), LocalizationKey("party.leaveMessage"),
              LocalizationKey("party.leave").GetLocalized(), confirmed)
      .Show();
}

Routine SendPartyLeave(UniqueId party, UniqueId clan) {
  const auto left = co_await LeaveFriendlyBattleParty(party, clan);
  // A request that brought no result counts as left, so only a plain refusal reloads the list.
  if (!left->ResultOr(true)) ReloadParties();
}

}  // namespace

bool AskToLeaveParty(std::function<void()> then) {
  if (!UserProfile().HasParty()) return false;
  WarnOfLeaving(EnsureLeaveParty, std::move(then));
  return true;
}

bool AskToLeaveTeam(std::function<void()> then) {
  if (!UserProfile().HasTeam()) return false;
  WarnOfLeaving(EnsureLeaveTeam, std::move(then));
  return true;
}

void EnsureLeaveParty() {
  ui::Sounds().PlayBattleButtonSound();
  User::LocalProfile& player = UserProfile();
  if (player.HasParty())
    GetInstance().Start(SendPartyLeave(player.CurrentParty()->party, player.ClanId()));
  else
    ReloadParties();
  // The request above has already been given the party's id, so the profile can forget the party
  // now.
  player.SetCurrentParty(nullptr);
}

void EnsureLeaveTeam() {
  ui::Sounds().PlayBattleButtonSound();
  Get<TeamLobbyController>().LeaveTeam();
}

void ReloadParties() { BattleInvites().GetParties(); }

}  // namespace App
