// The way into the chat.
#pragma once

#include <string_view>

#include "core/types/unique_id.h"

namespace App {

// Its entries stay hidden while this is false.
bool IsChatAvailable();
void ShowChatWindow();
// Opens the chat with the clan's room.
void ShowClanChat();
// Opens the chat with the room for both clans of the war.
void ShowClanWarChat();
// Opens the window for reporting a player or a clan. `kind` is the text of the reported message. If
// no message is reported, it is "report_profile_window" or "report_clan_window", and the window
// shows `name` instead.
void OpenReportWindow(UniqueId publicId, std::string_view kind, std::string_view name = {});

}  // namespace App
