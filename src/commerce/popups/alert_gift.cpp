// The currency alert's gift to a newcomer who has never paid.
#include "app/catalogue.h"
#include "app/clock.h"
#include "app/menus/gate.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/offers/offer_records.h"
#include "commerce/orders/purchase.h"
#include "commerce/popups/alert_popup_window.h"
#include "commerce/store/packs/new_currency_popup.h"
#include "core/analytics/events/commerce/offers.h"
#include "data/activity/activity.h"
#include "engine/base/enum_names.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "garage/rewards/claims/reward_display.h"
#include "garage/rewards/items/reward_looks.h"
#include "profile/local_profile.h"
#include "ui/screen_manager.h"

namespace {

// The gift needs at least 4 battles, on an account less than 2 days old.
constexpr int MinBattlesToNoviceWelfare = 4, kNewcomerDays = 2;
constexpr TimeSpan kGiftInterval = TimeSpan::FromHours(1);

// Each currency has its own gate, so a soft gift doesn't delay a hard one. Other currencies never
// get this far, because FreePackOnOffer finds no pack for them.
App::Gate GiftGate(Currency currency) {
  return App::Gate(currency == Currency::Soft ? "IntervalNoviceWelfareSoft"
                                              : "IntervalNoviceWelfareHard");
}

// An entry counts only if both the id and the category name match, in either of the two lists.
// Without a record, the pack counts as not yet offered.
bool WasGiftOffered(const PackItemData& pack) {
  const auto* record = App::UserProfile().ExtendRecordData();
  const auto namesIt = [&](const auto& entry) {
    return entry.itemId == pack.UniqueId() && entry.classify == EnumName(pack.Category());
  };
  return record && (std::ranges::any_of(record->triggerOffer, namesIt) ||
                    std::ranges::any_of(record->offerPacks, namesIt));
}

// A gift may hold only one of the currencies; the tile with an amount of 0 is hidden.
void ShowGiftAmount(ui::RewardTile& tile, ItemType type, int amount) {
  tile.SetActive(amount > 0);
  tile.Show(Rewards::LookOf(RewardItemData(nullptr, type, amount)));
}

}  // namespace

// Returns the first pack of the currency's free category that has not been offered before, or
// null. Currencies other than soft and hard have no gift.
Def<PackItemData> AlertPopupWindow::FreePackOnOffer() const {
  if (_currency != ::Currency::Soft && _currency != ::Currency::Hard) return nullptr;
  const PackCategory category = _currency == ::Currency::Soft
                                    ? PackCategory::NoviceWelfareSoftPackFree
                                    : PackCategory::NoviceWelfareHardPackFree;
  for (const User::OfferPackLocalData& offer : App::Activity().OfferPackLocalDatas) {
    if (offer.Category == category && offer.Pack && !WasGiftOffered(*offer.Pack)) return offer.Pack;
  }
  return nullptr;
}

// All conditions must hold at once. An account created on the 1st at noon qualifies until just
// before noon on the 3rd, by server time.
bool AlertPopupWindow::HasNoviceWelfare() const {
  if (!App::IsValid() || !FreePackOnOffer()) return false;
  const User::LocalProfile& player = App::UserProfile();
  return !player.IsPayingPlayer() && GiftGate(_currency).IsOpen() &&
         player.Stats().Battles >= MinBattlesToNoviceWelfare &&
         player.CreatedAtDate().AddDays(kNewcomerDays) > App::ServerTime();
}

