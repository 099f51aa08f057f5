#pragma once

#include "engine/canvas/scrolling/list_view.h"
#include "social/chat/chat_message_info.h"
#include "ui/widget.h"

class MessageBoxFormatting;
class UserName;

// A row of the chat: who has sent it, and what he said one after another.
class MessageItem final : public ui::Cell {
 public:
  using MessageInfo = ChatMessageInfo;

  static float HeightOf(const std::vector<MessageInfo>& group);

  // Shows the sender, and then each message of the group.
  void Show(const std::vector<MessageInfo>& group);
  void SetUp(MessageInfo info);
  // Ignores a message that the row has already.
  void AddMessage(const MessageInfo& info);
  // The messages of the row. The first one is stored twice, because the first entry describes the
  // sender.
  const std::vector<MessageInfo>& Info() const { return _messageInfo; }
  UniqueId Sender() const;

  // With the sender's public id and the text.
  Event<UniqueId, const std::string&> EventItemClicked, EventReportClicked;
  Event<MessageItem&> EventYesClicked, EventNoClicked;

  void MessageClicked();
  void DialogYes();
  void DialogNo();
  void ReportClicked();
  // Asks for how long to mute the sender, or whether to hear him again.
  void ShowForbiddenSpeechPopup();

 private:
  void Wire(ui::Wiring& w) override;
  void OnCreated() override;
  void Init();
  void IsSpeak();

  std::vector<MessageInfo> _messageInfo;

  Ref<UserName> _name;
  Ref<Text> _clanName, _vipLevel;
  Ref<Image> _flag, _rank, _clanBadge, _blockImage;
  Ref<SceneObject> _vipContent, _rankEffect, _ownGap, _otherGap, _tools;
  Ref<Button> _muteButton, _reportButton;
  Ref<MessageBoxFormatting> _messageBoxFormatting;
  Color _blockColor{1, 0.35f, 0.3f}, _noBlockColor{1, 1, 1};
  FIELDS_AND(ui::Cell, _name, _clanName, _vipLevel, _flag, _rank, _clanBadge, _blockImage,
             _vipContent, _rankEffect, _ownGap, _otherGap, _tools, _muteButton, _reportButton,
             _messageBoxFormatting, _blockColor, _noBlockColor)
};

// A notice of the clan: somebody has joined, left, or been promoted.
class ChatClanMemberStatus final : public ui::Cell {
 public:
  static constexpr float kHeight = 52;

  void Setup(const ChatMessageInfo& info);

 private:
  Ref<Text> _name, _text;
  Ref<Image> _flag, _rank;
  FIELDS_AND(ui::Cell, _name, _text, _flag, _rank)
};
