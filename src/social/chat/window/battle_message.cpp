/*
 * Shows the clan's open squads as cells in the chat and lets the player join one. The panel's
 * Rebuild reads the parties from BattleInvitesMessageController, adds cells when it has too few,
 * and hands each party to a cell through SetUp, which redraws it. A tap on the join button goes
 * from JoinPartyClicked, past the question about leaving a team, to Join, which sends the request
 * as a claim. Cells do not know the panel: they raise ArrowTapped and _joinedParty, and the panel
 * answers by flipping _dropdownActive or by opening the level selection.
 */
#include "social/chat/window/battle_message.h"

#include <algorithm>

#include "app/menus/claim.h"
#include "app/session.h"
#include "core/utils/scene_objects.h"
#include "data/catalogue.h"
#include "data/modes/mode_data.h"
#include "garage/toasts/game_events_controller.h"
#include "profile/local_profile.h"
#include "social/chat/battle_invites_message_controller.h"
#include "social/chat/sender_look.h"
#include "social/chat/window/chat_window.h"
#include "social/teams/lobby/leave_group.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"
#include "ui/theme.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(BattleMessage);
REGISTER_COMPONENT(BattleInvitesPanel);

namespace {
constexpr int kPlaces = BattleInvitesMessageController::kMembersOfParty;
}

// Both lists get one slot for each place in a squad, so that Refresh can index them by place.
void BattleMessage::Defaults() {
  _membersInParty.resize(kPlaces);
  _membersJoinText.resize(kPlaces);
}

void BattleMessage::Wire(ui::Wiring& w) {
  w.Click(_button, &BattleMessage::JoinPartyClicked);
  w.Click(_ownButton, [] { ui::Get<ChatWindow>()->ShowLevelSelectionScreen(); });
  w.Click(_dropdownBlock, [this] { ArrowTapped.Raise(); });
  w.StartsHidden(_loading, _dropdownBlock);
}

void BattleMessage::SetUp(const PartyPtr& party) {
  _partyInfo = party;
  Refresh();
}

void BattleMessage::Refresh() {
  // The leader is read with front(), so there must be at least one member. Otherwise the cell
  // keeps what it showed before.
  if (!_partyInfo || _partyInfo->members.empty()) return;
  const FriendlyBattleParty::PartyMember& leader = _partyInfo->members.front();
  const int count = static_cast<int>(_partyInfo->members.size());
  // A name may contain markup. With rich text off, it is drawn as plain characters.
  _name->SetRichText(false);
  _name->SetText(leader.name);
  const Def<ModeData> mode = Catalogue::Current().modes.Get(_partyInfo->modeId);
  _mode->SetText(BattleInvitesMessageController::LeaderFights(*_partyInfo)
                     ? LocalizationKey("party.fights").GetLocalized()
                 : mode ? mode->Title()
                        : "");
  _flag->SetSprite(SenderLook::Flag(leader.countryFlagId));
  _rank->SetSprite(SenderLook::Rank(leader.rankId));
  // The claim's id is the same in every cell, so a request made from one of them takes the join
  // button away from the others too when they refresh.
  const bool joining = App::IsClaiming("join a squad"), isFull = count >= kPlaces;
  const bool isOwn = BattleInvitesMessageController::IsCurrent(*_partyInfo);
  const bool canJoin = !App::UserProfile().HasParty() && !isFull;
  _button->SetActive(!joining && canJoin);
  _ownButton->SetActive(isOwn);
  // The player's own squad needs no reason, since _ownButton is shown instead. For a squad that is
  // full while the player is also in another, the reason given is that it is full.
  _whyNot->SetActive(!isOwn && !canJoin);
  _whyNot->SetText(LocalizationKey(isFull ? "party.full" : "party.elsewhere").GetLocalized());
  if (!joining) _loading->SetActive(false);
  // With two members, places 0 and 1 show a member and the remaining places show the text that
  // invites to join.
  for (int i = 0; i < kPlaces; ++i) {
    _membersInParty[i]->SetActive(i < count);
    _membersJoinText[i]->SetActive(i >= count);
  }
}

void BattleMessage::SetStatusArrowImage(bool shown) { _dropdownBlock->SetActive(shown); }

