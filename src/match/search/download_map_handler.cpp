/*
 * Keeps track of the one waiting window in use, through a service that Show writes and Current
 * reads. Open chooses the window by mode and lays it over the top screen, and CloseCurrent takes
 * it away again; without a screen manager both do nothing.
 */
#include "match/search/download_map_handler.h"

#include "app/services.h"
#include "events/bounty_war/bounty_war_join_match_window.h"
#include "events/integral_war/integral_war_join_match_window.h"
#include "events/pve/commander_war_join_match_window.h"
#include "match/search/join_match_window.h"
#include "ui/screen_manager.h"

namespace {

struct LastWaitingWindow {
  Ref<IDownloadMapHandler> window;
};

}  // namespace

IDownloadMapHandler* IDownloadMapHandler::Current() {
  const Ref<IDownloadMapHandler> window = Service<LastWaitingWindow>().window;
  // The stored reference isn't cleared on closing, so it counts only while its window exists, is
  // visible and isn't being dismissed.
  return window && window->ActiveInHierarchy() && !window->Dismissing() ? window.Get() : nullptr;
}

void IDownloadMapHandler::Open(TankNetwork::GameMode mode) {
  using enum TankNetwork::GameMode;
  if (Current() || !App::ScreenManager()) return;
  // These modes have waiting windows of their own.
  if (mode == BountyWarMatch)
    return App::ScreenManager()->AppendWindow(ui::Get<BountyWarJoinMatchWindow>());
  if (mode == IntegralWar)
    return App::ScreenManager()->AppendWindow(ui::Get<IntegralWarJoinMatchWindow>());
  if (mode == PVEBattle)
    return App::ScreenManager()->AppendWindow(ui::Get<CommanderWarJoinMatchWindow>());
  App::ScreenManager()->AppendWindow(ui::Get<JoinMatchWindow>());
}

void IDownloadMapHandler::CloseCurrent() {
  if (IDownloadMapHandler* window = Current(); window && App::ScreenManager())
    App::ScreenManager()->Close(window);
}

void IDownloadMapHandler::Show() {
  Window::Show();
  // Recording the window here rather than in Open means that one shown in another way is found as
  // well.
  Service<LastWaitingWindow>().window = this;
  // The guard is a member, so the window itself holds the ban on leaving.
  if (auto* screens = GameScreen::ScreenManager::Instance()) _guard = screens->ForbidDismiss(*this);
}
