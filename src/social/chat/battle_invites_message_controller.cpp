/*
 * Keeps the list of the clan's open squads and the profile's current squad in step with the
 * server. A fetch replaces the whole list; pushes then change it squad by squad, each waiting for
 * a running fetch to end. Changes of the current squad and of the shown screen both lead to the
 * same check, which withdraws a member's readiness away from the squad's page and calls the player
 * back when the squad waits for him.
 */
#include "social/chat/battle_invites_message_controller.h"

#include <algorithm>

#include "app/menus/follow_profile.h"
#include "app/push_events.h"
#include "app/requests/parties.h"
#include "app/services.h"
#include "app/session.h"
#include "core/tasks/routine_task.h"
#include "garage/level_select/level_select_controller.h"
#include "garage/toasts/game_events_controller.h"
#include "match/start_battle_controller.h"
#include "profile/local_profile.h"
#include "social/teams/lobby/leave_group.h"
#include "ui/screen_manager.h"

LIVES_WITH_GARAGE(BattleInvitesMessageController);

using FriendlyBattleParty::Party;

namespace {

RoutineOf<bool> JoinParty(UniqueId party) {
  const auto request = App::JoinFriendlyBattleParty(party, App::UserProfile().ClanId());
  co_await request;
  // A failed request yields an empty result, so it ends like an answer without a squad: false,
  // with the profile unchanged.
  const HandlerResponses::JoinFriendlyBattle joined = request->ResultOr({});
  if (!joined.party) co_return false;
  App::UserProfile().SetCurrentParty(joined.party);
  co_return true;
}

bool IsOnSquadPage() {
  const auto page = ui::Find<LevelSelectController>();
  return page && page->Active() && !page->Dismissing() &&
         page->Current() == LevelSelectController::Mode::Squad;
}

// Whether the squad only waits for the player: for its leader when all others are ready, and for a
// member when the leader is there.
bool IsAwaited() {
  const auto* self = App::UserProfile().CurrentPartyMembership();
  if (!self) return false;
  const Party& party = *App::UserProfile().CurrentParty();
  if (!self->leader) return !BattleInvitesMessageController::LeaderFights(party);
  // The leader is among the members checked, so his own flag counts as well. A leader alone is not
  // awaited, although all of one member would be ready.
  return party.members.size() > 1 &&
         std::ranges::all_of(party.members, &FriendlyBattleParty::PartyMember::ready);
}

}  // namespace

void BattleInvitesMessageController::OnCreated() {
  App::PartyUpdated().Bind(this, &BattleInvitesMessageController::OnPartyUpdated);
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    profile.ClanChanged.Bind(this, &BattleInvitesMessageController::GetParties);
    profile.CurrentPartyChanged.Bind(this, &BattleInvitesMessageController::FollowPages);
    GetParties();
  });
  for (auto* moved :
       {&App::ScreenManager()->ShowScreenEvent, &App::ScreenManager()->HideScreenEvent})
    moved->Bind(this, &BattleInvitesMessageController::FollowPages);
}

// A member may go back to the garage or on to the tanks' pages. The squad's battle must not draw
// him away from there, so he is ready only while the squad's page is open.
void BattleInvitesMessageController::FollowPages() {
  const auto* self = App::UserProfile().CurrentPartyMembership();
  // The ready flag stays set until the server's update arrives. Without the check for a request
  // under way, each change of screen in between would send another one and show the prompt again.
  if (self && !self->leader && self->ready && !IsOnSquadPage() && !StandingDown() &&
      !App::Get<StartBattleController>().IsSearching()) {
    StandDown();
    App::GameEventsController().PlainTextPrompt(
        LocalizationKey("party.readyWithdrawn").GetLocalized());
  }
  CallToSquadPage();
}

void BattleInvitesMessageController::StandDown() {
  if (const auto& party = App::UserProfile().CurrentParty())
    _standingDown = App::NotReadyOnFriendlyBattleParty(party->party);
}

// Nobody is told twice, or what he has seen on the squad's page.
void BattleInvitesMessageController::CallToSquadPage() {
  const auto* self = App::UserProfile().CurrentPartyMembership();
  const bool leads = self && self->leader, isAwaited = IsAwaited();
  // Being on the page counts as being told. For a member the mark falls when the leader goes into
  // battle, so he is called again at the leader's return. For a leader away from the page the mark
  // stays while a member is not ready: told once, he is not told again if that member withdraws
  // and becomes ready anew.
  if (IsOnSquadPage() || !self || (!leads && !isAwaited)) {
    _isCalled = isAwaited;
  } else if (isAwaited && !std::exchange(_isCalled, true)) {
    App::GameEventsController().Invite(
        LocalizationKey(leads ? "party.goesOn" : "party.readyTip").GetLocalized(), "friends",
        LevelSelectController::OpenSquads,
        {.stands = [] { return IsAwaited() && !IsOnSquadPage(); }});
  }
}

bool BattleInvitesMessageController::IsOwn(const Party& party) const {
  const UniqueId self = App::UserProfile().PublicId();
  // While the player is leaving a squad, its member list may still name him, so the list alone
  // does not decide.
  return party.party != _left &&
         std::ranges::count(party.members, self, &FriendlyBattleParty::PartyMember::publicId) > 0;
}

// Each answer and each push brings a new object for the same squad.
bool BattleInvitesMessageController::IsCurrent(const Party& party) {
  const User::LocalProfile& player = App::UserProfile();
  return player.HasParty() && player.CurrentParty()->party == party.party;
}