void AlertPopupWindow::RefreshNoviceWelfareInfo() {
  _noviceWelfarePack = FreePackOnOffer();
  if (!_noviceWelfarePack) return App::ScreenManager()->Close(this);
  // The gate closes and the record is written when the gift is shown, not when it is claimed, so
  // another gift in this currency waits an hour in either case.
  GiftGate(_currency).CloseUntil(App::ServerTime() + kGiftInterval);
  App::AddTriggerOffersExiendRecord(
      {{EnumName(_noviceWelfarePack->Category()), IdOf(_noviceWelfarePack), App::ServerTime()}});

  ShowPanel(_noviceWelfarePanel);
  _titleText->SetText((_currency == ::Currency::Soft ? _softGiftKey : _hardGiftKey).GetLocalized());
  const PackItem gift(_noviceWelfarePack);
  _giftPicture->SetSprite(gift.Sprite());
  ShowGiftAmount(*_hardGift, ItemType::HardCurrency, gift.HardCurrencyReward());
  ShowGiftAmount(*_softGift, ItemType::SoftCurrency, gift.SoftCurrencyReward());
  _noviceWelfareClaimButton->SetInteractable(true);
  // The player can leave only by claiming. OnGiftClaimed brings this button back if the claim
  // fails.
  _noviceWelfareCloseButton->SetActive(false);
  HoldPlayerForGift();
}

// The guard blocks the closing of all screens. It must be removed while another popup covers the
// gift.
void AlertPopupWindow::HoldPlayerForGift() {
  // The old guard is released first, so that none is left when the window is no longer on top.
  _guard = {};
  if (_noviceWelfarePack && App::ScreenManager()->IsOnTop(this))
    _guard = App::ScreenManager()->ForbidDismiss(*this);
}

void AlertPopupWindow::OnFrame() {
  // Checked every frame, because popups may come and go above the gift without telling this
  // window.
  if (_noviceWelfarePack) HoldPlayerForGift();
}

// Success and failure both end in OnGiftClaimed, which tells them apart by the order. The button
// locks once the order is placed, and after the claim has ended the null pack stops further
// clicks.
void AlertPopupWindow::ClaimNoviceWelfareFreeReward() {
  if (!_noviceWelfarePack) return;
  const auto lock = [this](const OrderPtr&) { _noviceWelfareClaimButton->SetInteractable(false); };
  const auto end = [this](const OrderPtr& order) { OnGiftClaimed(order); };
  App::Purchase(this, {.item = _noviceWelfarePack->CreatePackItem(),
                       .ask = Ask::Never,
                       .showShortage = false,
                       .placed = lock,
                       .paid = end,
                       .failed = end});
}

void AlertPopupWindow::OnGiftClaimed(const OrderPtr& order) {
  // The guard and the pack must both go before anything else: the guard forbids closing, and with
  // the pack still set OnFrame would take the guard again and BackByBattle would refuse to leave.
  _guard = {};
  _noviceWelfarePack = nullptr;
  if (order->IsFaulted()) return _noviceWelfareCloseButton->SetActive(true);
  const auto& gift = dynamic_cast<const PackItem&>(*order->Buyable());
  App::AddOfferPacksExiendRecord(EnumName(gift.Category()), gift.UniqueId());
  App::DeliverRewardsDisplay(gift);
  // Kept until the window has closed, when OnClosed offers it through OpenNewCurrencyPopup.
  _noviceWelfareRelationPack = gift.Data()->Relation();
  Start(CloseOnceOnTop());
}

// Waits at least one frame before the first check, so that the display of the rewards can come up
// above this window. It then closes only after that display has gone.
Routine AlertPopupWindow::CloseOnceOnTop() {
  do {
    co_await NextFrame{};
  } while (!App::ScreenManager()->IsOnTop(this));
  App::ScreenManager()->Close(this);
}

void AlertPopupWindow::OpenNewCurrencyPopup() {
  // Taking the pack out makes sure that one claim leads to one offer.
  const Def<PackItemData> pack = std::exchange(_noviceWelfareRelationPack, nullptr);
  if (!pack) return;
  Analytics::SendOfferIdlEvent(pack->UniqueId().ToString());
  // The popup may already offer the pack for which the player lacked gems. The new offer then
  // follows.
  ui::Get<NewCurrencyPopup>()->Offer(pack->CreatePackItem());
}

void AlertPopupWindow::BackByBattle() {
  // While a gift is held, the close controls do nothing.
  if (!_noviceWelfarePack) Back();
}
