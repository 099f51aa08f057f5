/*
 * Runs the page of the lucky wheel: it draws the wheel from the record that the GashaponManager
 * holds, checks and starts spins, and sells the lucky spin. A press on a spin button passes the
 * checks, starts a run and sends a request; the manager's events then bring the result, which is
 * played out, or the failure, which ends the run. The page's own record is empty until one is
 * taken and again after closing, so handlers that can be called at other times test it first. The
 * wheel's type and the running flag decide what is drawn and what may be pressed. A small notice
 * announces the lucky hours, and its closing sets off the change of the wheel.
 */
#include "events/gashapon/gashapon_window.h"

#include "app/catalogue.h"
#include "app/clock.h"
#include "app/overlays.h"
#include "app/requests/tutorial_records.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/orders/purchase.h"
#include "commerce/popups/buy_mode_ui_controller.h"
#include "commerce/store/store.h"
#include "core/analytics/events/commerce/milestones.h"
#include "core/analytics/events/commerce/rewards.h"
#include "data/customs/timed_gear.h"
#include "data/packs/pack_item_data.h"
#include "data/themes/gashapon_window_ui_data.h"
#include "data/tokens/token_kinds.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/storage/settings.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"
#include "events/gashapon/gashapon_chest_node.h"
#include "events/gashapon/gashapon_prizes.h"
#include "garage/destinations.h"
#include "garage/top_bar/top_bar.h"
#include "metagame/session/metagame_handler_client.h"
#include "platform/environment/app_environment.h"
#include "profile/local_profile.h"
#include "tutorial/tutorial_steps.h"
#include "ui/garage_audio.h"
#include "ui/kit/marks.h"
#include "ui/kit/price_button.h"
#include "ui/kit/progress_track.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(GashaponWindow);
REGISTER_COMPONENT(GashaponTipsPopup);

using HandlerResponses::GashaponEvent;

namespace {

// Prizes beyond the tenth in the pool get no cell, though the list in the rules still names them.
constexpr int kCells = 10;

std::string SkipKey() { return App::Env().PublicGUID() + "_Gashapon_SkipAnim"; }

void Tell(const char* key) { App::ShowMessage(LocalizationKey(key).GetLocalized()); }

// An end date that cannot be read becomes the default DateTime, so callers need no check of their
// own.
DateTime EndOf(const GashaponEvent& event) {
  return DateTime::Parse(event.endDate).value_or(DateTime());
}

}  // namespace

// Gives the lists their fixed lengths. The loops over them go by these sizes, so a new cell or
// object needs a change here.
void GashaponWindow::Defaults() {
  _turntableRewards.resize(kCells);
  _normalObjs.resize(1);
  _luckyObjs.resize(2);
}

void GashaponWindow::Wire(Wiring& w) {
  w.Click(_playGashaponOnceButton, &GashaponWindow::PlayGashaponOnce);
  w.Click(_playGashaponMultipleButton, &GashaponWindow::PlayGashaponMultiple);
  w.Click(_buyButton, &GashaponWindow::BuyAndPlayGashaponOnce);
  w.Click(_skipButton, &GashaponWindow::SkipAnimChange);
  w.Click(_hasPrize, &GashaponWindow::RewardJump);
  w.On(_buyModeUiController->IsPointModeAciton, [this] { SetButtonInfo(); });
  w.Control("CloseRule", [this] { _rulePanel->SetActive(false); });
  w.Control("ClosePreview", [this] { _rewardPreviewPanel->SetActive(false); });
  // Closing goes through ClearRewardItems, because hiding the panel alone would leave the old
  // items in it and the empty state switched off.
  w.Control("CloseRewards", [this] { ClearRewardItems(); });
  w.StartsHidden(_mask, _luckyFlash, _rulePanel, _rewardPreviewPanel, _rewardsPanel,
                 _normalRewardItem, _luckyRewardItem);
}

void GashaponWindow::OnAssembled() {
  Window::OnAssembled();
  _feed.Bind(_messageScroller, _messageCellView,
             [this](GashaponMessageCell& cell, const GashaponManager::Prize& prize) {
               cell.SetMessage(GetMessageStr(prize));
             });
  // The height is measured on the same string that the cell shows. If the two differed, rows would
  // overlap or leave gaps.
  _feed.sizeOf = [this](const GashaponManager::Prize& prize) {
    return _messageCellView->HeightFor(GetMessageStr(prize));
  };
}

