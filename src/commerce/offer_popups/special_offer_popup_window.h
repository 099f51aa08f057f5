// The windows that sell one offer. An offer names its window by the guid of a template, and a class
// takes a guid in its own .cpp:
//   OFFER_POPUP("cb8cede9a2e9a0943979b688258ab643", DynamicOfferPopupWindow);
#pragma once

#include "commerce/offer_popups/dynamic_offer_prize_item.h"
#include "commerce/popups/buy_mode_ui_controller.h"
#include "commerce/store/offers/store_offers.h"
#include "engine/base/type_name.h"
#include "ui/kit/marks.h"
#include "ui/kit/price_button.h"
#include "ui/screens/back_key.h"
#include "ui/screens/window_priority.h"
#include "ui/window.h"

#define OFFER_POPUP(guid, Class)                          \
  [[maybe_unused]] static const bool kOfferPopup##Class = \
      ::SpecialOfferPopupWindow::Declare(guid, ::engine::TypeName<Class>())

class SpecialOfferPopupWindow : public GameScreen::Window {
 public:
  static bool Declare(std::string guid, std::string className);
  // Empty for a template that no class has taken.
  static std::string ClassFor(std::string_view guid);

  // Opens the offer's window over the top screen.
  static void Open(StoreOffer offer);
  // Has it come when the player rests at home. An offer whose window is open already is left out,
  // so that nothing changes under the player's eyes.
  static void Enqueue(StoreOffer offer, GameScreen::WindowPriority priority,
                      std::function<void()> presented);
  // Takes a popup out of the queue if its offer has meanwhile ended or been used up.
  static void DequeueSoldOut();

  // Raised when the offer has ended or has been bought for the last time.
  Event<UniqueId> OnExpired;

  // Fills the window. While it is open it goes on showing what the player reads.
  virtual void Setup(StoreOffer offer);
  const StoreOffer& Offer() const { return _offer; }
  // Asks the player, and has the offer's controller sell it. The window closes when it is paid.
  void Accept();
  bool IsBuying() const;

  void Show() override;

 protected:
  void Wire(Wiring& w) override;
  // After a change of the point mode too.
  void ShowPrice();
  void OnFrame() override;

  Ref<Text> _titleText, _maxUsesText;
  Ref<ui::PriceButton> _buyButton;

 private:
  // A connect may bring a purchase of another device, or one that the lost line had held up.
  void ShowUses();
  // The stock melts away with the offer's time, also while the player looks.
  void ShowStock();

  StoreOffer _offer;
  bool _showsPoints = false;
  int _shownStock = 0;

  Optional<Text> _quantityText, _bonusValueText;
  Ref<ui::TimerChip> _remainingTime;
  FIELDS_AND(GameScreen::Window, _titleText, _maxUsesText, _quantityText, _bonusValueText,
             _remainingTime, _buyButton)
};

// The usual one: a cell for everything that the offer brings.
class DynamicOfferPopupWindow : public SpecialOfferPopupWindow, public GameScreen::IBackKeyHandler {
 public:
  static constexpr int UseDynmaicContainerMaxCount = 4, UseDynmaicContainerMinCount = 2;

  void Setup(StoreOffer offer) override;
  // An offer that does not come again asks before it is left.
  void SetExitValidation(bool asks) { _exitValidation = asks; }
  void Back() override;
  void OnBackKey() override { Back(); }

 private:
  std::vector<Ref<DynamicOfferPrizeItem>> _cells;
  bool _exitValidation = false;

  Ref<Text> _limitedTimeOfferMessage;
  Ref<BuyModeUiController> _buyModeUiController;
  Ref<SceneObject> _bigContent, _smallContent;
  Template<DynamicOfferPrizeItem> _bigItem, _smallItem;
  FIELDS_AND(SpecialOfferPopupWindow, _limitedTimeOfferMessage, _buyModeUiController, _bigContent,
             _smallContent, _bigItem, _smallItem)
};
