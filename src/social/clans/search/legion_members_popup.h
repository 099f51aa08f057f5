#pragma once

#include "core/types/clan_badge_info.h"
#include "engine/canvas/scrolling/list_view.h"
#include "social/ranks/player_leaderboard_info.h"
#include "ui/widgets/scrolling/bound_list.h"
#include "ui/window.h"

class PlayerLeaderboardItem;

// The members of any clan, each with his profile behind him.
class LegionMembersPopup final : public GameScreen::Window {
 public:
  void SetMemberInfos(std::vector<PlayerLeaderboardInfo> infos);
  void Show() override;
  void Dismiss() override;
  void OpenProfileWindow(UniqueId publicId);
  // The profile's window has removed this player from the clan.
  void OnKiclMemberAction(UniqueId playerId);

 private:
  void OnCreated() override;

  ui::BoundList<PlayerLeaderboardInfo> _members;

  Ref<ListView> _list;
  Template<PlayerLeaderboardItem> _cell;
  Ref<SceneObject> _loading;
  FIELDS_AND(GameScreen::Window, _list, _cell, _loading)
};

struct ClanInviteInfo {
  UniqueId clanId;
  std::string name;
  ClanBadgeInfo badgeInfo;
};

// An invitation into a clan, as the mailbox lists it.
class ClanInviteItem final : public ui::Cell {
 public:
  using ClanInviteInfo = ::ClanInviteInfo;

  Event<UniqueId> EventAcceptButtonPressed, EventDeclineButtonPressed, EventLegionButtonPressed;

  void Init(const ClanInviteInfo& info);
  void AcceptButton();
  void DeclineButton();
  void ViewLegionButton();

 private:
  void Wire(Wiring& w) override;

  ClanInviteInfo _info;

  Ref<Text> _name;
  Ref<Image> _badge;
  Ref<Button> _acceptBtn, _declineBtn, _viewBtn;
  FIELDS_AND(ListCell, _name, _badge, _acceptBtn, _declineBtn, _viewBtn)
};
