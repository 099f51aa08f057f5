// The windows that sell one offer. An offer names its window by the guid of a template, and a class
// takes a guid in its own .cpp:
//   OFFER_POPUP("cb8cede9a2e9a0943979b688258ab643", DynamicOfferPopupWindow);
#pragma once

#include "commerce/offers/popups/dynamic_offer_prize_item.h"
#include "commerce/offers/popups/offer_get_amount_label.h"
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
  // The name of the window class for this template; empty if no class has declared it.
  static std::string ClassFor(std::string_view guid);
  // The same for the template that this offer names.
  static std::string ClassFor(const StoreOffer& offer);

  // Opens the offer's window over the top screen.
  static void Open(StoreOffer offer);
  // Queues this window until the player is at home.
  void Enqueue(GameScreen::WindowPriority priority, std::function<void()> presented);

  // Raised when the offer has ended or has been bought for the last time.
  Event<UniqueId> OnExpired;

  // Fills the window. While it is open, it keeps showing the same offer.
  virtual void Setup(StoreOffer offer);
  const StoreOffer& Offer() const { return _offer; }
  // Asks the player, and has the offer's controller sell it. The window closes when it is paid.
  void Accept();
  bool IsBuying() const;

  void Show() override;

 protected:
  void Wire(Wiring& w) override;
  // Also called when the player switches the point mode on or off.
  void ShowPrice();
  void OnFrame() override;

  Ref<Text> _titleText, _maxUsesText;
  Ref<ui::PriceButton> _buyButton;

 private:
  // Updates the number of purchases, which may change after a connect: the player may have bought
  // the offer on another device, or an earlier purchase may only now have been confirmed.
  void ShowUses();
  // Updates the stock, which shrinks as the offer's end comes closer.
  void ShowStock();

  StoreOffer _offer;
  bool _showsPoints = false;
  int _shownStock = 0;

  Optional<Text> _quantityText, _bonusValueText;
  Ref<ui::TimerChip> _remainingTime;
  FIELDS_AND(GameScreen::Window, _titleText, _maxUsesText, _quantityText, _bonusValueText,
             _remainingTime, _buyButton)
};

// The standard window, with a cell for each item of the offer.
class DynamicOfferPopupWindow : public SpecialOfferPopupWindow, public GameScreen::IBackKeyHandler {
 public:
  static constexpr int UseDynmaicContainerMaxCount = 4, UseDynmaicContainerMinCount = 2;

  void Setup(StoreOffer offer) override;
  // If `asks` is true, the player is asked before he leaves an offer that does not return.
  void SetExitValidation(bool asks) { _exitValidation = asks; }
  void Back() override;
  void OnBackKey() override { Back(); }

 private:
  void Defaults() override { _getAmountLabels.resize(3); }
  // The currencies in the offer, and what the store's pack of the same price brings if that is
  // less.
  void ShowAmounts();

  std::vector<Ref<DynamicOfferPrizeItem>> _cells;
  bool _exitValidation = false;

  Ref<Text> _limitedTimeOfferMessage, _discountText, _buyCurrencyAmountText;
  std::vector<Ref<OfferGetAmountLabel>> _getAmountLabels;
  Ref<BuyModeUiController> _buyModeUiController;
  Ref<SceneObject> _bigContent, _smallContent;
  Template<DynamicOfferPrizeItem> _bigItem, _smallItem;
  FIELDS_AND(SpecialOfferPopupWindow, _limitedTimeOfferMessage, _discountText,
             _buyCurrencyAmountText, _getAmountLabels, _buyModeUiController, _bigContent,
             _smallContent, _bigItem, _smallItem)
};
