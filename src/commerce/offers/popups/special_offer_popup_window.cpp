/*
 * Carries an offer's popup from the choice of its class to the purchase or the end of its time.
 * Open finds the class, for remote offers by the GUID of their template, and Setup stores the
 * offer and fills the widgets from it. While the offer runs, OnFrame keeps price and stock current
 * and closes the popup at the end; Accept starts the purchase. Both paths raise OnExpired, the
 * second only if the offer is used up. The dynamic popup adds a cell for each prize and the
 * currency amounts.
 */
#include "commerce/offers/popups/special_offer_popup_window.h"

#include "app/clock.h"
#include "app/menu_flags.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/offer_buttons/special_offer_utils.h"
#include "commerce/offers/remote/remote_offers_manager.h"
#include "commerce/orders/purchase.h"
#include "core/analytics/events/commerce/offers.h"
#include "data/packs/pack_item_data.h"
#include "data/packs/remote_offer_data.h"
#include "data/tanks/tank_item.h"
#include "engine/canvas/layout/grid_layout.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "ui/garage_audio.h"
#include "ui/kit/animate.h"
#include "ui/kit/labels.h"
#include "ui/popups/popup.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(DynamicOfferPopupWindow);
OFFER_POPUP("cb8cede9a2e9a0943979b688258ab643", DynamicOfferPopupWindow);

namespace {

auto& OfferPopupClasses() {
  // Created at the first call, so Declare also works during static initialization, whatever the
  // order of the files.
  static std::map<std::string, std::string, std::less<>> classes;
  return classes;
}

// What the store's pack of the same product brings; zero without one, or if it brings no less.
int UsualAmountFor(const HandlerResponses::Metagame::Pack& pack) {
  if (pack.hard.value_or(0) < 1 && pack.soft.value_or(0) < 1) return 0;
  if (!SpecialOfferUtils::GetPackItem(pack)) return 0;
  const int usual = SpecialOfferUtils::GetOriginalCurrencyAmountForPack(pack);
  // With a usual amount of 500 and 700 in the offer, the result is 500; with 700 or more in the
  // store it is 0, and no comparison is shown.
  return usual < SpecialOfferUtils::GetNewCurrencyAmountForPack(pack) ? usual : 0;
}

// The first prizes are large. The others stand in two rows, and their number is even, so that no
// corner stays empty.
size_t LargePrizes(size_t count) {
  constexpr size_t kMostLarge = DynamicOfferPopupWindow::UseDynmaicContainerMaxCount;
  if (count <= kMostLarge) return count;
  // An odd count gets 3 or 1 large cells, and either leaves an even rest: 9 prizes with one large
  // cell leave 8 small ones. An even count above twice the limit has no large cells at all.
  if (count % 2 != 0) return count == kMostLarge + 1 ? 3 : 1;
  return count <= 2 * kMostLarge ? DynamicOfferPopupWindow::UseDynmaicContainerMinCount : 0;
}

}  // namespace

void SpecialOfferPopupWindow::Open(StoreOffer offer) {
  const std::string name = ClassFor(offer);
  // ClassFor has already logged the unknown template, and no popup opens.
  if (name.empty()) return;
  auto& popup = dynamic_cast<SpecialOfferPopupWindow&>(ui::GetByName(name));
  // An open popup keeps the offer it shows; the new one is dropped.
  if (popup.Active()) return;
  popup.Setup(std::move(offer));
  App::ScreenManager()->AppendNewWindow(&popup);
}

// `presented` is called without a check, so it must not be empty.
void SpecialOfferPopupWindow::Enqueue(GameScreen::WindowPriority priority,
                                      std::function<void()> presented) {
  GameScreen::ScreenManager& screens = *App::ScreenManager();
  // Tutorials don't have to wait until this popup has been shown.
  screens.RemoveLastPopup(this);
  screens.AddLastPopup(this);
  screens.EnqueueWindow(this, priority, [presented](GameScreen::UIScreen&) { presented(); });
}

bool SpecialOfferPopupWindow::Declare(std::string guid, std::string className) {
  // The first class declared for a GUID stays; a second one changes nothing and returns false.
  return OfferPopupClasses().emplace(std::move(guid), std::move(className)).second;
}

