// The members of the clan, and leaving it.
#include "app/requests/clans.h"
#include "app/session.h"
#include "core/analytics/events/clans.h"
#include "garage/toasts/game_events_controller.h"
#include "profile/local_profile.h"
#include "social/clans/facts/clan_members.h"
#include "social/clans/social_window.h"
#include "social/leagues/player_leaderboard_item.h"
#include "social/profiles/profile_entries.h"
#include "social/teams/lobby/leave_group.h"
#include "ui/popups/popup.h"
#include "ui/screen_manager.h"

namespace {

// The player must be in a clan, as the clan is used here unchecked. A clan without a store record,
// or a member missing from it, counts as 0.
int StoreScoreOf(UniqueId member) {
  const auto& store = App::UserProfile().PlayerClan()->Clan->store;
  if (!store) return 0;
  using HandlerResponses::Clans::StoreMemberScore;
  const auto found = std::ranges::find(store->playerInfos, member, &StoreMemberScore::publicId);
  return found == store->playerInfos.end() ? 0 : found->score;
}

}  // namespace

void SocialWindow::OnMembersCreated() {
  _members.Bind(_memberList, _memberCell,
                [this](PlayerLeaderboardItem& cell, const PlayerLeaderboardInfo& row) {
                  // Checked for each row, because a row may be drawn after the clan has been left,
                  // and StoreScoreOf needs a clan.
                  cell.SetUp(row, App::UserProfile().HasClan() ? StoreScoreOf(row.publicId) : 0);
                  cell.EventItemClicked.Bind(this, &SocialWindow::OpenProfileWindow);
                });
}

void SocialWindow::SetUpClanMembersLists() {
  // Without a clan the rows stay as they were.
  if (!App::UserProfile().HasClan()) return;
  _memberInfos = ClanMemberRows(*App::UserProfile().PlayerClan()->Clan);
  _members.SetRows(*_memberInfos);
}

void SocialWindow::OpenProfileWindow(UniqueId publicId) { App::ShowProfileOf(publicId, _loading); }

void SocialWindow::LeaveClan() {
  PopUp::Build()
      .WithNoYes(_leaveTitleKey, _leaveMessageKey,
                 [window = Ref(this)] {
                   // The window may be gone by the time the player answers, so the reference is
                   // tested first.
                   if (window) window->ConfirmLeaveClan();
                 })
      .Destructive()
      .Show();
}

void SocialWindow::ConfirmLeaveClan() {
  // The exchange returns the old value, so a second confirmation during a running request starts
  // nothing. LeaveClanTask clears the flag.
  if (!std::exchange(_leaving, true)) Start(LeaveClanTask());
}

Routine SocialWindow::LeaveClanTask() {
  // The destructor clears _leaving on every way out, early returns included, so that the player
  // can try again.
  const struct Ended {
    ~Ended() { leaving = false; }
    bool& leaving;
  } ended{_leaving};
  const auto profile = User::LocalProfile::Current();
  if (!profile || !profile->HasClan()) co_return;
  // A shared pointer of its own keeps the old clan alive after SetPlayerClan replaces the record.
  // The request and the analytics event below still read it.
  const std::shared_ptr<PlayerClan> clan = profile->PlayerClan()->Clan;
  if (profile->HasParty()) App::EnsureLeaveParty();

  // A new object is set, so that a running request for the old clan can't restore it.
  profile->SetPlayerClan(std::make_shared<PlayerClanData>());
  // The profile already has an empty clan record while this waits, so code that runs meanwhile
  // sees no clan data.
  const auto left = co_await App::LeaveClan(clan->publicId);
  if (!left->ResultOr(false)) co_return;  // The reconnect restores the clan.

  // Sent only after the server has agreed, with the values from the kept clan, because the profile
  // no longer has them.
  Analytics::SendLeaveGuildGuildThinkingLogEvent(clan->level, clan->publicId.ToString(), clan->name,
                                                 "");
  _currTab = SocialTab::FrontPage;
  // The profile holds id, name and level apart from the clan record, so they are cleared one by
  // one, and only after success. ClanFinishedUpdate comes last, when all of them are already
  // empty.
  profile->SetClanId(UniqueId::Empty);
  profile->SetClanName("");
  profile->SetClanLevel(0);
  profile->ClanFinishedUpdate(true);
}

void SocialWindow::KickPlayer(UniqueId publicId) {
  Manage(publicId, [](UniqueId clan, UniqueId player) { return App::KickMember(clan, player); });
}

void SocialWindow::PromotePlayer(UniqueId publicId) {
  Manage(publicId, [](UniqueId clan, UniqueId player) {
    return App::PromoteOrDemoteMember(clan, player, true);
  });
}

void SocialWindow::DemotePlayer(UniqueId publicId) {
  Manage(publicId, [](UniqueId clan, UniqueId player) {
    return App::PromoteOrDemoteMember(clan, player, false);
  });
}

void SocialWindow::InvitePlayer(UniqueId publicId) {
  Manage(publicId,
         [](UniqueId clan, UniqueId player) { return App::InviteForMembership(clan, player); });
}

// Shared path of the four member actions: it adds the player's own clan id, sends the request that
// `ask` builds and handles the answer. Without a clan nothing is sent.
void SocialWindow::Manage(UniqueId publicId, std::function<TaskPtr<bool>(UniqueId, UniqueId)> ask) {
  if (!App::UserProfile().HasClan()) return;
  const auto request = ask(App::UserProfile().PlayerClan()->Clan->publicId, publicId);
  request->OnFinished(this, [this](const Framework::Task<bool>& ended) {
    if (!ended.ResultOr(false))
      return App::GameEventsController().PlainTextPrompt(
          LocalizationKey("clans.refused").GetLocalized());
    // The member list is not edited here; a new clan record is requested instead. ReloadPacks
    // reads this flag to hold back its empty note while the contribution has not arrived.
    _clanRefreshing = true;
    App::UpdatePlayerClan();
  });
}