// The bindings are made at creation and not on each opening, so events can also arrive while the
// page is closed. That is why the handlers test the run, the record or the visibility.
void GashaponWindow::OnCreated() {
  Window::OnCreated();
  GashaponManager& wheel = App::GashaponManager();
  wheel.GashaponMetadataRefreshed.Bind(this, &GashaponWindow::OnMetadata);
  wheel.GashaponPlayed.Bind(this,
                            [this](const Result& result, std::string_view) { OnPlayed(result); });
  // A failed spin must end the run, or the page would stay locked. Failures outside a run are
  // ignored.
  wheel.GashaponFailedToPlay.Bind(this, [this] {
    if (!_running) return;
    StopRun();
    SetButtonInfo();
  });
  wheel.GashaponClaimChest.Bind(this, &GashaponWindow::OnChestClaimed);
  App::GetMetagameHandlerClient().PointBuySuccedd.Bind(this, [this] {
    // The callback is taken out before it is called, so a second event cannot start another spin
    // for the same payment.
    if (const auto paid = std::exchange(_paidInPoints, nullptr)) paid();
  });
  for (Event<>* changed : {&wheel.GashaponPrizesRefreshed, &wheel.GashaponPrizesRefreshedForLuck})
    changed->Bind(this, &GashaponWindow::FillFeed);
}

// The type is reset before Refresh, which makes it lucky again only if no announcement is due.
// Otherwise the page opens with the ordinary wheel, and the change is played in front of the
// player.
void GashaponWindow::Show() {
  Window::Show();
  Entered();
  StopRun();
  _startIndex = 0;
  _gashaponType = GashaponType::Normal;
  Refresh();
  if (!_metadata) return;
  App::GashaponManager().JoinGashaponBroadcast();
  // The cells twinkle in turn: the first after 0.3 s, the tenth after 0.3 + 9 x 0.06 = 0.84 s.
  for (size_t i = 0; i < _turntableRewards.size(); ++i)
    _turntableRewards[i]->PlayTwinkleOne(0.3f + 0.06f * static_cast<float>(i));
  if (!App::GetTutorialsDate(TutorialType::Gashapon, 1))
    App::RecordTutorialStepDateResponse(TutorialType::Gashapon, 1);
}

void GashaponWindow::Dismiss() {
  Window::Dismiss();
  // Mirrors the joining in Show, which also needs a record, so this must come before the record is
  // dropped.
  if (_metadata) App::GashaponManager().LeaveGashaponBroadcast();
  StopRun();
  _metadata = nullptr;
  _luckyIntroDue = false;
  for (const auto& panel : {_rulePanel, _rewardPreviewPanel, _mask}) panel->SetActive(false);
  _luckyFlash->SetActive(false);
}

// Takes away one layer at a time: first the preview, then the prizes, and only then the page.
void GashaponWindow::OnBackKey() {
  if (_rewardPreviewPanel->ActiveSelf()) return _rewardPreviewPanel->SetActive(false);
  _rewardsPanel->ActiveSelf() ? ClearRewardItems() : Back();
}

void GashaponWindow::OnFrame() {
  if (!_metadata) return;
  RollFeed(Time::DeltaTime());
  // The announcement waits until no other window, such as the contents of a chest, covers the page.
  if (_luckyIntroDue && !_running && App::ScreenManager()->IsActiveScreen(Screens::Gashapon) &&
      App::ScreenManager()->CanDismiss() && !Appearing())
    TryChangeLuckyPopup();
}

std::optional<std::string> GashaponWindow::TopBarTitle() {
  return LocalizationKey(EnableLucky() ? "luckyWheel.lucky" : "luckyWheel.title").GetLocalized();
}

UniqueId GashaponWindow::GetCurTheme() const {
  return _metadata ? _metadata->gashaponConfig.themeId : UniqueId();
}

