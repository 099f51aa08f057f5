/*
 * Reminds a player in debt with one low-priority popup. Check queues it, or takes it out of the
 * queue when the debt is gone. The popup's two buttons go back to the controller, which closes the
 * popup or shows the store.
 */
#include "garage/home/debt.h"

#include "app/services.h"
#include "app/session.h"
#include "commerce/store/window/store_window.h"
#include "engine/world/component_class.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

LIVES_WITH_GARAGE(DebtController);
REGISTER_COMPONENT(DebtPopUpWindow);

void DebtController::Check() {
  // The player may have paid it before the reminder had its turn.
  if (!App::UserProfile().HasDebt())
    return App::ScreenManager()->DequeueWindow(ui::Find<DebtPopUpWindow>());
  if (_shown) return;
  // The flag is set in the callback, not here, so a reminder removed from the queue before its
  // turn can be queued again for a later debt.
  App::ScreenManager()->EnqueueWindow(ui::Get<DebtPopUpWindow>(), GameScreen::WindowPriority::Low,
                                      [self = Ref(this)](auto&) { self->_shown = true; });
}

void DebtController::OpenStore() {
  ui::Sounds().PlayOpenStore();
  App::ScreenManager()->ShowScreen(Screens::Store);
}

void DebtController::Close() { App::ScreenManager()->Close(ui::Find<DebtPopUpWindow>()); }

void DebtPopUpWindow::Wire(Wiring& w) {
  w.Control("Later", &DebtPopUpWindow::Back);
  w.Control("Store", &DebtPopUpWindow::ShowStore);
}

void DebtPopUpWindow::Back() { App::Get<DebtController>().Close(); }

void DebtPopUpWindow::ShowStore() { App::Get<DebtController>().OpenStore(); }
