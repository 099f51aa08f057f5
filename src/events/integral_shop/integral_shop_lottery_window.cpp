/*
 * Lays the lottery's pool out on tiles, sends draws to the manager and runs a light over the tiles
 * until it rests on what was drawn. A draw goes from Play through ConditionCheck and StartRun to
 * the manager; its result comes back later as an event, and then PlayAnimation, or the short way
 * without it, leads to FnishAnimation and the reward popup. The manager's IsRunning flag holds
 * these steps together: while it is set, Refresh does nothing and a second draw is turned away.
 * StopRun therefore has to come before the Refresh that shows the new state.
 */
#include "events/integral_shop/integral_shop_lottery_window.h"

#include "app/menus/claim.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/orders/purchase.h"
#include "data/catalogue.h"
#include "data/chests/chest_data.h"
#include "data/customs/tank_trail_data.h"
#include "data/rewards/annexes.h"
#include "data/tokens/token_kinds.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "events/integral_shop/integral_shop_card_item.h"
#include "events/integral_shop/integral_shop_window.h"
#include "garage/rewards/reveal/obtain_item_popup_view.h"
#include "garage/toasts/game_events_controller.h"
#include "garage/top_bar/top_bar.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/kit/marks.h"
#include "ui/kit/price_button.h"
#include "ui/kit/progress_track.h"
#include "ui/popups/popup.h"
#include "ui/screen_manager.h"

REGISTER_COMPONENT(IntegralShopLotteryWindow);

namespace {

// Tiles for ordinary entries. The grand prize has a tile of its own, so a pool of 15 that includes
// a grand prize just fits.
constexpr int kSlots = 14;

// Takes the first token in the catalogue that is a war point, or an empty asset if there is none.
Asset<Sprite> PointsIcon() {
  for (const Def<TokenData>& token : Catalogue::Current().tankTokenDatas) {
    if (token.As<IntegralTokenData>()) return token->Thumbnail();
  }
  return {};
}

void Tell(const char* key) {
  App::GameEventsController().PlainTextPrompt(LocalizationKey(key).GetLocalized());
}

// One page, with what was in the chests.
void AddPrize(const IntegralShopManager::Draw& draw, ObtainItemPopupView& popup) {
  // The draw's own rewards come first, followed by what the popup holds after the merge. They are
  // joined in a separate list, which then replaces ObtainData.
  ObtainItemData shown = ObtainItemPopupView::ChangeToObtainItemData(
      popup.MergeChestRewardsToRewards(draw.chestRewards, draw.rewards));
  shown.AddRange(popup.ObtainData);
  popup.ObtainData = std::move(shown);
}

// The first page has everything, with the chests still closed and the shells as one sum. Then comes
// a page for what was in each chest, and one for the kinds of shells.
void AddPrizes(std::span<const LocalAnnex> prizes, const IntegralShopManager::Draw& draw,
               ObtainItemPopupView& popup) {
  // Each prize goes to one of three groups. More than one kind of ammo makes it a shell prize: 100
  // of one kind and 50 of another add 150 to shellCount. A prize with a single kind of ammo and no
  // chests stays among the plain ones.
  LocalAnnex plain, shells;
  std::vector<Def<ChestData>> chests;
  int shellCount = 0;
  for (const LocalAnnex& prize : prizes) {
    if (prize.ammos.size() > 1) {
      Utils::EmailAnnexMerge(shells, prize);
      for (const auto& [ammo, amount] : prize.ammos) shellCount += amount;
    } else if (!prize.chests.empty()) {
      chests.insert(chests.end(), prize.chests.begin(), prize.chests.end());
    } else {
      Utils::EmailAnnexMerge(plain, prize);
    }
  }
  // Highest chest type first; chests of the same type stay in the order in which they were drawn.
  std::ranges::stable_sort(chests, std::greater(),
                           [](const Def<ChestData>& chest) { return chest->ChestType(); });
  ObtainItemData all = ObtainItemPopupView::ChangeToObtainItemData(plain);
  for (const Def<ChestData>& chest : chests) all.Add(ObtainChestData(chest, 1));
  if (shellCount > 0) all.Add(ObtainAmmoGroupData(shellCount));
  // This has to be a copy, because the next line moves the list away.
  popup.ObtainData = all;
  popup.AddObtainItemData(std::move(all));
  popup.SetRewardDisplay(draw.chestRewards);
  if (shellCount > 0) popup.AddObtainItemData(ObtainItemPopupView::ChangeToObtainItemData(shells));
}

}  // namespace

