/*
 * Turns the number of collected check-ins into an index into the list of packs, and sells the pack
 * found there. Refresh copies the record, the packs and the end time into fields, and the drawing
 * methods read those fields, so it has to run first. PlayBargain makes the popup open one step
 * behind; Show then starts the Bargain routine, which moves the slider, then the price, then frees
 * the button. A purchase holds the popup open until its order is paid or has failed, and a timer
 * that ticks each second closes the popup once the cycle is over.
 */
#include "garage/rewards/daily/check_in_pack_popup.h"

#include "app/clock.h"
#include "app/services.h"
#include "commerce/offers/offer_records.h"
#include "commerce/orders/purchase.h"
#include "commerce/store/store.h"
#include "core/analytics/events/commerce/milestones.h"
#include "data/catalogue.h"
#include "data/chests/chest_data.h"
#include "data/customs/tank_customs_data.h"
#include "data/gear/ammo_data.h"
#include "data/gear/unlimited_energy_data.h"
#include "data/packs/item_factories.h"
#include "data/packs/pack_item_data.h"
#include "data/store/iap_id.h"
#include "engine/canvas/controls/slider.h"
#include "engine/canvas/tweens.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"
#include "events/check_in/check_in_packs.h"
#include "events/event_state.h"
#include "garage/chests/opening/chest_delivered_by_push_controller.h"
#include "garage/chests/opening/chest_opening_view.h"
#include "garage/rewards/claims/reward_display.h"
#include "garage/rewards/reveal/obtain_item_popup_view.h"
#include "metagame/records/events/check_in.h"
#include "ui/garage_audio.h"
#include "ui/kit/animate.h"
#include "ui/kit/labels.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(CheckInPackPopup);

namespace {

// A null pack gives a null product, so callers can pass on what PackAt returns without a check.
Def<IapId> ProductOf(const Def<PackItemData>& pack) {
  return pack ? pack->BaseStoreInfo().IapId() : nullptr;
}

std::string PriceTextOf(const Def<PackItemData>& pack) {
  const Def<IapId> product = ProductOf(pack);
  return product ? App::Store().GetPrice(*product) : "-";
}

// The order of shells in the list: AP, HE, ROCKET. Other acronyms rank 0 and so come first. The
// data is dereferenced unchecked, so pass only rewards that hold ammo.
int AmmoRank(const RewardItemData& ammo) {
  const std::string& acronym = ammo.Data().As<AmmoData>()->Acronym();
  return acronym == "AP" ? 1 : acronym == "HE" ? 2 : acronym == "ROCKET" ? 3 : 0;
}

// The items that the chest always contains.
std::vector<RewardItemData> ContentOf(const ChestData& chest) {
  const Catalogue& catalogue = Catalogue::Current();
  std::vector<RewardItemData> content, ammo;
  // Skips an amount only if both ends are zero: a range of 0 to 5 is still listed.
  const auto addAmount = [&](ItemType type, double min, double max) {
    if (min != 0 || max != 0)
      content.emplace_back(nullptr, type, TruncateToInt(min), TruncateToInt(max));
  };
  for (const ChestData::RewardChance& prize : chest.FixedPatternDecals()) {
    // The id does not tell a pattern from a decal, so the decals are searched when no pattern has
    // it. An id that neither knows is left out.
    Def<TankCustomsData> custom = catalogue.tankPatterns.Get(prize.id);
    if (!custom) custom = catalogue.tankDecals.Get(prize.id);
    if (custom) content.emplace_back(custom, ItemType::Painting, 1);
  }
  addAmount(ItemType::HardCurrency, chest.HardReward().Min, chest.HardReward().Max);
  addAmount(ItemType::SoftCurrency, chest.SoftReward().Min, chest.SoftReward().Max);
  // The chest states just a minimum for cards, so it serves as both ends of the range.
  addAmount(ItemType::EpicProps, chest.MinLegendaryCards(), chest.MinLegendaryCards());
  addAmount(ItemType::RareProps, chest.MinRareCards(), chest.MinRareCards());
  for (const ChestData::RewardChance& prize : chest.FixedUnlimitedEnergys()) {
    if (const auto energy = catalogue.unlimitedEnergyPacks.Get(prize.id))
      content.emplace_back(energy, ItemType::Fuel_Infinite, 1);
  }
  for (const ChestData::RewardChance& prize : chest.FixedAmmos()) {
    if (const auto shell = catalogue.ammo.Get(prize.id))
      ammo.emplace_back(shell, ItemType::Ammo, prize.min, prize.max);
  }
  // Shells wait in their own list so that sorting leaves the other items in place. Shells of equal
  // rank keep the chest's order.
  std::ranges::stable_sort(ammo, {}, AmmoRank);
  std::ranges::move(ammo, std::back_inserter(content));
  return content;
}

}  // namespace

