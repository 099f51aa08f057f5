// The way into the chat.
#pragma once

namespace App {

// Its entries stay hidden while this is false.
bool IsChatAvailable();
void ShowChatWindow();

}  // namespace App
