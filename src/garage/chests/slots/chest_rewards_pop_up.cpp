/*
 * Lets the player pick how many of a store card's chests to buy and shows the matching price. Init
 * keeps the pack only if it holds a chest; without one, the purchase, the VIP button and the
 * redraws return at once. ChangeCurrentMultiple redraws both the count and the prices, so Init and
 * the VIP events call it too, with a number that leaves the count alone. The purchase itself is
 * handed to ChestStoreListItem.
 */
#include "garage/chests/slots/chest_rewards_pop_up.h"

#include "app/menus/follow_profile.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/offers/offer_controllers.h"
#include "commerce/orders/purchase.h"
#include "commerce/store/cards/chest_store_list_item.h"
#include "commerce/store/store.h"
#include "commerce/subscription/subscription_offer_pop_up.h"
#include "core/utils/prices.h"
#include "data/activity/activity.h"
#include "data/chests/chest_medals.h"
#include "data/progress/vip_level_data.h"
#include "data/store/discount.h"
#include "engine/base/log.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/chests/chest_contents.h"
#include "profile/local_profile.h"
#include "profile/vip_prices.h"
#include "ui/garage_audio.h"
#include "ui/kit/marks.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(ChestRewardsPopUp);

void ChestRewardsPopUp::Wire(Wiring& w) {
  w.Click(_reduceButton, [this] { ChangeCurrentMultiple(-1); });
  w.Click(_addButton, [this] { ChangeCurrentMultiple(1); });
  w.Click(_maxButton, [this] { ChangeCurrentMultiple(0); });
  w.Click(_buyButton, &ChestRewardsPopUp::BuyItem);
  w.Click(_noVipDiscountButtonGo, &ChestRewardsPopUp::OpenBuyVipWindow);
}

// VIP or a promotion may begin or end while the price is on show.
void ChestRewardsPopUp::OnCreated() {
  Window::OnCreated();
  if (!App::IsValid()) return;
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    profile.VipStatusChanged.Bind(this, [this](bool) { ChangeCurrentMultiple(2); });
    profile.VipLevelChanged.Bind(this, [this] { ChangeCurrentMultiple(2); });
  });
  if (auto* promotions = App::Find<DoubleActivityController>())
    promotions->ChestDoubleChanged.Bind(this, [this](bool) { ShowPromotion(); });
}

void ChestRewardsPopUp::Init(const ChestStoreListItem& listItem) { Init(listItem.Item()); }

void ChestRewardsPopUp::Init(std::shared_ptr<PackItem> pack) {
  const Def<ChestData> chest = pack ? ChestOfPack(pack->Data()) : nullptr;
  // A pack without a chest also drops the item of an earlier call, so nothing can be bought from
  // the popup then.
  _item = chest ? std::move(pack) : nullptr;
  if (!chest) return;
  // Must precede the redraw at the end, which would otherwise keep the count chosen for the
  // previous chest.
  currentMultipleTemp = 1;
  _title->SetText(chest->Title());
  _stage->SetColor(ColorOfChest(chest));
  _chestOpeningImage->SetSprite(chest->Thumbnail());
  _contents->Show(chest);
  _goldenLegendTips->SetActive(chest->MinGoldenLegendCards() > 0);
  const bool hasMedals = ServiceMedalsIn(*chest) > 0;
  _medalPrizes->SetActive(hasMedals);
  _specialPrizesPanel->SetActive(!hasMedals && chest->HasChanceToGetSpecialPrize());
  ShowPromotion();
  ChangeCurrentMultiple(2);
}

void ChestRewardsPopUp::ShowPromotion() {
  if (!_item) return;
  const auto discount = _item->StoreInfo().Discount();
  const bool isDoubled = User::Activity::Current().IsActiviteChestPromotionFunc(_item->UniqueId());
  // A doubled chest takes precedence over a discount, and with neither the tag gets an empty text.
  _discountTag->Show(isDoubled ? "+100%" : discount ? discount->Format(_discountKey) : "");
}

void ChestRewardsPopUp::ChangeCurrentMultiple(int number) {
  if (!_item) return;
  int& count = currentMultipleTemp;
  // From 3, the number -1 gives 2, 0 gives 5, and 2 leaves 3. The clamp holds the ends: one fewer
  // than 1 makes 0, which becomes 1 again.
  count = number == 0 ? maxMultiple : count + (std::abs(number) == 1 ? number : 0);
  count = Clamp(count, 1, maxMultiple);
  Log::Debug("<color=#ff0000>currentMultipleTemp:{}</color>", count);
  _currentMultiple->SetText(Format("{0}/{1}", count, maxMultiple));
  _reduceButton->SetInteractable(count != 1);
  _addButton->SetInteractable(count != maxMultiple);
  _maxButton->SetInteractable(count != maxMultiple);

  const User::LocalProfile& player = App::UserProfile();
  const Def<VipLevelData> level = player.VipLevel();
  // The VIP parts need both a VIP level and an item marked for VIP pricing. A player with VIP then
  // gets the discount info, and one without it gets the button that leads to the VIP screen.
  const bool vipPrice = level && _item->StoreInfo().IsVipMultiplierValue();
  const ui::PriceLook price = App::PriceLookOf(*_item, Currency::Unknown, count);
  _buyButton->Show(price);
  _vipDiscountInfoGo->SetActive(vipPrice && player.HasVip());
  _noVipDiscountButtonGo->SetActive(vipPrice && !player.HasVip());
  if (!vipPrice) return;
  _vipLevelText->SetText(level->Title());
  _vipDiscountText->SetText(Utils::GetOffString());
  _noVipDiscountButtonGo->Show({.currency = price.currency,
                                .amount = Utils::VipDisCountPrice(static_cast<int>(price.amount),
                                                                  level->PurchaseVipDiscount()),
                                .caption = Utils::GetOffString(_noVipDiscountTipKey),
                                .vip = true,
                                .quoted = true});
}

void ChestRewardsPopUp::BuyItem() {
  if (!_item) return;
  ui::Sounds().PlayDiamondsBuySpendButton();
  // The local copy keeps the pack alive after _item is cleared below; clearing it also makes a
  // second tap do nothing while the popup closes.
  std::shared_ptr<PackItem> pack = _item;
  // The alert about missing gems leads back here.
  if (App::Store().CanBuy(*pack, Currency::Unknown, false, currentMultipleTemp)) {
    _item = nullptr;
    App::ScreenManager()->Close(this);
  }
  ChestStoreListItem::BuyChests(std::move(pack), currentMultipleTemp);
}

void ChestRewardsPopUp::OpenBuyVipWindow() {
  if (!_item) return;
  ui::Sounds().PlayOpenStore();
  // The popup keeps its item, and a VIP change redraws its prices through the events bound in
  // OnCreated.
  App::ScreenManager()->AppendScreen(Screens::PremiumScreen);
}