void IntegralShopLotteryWindow::Defaults() { _cards.resize(kSlots); }

void IntegralShopLotteryWindow::Wire(Wiring& w) {
  w.Click(_playOnce, &IntegralShopLotteryWindow::PlayGashaponOnce);
  w.Click(_playTenth, &IntegralShopLotteryWindow::PlayGashaponTen);
  w.Click(_resetButton, &IntegralShopLotteryWindow::ResetTimes);
  w.Click(_skipButton, &IntegralShopLotteryWindow::SkipAnimation);
  w.Click(_luckyButton, [] { ui::Get<IntegralShopWindow>()->ShowLuckyRule(); });
  // The result is dropped on purpose: the call is made for its toast, which tells the player why
  // the click did nothing.
  w.Click(_noClickMask, [this] { RunningCheck(); });
  w.StartsHidden(_noClickMask, _skipAniBtn);
}

void IntegralShopLotteryWindow::OnCreated() {
  Window::OnCreated();
  auto* manager = App::Find<IntegralShopManager>();
  if (!manager) return;
  manager->IsRunning = false;  // Ends a draw that was interrupted earlier.
  // Bound without a check for visibility, unlike the two events below, because the handler must
  // end the run even if the page is hidden.
  manager->IntegralShopFinishLottery.Bind(this,
                                          &IntegralShopLotteryWindow::IntegralShopLotteryResult);
  // A hidden page can miss these events, since Show refreshes it anyway.
  const auto refresh = [this] {
    if (ActiveInHierarchy()) Refresh();
  };
  manager->IntegralShopResetPool.Bind(this, refresh);
  manager->IntegralMetadataRefreshed.Bind(this, refresh);
}

void IntegralShopLotteryWindow::Show() {
  Window::Show();
  // The setting lives in the manager, so the mark is brought into line with it whenever the page
  // is shown.
  _skipAniBtn->SetActive(App::IntegralShopManager().IsSkipLotteryAni);
  Refresh();
}

// A result that arrives after this finds IsRunning cleared and is ignored, so no reward popup
// opens over another page. The next Show draws the tiles from the booked state.
void IntegralShopLotteryWindow::Dismiss() {
  Window::Dismiss();
  // Hiding the window has stopped the animation, but the manager has already booked the draw.
  if (App::IntegralShopManager().IsRunning) StopRun();
}

// A draw shows the pool that it was sent for until it has ended.
void IntegralShopLotteryWindow::Refresh() {
  const IntegralShopManager& shop = App::IntegralShopManager();
  // Lottery() is null until the metadata has come, and the methods called below use it without
  // asking. Metadata() needs no check of its own, because Lottery() is taken from it.
  if (!shop.Lottery() || shop.IsRunning) return;
  InitAllCard();
  InitPrice();
  RefreshLuckyValue();
  _lotteryEndTime->CountTo(shop.Metadata()->EndDate().value_or(DateTime()));
  _resetTimeText->CountTo(shop.IntegralStoreLotteryResetTime());
  _left->SetText(LocalizationKey("pointsStore.left")
                     .GetLocalized(shop.ResetPoolCount(), shop.Lottery()->rewardPool.size()));
  ShowEffect(true);
}

