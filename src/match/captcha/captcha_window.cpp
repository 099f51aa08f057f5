/*
 * Shows a captcha picture and raises an event with the typed answer. Each showing and each retry
 * empties the field and fetches a picture anew. The OK button works only from the picture's
 * arrival until an answer is sent.
 */
#include "match/captcha/captcha_window.h"

#include "engine/canvas/controls/input_field.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/rect_transform.h"
#include "engine/canvas/text/text.h"
#include "engine/graphics/texture.h"
#include "engine/net/web_request.h"
#include "engine/world/component_class.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(CaptchaWindow);

namespace {

constexpr std::string_view kDownload = "FetchImageTask";

Expected<std::shared_ptr<Texture>> PictureOf(const WebRequest& request) {
  if (!request.Succeeded()) return std::unexpected(request.ErrorText());
  return Texture::Decode(request.Response().body);
}

}  // namespace

void CaptchaWindow::Wire(Wiring& w) {
  w.Click(_okButton, &CaptchaWindow::Verify);
  w.Click(_closeButton, &CaptchaWindow::Abort);
}

void CaptchaWindow::Show() {
  Window::Show();
  _errorText->SetActive(false);
  Reset();
}

void CaptchaWindow::Verify() {
  if (_inputField->GetText().empty()) return;
  _okButton->SetInteractable(false);
  _verifyAction.Raise(_inputField->GetText());
}

void CaptchaWindow::Abort() {
  Dismiss();
  _abortEvent.Raise();
}

void CaptchaWindow::Retry(bool wasWrong) {
  _errorText->SetActive(wasWrong);
  Reset();
}

void CaptchaWindow::Reset() {
  _inputField->SetText("");
  Refresh();
}

void CaptchaWindow::Refresh() {
  _okButton->SetInteractable(false);
  _captchaImage->SetEnabled(false);
  // An earlier download that finished late would otherwise put its picture over the new one.
  Stop(kDownload);
  if (_captchaBuilder) Start(kDownload, FetchImageTask());
}

Routine CaptchaWindow::FetchImageTask() {
  // `continue` leads to the wait, so a failed download is repeated after a second, with a newly
  // built address, until one succeeds or the routine is stopped.
  for (;; co_await Seconds{1}) {
    const std::string url = _captchaBuilder();
    const auto request = co_await WebRequest::Fetch({.url = url});
    const auto picture = PictureOf(*request);
    if (!picture) {
      Log::Warning("Failed to download {}: {}", url, picture.error());
      continue;
    }
    _captchaImage->SetSprite(std::make_shared<Sprite>(*picture));
    _captchaImage->SetEnabled(true);
    _okButton->SetInteractable(true);
    co_return;
  }
}

// Moves up, out of the way of a keyboard on the screen, as far as there is room.
void CaptchaWindow::OnFrame() {
  RectTransform& stage = RectOf(*Object().Find("Stage"));
  const float height = RectOf(*stage.Object().Find("Frame")).Height();
  const float room = std::max(stage.Height() - height, 0.f);
  // With a stage of 1000 and a frame of 600 the room is 400, and the stage rises by 200. A frame
  // of 300 rises by 150. One taller than the stage has no room and stays.
  stage.SetAnchoredY(_inputField->IsFocused() ? std::min(height, room) / 2 : 0);
}