std::string SpecialOfferPopupWindow::ClassFor(std::string_view guid) {
  const auto found = OfferPopupClasses().find(guid);
  return found == OfferPopupClasses().end() ? "" : found->second;
}

std::string SpecialOfferPopupWindow::ClassFor(const StoreOffer& offer) {
  const auto remote = offer.pack.As<RemoteOfferData>();
  // Packs that aren't remote offers, or have no template, use the dynamic popup. Only a template
  // with an undeclared GUID gives an empty name.
  if (!remote || !remote->PopUpTemplate()) return TypeName<DynamicOfferPopupWindow>();
  const std::string name = ClassFor(remote->PopUpTemplate()->Guid().value_or(""));
  if (name.empty()) Log::Warning("The template of the offer {} was not found", offer.id.ToString());
  return name;
}

void SpecialOfferPopupWindow::Wire(Wiring& w) {
  w.Click(_buyButton, &SpecialOfferPopupWindow::Accept);
  // A sync can change the remaining uses, so the text is renewed after it, and an open popup may
  // close.
  App::ServerSyncDone().Bind(this, &SpecialOfferPopupWindow::ShowUses);
}

void SpecialOfferPopupWindow::Setup(StoreOffer offer) {
  // Stored first, because everything below reads the member; the parameter is moved from and must
  // not be used again.
  _offer = std::move(offer);
  _titleText->SetText(_offer.Title());
  if (_offer.end.IsSet())
    _remainingTime->CountTo(_offer.end);
  else
    _remainingTime->SetActive(false);
  if (_bonusValueText)
    ui::ShowOrHide(
        *_bonusValueText,
        _offer.bonus > 1
            ? LocalizationKey("offers.bonus").GetLocalized(Format("{0:0.#}", _offer.bonus))
            : "");
  ShowUses();
  if (_quantityText) {
    // Stops a bump still running from the former offer. Hiding the text makes ShowStock treat the
    // next number as the first.
    ui::StopAnimating(_quantityText->Object());
    _quantityText->SetActive(false);
    ShowStock();
  }
  ShowPrice();
}

void SpecialOfferPopupWindow::ShowUses() {
  if (!_offer.pack) return;
  // Only an open window closes when no uses are left; a hidden one just renews its text.
  if (Active() && _offer.RemainingUses() < 1) return App::ScreenManager()->Close(this);
  ui::ShowOrHide(*_maxUsesText, _offer.MaxPurchasesStr());
}

void SpecialOfferPopupWindow::ShowStock() {
  const std::optional<int> left = _quantityText ? _offer.StockLeft() : std::nullopt;
  if (!left) return;
  // An inactive text means that no stock has been shown since Setup, so the first number appears
  // without a bump. Later calls come with every frame and return early until the number changes.
  const bool isFirst = !_quantityText->Object().ActiveSelf();
  if (!isFirst && *left == _shownStock) return;
  _shownStock = *left;
  _quantityText->SetActive(true);
  _quantityText->SetText(LocalizationKey("offers.stock").GetLocalized(*left));
  if (!isFirst) ui::Animate(_quantityText->Object(), "bump");
}

void SpecialOfferPopupWindow::ShowPrice() {
  // Remembered so that OnFrame can tell when the point mode has switched and the price must be
  // drawn again.
  _showsPoints = App::PointModeActive();
  _buyButton->Show(_offer.PriceLook());
  _buyButton->SetInteractable(!_offer.IsTaken());
}

void SpecialOfferPopupWindow::Show() {
  Window::Show();
  ui::Sounds().PlayPopUpOpen();
  if (!_offer.pack) return;
  if (_offer.kind == StoreOffer::Kind::Special) Analytics::ShowPackEvent(_offer.id.ToString());
  // The server does not count the views of tank offers.
  const auto remote = _offer.pack.As<RemoteOfferData>();
  if (remote && _offer.kind != StoreOffer::Kind::Tank)
    App::RemoteOffersManager().NotifySawRemoteOffer(*remote->CreateRemoteOfferItem());
}

