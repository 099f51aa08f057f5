#include "app/shared/social_share.h"

#include "app/links.h"
#include "platform/localization/localization_key.h"
#include "ui/garage_audio.h"

LIVES_WITH_GARAGE(SocialShare);

void SocialShare::OnStart() {
  Service<ScreenshotManager>().CaptureFinished.Bind(this, &SocialShare::ShareScreenshot);
}

void SocialShare::TakeScreenshot() {
  ui::Sounds().PlayPopUpOpen();
  Service<ScreenshotManager>().Capture();
}

void SocialShare::ShareScreenshot(const std::string& path) {
  Log::Info("[ScreenshotPath] {}", path);
  Service<ShareSheet>().ShareFile(path);
}

void SocialShare::ShareUrl() {
  Service<ShareSheet>().ShareText(LocalizationKey("share.invitation").GetLocalized(),
                                  App::PageAddress("links/invitation.html"));
}
