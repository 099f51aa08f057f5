/*
 * Shares either an invitation or a picture through the ShareSheet service. A picture takes a
 * detour: TakeScreenshot only asks ScreenshotManager for it, and ShareScreenshot goes on when
 * CaptureFinished delivers the path. OnStart must have bound that event before a capture finishes,
 * or its picture is not shared.
 */
#include "app/shared/social_share.h"

#include "app/links.h"
#include "app/services.h"
#include "engine/input/input.h"
#include "garage/toasts/game_events_controller.h"
#include "platform/localization/localization_key.h"
#include "ui/garage_audio.h"

LIVES_WITH_GARAGE(SocialShare);

void ShareSheet::ShareText(const std::string& text, const std::string& url) {
  Service<Input>().SetClipboard(url.empty() ? text : fmt::format("{} {}", text, url));
  App::GameEventsController().UnlockTankSlot(LocalizationKey("share.copied").GetLocalized());
}

void ShareSheet::ShareFile(const std::string& path) {
  App::GameEventsController().UnlockTankSlot(LocalizationKey("share.saved").GetLocalized(path));
}

void SocialShare::OnStart() {
  Service<ScreenshotManager>().CaptureFinished.Bind(this, &SocialShare::ShareScreenshot);
}

void SocialShare::TakeScreenshot() {
  ui::Sounds().PlayPopUpOpen();
  Service<ScreenshotManager>().Capture();
}

void SocialShare::TakeScreenshotSoon() {
  constexpr float kSecondsToClose = 0.7f;
  // A second request during the wait is dropped, so repeated taps lead to one picture.
  if (!IsInvoking("TakeScreenshot"))
    Invoke("TakeScreenshot", kSecondsToClose, [this] { TakeScreenshot(); });
}

void SocialShare::ShareScreenshot(const std::string& path) {
  // An empty path means that no file was stored, so the player gets a message and the share sheet
  // is left alone.
  if (path.empty())
    return App::GameEventsController().PlainTextPrompt(
        LocalizationKey("share.notSaved").GetLocalized());
  Log::Info("[ScreenshotPath] {}", path);
  Service<ShareSheet>().ShareFile(path);
}

void SocialShare::ShareUrl() {
  Service<ShareSheet>().ShareText(LocalizationKey("share.invitation").GetLocalized(),
                                  App::PageAddress("links/invitation.html"));
}
