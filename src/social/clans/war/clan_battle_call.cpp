// Tells the members who are online that others of their clan wait for a clan battle.
#include "app/managers.h"
#include "app/session.h"
#include "garage/toasts/game_events_controller.h"
#include "metagame/records/clans/clan_war.h"
#include "profile/local_profile.h"
#include "social/clans/clan_state.h"
#include "social/clans/war/sync_battle_invitation.h"
#include "ui/texts/player_text.h"

namespace {

using HandlerResponses::Clans::ClanWarContribution;

class ClanBattleCall final : public Component {
  void OnCreated() override {
    App::ClanWarUpdated().Bind(this, &ClanBattleCall::Check);
    App::ClanWarContributionsUpdated().Bind(this, &ClanBattleCall::Check);
  }

  // Calls only when the lobby goes from empty to occupied. With 0, 1, 2, 0 and 1 members at
  // successive checks, a call is due at the second and the fifth.
  void Check() {
    const auto waiting = SyncBattleInvitation::MembersInLobby();
    if (std::exchange(_isCalled, !waiting.empty()) || waiting.empty()) return;
    // Whoever is first in the lobby needs no call. _isCalled is already set by then, so later
    // arrivals bring none either until the lobby has been empty.
    if (waiting.front().publicId == App::UserProfile().PublicId()) return;
    // The name is text from another player, so its tags are escaped before it enters the message.
    App::GameEventsController().Invite(
        LocalizationKey("syncBattle.calls").GetLocalized(Utils::EscapeTags(waiting.front().name)),
        "swords", SyncBattleInvitation::OpenLobby, {.stands = CanFollow, .lasts = true});
  }

  // Until the battle begins, or the player has come.
  static bool CanFollow() {
    const auto waiting = SyncBattleInvitation::MembersInLobby();
    return !waiting.empty() && std::ranges::count(waiting, App::UserProfile().PublicId(),
                                                  &ClanWarContribution::publicId) == 0;
  }

  // Whether somebody was waiting at the last check, even if no call was made.
  bool _isCalled = false;
};

}  // namespace

LIVES_WITH_GARAGE(ClanBattleCall);
