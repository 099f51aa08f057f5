/*
 * Passes the rewards of several chests to `ChestOpeningView` and, on request, waits until that
 * view is no longer active and then closes the screen that was on top before.
 */
#include "garage/chests/opening/show_multiple_chests_view_controller.h"

#include "app/managers.h"
#include "app/services.h"
#include "garage/chests/opening/chest_opening_view.h"
#include "ui/screen_manager.h"

LIVES_WITH_GARAGE(ShowMultipleChestsViewController);

void ShowMultipleChestsViewController::ShowRewardsChestsOpening(
    std::vector<HandlerResponses::ChestRewards> chestRewards, bool closeScreen) {
  if (chestRewards.empty()) return;
  // Taken before the view is shown, since afterwards the view itself could be on top.
  const Ref<GameScreen::UIScreen> caller = App::ScreenManager()->Top();
  ui::Get<ChestOpeningView>()->ShowMultipleChestsView(std::move(chestRewards));
  if (closeScreen) Start(CloseAfterOpening(caller));
}

Routine ShowMultipleChestsViewController::CloseAfterOpening(Ref<GameScreen::UIScreen> caller) {
  co_await WaitWhile([] { return ui::Get<ChestOpeningView>()->Active(); });
  // The caller may have gone, or lost its windows, while the chests were being opened.
  if (caller && !caller->Windows().empty()) App::ScreenManager()->Close(caller->Windows().front());
}
