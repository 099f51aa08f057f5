#pragma once

#include "ui/widget.h"

class OldMessageItem;
namespace engine {
class ScrollView;
}
namespace ui {
class ListStatus;
}

// The messages of the clan war's room, the newest at the bottom, and the line to write one.
class ClanWarChatPanel final : public ui::Widget {
 public:
  void SendMessage();

 private:
  void Wire(Wiring& w) override;
  void OnEnabled() override;
  void OnDisabled() override;
  void Refresh();
  void AddRow(size_t message);
  Routine ScrollToEnd();

  std::vector<Ref<OldMessageItem>> _rows;

  Ref<ScrollView> _scroll;
  Ref<SceneObject> _messageParent, _connectingPanel, _loadingProfile, _inputPanel;
  Template<OldMessageItem> _messageItem;
  Ref<InputField> _input;
  Ref<Button> _sendButton;
  Ref<ui::ListStatus> _status;
  FIELDS(_scroll, _messageParent, _connectingPanel, _loadingProfile, _inputPanel, _messageItem,
         _input, _sendButton, _status)
};
