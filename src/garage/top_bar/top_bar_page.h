#pragma once

#include <optional>
#include <string>

// The currency that the top bar shows beside coins and gems. `Null` lets the bar choose.
enum class TopButton { Null, Point, Turntable, IntegralShop, CommanderMedal, Gas };

// A window also derives from this when the options of its screen's key do not tell the top bar
// enough. The bar asks the first such window of the top screen. A window whose answers change calls
// `TopBar::SetNameOrTitleContent` or `SetTopBarCurremcyActive`.
class ITopBarPage {
 public:
  // Each replaces the option of the screen's key.
  virtual std::optional<std::string> TopBarTitle() { return {}; }
  virtual std::optional<bool> HasRules() { return {}; }
  // The player has tapped the rule button.
  virtual void ShowRules() {}
  // The player has tapped the back button. True keeps the screen open.
  virtual bool HandleBack() { return false; }
  // Whether the back button stays while this popup covers a page.
  virtual bool KeepsBackButton() { return false; }
  // `CommanderMedal`, `Turntable` or `IntegralShop` for the pages of those features, and `Point`
  // for a page that can sell for points. It also holds for the popups over the page.
  virtual TopButton TopBarCurrency() { return TopButton::Null; }

 protected:
  ~ITopBarPage() = default;
};