void BattleMessage::FlipArrow(bool open) {
  _dropdownArrow->SetSprite(ui::Theme::Icon(open ? "up" : "down"));
}

void BattleMessage::JoinPartyClicked() {
  ui::Sounds().PlaySideBarButtons();
  // The answer to the question may come later. By then the cell may be gone, which the Ref
  // detects, or the player may have a party, so both are checked again.
  const auto join = [self = Ref(this)] {
    if (self && !App::UserProfile().HasParty()) self->Join();
  };
  if (!App::AskToLeaveTeam(join)) join();
}

void BattleMessage::Join() {
  if (!_partyInfo) return;
  // The id is copied because SetUp can give this cell another party while the request is running.
  const UniqueId party = _partyInfo->party;
  const bool started =
      App::Claim<bool>(this, {.id = "join a squad",
                              .button = _button,
                              .request = [party] { return App::BattleInvites().Join(party); },
                              .reveal =
                                  [this](bool) {
                                    Refresh();
                                    _joinedParty.Raise();
                                  },
                              .failed =
                                  [this] {
                                    App::GameEventsController().PlainTextPrompt(
                                        LocalizationKey("party.gone").GetLocalized());
                                    Refresh();
                                    App::BattleInvites().GetParties();
                                  }});
  // The loading mark is only for a request that has really started. Refresh hides it again once no
  // claim is running.
  if (!started) return;
  _button->SetActive(false);
  _loading->SetActive(true);
}

void BattleInvitesPanel::OnCreated() {
  auto* squads = App::Find<BattleInvitesMessageController>();
  if (!squads) return;
  squads->AddOrRemovePartyAction.Bind(this, &BattleInvitesPanel::Rebuild);
  squads->UpdatePartyAction.Bind(this, &BattleInvitesPanel::Rebuild);
}

// On a slow connection, the player may have closed the chat before the answer arrived.
void BattleInvitesPanel::OpenJoined() {
  if (ActiveInHierarchy()) ui::Get<ChatWindow>()->ShowLevelSelectionScreen();
}

void BattleInvitesPanel::ActivateDropdown() {
  ui::Sounds().PlaySideBarButtons();
  SetOpen(!_dropdownActive);
}

void BattleInvitesPanel::SetOpen(bool open) {
  _dropdownActive = open;
  Rebuild();
}

// The player's own squad comes first, and then the newest.
void BattleInvitesPanel::Rebuild() {
  const auto* squads = App::Find<BattleInvitesMessageController>();
  if (!squads) return;
  // The controller's list is read backwards, and the stable partition keeps that order behind the
  // player's own squad. From A, B, C with A as the player's own, the result is A, C, B.
  std::vector<BattleMessage::PartyPtr> parties(squads->Partys().rbegin(), squads->Partys().rend());
  std::ranges::stable_partition(
      parties, [](const auto& party) { return BattleInvitesMessageController::IsCurrent(*party); });
  // Cells are never removed, only hidden and used again. Their events are bound here, once per
  // cell, so that repeated rebuilds do not add further handlers.
  while (_battleItems.size() < parties.size()) {
    BattleMessage& item = Utils::InstantiateListItem(*_messageItem, *_messagesPanel);
    item.ArrowTapped.Bind(this, &BattleInvitesPanel::ActivateDropdown);
    item._joinedParty.Bind(this, &BattleInvitesPanel::OpenJoined);
    _battleItems.emplace_back(&item);
  }
  for (size_t i = 0; i < _battleItems.size(); ++i) {
    BattleMessage& item = *_battleItems[i];
    item.SetActive(i < parties.size() && (i == 0 || _dropdownActive || _listsAll));
    // A hidden surplus cell has no party at its index, so nothing below may run for it.
    if (i >= parties.size()) continue;
    item.SetUp(parties[i]);
    // Only the first cell carries the arrow, and only if there is something to unfold. The page
    // that lists all squads has none.
    item.SetStatusArrowImage(i == 0 && parties.size() > 1 && !_listsAll);
    item.FlipArrow(_dropdownActive);
  }
  _messageHeader->SetActive(!parties.empty());
}
