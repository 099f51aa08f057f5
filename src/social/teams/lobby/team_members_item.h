#pragma once

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "metagame/records/parties/team_party.h"
#include "ui/widget.h"

// One member of the player's team, or a free place, for which the team can be advertised.
class TeamMembersItem final : public ui::Widget {
 public:
  using Member = TeamBattleParty::Party::Member;
  struct TankInfo {
    void Setup(const Def<TankData>& data);

    Ref<Image> _tankTumb, _tierIcon;
    Ref<Text> _tierText;
    Ref<SceneObject> tank, notTank, notUse;
    Ref<Button> button;
    FIELDS(_tankTumb, _tierIcon, _tierText, tank, notTank, notUse, button)
  };

  // A tap on another member.
  Event<UniqueId> EventItemClicked;

  // Null for a free place.
  void Setup(const Member* member, int tier);
  void Kick();
  void ShowPrepareTipMessage();
  void ShowTeamRecruitPopup();
  void OpenQuickTankPopup(int slotIndex);
  // Empty for a free place, and for the player's own.
  UniqueId PublicId;

 private:
  static constexpr float kRemindPause = 10;

  void Defaults() override;
  void Wire(Wiring& w) override;
  bool IsLocalPlayer() const;
  int ShowTanks(const Member& member, int tier);

  std::optional<Member> _data;

  Ref<SceneObject> _inviteContent, _membersContent, _leaderObj, _readyObj, _notReadyObj,
      _localPlayerBorder;
  Ref<Button> _inviteButton, _kickObj, _itemClickButton, _prepareTipImage;
  Ref<Text> _nickNameText, _powerText, _rankText;
  Ref<Image> _bg, _flag, _rankIcon;
  std::vector<TankInfo> _tankInfos;
  FIELDS(_inviteContent, _membersContent, _leaderObj, _readyObj, _notReadyObj, _localPlayerBorder,
         _inviteButton, _kickObj, _itemClickButton, _prepareTipImage, _nickNameText, _powerText,
         _rankText, _bg, _flag, _rankIcon, _tankInfos)
};