// Rebuilds the link between entries and tiles from nothing. An entry that gets no tile is missing
// from AllActivityCard, and CardOf then returns null for it.
void IntegralShopLotteryWindow::InitAllCard() {
  const IntegralShopManager& shop = App::IntegralShopManager();
  AllActivityCard.clear();
  size_t slot = 0;
  const int grandPrize = shop.FinialRewardId();
  for (const auto& entry : shop.Lottery()->rewardPool) {
    // Skips instead of leaving the loop, because the grand prize may stand further back in the
    // pool and needs no ordinary slot.
    if (entry.id != grandPrize && slot >= _cards.size()) continue;
    const Ref<IntegralShopCardItem> card = entry.id == grandPrize ? _grandPrize : _cards[slot++];
    AllActivityCard.emplace_back(entry.id, card);
    card->SetActive(card->SetUp(entry));
    if (shop.IsDrawn(entry.id)) card->SetGrayIdle();
  }
  // Tiles that this pool does not fill may still show an earlier one. With 10 ordinary entries,
  // slots 10 to 13 are hidden.
  for (; slot < _cards.size(); ++slot) _cards[slot]->SetActive(false);
  _grandPrize->SetActive(grandPrize != 0);
}

void IntegralShopLotteryWindow::InitPrice() {
  const IntegralShopManager& shop = App::IntegralShopManager();
  const int cost = shop.Lottery()->tokenCost;
  // With a token cost of 50, the two buttons show 50 and 500. They stay in place when points are
  // short, and ConditionCheck then answers the click.
  const auto show = [&](ui::PriceButton& button, int times) {
    button.Show({.amount = times * cost,
                 .icon = PointsIcon(),
                 .caption = LocalizationKey("pointsStore.draw").GetLocalized(times),
                 .affordable = shop.CanLottery(times)});
  };
  show(*_playOnce, 1);
  show(*_playTenth, 10);
  const bool empty = shop.ResetPoolCount() < 1;
  // A refill is offered from the first drawn entry on, not just when the pool is empty.
  _resetButton->SetActive(empty || !shop.HistoryRewards.empty());
  _resetButton->Show({.currency = Currency::Hard,
                      .amount = shop.Lottery()->resetPoolHardCost,
                      .caption = LocalizationKey("pointsStore.refill").GetLocalized()});
  // A dot needs both the points and enough entries. With 7 entries left and points for ten draws,
  // the single draw has its dot and the tenfold one does not.
  _canLotteryAlert->Show(!empty && shop.CanLottery(1));
  _canLotteryAlertTenTh->Show(shop.ResetPoolCount() >= 10 && shop.CanLottery(10));
}

void IntegralShopLotteryWindow::RefreshLuckyValue() {
  const IntegralShopManager& shop = App::IntegralShopManager();
  const int needed = shop.Lottery()->luckRewardPoint;
  // The meter is capped and the grand prize's tile gets the real count: 120 of 100 fills the meter
  // as 100 of 100.
  _luckyMeter->Show(std::min(shop.CurrentLucky, needed), needed);
  _grandPrize->SetLuckyInfo(!shop.IsDrawn(shop.FinialRewardId()), shop.CurrentLucky, needed);
}

// Null for an entry without a tile, so callers have to check.
IntegralShopCardItem* IntegralShopLotteryWindow::CardOf(int id) const {
  for (const auto& [entry, card] : AllActivityCard) {
    if (entry == id) return card.Get();
  }
  return nullptr;
}

void IntegralShopLotteryWindow::ShowEffect(bool show) {
  const IntegralShopManager& shop = App::IntegralShopManager();
  // The lottery may not have been fetched yet, and then nothing glows.
  const bool glows = show && shop.Lottery() && !shop.IsDrawn(shop.FinialRewardId());
  _effectBorder->SetActive(glows);
  _effectLines->SetActive(glows);
}

void IntegralShopLotteryWindow::SkipAnimation() {
  // A reference, so the flip below changes the manager's own flag. It is read when a result
  // arrives and does not cut short an animation that has begun.
  bool& skips = App::IntegralShopManager().IsSkipLotteryAni;
  skips = !skips;
  _skipAniBtn->SetActive(skips);
}