// A new theme waits until the page is opened again.
void GashaponWindow::TakeRecord() {
  const auto& record = App::GashaponManager().Record();
  // The first record is taken whatever its theme. Later ones must match it, so that the pictures
  // and the prizes on the page keep belonging together.
  if (record && (!_metadata || record->gashaponConfig.themeId == GetCurTheme())) _metadata = record;
  if (!_metadata) return;
  // A page that is already lucky needs no announcement. While one is due, the type stays normal,
  // and ChangeToLucky switches it later.
  _luckyIntroDue = !EnableLucky() && IsLuckyIntroDue();
  // This only ever switches towards lucky. The way back is in Show and BuyAndPlayGashaponOnce.
  if (_metadata->isLuck && !_luckyIntroDue) _gashaponType = GashaponType::Lucky;
}

// After a reconnect, the page goes on with what the server knows.
void GashaponWindow::OnMetadata() {
  if (!_metadata) return;
  App::GashaponManager().JoinGashaponBroadcast();  // The new connection must join the feed again.
  // During a spin or the change to lucky, a redraw would disturb the animation. Play takes the
  // record itself at the end.
  if (_running || _mask->ActiveSelf()) return;
  const bool wasLucky = EnableLucky();
  TakeRecord();
  // A change of type affects prizes, title and feed, so everything is drawn anew. Otherwise chests
  // and buttons are enough, and the wheel is left as it stands.
  if (wasLucky != EnableLucky()) return Refresh();
  SetChestInfos(false);
  SetButtonInfo();
}

// The record comes first, since each later step reads it or the type that it sets. Without one,
// the page stays as it was.
void GashaponWindow::Refresh() {
  TakeRecord();
  if (!_metadata) return;
  ClearRewardItems();
  SetupUI();
  SetChestInfos(false);
  SetButtonInfo();
  SetTurntableInfo();
  SetTurntableRewardsInfo();
  FillFeed();
  if (const auto bar = ui::Find<TopBar>()) {
    bar->SetNameOrTitleContent();
    bar->SetRaffleTicketsContent();
  }
}

void GashaponWindow::SetupUI() {
  const auto theme = App::CurrentGashaponUiData(GetCurTheme());
  // Without data for the theme, the former pictures stay.
  if (!theme) return;
  _bg->SetSprite(theme->BgSprite());
  _normalTurntable->SetSprite(theme->TurntableBodySprite());
  _hasPrize->SetActive(theme->HasPrize());
}

void GashaponWindow::SetTurntableInfo() {
  for (const auto& object : _normalObjs) object->SetActive(!EnableLucky());
  for (const auto& object : _luckyObjs) object->SetActive(EnableLucky());
  const float multiple = App::GashaponManager().LuckRewardMultipleForAnim();
  // A multiple of 1.5 is written as 150%.
  _luckyRewardMultipleText->SetText(fmt::format("{}%", RoundToInt(100 * multiple)));
  _luckyTipText->SetText(LocalizationKey("luckyWheel.luckyTip").GetLocalized(multiple));
  const GashaponEvent* event = RunningEvent();
  _eventRemainingTimeText->SetActive(event != nullptr);
  if (event) _eventRemainingTimeText->CountTo(EndOf(*event));
}

