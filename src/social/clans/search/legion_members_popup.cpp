/*
 * Shows a clan's members in a sorted list, and draws a single clan invitation as a list item. The
 * caller hands the member rows to `SetMemberInfos`, which orders them for the bound list, and a
 * tap on a row opens that player's profile. While the popup is shown it listens to the profile
 * window, so that a kicked player's row disappears; `Show` binds this, and `Dismiss` undoes it and
 * empties the list. The invitation item answers nothing itself: its buttons raise events with the
 * clan's id.
 */
#include "social/clans/search/legion_members_popup.h"

#include "engine/base/strings.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "social/clans/badges/clan_badge.h"
#include "social/leagues/player_leaderboard_item.h"
#include "social/profiles/profile_entries.h"
#include "social/profiles/user_profile_window.h"
#include "ui/garage_audio.h"
#include "ui/screens/keys.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(LegionMembersPopup);
REGISTER_COMPONENT(ClanInviteItem);

void LegionMembersPopup::OnCreated() {
  Window::OnCreated();
  _loading->SetActive(false);
  _members.Bind(_list, _cell,
                [this](PlayerLeaderboardItem& cell, const PlayerLeaderboardInfo& row) {
                  cell.SetUp(row);
                  cell.EventItemClicked.Bind(this, &LegionMembersPopup::OpenProfileWindow);
                });
}

void LegionMembersPopup::SetMemberInfos(std::vector<PlayerLeaderboardInfo> infos) {
  // Highest clan level first, then highest score; a missing or unreadable score counts as 0. Rows
  // of level 2 with 500, level 3 with 10 and level 2 with 900 end up as level 3 with 10, then 900,
  // then 500. Equal rows keep the order they came in.
  std::ranges::stable_sort(infos, std::greater(), [](const PlayerLeaderboardInfo& row) {
    return std::pair(row.levelInClan, ParseNumber<int>(row.score.value_or("")).value_or(0));
  });
  _members.SetRowsFromStart(std::move(infos));
}

void LegionMembersPopup::Show() {
  Window::Show();
  ui::Get<UserProfileWindow>()->KickPlayerAction.Bind(this,
                                                      &LegionMembersPopup::OnKiclMemberAction);
}

void LegionMembersPopup::Dismiss() {
  Window::Dismiss();
  if (const auto profile = ui::Find<UserProfileWindow>()) profile->KickPlayerAction.RemoveAll(this);
  _members.SetRows({});
}

void LegionMembersPopup::OpenProfileWindow(UniqueId publicId) {
  App::ShowProfileOf(publicId, _loading);
}

void LegionMembersPopup::OnKiclMemberAction(UniqueId playerId) {
  std::vector<PlayerLeaderboardInfo> rows = _members.Rows();
  const auto found = std::ranges::find(rows, playerId, &PlayerLeaderboardInfo::publicId);
  // The kicked player may not be in this list, which then stays as it is.
  if (found == rows.end()) return;
  rows.erase(found);
  _members.SetRows(std::move(rows));
}

void ClanInviteItem::Wire(Wiring& w) {
  w.Click(_acceptBtn, &ClanInviteItem::AcceptButton);
  w.Click(_declineBtn, &ClanInviteItem::DeclineButton);
  w.Click(_viewBtn, &ClanInviteItem::ViewLegionButton);
}

void ClanInviteItem::Init(const ClanInviteInfo& info) {
  // Kept because the buttons need the clan's id later.
  _info = info;
  _name->SetText(info.name);
  ClanBadge::ShowIn(*_badge, info.badgeInfo);
}

void ClanInviteItem::AcceptButton() {
  ui::Sounds().PlaySideBarButtons();
  EventAcceptButtonPressed.Raise(_info.clanId);
}

void ClanInviteItem::DeclineButton() {
  ui::Sounds().PlaySideBarButtons();
  EventDeclineButtonPressed.Raise(_info.clanId);
}

void ClanInviteItem::ViewLegionButton() {
  ui::Sounds().PlaySideBarButtons();
  EventLegionButtonPressed.Raise(_info.clanId);
}