void CheckInPackPopup::Wire(Wiring& w) {
  w.Click(_purchaseButton, &CheckInPackPopup::BuyItem);
  w.Control("Help", &CheckInPackPopup::ShowTips);
  w.Control("CloseTips", [this] { _tipsGo->SetActive(false); });
  w.StartsHidden(_purchasedButton, _percentageText, _tipsGo);
}

void CheckInPackPopup::OnCreated() {
  Window::OnCreated();
  // An update that clears the record is ignored, so an open popup keeps what it last showed.
  App::CheckInResultUpdated().Bind(this, [this] {
    if (Active() && App::CheckInResult()) Refresh();
  });
}

void CheckInPackPopup::Show() {
  Window::Show();
  Refresh();
  // PlayBargain can call Show on a popup that is already open. Without this the old timer would
  // run on beside the new one.
  CancelInvoke("UpdateTime");
  InvokeRepeating("UpdateTime", 0, 1, [this] { UpdateTime(); });
  if (_playing) Start(Bargain());
}

void CheckInPackPopup::Dismiss() {
  Window::Dismiss();
  CancelInvoke("UpdateTime");
  _tipsGo->SetActive(false);
  // Clearing the flags makes the next Show open at today's price, unless PlayBargain is called
  // again first.
  _playing = _playPercentage = false;
}

void CheckInPackPopup::Refresh() {
  const auto& record = App::CheckInResult();
  _buyPacks = CheckInPacks();
  // One number serves as the count of check-ins and as the index of today's pack: with none
  // collected it is 0, the pack at full price.
  _receivingDays = record ? static_cast<int>(record->collectedList.size()) : 0;
  // An end date that is missing or cannot be parsed leaves the time unset, and UpdateTime then
  // never closes the popup.
  _endTime = record ? DateTime::Parse(record->endDate).value_or(DateTime()) : DateTime();
  _percentageText->SetActive(false);
  ShowPrices();
  ShowProgress(ShownDays());
  RefreshButtons();
}

// Gives null outside the list. ShowPrices relies on this, since an empty list makes it ask for
// index -1, and so does ShowPercentage before the first check-in.
Def<PackItemData> CheckInPackPopup::PackAt(int days) const {
  return days >= 0 && days < std::ssize(_buyPacks) ? _buyPacks[days] : nullptr;
}

