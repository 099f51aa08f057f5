#pragma once

#include "engine/canvas/scrolling/list_view.h"
#include "social/chat/chat_message_info.h"
#include "social/teams/team_info_check.h"
#include "ui/widget.h"

class UserName;

// A row of the chat in which somebody advertises his team, with a button to join it.
class TeamRecruitMessageItem final : public ui::Cell {
 public:
  using MessageInfo = ChatMessageInfo;

  static constexpr float kHeight = 112;

  void Setup(const MessageInfo& info);
  void Join();
  // Asks for how long to mute the sender, or whether to hear him again.
  void ShowForbiddenSpeechPopup();

 private:
  void Wire(Wiring& w) override;
  void OnEnabled() override;
  void LookForTeam(bool anew);
  void ShowTeam(const TeamBattleParty::TeamInfo* team);
  void SetTeamInfo(const TeamBattleParty::TeamInfo* team);
  void ShowTierAndMembers(int tier, const std::string& tierName, std::string members);
  void JoinCheckResult(TeamBattleParty::StateEnum state);
  void LeaveFirst();
  void OnJoinTeam();
  void Check(std::initializer_list<TeamInfoCheckData::CheckType> checks);
  void IsSpeak();

  MessageInfo _messageInfo;
  TeamInfoCheckData _joinCheckData;

  Ref<Text> _timeText, _membersText, _recruitMessageText, _tierText, _clanName, _vipLevelText,
      _battleType, _hasGone;
  Ref<Image> _tierBg, _flag, _rank, _clanBadge, _blockImage;
  Ref<UserName> _name;
  Ref<SceneObject> _vipContent;
  Ref<Button> _joinButton, _muteButton;
  LocalizationKey _titleKey = "modes.teamMatch";
  FIELDS_AND(ListCell, _timeText, _membersText, _recruitMessageText, _tierText, _clanName,
             _vipLevelText, _tierBg, _flag, _rank, _clanBadge, _blockImage, _name, _vipContent,
             _joinButton, _muteButton, _battleType, _hasGone, _titleKey)
};
