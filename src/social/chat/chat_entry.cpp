#include "social/chat/chat_entry.h"

#include "engine/base/pending.h"

namespace App {

using engine::Pending;

bool IsChatAvailable() {
  Pending("the chat");
  return {};
}

void ShowChatWindow() { Pending("the chat"); }

void OpenReportWindow(UniqueId publicId, std::string_view kind) { Pending("the chat"); }

}  // namespace App