bool IntegralShopLotteryWindow::RunningCheck() const {
  if (!App::IntegralShopManager().IsRunning) return true;
  Tell("pointsStore.running");
  return false;
}

void IntegralShopLotteryWindow::Play(int times) {
  ui::Sounds().PlaySideBarButtons();
  // RunningCheck comes first, because StartRun would overwrite the pool and the guard of the draw
  // in progress.
  if (!RunningCheck() || !ConditionCheck(times)) return;
  // The run starts before the request is sent: the result handler ignores a result that finds
  // IsRunning false.
  StartRun();
  // A refused draw brings no result of its own, so the page is unlocked here.
  if (!App::IntegralShopManager().PlayIntegralLottery(times)) StopRun();
}

// The first obstacle found decides what the player sees. An empty pool leads to the offer of a
// refill, and missing points to the popup about getting them. With points for ten draws but 6
// entries left, a tenfold draw ends in a toast; it is not cut down to 6.
bool IntegralShopLotteryWindow::ConditionCheck(int times) {
  IntegralShopManager& shop = App::IntegralShopManager();
  if (!shop.Lottery() || !shop.IsInActivityTime())
    Tell("pointsStore.closed");
  else if (shop.ResetPoolCount() < 1)
    ResetTimes();
  else if (!shop.CanLottery(times))
    shop.ShowGetTokensPopup();
  else if (shop.ResetPoolCount() < times)
    Tell("pointsStore.tooFew");
  else
    return true;
  return false;
}

void IntegralShopLotteryWindow::StartRun() {
  App::IntegralShopManager().IsRunning = true;
  // A copy, so that Prizes can still look up the drawn entries if new metadata replaces the pool
  // during the animation. ConditionCheck has made sure that Lottery() is not null.
  _pool = App::IntegralShopManager().Lottery()->rewardPool;
  _guard = App::ScreenManager()->ForbidDismiss(*this);
  _noClickMask->SetActive(true);
  // The top bar lies outside this page's own mask, so it gets one that answers with the same
  // toast.
  if (const auto bar = ui::Find<TopBar>()) bar->SetTopMask(true, [this] { RunningCheck(); });
}

void IntegralShopLotteryWindow::StopRun() {
  App::IntegralShopManager().IsRunning = false;
  _guard = {};
  _noClickMask->SetActive(false);
  if (const auto bar = ui::Find<TopBar>()) bar->SetTopMask(false);
}

void IntegralShopLotteryWindow::IntegralShopLotteryResult(const IntegralShopManager::Draw& draw) {
  // Dismiss has already ended this run.
  if (!App::IntegralShopManager().IsRunning) return;
  if (!ActiveInHierarchy() || draw.ids.empty()) {
    // Must come before Refresh, which does nothing during a run.
    StopRun();
    if (ActiveInHierarchy()) Refresh();
    return;
  }
  // Kept because the animation and the popup's close callback use it long after this event has
  // returned.
  _draw = draw;
  if (App::IntegralShopManager().IsSkipLotteryAni) {
    // Without the animation, the drawn tiles light up together.
    for (const int id : _draw.ids) {
      if (auto* card = CardOf(id)) card->ShowCardLight();
    }
    return FnishAnimation();
  }
  Start("Light", PlayAnimation());
}