// Draws the pack for ShownDays between two fixed points: the first pack gives the original price
// and the last one the minimum.
void CheckInPackPopup::ShowPrices() {
  const Def<PackItemData> pack = PackAt(ShownDays());
  _exclusivePriceText->SetText(PriceTextOf(pack));
  _originalPriceText->SetText(PriceTextOf(PackAt(0)));
  _minimumPriceText->SetText(PriceTextOf(PackAt(static_cast<int>(_buyPacks.size()) - 1)));

  const auto [hard, soft, tech] = pack ? App::AmountsOf(*pack) : App::PackAmounts();
  const bool hasCurrency = hard > 0 || soft > 0;
  // There is room for one currency, and hard wins: a pack with 50 hard and 1000 soft shows just
  // the 50.
  const ItemType currency = hard > 0 ? ItemType::HardCurrency : ItemType::SoftCurrency;
  ui::ShowOrHide(*_rewardIcon,
                 hasCurrency ? RewardItemBaseUtil::RecordOf(currency).Icon() : nullptr);
  _rewardAmountText->SetText(hasCurrency ? Format("{0:N0}", hard > 0 ? hard : soft) : "-");

  // Refresh and PlayPrice both fill this list anew, so the cells of the earlier pack have to go
  // first.
  for (SceneObject* cell : _itemParentOne->Children()) {
    cell->SetActive(false);
    cell->Destroy();
  }
  const auto chest = pack ? pack->FirstFactory<ChestFactoryData>() : nullptr;
  // Without a chest the item list stays empty and the pack's icon stays as it was.
  if (!chest || !chest->ChestData()) return;
  _packIcon->SetSprite(chest->ChestData()->Thumbnail());
  std::vector<RewardItemData> content = ContentOf(*chest->ChestData());
  // Tech points belong to the pack's own amounts and not to the chest's content, so they are
  // appended here.
  if (tech > 0) content.emplace_back(nullptr, ItemType::Technology_Public, tech);
  for (const RewardItemData& reward : content) {
    RewardItemBaseForSevenDays& cell = Instantiate(_itemTemplateOne, _itemParentOne.Get());
    cell.SetActive(true);
    cell.Setup(reward);
  }
}

void CheckInPackPopup::ShowProgress(int days) {
  // A tween that is still running would overwrite the value set below.
  _fill.Kill();
  _progresSlider->SetMaxValue(BubbleCount());
  _progresSlider->SetValue(static_cast<float>(days));
  // Three days light bubbles 0, 1 and 2. The vector must hold BubbleCount() bubbles, which
  // Defaults provides.
  for (int i = 0; i < BubbleCount(); ++i) _bubblesItems[i]->UpdateProgres(i < days);
}

// Shows how many percent of the full price today's check-in has taken off.
void CheckInPackPopup::ShowPercentage() {
  // The step needs a pack before today's, so nothing is shown without a check-in, when the index
  // before is -1.
  const Def<IapId> full = ProductOf(PackAt(0)), before = ProductOf(PackAt(_receivingDays - 1)),
                   today = ProductOf(PackAt(_receivingDays));
  if (!full || !before || !today || _receivingDays >= BubbleCount()) return;
  const auto priceOf = [](const IapId& product) { return product.ExpectedPriceDollars() + 0.01; };
  // The drop since yesterday is measured against the full price, not yesterday's. The added cent
  // rounds prices such as 9.99: with 9.99 in full, 7.99 before and 6.99 today, (8 - 7) / 10 gives
  // 10 percent.
  const double step = (priceOf(*before) - priceOf(*today)) / priceOf(*full);
  ui::ShowOrHide(*_percentageText, Format("-{0:P0}", step));
}

// With no pack and no purchase both buttons are hidden. While the bargain plays or an order is
// open, the purchase button stays visible but cannot be pressed.
void CheckInPackPopup::RefreshButtons() {
  const Def<PackItemData> pack = PackAt(ShownDays());
  const bool bought = IsCheckInPackBought();
  _purchaseButton->SetActive(pack && !bought);
  _purchasedButton->SetActive(bought);
  _purchaseButton->SetInteractable(!_playPercentage && !_isBuying);
}

void CheckInPackPopup::BuyItem() {
  // This takes today's pack and not the one for ShownDays, so buying has to wait until the bargain
  // has stopped showing yesterday's price.
  const Def<PackItemData> pack = PackAt(_receivingDays);
  if (!pack || _playPercentage || _isBuying || IsCheckInPackBought()) return;
  const auto setBuying = [this](bool buying) {
    _isBuying = buying;
    // The guard lives in a field to outlast this call; assigning an empty one ends the hold.
    _buying = buying ? App::ScreenManager()->ForbidDismiss(*this) : GameScreen::DismissGuard();
    RefreshButtons();
  };
  App::Purchase(this, {.item = pack->CreatePackItem(),
                       .ask = Ask::Points,
                       .source = "CheckInPackPopup",
                       .placed = [=](const OrderPtr&) { setBuying(true); },
                       .paid =
                           [=, this](const OrderPtr& order) {
                             // The pack was captured when the order was made, so a refresh in
                             // between cannot change what is granted. The offer record is added
                             // before setBuying redraws the buttons.
                             OnPaid(pack, *order);
                             setBuying(false);
                           },
                       .failed = [=](const OrderPtr&) { setBuying(false); }});
}

