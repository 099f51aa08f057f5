/*
 * Switches a list's overlay between a waiting sign and a notice, each of which turns the other
 * off. ShowEmpty and ShowFailed share one notice and differ in text, icon and retry button.
 */
#include "ui/kit/list_status.h"

#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "ui/build/dressing.h"
#include "ui/wiring.h"

namespace ui {

REGISTER_COMPONENT(ListStatus);

void ListStatus::Wire(Wiring& w) {
  // A tap only raises the event; the notice stays until the owner calls another method.
  w.Click(_retryButton, [this] { RetryTapped.Raise(); });
  w.StartsHidden(_waiting, _notice);
}

void ListStatus::ShowWaiting() {
  _notice->SetActive(false);
  _waiting->SetActive(true);
}

void ListStatus::ShowEmpty(const LocalizationKey& text, std::string_view icon) {
  ShowNotice(text, icon, false);
}

void ListStatus::ShowFailed() { ShowNotice("kit.failed", "warning", true); }

void ListStatus::Hide() {
  _notice->SetActive(false);
  _waiting->SetActive(false);
}

void ListStatus::ShowNotice(const LocalizationKey& text, std::string_view icon, bool canRetry) {
  _waiting->SetActive(false);
  _notice->SetActive(true);
  _icon->SetSprite(Theme::Icon(icon));
  ShowKey(*_text, text);
  _retryButton->SetActive(canRetry);
}

}  // namespace ui
