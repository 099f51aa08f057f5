#pragma once

#include "app/managers.h"
#include "metagame/records/user/email.h"
#include "social/mail/inbox_message_data.h"

// Fetches the messages of the inbox, which are simpler than mails: a text with one reward, a link,
// or neither. `App::Inboxes()` holds them.
class InboxMessageController final : public Component {
 public:
  static constexpr std::string_view InboxKeyPrefix = "SEEN_INBOX_";

  // Fetches them the first time. From then on they are fetched after each connect, and after
  // `App::UpdateInboxes`.
  void CheckForNewInboxes();
  Routine GetInboxes();
  // Nothing for a message without a text.
  static std::shared_ptr<InboxMessageServerData> SetupServerData(
      const HandlerResponses::InboxMessageResponse& record);

  // Marks messages without a reward as seen, when the player has opened the inbox. Messages with a
  // reward are removed when it is claimed.
  static void SetInboxMessagesAsSeen();
  static bool IsInboxSeen(UniqueId id);

  // Fetches the message's reward, and removes the message; then `claimed` runs. `owner` is the
  // window, which may close meanwhile.
  static void Claim(Component& owner, const std::shared_ptr<InboxMessageServerData>& message,
                    Ref<Button> button, std::function<void()> claimed);

 private:
  // Tank shreds and points never come this way.
  static void Book(const InboxMessageServerData& message);
  static void Remove(UniqueId id);
  void OnCreated() override;

  bool _hasCheckedInbox = false;
};