bool BattleInvitesMessageController::LeaderFights(const Party& party) {
  return std::ranges::any_of(party.members,
                             [](const auto& member) { return member.leader && !member.ready; });
}

void BattleInvitesMessageController::Forget() {
  // The list is already empty when the listeners run, and they hear nothing if there was nothing
  // to remove.
  if (std::exchange(_partys, {}).empty()) return;
  AddOrRemovePartyAction.Raise();
}

void BattleInvitesMessageController::GetParties() {
  // The old fetch is stopped before the list is cleared, so it cannot add squads of the former
  // clan afterwards.
  _fetching.Stop();
  _knowsOwn = false;
  Forget();
  const User::LocalProfile& player = App::UserProfile();
  if (player.Id().IsEmpty() || !player.HasClan()) return;
  Log::Info("GetParties");
  _fetching = Start(Fetch(player.ClanId()));
}

Routine BattleInvitesMessageController::Fetch(UniqueId clan) {
  const auto request = App::GetPartiesForClan(clan);
  co_await request;
  const auto fetched = request->ResultOr(nullptr);
  // After a failed fetch the list stays empty and the player's own squad counts as unknown until a
  // later fetch succeeds.
  if (!fetched) co_return;
  User::LocalProfile& player = App::UserProfile();
  // A squad that the answer no longer lists is gone, and an empty answer clears the profile too.
  // This comes before the loop, in which Add may set another squad as the current one.
  if (player.HasParty() && std::ranges::none_of(fetched->parties, IsCurrent))
    player.SetCurrentParty(nullptr);
  for (const Party& party : fetched->parties) Add(std::make_shared<Party>(party));
  _knowsOwn = true;
  AddOrRemovePartyAction.Raise();
}

void BattleInvitesMessageController::Add(PartyPtr party) {
  const auto isSame = [&](const PartyPtr& known) { return known->party == party->party; };
  // Refusing a squad without members keeps the rule that each entry has some, on which the call of
  // front() below rests. A squad already listed keeps its entry.
  if (party->members.empty() || std::ranges::any_of(_partys, isSame)) return;
  // Only other players' squads with a free place are announced: one with 3 members is, one with 4
  // is not.
  if (IsOwn(*party))
    App::UserProfile().SetCurrentParty(party);
  else if (std::ssize(party->members) < kMembersOfParty)
    App::GameEventsController().PartyCreated(party->members.front().name);
  _partys.push_back(std::move(party));
}

void BattleInvitesMessageController::OnPartyUpdated(const Json& push) {
  Start(Apply(FriendlyBattleParty::DeserializeParty(push)));
}

Routine BattleInvitesMessageController::Apply(Party update) {
  // If a push were applied before the fetch had ended, a squad that the push removes could come
  // back with the older answer.
  co_await _fetching;
  User::LocalProfile& player = App::UserProfile();
  const auto party = std::make_shared<Party>(std::move(update));
  const auto known =
      std::ranges::find(_partys, party->party, [](const auto& p) { return p->party; });
  // Both facts are taken before the list changes, because erasing makes the iterator invalid.
  const bool isKnown = known != _partys.end(), isOwn = IsOwn(*party);
  const bool isUpdate = isKnown && !party->members.empty();  // Without members, the squad is gone.
  if (isUpdate)
    *known = party;
  else if (isKnown)
    _partys.erase(known);
  // This covers a squad that has dissolved, one that no longer names the player, and one he is
  // just leaving.
  if (!isOwn && IsCurrent(*party)) player.SetCurrentParty(nullptr);
  if (isUpdate && isOwn) {
    const auto leads = [&player] {
      const auto* self = player.CurrentPartyMembership();
      return self && self->leader;
    };
    // This must be read before the profile gets the new squad, since the lambda looks at the
    // profile afresh each time. Only a member who did not lead before and leads now gets the
    // prompt.
    const bool followed = player.IsMemberOfParty() && !leads();
    player.SetCurrentParty(party);
    if (followed && leads())
      App::GameEventsController().PlainTextPrompt(LocalizationKey("party.youLead").GetLocalized());
  }
  if (!isKnown) Add(party);
  (isUpdate ? UpdatePartyAction : AddOrRemovePartyAction).Raise();
}

TaskPtr<bool> BattleInvitesMessageController::Join(UniqueId party) {
  return Framework::StartTask(App::GetInstance(), JoinParty(party));
}

TaskPtr<bool> BattleInvitesMessageController::Leave(UniqueId party) {
  // The mark is set before the request goes out, so updates that arrive meanwhile already find it.
  _left = party;
  const TaskPtr<bool> request = App::LeaveFriendlyBattleParty(party, App::UserProfile().ClanId());
  // If a second squad is being left by the time the first answer comes, the mark of the second
  // must stay.
  request->OnFinished(this, [this, party](auto&) {
    if (_left == party) _left = {};
  });
  return request;
}

Routine BattleInvitesMessageController::AutomaticallyJoinExistentParty() {
  const auto size = [](const PartyPtr& party) { return std::ssize(party->members); };
  PartyPtr fullest;
  for (const PartyPtr& party : _partys) {
    // With sizes 2, 3, 3 and 4 and all leaders present, the first squad of 3 is taken: 4 is full,
    // and an equal size does not replace an earlier find.
    if (size(party) < kMembersOfParty && !LeaderFights(*party) &&
        (!fullest || size(party) > size(fullest)))
      fullest = party;
  }
  if (fullest) co_await Join(fullest->party);
}
