#include "app/shared/share_window.h"

#include "app/services.h"
#include "app/shared/social_share.h"
#include "engine/world/component_class.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(ShareWindow);

// The window is not in the picture, nor in the way of the toast that follows.
void ShareWindow::Wire(Wiring& w) {
  w.Click(_inviteButton, [this] {
    App::ScreenManager()->Close(this);
    App::Get<SocialShare>().ShareUrl();
  });
  w.Click(_pictureButton, [this] {
    App::ScreenManager()->Close(this);
    App::Get<SocialShare>().TakeScreenshotSoon();
  });
}