void SpecialOfferPopupWindow::OnFrame() {
  if (!_offer.pack) return;
  if (_showsPoints != App::PointModeActive()) ShowPrice();
  ShowStock();
  // The end waits for a running purchase, so the popup doesn't close under it; the next frame
  // checks again.
  if (!_offer.HasEnded() || IsBuying()) return;
  // The id is kept and the offer emptied before the event, so later frames return early and the
  // end isn't raised again. Handlers find no offer in the popup and have to use the id.
  const UniqueId ended = _offer.id;
  _offer = {};
  OnExpired.Raise(ended);
  App::ScreenManager()->Close(this);
}

// Without a pack nothing can be bought, and the check comes first because the pack is
// dereferenced.
bool SpecialOfferPopupWindow::IsBuying() const {
  return _offer.pack && App::IsBuying(*_offer.pack->CreateItem());
}

void SpecialOfferPopupWindow::Accept() {
  // Further clicks during a purchase do nothing, not even play the sound.
  if (!_offer.pack || IsBuying()) return;
  ui::Sounds().PlayDiamondsBuySpendButton();
  // The answer may come after the popup is gone, hence the Ref. The id is copied because the popup
  // may hold another offer by then.
  _offer.Accept([popup = Ref(this), id = _offer.id](bool usedUp) {
    if (!popup) return;
    App::ScreenManager()->Close(popup);
    if (usedUp) popup->OnExpired.Raise(id);
  });
}

void DynamicOfferPopupWindow::Setup(StoreOffer offer) {
  SpecialOfferPopupWindow::Setup(std::move(offer));
  // The old cells go at once, not later, so they never share the containers with the new ones.
  for (const auto& cell : std::exchange(_cells, {})) cell->Object().DestroyNow();
  const std::vector<OfferPrize> prizes = DescribePrizes(Offer());
  ui::ShowOrHide(*_limitedTimeOfferMessage,
                 prizes.size() > 1
                     ? LocalizationKey("offers.inOne").GetLocalized(static_cast<int>(prizes.size()))
                     : "");
  ShowAmounts();
  // This popup needs an offer with a pack, unlike the base Setup, where a missing one only skips
  // the uses.
  const BuyableInfo& price = Offer().pack->BaseStoreInfo();
  _buyModeUiController->SetActive(price.PointCurrency().Value() > 0 &&
                                  price.Currency() != Currency::Hard);
  const size_t big = LargePrizes(prizes.size());
  // The small container is shown only if some prizes are left after the large ones.
  _smallContent->SetActive(big < prizes.size());
  _smallContent->GetComponent<GridLayout>()->SetRows(2);
  for (size_t i = 0; i < prizes.size(); ++i) {
    DynamicOfferPrizeItem& cell = i < big ? Instantiate(_bigItem, _bigContent.Get())
                                          : Instantiate(_smallItem, _smallContent.Get());
    cell.SetActive(true);
    cell.Show(prizes[i]);
    _cells.push_back(&cell);
  }
}

void DynamicOfferPopupWindow::ShowAmounts() {
  const auto remote = Offer().pack.As<RemoteOfferData>();
  // Without a remote offer the pack is empty: each label reads -1 and hides, and the usual amount
  // is 0.
  const auto pack = remote ? remote->Pack() : HandlerResponses::Metagame::Pack();
  for (const auto& label : _getAmountLabels) {
    label->SetActive(label->GetAmount(pack) > 0);
    if (label->GetAmount(pack) > 0) label->Setup(pack);
  }
  // The usual amount and the discount depend on the same number, so they appear or vanish
  // together.
  const int usual = UsualAmountFor(pack);
  ui::ShowOrHide(*_buyCurrencyAmountText, usual > 0 ? SpecialOfferUtils::FormatNumber(usual) : "");
  ui::ShowOrHide(
      *_discountText,
      usual > 0
          ? LocalizationKey("offers.off").GetLocalized(SpecialOfferUtils::GetDiscountForPack(pack))
          : "");
}

void DynamicOfferPopupWindow::Back() {
  // With the exit check on, Back only asks and leaves the window open. The callback closes it,
  // through a Ref since the question may outlast the popup.
  if (!_exitValidation) return SpecialOfferPopupWindow::Back();
  PopUp::Build()
      .WithNoYes(LocalizationKey("store.leave.title"), LocalizationKey("store.leave"),
                 [popup = Ref(this)] { App::ScreenManager()->Close(popup); })
      .Show();
}
