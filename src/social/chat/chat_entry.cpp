/*
 * These functions put the chat window and the report window on the screen. The ways into a
 * particular room first go through ShowChatWindow and then pick the tab.
 */
#include "social/chat/chat_entry.h"

#include "app/menu_flags.h"
#include "app/services.h"
#include "social/chat/chat_controller.h"
#include "social/chat/report_abuse_window.h"
#include "social/chat/window/chat_window.h"
#include "ui/screen_manager.h"

bool App::IsChatAvailable() { return !Shield(); }

void App::ShowChatWindow() {
  if (!IsChatAvailable()) return;
  const auto chat = ui::Get<ChatWindow>();
  if (!chat->Active()) ScreenManager()->AppendWindow(chat);
}

void App::ShowClanChat() {
  ShowChatWindow();
  // ShowChatWindow may have opened nothing, so the tab is set only on an active window.
  if (const auto chat = ui::Get<ChatWindow>(); chat->Active()) chat->SetClanActive();
}

void App::ShowClanWarChat() {
  ShowChatWindow();
  if (const auto chat = ui::Get<ChatWindow>(); chat->Active()) chat->SetClanWarActive();
}

void App::OpenReportWindow(UniqueId publicId, std::string_view kind, std::string_view name) {
  const auto window = ui::Get<ReportAbuseWindow>();
  const bool isClan = kind == ReportAbuseWindow::ClanReportMessage;
  // Any kind but the clan one counts as a report on a player and gets the ban list.
  window->Setup(publicId, std::string(kind), isClan ? nullptr : &ChatController().BanList(), name);
  ScreenManager()->AppendWindow(window);
}
