/*
 * Shows the power-up shop as a row of cards and starts their purchase. PowerupShopStore::Setup
 * takes the items from PowerupShopManager, sorts them and hands each to a list item, which reads
 * its count and limit back from the manager. A click on the price leads through the checks in
 * PowerupStoreListItem::Buy to a popup, whose callback sets the card up again.
 */
#include "commerce/store/powerups/powerup_shop_store.h"

#include "app/clock.h"
#include "app/menus/follow_profile.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/orders/purchase.h"
#include "commerce/popups/buy_powerup_popup.h"
#include "commerce/store/powerup_shop_manager.h"
#include "data/gear/power_up_card_data.h"
#include "engine/base/strings.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"
#include "profile/local_profile.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(PowerupStoreListItem);
REGISTER_COMPONENT(PowerupShopStore);

void PowerupStoreListItem::Wire(Wiring& w) { w.Click(_price, &PowerupStoreListItem::Buy); }

bool PowerupStoreListItem::IsSoldOut() const {
  const PowerupShopManager& shop = App::PowerupShopManager();
  // Three bought of three is sold out, two of three is not. A card that is no longer on sale has
  // the largest int on both sides and so is sold out as well.
  return shop.GetTimesBought(_item->UniqueId()) >= shop.GetMaxBuyAmount(_item->UniqueId());
}

void PowerupStoreListItem::Setup(std::shared_ptr<PowerUpCardItem> item) {
  _item = std::move(item);
  const PowerUpCardData& card = *_item->Data();
  const PowerupShopManager& shop = App::PowerupShopManager();
  _name->SetText(ToUpper(card.Title()));
  _picture->SetSprite(card.Thumbnail());
  _face->SetColor(ui::ColorOf(LookOfRarity(card)));
  _rarityLabel->SetUp(card);
  _boughtAmount->SetText(fmt::format("{}/{}", shop.GetTimesBought(card.UniqueId()),
                                     shop.GetMaxBuyAmount(card.UniqueId())));
  _price->SetActive(!IsSoldOut());
  _boughtPanel->SetActive(IsSoldOut());
  _price->Show(App::PriceLookOf(*_item, Currency::Soft));
  _discountTag->SetUp(_item->StoreInfo().Discount().get());
}

void PowerupStoreListItem::Buy() {
  // Tested again at the click, because the selection or the count may have changed since the card
  // was drawn.
  if (!_item || IsSoldOut()) return;
  const int price = _item->StoreInfo().SoftCurrency().Value();
  // PowerupShopManager::Buy takes the coins without looking at the balance, so a shortage has to
  // stop here.
  if (App::UserProfile().SoftCurrency() < price)
    return App::ShowShortage(Currency::Soft, price, "PowerupStoreListItem");
  const auto popup = ui::Get<BuyPowerupPopup>();
  // The popup may outlive this card, hence the Ref and its test. The item is read when the
  // callback runs, so a card that has been given another item by then keeps that one.
  popup->Setup(_item, [card = Ref(this)] {
    if (card) card->Setup(card->_item);
  });
  App::ScreenManager()->AppendWindow(popup);
}

// The store sets its rows up again when a new selection arrives or the discounts change.
void PowerupShopStore::OnCreated() {
  if (!App::IsValid()) return;
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    // A hidden row skips the work, as Setup runs again when it scrolls into view.
    for (Event<>* changed : {&profile.TankPurchased, &profile.SoftCurrencyChanged})
      changed->Bind(this, [this] { ActiveInHierarchy() ? Setup() : void(); });
  });
}

void PowerupShopStore::Setup() {
  PowerupShopManager& shop = App::PowerupShopManager();
  if (!shop.HasLoaded()) return;
  shop.SetHasNewCards(false);
  _remainingTime->CountTo(App::ServerTime() + shop.RemainingTime());

  auto items = shop.Items();
  std::ranges::sort(items, {}, [](const std::shared_ptr<PowerUpCardItem>& item) {
    // The negated rarity puts the highest value first: 0, 2, 1 become 0, -2, -1 and so sort as 2,
    // 1, 0. The asset name settles ties, so cards of one rarity keep their places between calls.
    return std::tuple(-std::to_underlying(item->Data()->CardRarity()), item->Data()->AssetName());
  });
  // Cards are reused and their number never shrinks. With six cards and four items, the last two
  // are only hidden.
  while (_cards.size() < items.size())
    _cards.push_back(&Instantiate(_listItemSmall, _content.Get()));
  for (size_t i = 0; i < _cards.size(); ++i) {
    _cards[i]->SetActive(i < items.size());
    if (i < items.size()) _cards[i]->Setup(items[i]);
  }
}
