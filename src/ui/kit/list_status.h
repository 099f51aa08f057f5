#pragma once

#include "engine/world/event.h"
#include "platform/localization/localization_key.h"
#include "ui/widget.h"

namespace ui {

// Lies over a list and tells why it shows nothing. It shows nothing itself until it is asked to.
class ListStatus final : public Widget {
 public:
  Event<> RetryTapped;

  void ShowWaiting();
  // The icon is one of assets/ui/icons/.
  void ShowEmpty(const LocalizationKey& text = "kit.empty", std::string_view icon = "crate");
  // Has a button that raises `RetryTapped`.
  void ShowFailed();
  void Hide();

 private:
  void Wire(Wiring& w) override;
  void ShowNotice(const LocalizationKey& text, std::string_view icon, bool canRetry);

  Ref<SceneObject> _waiting, _notice;
  Ref<Image> _icon;
  Ref<Text> _text;
  Ref<Button> _retryButton;
  FIELDS(_waiting, _notice, _icon, _text, _retryButton)
};

}  // namespace ui