Routine IntegralShopLotteryWindow::PlayAnimation() {
  constexpr float kRestSeconds = 0.8f;
  const IntegralShopManager& shop = App::IntegralShopManager();
  std::vector<int> candidates;
  for (const auto& [id, card] : AllActivityCard) {
    // The manager has booked the draw by now, so its entries already count as drawn and must be
    // let back in. In a pool of 15 with 5 drawn earlier and 1 just now, the light runs over 9 + 1
    // = 10 tiles.
    if (!shop.IsDrawn(id) || std::ranges::count(_draw.ids, id) > 0) candidates.push_back(id);
  }
  const LightPace pace{minWait, maxWait, minDoAniTimes, accelOfcopies, deAccelOfcopies};
  const auto steps = LightSequence(pace, candidates, _draw.ids, Random::Shared());
  float time = 0;
  IntegralShopCardItem* lit = nullptr;
  for (const LightStep& step : steps) {
    // Step times count from the start of the animation, not from the previous step. Steps at 0.1
    // and 0.25 seconds wait 0.1 and then 0.15.
    if (step.waitTime > time) co_await Seconds{step.waitTime - time};
    time = step.waitTime;
    if (lit) lit->HideCardLight();
    lit = CardOf(step.id);
    if (!lit) continue;
    if (step.isReward) {
      lit->ShowCardGetRewardLight();
      ui::Sounds().GashaponReward();
      // Forgetting the tile keeps its reward light on, because the next step switches off whatever
      // lit points to.
      lit = nullptr;
    } else {
      lit->ShowCardLight();
      ui::Sounds().PlayScrollLists();
    }
  }
  co_await Seconds{kRestSeconds};
  FnishAnimation();
}

// Looks in the copy from StartRun, not in the manager's current pool. An id that the copy does not
// have is left out.
std::vector<LocalAnnex> IntegralShopLotteryWindow::Prizes() const {
  std::vector<LocalAnnex> prizes;
  for (const int id : _draw.ids) {
    const auto entry = std::ranges::find(_pool, id, &HandlerResponses::IntegralRewardPool::id);
    if (entry != _pool.end()) prizes.push_back(Utils::ConvertLocalAnnex(entry->rewards));
  }
  return prizes;
}

void IntegralShopLotteryWindow::FnishAnimation() {
  // Comes first because the Refresh below is skipped while a run is on.
  StopRun();
  const auto popup = ui::Get<ObtainItemPopupView>();
  popup->Resets();
  if (_draw.ids.size() > 1)
    AddPrizes(Prizes(), _draw, *popup);
  else
    AddPrize(_draw, *popup);
  // The popup may outlive this page, so the callback checks that the page still exists and is
  // visible before it touches the tiles.
  const auto closed = [self = Ref(this)] {
    if (!self || !self->ActiveInHierarchy()) return;
    for (const int id : self->_draw.ids) {
      if (auto* card = self->CardOf(id)) card->PlayCheckReward();
    }
    self->ShowEffect(true);
  };
  // The order matters: Refresh ends by switching the glow on, and it has to be off while the popup
  // lies over the page.
  Refresh();
  ShowEffect(false);
  ui::Sounds().GashaponTriggerLuckyTwo();
  // When FinishAdd returns false, the closing steps run at once, so that the glow still comes
  // back.
  if (popup->FinishAdd())
    popup->SetupCloseCallback(closed);
  else
    closed();
  App::IntegralShopManager().ReFreshAlerEvent.Raise();
}

void IntegralShopLotteryWindow::ResetTimes() {
  const IntegralShopManager& shop = App::IntegralShopManager();
  if (!RunningCheck() || !shop.Lottery()) return;
  const int price = shop.Lottery()->resetPoolHardCost;
  // The balance is checked when the player agrees, not when the question opens, and against the
  // price that the question showed.
  const PopUpAction agreed = [price] {
    if (App::UserProfile().HardCurrency() < price)
      App::ShowShortage(Currency::Hard, price, "IntegralShopWindow");
    else
      App::IntegralShopManager().IntegralShopResetTimes();
  };
  PopUp::Build()
      .WithConfirmation(
          LocalizationKey("pointsStore.refill"), LocalizationKey("pointsStore.refill.question"),
          PopUpButtonData{
              .action = agreed,
              .elements = {PopUpLabel(std::to_string(price)), PopUpImgElement{Currency::Hard}}})
      .Show();
}
