/*
 * Numbers the phrase buttons by enum value and passes a click on any of them out as PhraseChosen.
 * Open plays the entrance and starts a routine that waits for the time limit or for Close, then
 * plays the exit; the end of that animation deactivates the panel.
 */
#include "match/chat/chat_panel_window.h"

#include "battle/modes/in_game_chat_controller.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(InGameChatMessageItem);
REGISTER_COMPONENT(ChatPanelWindow);

void InGameChatMessageItem::Wire(Wiring& w) { w.OwnClick(&InGameChatMessageItem::SendMessage); }

void InGameChatMessageItem::Setup(InGameChatMessageType type, std::string message) {
  _type = type;
  _messageText->SetText(std::move(message));
}

void ChatPanelWindow::Defaults() {
  // Makes one button per phrase, counting Sorry as the highest value. A phrase added after it
  // would get no button.
  _chatMessageItems.resize(std::to_underlying(InGameChatMessageType::Sorry) + 1);
}

void ChatPanelWindow::Wire(Wiring& w) {
  w.AnimationEnd("Leave", &ChatPanelWindow::FinishedClosing);
  for (const auto& item : _chatMessageItems) {
    if (item)
      w.On(item->EventSendMessage,
           [this](InGameChatMessageType type) { PhraseChosen.Raise(type); });
  }
}

void ChatPanelWindow::Setup(const InGameChatController& chat) {
  for (int16_t index = 0; const auto& item : _chatMessageItems) {
    const InGameChatMessageType type{index++};
    item->Setup(type, chat.GetMessageFromType(type));
  }
}

void ChatPanelWindow::Open() {
  SetActive(true);
  _shouldClose = false;
  GetComponent<Animator>()->Play("Enter");
  // Stops the watcher of an earlier opening, which would otherwise play the exit too soon. It has
  // to come before Start, or it would stop the new watcher as well.
  StopAll();
  Start(WatchForClosing());
}

Routine ChatPanelWindow::WatchForClosing() {
  for (float open = 0; open < _minimunOpenTime && !_shouldClose; open += Time::DeltaTime())
    co_await NextFrame{};
  GetComponent<Animator>()->Play("Leave");
}
