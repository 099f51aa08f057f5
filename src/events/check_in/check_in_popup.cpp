/*
 * Runs the window of the seven-day check-in: the rewards of the days, the button that claims
 * today's, and a pack whose price depends on the number of check-ins. The shared check-in result
 * drives the display, and Refresh redraws from it while the window is shown. SignIn claims the
 * day, books the rewards and starts PlayRewards, which leads on to the popup of the pack. Coupons
 * won on the way wait as popups in the queue of the screen manager.
 */
#include "events/check_in/check_in_popup.h"

#include "app/menus/claim.h"
#include "app/requests/check_in.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/store/store.h"
#include "core/analytics/events/commerce/milestones.h"
#include "core/analytics/events/commerce/rewards.h"
#include "data/catalogue.h"
#include "data/missions/new_mission_data.h"
#include "data/packs/coupon_data.h"
#include "data/packs/pack_item_data.h"
#include "data/rewards/annexes.h"
#include "data/store/iap_id.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "events/check_in/check_in_day.h"
#include "events/check_in/check_in_packs.h"
#include "events/check_in/check_in_reward_item.h"
#include "events/event_state.h"
#include "events/missions/missions_manager.h"
#include "garage/rewards/claims/reward_display.h"
#include "garage/rewards/daily/check_in_pack_popup.h"
#include "garage/rewards/items/reward_looks.h"
#include "garage/rewards/popups/new_item_popup.h"
#include "metagame/records/events/check_in.h"
#include "profile/local_profile.h"
#include "ui/build.h"
#include "ui/garage_audio.h"
#include "ui/kit/animate.h"
#include "ui/kit/marks.h"
#include "ui/screen_manager.h"
#include "ui/windows/description_popup.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(CheckInPopup);

namespace {

using WeekPtr = std::shared_ptr<HandlerResponses::Metagame::CheckInResult>;

constexpr float kShakeSeconds = 0.6f;

// The day counts as claimed once its number is in the collected list.
bool IsSignedInToday(const HandlerResponses::Metagame::CheckInResult& result) {
  return std::ranges::count(result.collectedList, result.currentNumber) > 0;
}

// Empty if there is no pack at this position.
std::string PackPrice(size_t position) {
  const std::vector<Def<PackItemData>> packs = CheckInPacks();
  if (position >= packs.size() || !packs[position]) return {};
  // A pack without a store product has no price either, and so looks the same to the caller as a
  // missing pack.
  const Def<IapId> product = packs[position]->BaseStoreInfo().IapId();
  return product ? App::Store().GetPrice(*product) : "";
}

void BookCheckIn(const WeekPtr& result) {
  App::UserProfile().ApplyEmailAnnex(Utils::ConvertLocalAnnex(result->reward), result->chests,
                                     false, false, {});
  App::MissionsManager().UpDateNewMissionProgress(NewMissionType::NEWCLAIMSEVEN, 0);
  // Days are numbered from 0 in the result and from 1 in the event: the first day is sent as "1".
  Analytics::SendSevenDayThinkingLogEvent(std::to_string(result->currentNumber + 1));
}

}  // namespace

void CheckInPopup::Wire(Wiring& w) {
  w.Click(_buyButton, &CheckInPopup::SignIn);
  w.Click(_packButton, &CheckInPopup::OpenCheckInPackPopup);
  w.Click(_ruleButton, &CheckInPopup::ShowRule);
}

void CheckInPopup::OnCreated() {
  Window::OnCreated();
  App::CheckInResultUpdated().Bind(this, &CheckInPopup::Refresh);
  App::ServerSyncDone().Bind(this, [this] {
    // This comes before the check of _shown, because coupon popups can still be queued after the
    // window has been dismissed.
    DropCoupons();
    if (!_shown) return;
    // A connect drops the calendar. The window keeps showing the old one until it has the new.
    App::GetCheckinInfo(false)->OnFinished(this, [this](const auto& request) {
      // Without a result there is nothing to show, so the window closes.
      if (!request.ResultOr(nullptr)) Close();
    });
  });
}

