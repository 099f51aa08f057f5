/*
 * Turns the link that opened the game into one shop popup. Each load of the menus calls ReadLink,
 * which stores a new link, derives its jump type and sets `_canJumpe`. For the shop type it then
 * starts AwaitPage, which polls once a frame until the garage home can take a window.
 * OpenWindowForUrl shows the popup and clears `_canJumpe`, but the jump type stays set, so
 * EnqueueWindowOpen goes on refusing IntegralWarTipPop.
 */
#include "app/deep_links/process_deep_link_jump_controller.h"

#include "app/scenes.h"
#include "app/services.h"
#include "core/analytics/crash_report.h"
#include "engine/base/strings.h"
#include "events/integral_shop/integral_shop_manager.h"
#include "events/integral_shop/points_popups.h"
#include "garage/home/garage_home.h"
#include "ui/screen_manager.h"

LIVES_WITH_APPLICATION(ProcessDeepLinkJumpController);

using GameScreen::WindowPriority;

ProcessDeepLinkJumpController::JumpType ProcessDeepLinkJumpController::GetUrlForType() const {
  // Without a "?" rfind gives npos, and npos + 1 wraps to 0, so the whole link is parsed. A link
  // that ends in "?1" gives IntegralShop; text that is no number gives Null.
  const std::string last = _urlString.substr(_urlString.rfind('?') + 1);
  Log::Debug("<color=#ff0000>==========>currentIndex:{}</color>", last);
  return ParseNumber<int>(last) == std::to_underlying(JumpType::IntegralShop)
             ? JumpType::IntegralShop
             : JumpType::Null;
}

bool ProcessDeepLinkJumpController::WindowPriorityChangeJumpType(WindowPriority priority) {
  return priority == WindowPriority::IntegralWarTipPop;
}

bool ProcessDeepLinkJumpController::EnqueueWindowOpen(WindowPriority priority) const {
  return !WindowPriorityChangeJumpType(priority) || _currentActiveType != JumpType::IntegralShop;
}

// The link service answers some time after the start, so the link is read when the menus load.
void ProcessDeepLinkJumpController::OnStart() {
  App::MenusLoaded().Bind(this, [this](App::MenusScreen) { ReadLink(); });
}

void ProcessDeepLinkJumpController::ReadLink() {
  const std::string link = CrashlyticsInit::GetDeepLink();
  if (link.empty()) return;
  // A known link does not set `_canJumpe` again, so coming back to the menus does not repeat a
  // jump that is done.
  if (link != _urlString) {
    _urlString = link;
    Log::Debug("<color=#ff0000>==========>urlString:{}</color>", link);
    _currentActiveType = GetUrlForType();
    _canJumpe = true;
  }
  if (_canJumpe && _currentActiveType == JumpType::IntegralShop && !_waiting.IsRunning())
    _waiting = Start(AwaitPage());
}

Routine ProcessDeepLinkJumpController::AwaitPage() {
  const auto isReady = [] {
    const auto* screens = App::ScreenManager();
    return screens && screens->IsActiveScreen(Screens::GarageHome) && screens->CanDismiss() &&
           App::Get<IntegralShopManager>().CanShow();
  };
  while (_canJumpe && !isReady()) co_await NextFrame{};
  // The wait also ends when SetCanJumpe(false) calls the jump off, and a new link may have changed
  // the type meanwhile, so OpenWindowForUrl tests both again.
  OpenWindowForUrl();
}

void ProcessDeepLinkJumpController::OpenWindowForUrl() {
  if (!_canJumpe || _currentActiveType != JumpType::IntegralShop) return;
  Log::Debug("<color=#ff0000>==========>OpenWindowForUrl:{}</color>", EnumName(_currentActiveType));
  App::ScreenManager()->AppendWindow(ui::Get<IntegralShopTipPopup>());
  _canJumpe = false;
}