// Can be called at any time to bring the buttons in line with the record, the tickets and the
// type. The part after the check for the lucky wheel concerns the paid spin alone.
void GashaponWindow::SetButtonInfo() {
  if (!_metadata) return;
  GashaponManager& wheel = App::GashaponManager();
  const HandlerResponses::GashaponConfig& config = _metadata->gashaponConfig;
  const int tickets = wheel.RaffleTickets();
  _skipAnimToggle->SetActive(Service<Settings>().HasKey(SkipKey()));
  _buyButton->SetActive(EnableLucky());
  _playGashaponOnceButton->SetActive(!EnableLucky());
  _playGashaponMultipleButton->SetActive(!EnableLucky());

  const auto look = [&](int times, int ticketPrice, int gemPrice) {
    ui::PriceLook price{.currency = Currency::Hard,
                        .amount = gemPrice,
                        .caption = LocalizationKey("luckyWheel.spin").GetLocalized(times)};
    // Tickets replace gems only if they cover the whole price, and the icon then marks the price
    // as one in tickets. The comparison of icons below relies on that.
    if (const auto ticket = wheel.RaffleTicketsData(); ticket && tickets >= ticketPrice) {
      price.amount = ticketPrice;
      price.icon = ticket->Thumbnail();
    }
    return price;
  };
  ui::PriceLook once = look(1, config.oneCoupons, config.oneHardCost);
  ui::PriceLook ten = look(10, config.tenCoupons, config.tenHardCost);
  // The old price is that of ten spins plus one more. With prices of 9 and 1 tickets it is 10. If
  // only the single spin is covered by tickets, and the gems are 450 and 50, it becomes 450 + 50 =
  // 500 and not 451.
  ten.oldAmount = ten.amount + once.amount;
  // The player has tickets for one spin, but not for ten. The full price of ten spins must then be
  // calculated in gems.
  if (static_cast<bool>(ten.icon) != static_cast<bool>(once.icon))
    ten.oldAmount = ten.amount + config.oneHardCost;
  // Must follow the sums above, because it drops the single price that they use.
  if (_metadata->isFreeCost) once = {.caption = once.caption};
  _playGashaponOnceButton->Show(once);
  _playGashaponMultipleButton->Show(ten);
  _playGashaponOnceTimeText->SetActive(!_metadata->isFreeCost && !EnableLucky());
  // The countdown runs from the last free spin: 08:00 plus 24 hours ends at 08:00 the next day. At
  // its end the manager is updated before the buttons are drawn, so that they can show the new
  // free spin.
  if (_playGashaponOnceTimeText->ActiveSelf())
    _playGashaponOnceTimeText->CountTo(
        _metadata->gashapon.freeNumTime.value_or(DateTime()).AddHours(config.freeNumUnLockHours),
        {.ended = [this] {
          App::GashaponManager().UpdateFreeCost();
          SetButtonInfo();
        }});

  if (!EnableLucky()) return;
  ui::PriceLook pack{.money = LocalizationKey("luckyWheel.paid").GetLocalized()};
  if (const Def<PackItemData> sold = App::Packs().Get(config.luck.buyPackId);
      sold && !_metadata->isHasOrder)
    pack = App::PriceLookOf(*sold->CreatePackItem());
  pack.caption = LocalizationKey("luckyWheel.pack").GetLocalized();
  // This comes last so that it wins over the pack's price: with the lucky hours over and no paid
  // spin waiting, nothing is for sale. Pressing the button then leads back to the ordinary wheel.
  if (!_metadata->isLuck && !_metadata->isHasOrder)
    pack = {.money = LocalizationKey("luckyWheel.usual").GetLocalized()};
  _buyButton->Show(pack);
  // With a limit of 5 and 3 used, 2 are left. A count above the limit shows 0, not a negative
  // number.
  _buyTipText->SetText(
      LocalizationKey("luckyWheel.luckyLeft")
          .GetLocalized(std::max(config.luck.timesLimit - _metadata->gashapon.luckNum, 0)));
  _luckyRemainingTimeText->SetActive(_metadata->isLuck);
  if (!_metadata->isLuck) return;
  // When the time runs out, the page keeps its lucky look and only the buttons change. During a
  // spin they are left to Play, which draws them at its end. The record is tested because the page
  // may have let go of it by then.
  _luckyRemainingTimeText->CountTo(_metadata->gashapon.luckTurnTime.value_or(DateTime())
                                       .AddHours(config.luck.activeDurationHours),
                                   {.ended = [this] {
                                     App::GashaponManager().UpdateLuckyOver();
                                     if (_metadata) _metadata->isLuck = false;
                                     if (!_running) SetButtonInfo();
                                   }});
}

// The start belongs to the event and the end does not, so of two events that meet at 12:00 only
// the second runs at 12:00. An event with an unreadable start is passed over. The pointer leads
// into the record, so it must not be kept once the record is replaced.
const GashaponEvent* GashaponWindow::RunningEvent() const {
  if (!_metadata) return nullptr;
  const DateTime now = App::ServerTime();
  for (const GashaponEvent& event : _metadata->gashaponConfig.events) {
    const auto start = DateTime::Parse(event.startDate);
    if (start && *start <= now && now < EndOf(event)) return &event;
  }
  return nullptr;
}

