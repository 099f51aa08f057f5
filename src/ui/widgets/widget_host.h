#pragma once

#include "core/types/currency.h"
#include "platform/localization/localization_key.h"
#include "ui/widget.h"

namespace engine {
class Camera;
}

namespace ui {

// What widgets need of the game above them; the application provides it.
class WidgetHost {
 public:
  virtual ~WidgetHost() = default;
  virtual void ShowUILoadingScreen(std::string_view text) {}
  virtual void HideUILoadingScreen() {}
  virtual const Camera* DroneCamera() const { return nullptr; }
  // Whether the player's balance covers a price in coins or gems.
  virtual bool CanPay(Currency currency, int64_t amount) const { return true; }
};

}  // namespace ui

// Keeps the loading overlay up while any of the loads that a template has bound to it runs.
class UILoading final : public ui::Widget {
 public:
  void OnStartLoading();
  void OnLoaded();

 private:
  LocalizationKey _loadingKey;
  int _count = 0;
  FIELDS(_loadingKey)
};