void CheckInPopup::Show() {
  Window::Show();
  // Has to be set before Refresh, which returns early while the window is not shown.
  _shown = true;
  Refresh();
  // The close is put off with a delay of 0, so that it doesn't happen inside Show.
  if (!App::CheckInResult()) Invoke("Close", 0, [this] { Close(); });
}

void CheckInPopup::Dismiss() {
  // Stops Refresh, and the reveal of a claim that is still on its way, from working on a dismissed
  // window.
  _shown = false;
  Window::Dismiss();
}

void CheckInPopup::Close() {
  if (auto* screens = App::ScreenManager()) screens->Close(this);
}

// The last condition matters at the end of the calendar: with 7 of 7 rewards collected nothing is
// left, even if today's number is not in the list.
bool CheckInPopup::HasReward() {
  const WeekPtr& result = App::CheckInResult();
  return result && !IsSignedInToday(*result) &&
         result->collectedList.size() < result->rewards.size();
}

bool CheckInPopup::CanBuy() { return !IsCheckInPackBought(); }

void CheckInPopup::Refresh() {
  // A copy of the pointer, so the result stays alive here even if the shared one is replaced
  // during the redraw.
  const WeekPtr result = App::CheckInResult();
  if (!_shown || !result) return;
  if (std::ranges::count(result->collectedList, 0) > 0)
    Analytics::SignInOnTheSevenToFirstDayKochava();
  ShowDays(*result);
  ShowPrices(*result);
  ShowTimes(*result);
  _buyButton->SetActive(!IsSignedInToday(*result));
  _receivedObj->SetActive(IsSignedInToday(*result));
}

void CheckInPopup::ShowDays(const Result& result) {
  using Kind = PassportUtil::PassportRewardItemType;
  // The number of check-ins decides the state of a day, not the numbers in the list. After 2
  // check-ins, items 0 and 1 are received, and item 2 is available unless the player has already
  // signed in today.
  const size_t collected = result.collectedList.size();
  for (size_t day = 0; day < _items.size(); ++day) {
    std::optional<PassportUtil::RewardEntry> main;
    Def<PackCouponData> coupon;
    if (day < result.rewards.size()) {
      // A day's item shows the first reward that is not a coupon, with the coupon as an extra. A
      // day without such a reward, or beyond the end of the calendar, is hidden.
      for (const auto& entry :
           PassportUtil::GetList(Utils::ConvertLocalAnnex(result.rewards[day]), true)) {
        if (entry.kind == Kind::CashCoupons)
          coupon = entry.item.As<PackCouponData>();
        else if (!main)
          main = entry;
      }
    }
    CheckInRewardItem& item = *_items[day];
    item.SetActive(main.has_value());
    if (!main) continue;
    const RewardItemData reward = Rewards::ItemOf(*main);
    main->kind == Kind::Chests ? item.SetChestInfo(reward) : item.Setup(reward);
    if (coupon && day >= collected) item.SetCashCouponsInfo(*coupon);
    item.SetDay(static_cast<int>(day));
    item.SetReceived(day < collected);
    item.SetAvailable(day == collected && !IsSignedInToday(result));
  }
}

void CheckInPopup::ShowPrices(const Result& result) {
  // The pack at index 0 gives the full price, and the one at the number of check-ins gives the
  // current price: after 3 check-ins that is index 3. If both texts are equal, there is no
  // reduction and the original price is hidden.
  const std::string full = PackPrice(0), now = PackPrice(result.collectedList.size());
  _packPanel->SetActive(!now.empty() && CanBuy());
  _originalPriceText->SetText(full);
  _originalPriceText->SetActive(full != now);
  _exclusivePriceText->SetText(now);
}

void CheckInPopup::ShowTimes(const Result& result) {
  _nextDayTimeText->CountTo(NextCheckInDay(result));
  // An end date that can't be parsed is replaced by the current time, which leaves nothing to
  // count down.
  _timeText->CountTo(DateTime::Parse(result.endDate).value_or(App::ServerTime()),
                     {.ended = [this] { Close(); }});
}