// Compares the theme due at this moment, that of the running event or else the default one, with
// the theme on the page. If they differ, it asks for new data and closes the page, since
// TakeRecord does not change themes on an open one. After false, the caller must stop.
bool GashaponWindow::CheckEventTime() {
  const GashaponEvent* event = RunningEvent();
  const UniqueId theme = event       ? event->themeId
                         : _metadata ? _metadata->gashaponConfig.defaultThemeId
                                     : UniqueId();
  if (_metadata && theme == GetCurTheme()) return true;
  App::GashaponManager().RefreshMetadata();
  App::ScreenManager()->Close(this);
  Tell("luckyWheel.themeEnded");
  return false;
}

bool GashaponWindow::PlayCheck() const {
  if (!_running) return true;
  Tell("luckyWheel.running");
  return false;
}

// The guard is kept in a field, so the page cannot be dismissed until StopRun empties it. Taps on
// the masked top bar run PlayCheck just for its message.
void GashaponWindow::StartRun() {
  _running = true;
  _guard = App::ScreenManager()->ForbidDismiss(*this);
  if (const auto bar = ui::Find<TopBar>()) bar->SetTopMask(true, [this] { PlayCheck(); });
}

// Does no harm without a run, and Show and Dismiss call it that way to clear up.
void GashaponWindow::StopRun() {
  _running = false;
  _guard = {};
  if (const auto bar = ui::Find<TopBar>()) bar->SetTopMask(false);
}

void GashaponWindow::PlayGashaponOnce() { Spin(false); }
void GashaponWindow::PlayGashaponMultiple() { Spin(true); }

void GashaponWindow::Spin(bool ten) {
  ui::Sounds().PlaySideBarButtons();
  if (!PlayCheck() || !CheckEventTime()) return;
  GashaponManager& wheel = App::GashaponManager();
  const HandlerResponses::GashaponConfig& config = _metadata->gashaponConfig;
  const int price = ten ? config.tenHardCost : config.oneHardCost;
  // The free spin counts for a single spin only; ten spins need enough tickets.
  const bool costsNoGems = (!ten && _metadata->isFreeCost) ||
                           wheel.RaffleTickets() >= (ten ? config.tenCoupons : config.oneCoupons);
  if (costsNoGems) return StartSpin(ten);
  if (App::UserProfile().HardCurrency() < price)
    return App::ShowShortage(Currency::Hard, price, "PlayGashapon");
  // The button shows a price in gems because the tickets have run out, so the player is asked
  // first.
  const LocalizationKey question(ten ? "purchase.spinTen" : "purchase.spinOnce");
  // Time passes while the question is open, so everything is checked again on the answer: the page
  // may be gone or hidden, a run may have begun, or the theme may have ended.
  App::Store().ConfirmPurchase(
      question.GetLocalized(), price, Currency::Hard, [self = Ref(this), ten] {
        if (self && self->ActiveInHierarchy() && self->PlayCheck() && self->CheckEventTime())
          self->StartSpin(ten);
      });
}

void GashaponWindow::StartSpin(bool ten) {
  // The run must begin before the request, because OnPlayed and the failure handler ignore answers
  // without one.
  StartRun();
  ClearRewardItems();  // Old prizes would look like those of this spin.
  ten ? App::GashaponManager().PlayGashaponMultiple() : App::GashaponManager().PlayGashaponOnce();
}

