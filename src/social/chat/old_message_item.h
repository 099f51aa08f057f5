#pragma once

#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "social/chat/chat_message_info.h"
#include "ui/widget.h"

// One message in the clan war's chat, which makes one of these for each message.
class OldMessageItem final : public ui::Widget {
 public:
  using MessageInfo = ChatMessageInfo;
  // A longer one is cut off.
  static constexpr int kLongestText = 140;

  void SetUp(MessageInfo info);
  const MessageInfo& Info() const { return _messageInfo; }

  // With the sender's public id and the text.
  Event<UniqueId, const std::string&> EventItemClicked, EventReportClicked;
  Event<OldMessageItem&> EventYesClicked, EventNoClicked;

  void MessageClicked();
  void DialogYes();
  void DialogNo();
  void ReportClicked();

 private:
  void Wire(ui::Wiring& w) override;
  void OnCreated() override;
  void Init();

  MessageInfo _messageInfo;

  Ref<Text> _name, _clanName, _message;
  Optional<Text> _date, _inClanLevel;
  Ref<Image> _flag, _rank, _clanBadge, _titleBg;
  Ref<SceneObject> _askToJoinPanel, _rankEffect;
  Ref<Button> _dialogYesButton, _dialogNoButton, _reportButton;
  Color _playerMessageColor{1, 1, 1, 1};
  FIELDS(_name, _clanName, _message, _date, _inClanLevel, _flag, _rank, _clanBadge, _titleBg,
         _askToJoinPanel, _rankEffect, _dialogYesButton, _dialogNoButton, _reportButton,
         _playerMessageColor)
};
