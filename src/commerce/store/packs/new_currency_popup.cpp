/*
 * Shows a currency pack in a popup and sells it, holding back one further pack while the popup is
 * open. Offer either fills and opens the window or stores the pack in `_next`, which ShowNext
 * takes up once the closing transition has finished. BuyItem checks the player's record through
 * CanBuy, and a claimed order writes the entry that later checks will find.
 */
#include "commerce/store/packs/new_currency_popup.h"

#include "app/services.h"
#include "app/session.h"
#include "commerce/offers/offer_records.h"
#include "commerce/orders/purchase.h"
#include "core/text/format.h"
#include "engine/world/component_class.h"
#include "garage/rewards/claims/reward_display.h"
#include "metagame/records/user/extend_record.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/popups/popup.h"
#include "ui/screen_manager.h"
#include "ui/theme.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(NewCurrencyPopup);

void NewCurrencyPopup::Wire(Wiring& w) {
  w.Click(_buyButotn, &NewCurrencyPopup::BuyItem);
  w.On(EventOnCloseTransitionFinished, &NewCurrencyPopup::ShowNext);
}

void NewCurrencyPopup::Offer(std::shared_ptr<PackItem> item) {
  if (Active()) {
    // There is one waiting place. If A is open and B waits, offering C replaces B.
    _next = std::move(item);
    return;
  }
  Setup(std::move(item));
  App::ScreenManager()->AppendWindow(this);
}

void NewCurrencyPopup::ShowNext() {
  // Emptied before anything else, so that the next closing does not bring the same pack again. The
  // callback below therefore carries the pack itself.
  auto next = std::exchange(_next, nullptr);
  if (!next || !App::ScreenManager()) return;
  App::ScreenManager()->EnqueueWindow(
      this, GameScreen::WindowPriority::DynamicOffer,
      [self = Ref(this), next](GameScreen::UIScreen&) { self->Setup(next); });
}

void NewCurrencyPopup::Setup(std::shared_ptr<PackItem> item) {
  _item = std::move(item);
  // Hard currency wins: a pack with 50 hard and 1000 soft shows the hard icon and 50.
  const bool isHard = _item->HardCurrencyReward() > 0;
  _itemNameText->SetText(_item->OriginalTitle());
  _itemIcon->SetSprite(_item->Sprite());
  _amountIcon->SetSprite(ui::Theme::Icon(isHard ? Currency::Hard : Currency::Soft));
  _itemAmountText->SetText(
      Format("{0:N0}", isHard ? _item->HardCurrencyReward() : _item->SoftCurrencyReward()));
  _vipGroup->SetActive(_item->VipPointsReward() > 0);
  _vipPointText->SetText(Format("+{0:N0}", _item->VipPointsReward()));
  _buyButotn->Show(App::PriceLookOf(*_item));
}

bool NewCurrencyPopup::CanBuy() const {
  if (!_item) return false;
  const auto* record = App::UserProfile().ExtendRecordData();
  // A player without a record has bought nothing yet. Id and category name must both match, in the
  // form in which BuyItem writes them, so change the two places together.
  return !record || std::ranges::none_of(record->offerPacks, [this](const auto& bought) {
    return bought.itemId == _item->UniqueId() && bought.classify == EnumName(_item->Category());
  });
}

void NewCurrencyPopup::BuyItem() {
  if (!CanBuy()) return Close();
  ui::Sounds().PlayDiamondsBuySpendButton();
  // The application owns the purchase, so that it is recorded even if the menus are left.
  const auto paid = [popup = Ref(this), pack = _item](const OrderPtr& order) {
    // Recorded before the popup is looked at, because the order may finish after the popup has
    // gone. `pack` is held by the callback itself, so a later Setup cannot swap it for another.
    if (order->State() == OrderState::Claimed)
      App::AddOfferPacksExiendRecord(EnumName(pack->Category()), pack->UniqueId());
    if (!popup) return;
    popup->Close();
    App::DeliverRewardsDisplay(*pack);
  };
  App::Purchase(&App::GetInstance(), {.item = _item->Data()->CreatePackItem(),
                                      .ask = Ask::Subscriber,
                                      .source = "NewCurrencyPopup",
                                      .paid = paid});
}

void NewCurrencyPopup::Close() {
  // Without a screen manager there is nobody to close the window, so it dismisses itself.
  if (auto* screens = App::ScreenManager())
    screens->Close(this);
  else
    Dismiss();
}

void NewCurrencyPopup::Back() {
  PopUp::Build()
      .WithNoYes(LocalizationKey("store.leave.title"), LocalizationKey("store.leave"),
                 [popup = Ref(this)] { popup ? popup->Close() : void(); })
      .Show();
}
