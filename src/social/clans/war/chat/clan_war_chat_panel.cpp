/*
 * Mirrors the messages of ClanWarChat as rows while the panel is open. A change of the list or of
 * the connection leads to Refresh, which drops the rows whose message is gone, keeps the others if
 * they still match, and adds what is missing through AddRow. The list runs from new to old and the
 * rows from old to new, so row i belongs to messages[count - 1 - i].
 */
#include "social/clans/war/chat/clan_war_chat_panel.h"

#include "app/session.h"
#include "engine/canvas/scrolling/scroll_view.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"
#include "profile/local_profile.h"
#include "social/chat/chat_controller.h"
#include "social/chat/chat_entry.h"
#include "social/chat/old_message_item.h"
#include "social/clans/war/chat/clan_war_chat.h"
#include "social/profiles/profile_entries.h"
#include "ui/kit/list_status.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(ClanWarChatPanel);

void ClanWarChatPanel::Wire(Wiring& w) { w.StartsHidden(_loadingProfile); }

void ClanWarChatPanel::OnEnabled() {
  auto* chat = App::Find<ClanWarChat>();
  if (!chat) return;
  chat->Changed.Bind(this, &ClanWarChatPanel::Refresh);
  App::ChatController().MqttConnectionStateChanged.Bind(this, [this] { Refresh(); });
  Refresh();
  // Rows of an earlier opening may have been left scrolled up, where Refresh does not move them,
  // so each opening scrolls to the end itself.
  Start(ScrollToEnd());
}

void ClanWarChatPanel::OnDisabled() {
  StopAll();
  if (auto* chat = App::Find<ClanWarChat>()) chat->Changed.RemoveAll(this);
  if (auto* connection = App::Find<ChatController>())
    connection->MqttConnectionStateChanged.RemoveAll(this);
}

// New messages are added below those that are there. Whoever reads older ones is not disturbed.
void ClanWarChatPanel::Refresh() {
  const std::vector<ChatMessageInfo>& messages = App::Get<ClanWarChat>().Messages();
  // ClanWarChat empties its list when the connection drops, so an empty list means a quiet room
  // only while connected.
  const bool isQuiet = App::ChatController().IsConnected() && messages.empty();
  isQuiet ? _status->ShowEmpty("clanWar.chatEmpty", "chat") : _status->Hide();

  // Measured before rows are removed or added, since both can shift the position.
  const bool wasAtEnd = _rows.empty() || _scroll->NormalizedPosition().y < 0.02f;
  // Removes the rows of deleted messages. If the other rows still match the beginning of the list,
  // they are kept.
  std::erase_if(_rows, [&](const Ref<OldMessageItem>& row) {
    const bool gone =
        std::ranges::count(messages, row->Info().messageId, &ChatMessageInfo::messageId) == 0;
    if (gone) row->Object().Destroy();
    return gone;
  });
  // Each row left has its message in the list, where ids are unique, so known <= count and the
  // index below cannot wrap. With messages [m5, m4, m3] and rows [m3, m4], both rows match and
  // only m5 is added. An older m2 from the history would shift the rows, and all would be rebuilt.
  const size_t known = _rows.size(), count = messages.size();
  bool fits = true;
  for (size_t i = 0; i < known; ++i)
    fits = fits && _rows[i]->Info().messageId == messages[count - 1 - i].messageId;
  if (!fits) {
    for (const Ref<OldMessageItem>& row : _rows) row->Object().Destroy();
    _rows.clear();
  }
  bool isOwn = false;
  for (size_t i = _rows.size(); i < count; ++i) {
    AddRow(count - 1 - i);
    isOwn |= messages[count - 1 - i].requestorPublicID == App::UserProfile().PublicId();
  }
  if ((wasAtEnd || isOwn) && ActiveInHierarchy()) Start(ScrollToEnd());
}

// Takes an index into Messages(), not a row number. Rows are appended, so callers go from the
// oldest message to the newest.
void ClanWarChatPanel::AddRow(size_t message) {
  OldMessageItem& row = Instantiate(_messageItem, _messageParent.Get());
  row.SetActive(true);
  row.SetUp(App::Get<ClanWarChat>().Messages()[message]);
  row.EventItemClicked.Bind(this, [this](UniqueId player, const std::string& text) {
    App::ShowProfileOf(player, _loadingProfile, {}, text);
  });
  row.EventReportClicked.Bind(
      this, [](UniqueId player, const std::string& text) { App::OpenReportWindow(player, text); });
  _rows.push_back(&row);
}

Routine ClanWarChatPanel::ScrollToEnd() {
  // Waits until the end of the frame, so that rows added in it count towards the height.
  co_await EndOfFrame{};
  _scroll->ScrollToBottom();
}
