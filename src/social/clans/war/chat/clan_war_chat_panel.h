#pragma once

#include "ui/widget.h"

class OldMessageItem;
namespace engine {
class ScrollView;
}
namespace ui {
class ListStatus;
}

// The messages of the clan war's room, the newest at the bottom, as a tab of the chat.
class ClanWarChatPanel final : public ui::Widget {
 private:
  void Wire(Wiring& w) override;
  void OnEnabled() override;
  void OnDisabled() override;
  void Refresh();
  void AddRow(size_t message);
  Routine ScrollToEnd();

  std::vector<Ref<OldMessageItem>> _rows;

  Ref<ScrollView> _scroll;
  Ref<SceneObject> _messageParent, _loadingProfile;
  Template<OldMessageItem> _messageItem;
  Ref<ui::ListStatus> _status;
  FIELDS(_scroll, _messageParent, _loadingProfile, _messageItem, _status)
};