void CheckInPopup::SignIn() {
  if (!_shown) return;
  App::Claim<WeekPtr>(this, {.button = _buyButton,
                             .forbidDismiss = true,
                             .request = [] { return App::GetCheckinInfo(true); },
                             .pay = BookCheckIn,
                             .reveal =
                                 [this](const WeekPtr& result) {
                                   // Coupons are queued even if the window has been dismissed
                                   // during the request. The animation needs the window.
                                   QueueCoupons(*result);
                                   if (_shown) Start(PlayRewards(result));
                                 }});
}

// The stamp and the reveal. Then the button of the pack shakes, and its popup shows the price fall.
Routine CheckInPopup::PlayRewards(std::shared_ptr<Result> result) {
  // The routine takes its own pointer to the result, because a reference would not be sure to last
  // across the waits.
  GameScreen::ScreenManager& screens = *App::ScreenManager();
  const int days = static_cast<int>(result->collectedList.size());
  {
    // The guard ends with this block. The wait further down needs CanDismiss, which the guard
    // would hold back.
    const GameScreen::DismissGuard guard = screens.ForbidDismiss(*this);
    // The list already includes today: after the third check-in it has 3 entries, and item 2
    // plays.
    if (days >= 1 && days <= std::ssize(_items)) _items[days - 1]->Play();
    ui::Sounds().PlayRewardSound();
    co_await Seconds{CheckInRewardItem::kClaimSeconds};
    co_await App::ShowAnnex(Utils::ConvertLocalAnnex(result->reward), result->chests);
  }
  if (!CanBuy() || !_packPanel->ActiveSelf()) co_return;
  // Other windows may still cover this one after the reveal. The shake waits until the player can
  // see the button.
  co_await WaitUntil([&] { return screens.IsOnTop(this) && screens.CanDismiss(); });
  const GameScreen::DismissGuard guard = screens.ForbidDismiss(*this);
  ui::Animate(*_packPicture, "shake");
  co_await Seconds{kShakeSeconds};
  ui::Get<CheckInPackPopup>()->PlayBargain();
  OpenCheckInPackPopup();
}

void CheckInPopup::OpenCheckInPackPopup() {
  if (!App::ScreenManager()->IsOnTop(this)) return;
  const auto popup = ui::Get<CheckInPackPopup>();
  // Buying the pack changes the price panel, so the window redraws when the popup closes. The
  // handler is bound for one closing, as the same popup is used again next time.
  popup->EventOnCloseTransitionStarted.BindOnce(this, &CheckInPopup::Refresh);
  App::ScreenManager()->AppendWindow(popup);
}

void CheckInPopup::ShowRule() {
  const auto popup = ui::Get<DescriptionPopup>();
  popup->SetDescriptionKeys({"checkIn.title", "checkIn.rules"});
  App::ScreenManager()->AppendWindow(popup);
}

void CheckInPopup::QueueCoupons(const Result& result) {
  for (const UniqueId id : result.reward.cashCoupons) {
    const Def<PackCouponData> coupon = Catalogue::Current().iapDiscountCashCoupons.Get(id);
    // An id that the catalogue doesn't know is skipped, and the other coupons still get their
    // popups.
    if (!coupon) continue;
    NewItemPopup& popup = ui::Build<NewItemPopup>(Object().Parent());
    popup.Setup(coupon);
    App::ScreenManager()->EnqueueWindow(&popup, GameScreen::WindowPriority::High);
    _newItemPopups.emplace_back(&popup);
  }
}

void CheckInPopup::DropCoupons() {
  // The exchange empties the list first, so a popup is not handled twice.
  for (const Ref<GameScreen::Window>& popup : std::exchange(_newItemPopups, {})) {
    // A popup that is already on screen is left for the player to close.
    if (!popup || popup->Active()) continue;
    // The popup leaves the queue before it is destroyed, so the queue doesn't keep a window that
    // is gone.
    App::ScreenManager()->DequeueWindow(popup);
    popup->Object().Destroy();
  }
}
