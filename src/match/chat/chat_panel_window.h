#pragma once

#include <vector>

#include "battle/modes/chat_phrases.h"
#include "engine/animation/animator.h"
#include "engine/canvas/fwd.h"
#include "ui/widget.h"

class InGameChatController;

// The button of one phrase.
class InGameChatMessageItem final : public ui::Widget {
 public:
  Event<InGameChatMessageType> EventSendMessage;

  InGameChatMessageType MsgType() const { return _type; }
  void Setup(InGameChatMessageType type, std::string message);
  void SendMessage() { EventSendMessage.Raise(_type); }

 private:
  void Wire(Wiring& w) override;

  InGameChatMessageType _type{};
  Ref<Text> _messageText;
  FIELDS(_messageText)
};

// The quick chat's phrases to choose from. It closes by itself after a while.
class ChatPanelWindow final : public ui::Widget {
 public:
  Event<InGameChatMessageType> PhraseChosen;

  void Setup(const InGameChatController& chat);
  void Open();
  void Close() { _shouldClose = true; }
  // Until it has left the screen.
  bool IsOpen() const { return ActiveSelf(); }

 private:
  void Defaults() override;
  void Wire(Wiring& w) override;
  Routine WatchForClosing();
  void FinishedClosing() { SetActive(false); }

  std::vector<Ref<InGameChatMessageItem>> _chatMessageItems;
  float _minimunOpenTime = 5;
  bool _shouldClose = false;
  FIELDS(_chatMessageItems, _minimunOpenTime)
};