void CheckInPackPopup::OnPaid(const Def<PackItemData>& pack, const StoreOrder& order) {
  App::AddOfferPacksExiendRecord(std::string(EnumName(pack->Category())), IdOf(pack));
  Analytics::BuySevenDayCheckInGiftBagKochava();
  const auto chest = pack->FirstFactory<ChestFactoryData>();
  const auto [hard, soft, tech] = App::AmountsOf(*pack);
  // The chest's reveal adds its contents to these.
  App::PackAmounts{.hard = hard, .soft = soft}.ShowIn(ui::Get<ObtainItemPopupView>()->ObtainData);
  // Packs bought with points open their chest right here. Store purchases go through the push
  // controller, which also gets the tech points.
  if (order.Currency() != Currency::Iap) {
    if (chest) ui::Get<ChestOpeningView>()->ShowChestView(chest->ChestData());
  } else {
    auto& deliveries = App::Get<ChestDeliveredByPushController>();
    deliveries.HandleChestReward(pack, tech);
    deliveries.StartChestOpeningAnimation(pack, tech, false);
  }
}

void CheckInPackPopup::ShowBuyContent(const PackItem& pack) { App::DeliverRewardsDisplay(pack); }

void CheckInPackPopup::ShowTips() {
  ui::Sounds().PlayPopUpOpen();
  _tipsGo->SetActive(true);
}

void CheckInPackPopup::UpdateTime() {
  // An open order postpones closing; the first tick after it ends closes the popup.
  if (_endTime.IsSet() && _endTime < App::ServerTime() && !_isBuying)
    App::ScreenManager()->Close(this);
}

// Counts the days from the record itself, because _receivingDays may be stale until Refresh. The
// bargain plays for 1 to 6 check-ins: at 0 there is no earlier price, and 7 is past the last step.
// A hidden popup just keeps the flags for its next Show.
void CheckInPackPopup::PlayBargain() {
  const auto& record = App::CheckInResult();
  const int days = record ? static_cast<int>(record->collectedList.size()) : 0;
  _playing = _playPercentage = days > 0 && days < BubbleCount();
  if (_playing && Active() && !Dismissing()) Show();
}

Routine CheckInPackPopup::Bargain() {
  // The guard lives as long as the routine, so the popup cannot be dismissed between the steps.
  const GameScreen::DismissGuard guard = App::ScreenManager()->ForbidDismiss(*this);
  co_await Seconds{0.5};
  PlayProgres();
  // The extra 0.15 seconds let the slider arrive before PlayPrice kills its tween. With the
  // default duration the whole routine takes 1.85 seconds.
  co_await Seconds{_playProgresDuration + 0.15};
  PlayPrice();
  co_await Seconds{0.6};
  PlayCompleted();
}

void CheckInPackPopup::PlayProgres() {
  ui::Sounds().PlayBattlePackFillingSound();
  _fill = TweenSlider(*_progresSlider, static_cast<float>(_receivingDays), _playProgresDuration,
                      {.ease = Ease::Linear});
}

void CheckInPackPopup::PlayPrice() {
  // This must come first, because ShownDays then counts today and the two calls below draw the new
  // state. _playPercentage stays set, which keeps the purchase button off until PlayCompleted.
  _playing = false;
  ShowProgress(_receivingDays);
  ShowPrices();
  ShowPercentage();
  ui::Animate(_exclusivePriceText->Object(), "bump");
  ui::Sounds().PlayCoinsBuySpendButton();
}

void CheckInPackPopup::PlayCompleted() {
  _playing = _playPercentage = false;
  RefreshButtons();
}