void GashaponWindow::BuyAndPlayGashaponOnce() {
  ui::Sounds().PlaySideBarButtons();
  if (!PlayCheck() || !CheckEventTime()) return;
  // The spin is noted with the manager before the test, so it counts even if the page was closed
  // or busy when the payment came through.
  const auto spin = [this] {
    App::GashaponManager().NoteLuckySpin();
    if (!_metadata || _running) return;  // The paid spin is kept for the next visit.
    _metadata->isHasOrder = true;
    StartRun();
    App::GashaponManager().PlayGashaponOnce();
  };
  // A spin that is already paid for goes ahead of the tests below, so it can be used after the
  // lucky hours or at the limit, without a second payment.
  if (_metadata->isHasOrder) return spin();
  const HandlerResponses::GashaponLuckConfig& luck = _metadata->gashaponConfig.luck;
  // With a limit of 5, the purchase is refused from luckNum 5 on.
  if (!_metadata->isLuck || luck.timesLimit <= _metadata->gashapon.luckNum) {
    Tell("luckyWheel.noLuckLeft");
    _gashaponType = GashaponType::Normal;
    return Refresh();
  }
  const Def<PackItemData> pack = App::Packs().Get(luck.buyPackId);
  if (!pack) return;
  // The wheel's index is copied now, because the record may be gone when the payment is reported.
  const auto paid = [spin, wheel = _metadata->randIndex] {
    Analytics::SendSuperLuckyWheelThinkingLogEvent(wheel);
    Analytics::BuySuperLuckyTurntableKochava();
    spin();
  };
  // The order's currency decides which path starts the spin. Points store the callback at placing,
  // and PointBuySuccedd runs it; other currencies run it at once when paid. The two tests exclude
  // each other, so one purchase does not spin twice. A failure drops the stored callback.
  App::Purchase(this, {.item = pack->CreatePackItem(),
                       .ask = Ask::Points,
                       .source = "PlayGashapon",
                       // A payment in points is confirmed by a separate request.
                       .placed =
                           [this, paid](const OrderPtr& order) {
                             if (order->Currency() == Currency::PointCurrency) _paidInPoints = paid;
                           },
                       .paid =
                           [paid](const OrderPtr& order) {
                             if (order->Currency() != Currency::PointCurrency) paid();
                           },
                       .failed = [this](const OrderPtr&) { _paidInPoints = nullptr; }});
}

void GashaponWindow::SkipAnimChange() {
  ui::Sounds().PlaySideBarButtons();
  Settings& settings = Service<Settings>();
  // The presence of the key is the setting, and its value is not read. Play looks at the toggle
  // once before the turn, so a change during the turn affects the next spin.
  if (settings.HasKey(SkipKey()))
    settings.DeleteKey(SkipKey());
  else
    settings.SetInt(SkipKey(), 0);
  _skipAnimToggle->SetActive(settings.HasKey(SkipKey()));
}

void GashaponWindow::ShowRules() {
  ui::Sounds().PlayPopUpOpen();
  ShowRule();
}

void GashaponWindow::ShowRule() {
  _rulePanel->SetActive(true);
  _rewardPreviewPanel->SetActive(false);
  _luckyRulePanel->SetActive(EnableLucky());
  _normalRulePanel->SetActive(!EnableLucky());
  // Lines from an earlier opening are removed first, or the list would grow each time.
  for (const auto& line : _normalRuleContent->Children()) {
    if (line->ActiveSelf()) line->Destroy();
  }
  _normalRuleContent->SetActive(!EnableLucky());
  if (EnableLucky()) return;
  std::vector<Reward> pool = CurrentRewardPool();
  // The pool comes sorted by priority, and the stable sort keeps that order among equal chances.
  // Chances of 20, 5 and 5 are listed as 5, 5, 20, with the rarest first.
  std::ranges::stable_sort(pool, {}, &Reward::preview);
  for (const Reward& reward : pool) {
    Text& line = Instantiate(*_normalRuleMessageItem, _normalRuleContent.Get());
    line.SetActive(true);
    line.SetText(fmt::format("<color=#{}>{}</color>:{}%", Gashapon::ColorOf(reward.rarity).ToHex(),
                             Gashapon::LineOf(reward.rewards), reward.preview));
  }
}

// The first of the pool is the top prize and also sits in the first cell, so that cell can show
// the tip. Timed gear opens in the workshop instead.
void GashaponWindow::RewardJump() {
  if (!PlayCheck() || _pool.empty()) return;
  const auto prize = Gashapon::PrizeOf(_pool.front().rewards);
  if (!prize) return;
  if (prize->Data().As<TimedGearData>())
    Destinations::ShowInWorkshop(prize->Data());
  else
    _turntableRewards.front()->ClickShowTips();
}

void GashaponTipsPopup::Wire(Wiring& w) { w.Control("Start", &GashaponTipsPopup::Back); }

void GashaponTipsPopup::Setup(float multiple, int hours) {
  _multiple->SetText(fmt::format("x{}", multiple));
  _about->SetText(LocalizationKey("luckyWheel.notice").GetLocalized(multiple, hours));
}

// Raised on every dismissal, whichever way the notice was closed, because the page waits for it to
// begin the change to lucky.
void GashaponTipsPopup::Dismiss() {
  Window::Dismiss();
  Closed.Raise();
}
