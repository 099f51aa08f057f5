// The way into the chat.
#pragma once

#include <string_view>

#include "core/types/unique_id.h"

namespace App {

// Its entries stay hidden while this is false.
bool IsChatAvailable();
void ShowChatWindow();
// The same with the clan's room.
void ShowClanChat();
// The same with the room in which both clans of the war talk.
void ShowClanWarChat();
// Opens the window in which a player or a clan is reported. `kind` is the message, or tells where
// from: "report_profile_window", "report_clan_window". Then the window shows `name` in place of it.
void OpenReportWindow(UniqueId publicId, std::string_view kind, std::string_view name = {});

}  // namespace App
