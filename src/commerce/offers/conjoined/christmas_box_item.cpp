/*
 * Shows one box of a conjoined offer and carries out its purchase. Setup works out from the offers
 * manager whether the box is received or locked, and OnFrame keeps the price and the button up to
 * date between calls. A box that becomes received while it is displayed holds back its tick until
 * the window calls Seal. BuyConjoinedBox records the claim and applies the follow-ups of a paid
 * order without needing this widget.
 */
#include "commerce/offers/conjoined/christmas_box_item.h"

#include "app/menu_flags.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/offers/conjoined/box_popups.h"
#include "commerce/offers/conjoined/conjoined_offers_window.h"
#include "commerce/orders/purchase.h"
#include "commerce/store/store.h"
#include "core/analytics/events/commerce/offers.h"
#include "data/packs/item_factories.h"
#include "data/packs/remote_offer_data.h"
#include "data/store/order_collection.h"
#include "data/tanks/tank_upgrades.h"
#include "engine/world/component_class.h"
#include "garage/toasts/game_events_controller.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/kit/labels.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(ChristmasBoxItem);

void ChristmasBoxItem::Wire(Wiring& w) {
  w.Click(_buyButton, &ChristmasBoxItem::BuyItem);
  w.Click(_infoButton, &ChristmasBoxItem::OpenChristmasBoxPopup);
}

void ChristmasBoxItem::Setup(const Def<RemoteOfferData>& box, ConjoinedType type, bool isFree,
                             Look look) {
  // Has to be compared before `_box` is overwritten below.
  const bool isSame = _box && _box->UniqueId() == box->UniqueId();
  _box = box;
  _type = type;
  _isFree = isFree;
  _look = std::move(look);
  const RemoteOffersManager& offers = App::RemoteOffersManager();
  const auto received = offers.ConjoinedOfferDataPackIdsData(type);
  const bool has = std::ranges::count(received, box->UniqueId()) > 0;
  // A lock concerns just the free box, and no longer counts once that box has been received.
  const bool locked = isFree && !has && offers.ConjoinedOfferFreeIsLocked(type);
  // True when this same box was not received at the last call and is now. Further calls keep it
  // true until Seal clears it. A slot that gets a different box, or its first one, shows the tick
  // at once if that box is already received.
  _waitsForSeal = isSame && has && (!_received || _waitsForSeal);
  _received = has;
  _titleText->SetText(_look.title);
  ui::ShowOrHide(*_descriptionText, _look.description);
  _iconImage->SetSprite(_look.picture);
  _effectObj->SetActive(!has && !locked);
  _receivedObj->SetActive(has && !_waitsForSeal);
  _lock->Show(locked ? _notCollectableKey.GetLocalized() : "");
  _buyButton->SetActive(!has);
  ShowPrice();
}

bool ChristmasBoxItem::Seal() {
  // The exchange clears the flag, so one receipt makes Seal return true once, and the window
  // starts its pause once.
  if (!std::exchange(_waitsForSeal, false)) return false;
  _receivedObj->SetActive(true);
  return true;
}

void ChristmasBoxItem::ShowPrice() {
  // Remembered before the early return, so that OnFrame can notice a change of mode and redraw the
  // price.
  _showsPoints = App::PointModeActive();
  if (!_box) return;
  const auto item = _box->CreateRemoteOfferItem();
  ui::PriceLook price = App::PriceLookOf(*item, App::Store().CurrencyPayTypeCanHasHard(*item));
  // The locked free box is drawn as not affordable, whatever the player owns.
  if (_isFree && App::RemoteOffersManager().ConjoinedOfferFreeIsLocked(_type))
    price.affordable = false;
  _buyButton->Show(price);
}

void ChristmasBoxItem::OnFrame() {
  if (!_box) return;
  if (_showsPoints != App::PointModeActive()) ShowPrice();
  // The button is blocked while this item is being bought, which is checked anew each frame.
  _buyButton->SetInteractable(!App::IsBuying(*_box->CreateRemoteOfferItem()));
}

void ChristmasBoxItem::BuyItem() {
  if (!_box) return;
  // The button of a locked free box can still be tapped; the tap passes on the reason instead of
  // buying.
  if (_isFree && App::RemoteOffersManager().ConjoinedOfferFreeIsLocked(_type))
    return App::GameEventsController().UnlockTankSlot(_notCollectableKey.GetLocalized());
  App::BuyConjoinedBox(_box, _type);
}

void ChristmasBoxItem::OpenChristmasBoxPopup() {
  if (!_box) return;
  const auto popup = ui::Get<ConjoinedOffersChristmasBoxPopup>();
  popup->Setup(_box, _type, _look.contentTitle.empty() ? _look.title : _look.contentTitle,
               _look.picture);
  App::ScreenManager()->AppendNewWindow(popup);
}

void ChristmasBoxItem::ClearTankUpgradeOrder(const TankData& tank) {
  // One matching upgrade is enough to remove the whole order. Orders without an upgrade of this
  // tank stay.
  App::UserProfile().Orders().RemoveWhere([&](const StoreOrder& order) {
    return std::ranges::any_of(order.Buyable()->Claimables(), [&](const auto& claimable) {
      const auto* upgrade = dynamic_cast<const BuyableTankUpgrade*>(claimable.get());
      return upgrade && upgrade->Tank()->UniqueId() == tank.UniqueId();
    });
  });
}

void App::BuyConjoinedBox(const Def<RemoteOfferData>& box, HandlerResponses::ConjoinedType type) {
  // Captures the box and the type by value, because it runs once the order is paid, when the slot
  // may already show something else.
  const auto booked = [box, type](const OrderPtr& order) {
    ::RemoteOffersManager& offers = RemoteOffersManager();
    const auto* record = offers.TryGetValueDate(type);
    Analytics::ConjoinedOffersBuyPackThinkingLogEvent(box->UniqueId().ToString(),
                                                      record ? record->id.ToString() : "");
    offers.AddClaimSuccessIds(type, box->UniqueId());
    offers.GetOfferGift();
    // Looks for the window without requiring it, so the steps below also run if there is none.
    const auto page = ui::Find<ConjoinedOffersTankWindow>();
    if (page && type == HandlerResponses::ConjoinedType::Common) page->BoxPaid(order->Currency());
    const auto factory = box->FirstFactory<TankFactoryData>();
    const Def<TankData> tank = factory ? factory->Info()._tankData : nullptr;
    // The upgrades that follow are for a box whose pack brings a tank at full level. Other boxes
    // are done here.
    if (!tank || !box->Pack().fullLevelTank) return;
    // Orders under way are removed before the tank's tech and parts are upgraded, so none is left
    // for an upgrade the tank now has.
    ChristmasBoxItem::ClearTankUpgradeOrder(*tank);
    offers.UpgradeTankTech(tank);
    offers.UpgradeTankPart(tank);
  };
  Purchase(&GetInstance(), {.item = box->CreateRemoteOfferItem(),
                            .ask = Ask::Points,
                            .source = "ConjoinedOffer",
                            .paid = booked});
}
