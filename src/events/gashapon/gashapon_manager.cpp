/*
 * Keeps the wheel's record, sends the requests for spins and chests, and books the answers into
 * the local profile. `RefreshMetadata` fetches a record, and `OnMetadata` puts it in place of the
 * old one, fills the feeds and schedules the next refresh. `Play` and `ClaimChest` go through
 * `App::Claim`: the `pay` step changes the record and the profile, and the `reveal` step raises
 * the events. A null `_metadata` means that the wheel is closed, so the public methods test it
 * before they read it.
 */
#include "events/gashapon/gashapon_manager.h"

#include "app/clock.h"
#include "app/menus/claim.h"
#include "app/overlays.h"
#include "app/services.h"
#include "app/session.h"
#include "app/sync/refresh.h"
#include "core/analytics/events/commerce/milestones.h"
#include "core/analytics/events/commerce/rewards.h"
#include "data/catalogue.h"
#include "data/customs/tank_trail_data.h"
#include "data/rewards/annexes.h"
#include "data/tokens/token_kinds.h"
#include "engine/base/log.h"
#include "events/gashapon/gashapon_window.h"
#include "events/gashapon/get_lottery_tickets_popup.h"
#include "garage/top_bar/top_bar.h"
#include "metagame/session/metagame_handler_client.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"

LIVES_WITH_APPLICATION(GashaponManager);
REFRESH_AFTER_SYNC(Gashapon, App::RefreshGashaponMetadata);

using HandlerResponses::GashaponResultType;

namespace {

constexpr float kReloadSeconds = 1;

// The lucky wheel's multiple is stored with its first prize.
float MultipleOf(const HandlerResponses::GashaponConfig& config, int index) {
  const auto& wheels = config.rewardLuckPool;
  // An index outside the list, or a wheel without prizes, gives 1, so that callers can use the
  // result as a factor without a test of their own.
  if (index < 0 || index >= std::ssize(wheels) || wheels[index].empty()) return 1;
  return wheels[index].front().rewardMultiple;
}

// Only logs a failed request. There is none if a request of the same kind is already running.
void LogFailure(const Framework::Task<>& request, std::string_view what) {
  if (request.Exception()) Log::Warning("{}: {}", what, request.Exception().Message());
}

void SpendTickets(UniqueId tickets, int amount) {
  User::Inventory& inventory = App::UserProfile().Inventory();
  inventory.TryRemove(inventory.Find<RaffleTicketsData::Item>(tickets), amount);
}

void Report(const HandlerResponses::GashaponResult& result, std::string_view type,
            const HandlerResponses::GashaponConfig& config, int luckyWheel) {
  const bool ten = type == GashaponManager::kTenTimes;
  if (ten) Analytics::LuckyCircleTenConsecutiveDrawsKochava();
  std::string_view kind = ten ? "Ten" : "One";
  int cost = 0;
  // A lucky spin matches none of these branches, so it is logged as "One" or "Ten" with a cost of
  // 0. Spins paid with coupons are all logged as "Coupons", and only the cost tells one from ten.
  if (result.gashaponType == GashaponResultType::hard) {
    cost = ten ? config.tenHardCost : config.oneHardCost;
  } else if (result.gashaponType == GashaponResultType::coupons) {
    kind = "Coupons";
    cost = ten ? config.tenCoupons : config.oneCoupons;
  } else if (result.gashaponType == GashaponResultType::free) {
    kind = "Free";
  }
  Analytics::SendLuckyWheelForTypeThinkingLogEvent(kind, cost);
  for (const auto& reward : result.rewards) {
    // Lucky prizes are logged with the index of their wheel, others with the kind of payment.
    if (result.gashaponType == GashaponResultType::luck)
      Analytics::SendGetSuperWheelRewardsThinkingLogEvent(reward.priority, luckyWheel);
    else
      Analytics::SendGetWheelRewardsThinkingLogEvent(kind, reward.priority);
  }
}

}  // namespace

void App::RefreshGashaponMetadata() {
  Log::Info("Refreshing gashapon metadata");
  GashaponManager().RefreshMetadata();
}

int GashaponManager::OneHardCost() const {
  return _metadata ? _metadata->gashaponConfig.oneHardCost : 0;
}
int GashaponManager::TenHardCost() const {
  return _metadata ? _metadata->gashaponConfig.tenHardCost : 0;
}
int GashaponManager::OneCouponsCost() const {
  return _metadata ? _metadata->gashaponConfig.oneCoupons : 0;
}
int GashaponManager::TenCouponsCost() const {
  return _metadata ? _metadata->gashaponConfig.tenCoupons : 0;
}
int GashaponManager::BroadcastHistoryNum() const {
  return _metadata ? _metadata->gashaponConfig.broadcastHistoryNum : 0;
}

float GashaponManager::LuckRewardMultiple() const {
  if (!_metadata || !_metadata->isLuck) return 1;
  return MultipleOf(_metadata->gashaponConfig, _metadata->randIndex);
}

float GashaponManager::LuckRewardMultipleForAnim() const {
  if (!_metadata) return _luckRewardMultipleForAnim;
  // A negative index is raised to 0, so that the first wheel's multiple is used instead of the 1
  // that `MultipleOf` would return for it.
  return MultipleOf(_metadata->gashaponConfig, std::max(_metadata->randIndex, 0));
}

Def<RaffleTicketsData> GashaponManager::RaffleTicketsData() const {
  if (!_metadata) return nullptr;
  return Catalogue::Current()
      .tankTokenDatas.Get(_metadata->gashaponConfig.tokenId)
      .As<::RaffleTicketsData>();
}

int GashaponManager::RaffleTickets() const {
  const User::Inventory& inventory = App::UserProfile().Inventory();
  return inventory.GetAmount(inventory.Find<::RaffleTicketsData::Item>(IdOf(RaffleTicketsData())));
}

// Searches only `rewardPool`; the prizes of the lucky wheels in `rewardLuckPool` do not count.
bool GashaponManager::HasCustomsById(UniqueId id) const {
  return _metadata &&
         std::ranges::any_of(_metadata->gashaponConfig.rewardPool, [id](const auto& reward) {
           return std::ranges::count(reward.rewards.patterns, id) > 0 ||
                  std::ranges::count(reward.rewards.decals, id) > 0;
         });
}

bool GashaponManager::HasCanClaimChest() const {
  if (!_metadata) return false;
  const HandlerResponses::GashaponCounters& player = _metadata->gashapon;
  // A chest counts if its target is reached and is not in `chestClaim`. With 30 spins, targets of
  // 10, 30 and 50, and 10 already claimed, the chest at 30 makes this true.
  return std::ranges::any_of(_metadata->gashaponConfig.chestReward, [&](const auto& chest) {
    return chest.target <= player.num && std::ranges::count(player.chestClaim, chest.target) == 0;
  });
}

// A refresh that is asked for during another one follows it, since the player's level may have
// changed meanwhile.
void GashaponManager::RefreshMetadata() {
  // The first caller sets the flag and goes on; later ones only leave a note for its callback.
  // However many calls come meanwhile, they lead to one further request.
  if (std::exchange(_isRefreshing, true)) {
    _refreshAgain = true;
    return;
  }
  // A reload still waiting for its pause would only ask for the same record again.
  _reload.Stop();
  using Answer = std::shared_ptr<GashaponMetadata>;
  App::GetMetagameHandlerClient().GetGashaponMetadata()->OnFinished<Framework::Task<Answer>>(
      [self = Ref(this)](Framework::Task<Answer>& request) {
        // The manager may be gone by the time the answer comes.
        if (!self) return;
        // This has to be cleared before `RefreshMetadata` is called again below. Otherwise that
        // call would only set `_refreshAgain`, and no request would start any more.
        self->_isRefreshing = false;
        LogFailure(request, "The lucky wheel could not be refreshed");
        self->OnMetadata(request.ResultOr(nullptr));
        if (std::exchange(self->_refreshAgain, false)) self->RefreshMetadata();
      });
}

// If the wheel is closed to the player, the server sends an empty list of prizes.
void GashaponManager::OnMetadata(std::shared_ptr<GashaponMetadata> metadata) {
  _gashaponPrizes.clear();
  _gashaponPrizesFotLuck.clear();
  // A failed request arrives here as null and is treated like a closed wheel. `AwaitNextTheme` is
  // not reached, so a refresh that was scheduled earlier still takes place.
  if (!metadata || metadata->gashaponConfig.rewardPool.empty()) {
    _metadata = nullptr;
    return GashaponMetadataFailedToRefresh.Raise();
  }
  // The record has to be in place before the feeds are filled, because `BroadcastHistoryNum` reads
  // their limit from it.
  _metadata = std::move(metadata);
  const auto keep = [this](const std::vector<Prize>& from, std::deque<Prize>& to) {
    for (const Prize& prize : from) {
      // Pushing to the front turns the order round: with a limit of 3, the list A, B, C is kept as
      // C, B, A.
      if (std::ssize(to) < BroadcastHistoryNum()) to.push_front(prize);
    }
  };
  keep(_metadata->gashaponPrizes, _gashaponPrizes);
  keep(_metadata->gashaponLuckPrizes, _gashaponPrizesFotLuck);
  AwaitNextTheme();
  // Raised last, so that listeners find the record and both feeds filled.
  GashaponMetadataRefreshed.Raise();
}

// Refreshes when the next event begins or ends, because each event has its own prizes.
void GashaponManager::AwaitNextTheme() {
  constexpr double kMargin = 1;  // The client's idea of the server's time may be a little ahead.
  DateTime next = DateTime::Max();
  for (const auto& event : _metadata->gashaponConfig.events) {
    for (const std::string& text : {event.startDate, event.endDate}) {
      const DateTime date = DateTime::Parse(text).value_or(DateTime());
      // Only dates still to come count. At 10:00, with one event ending at 12:00 and another
      // beginning at 15:00, `next` becomes 12:00:01. The record fetched then leads to the refresh
      // for 15:00.
      if (date > App::ServerTime()) next = std::min(next, date.AddSeconds(kMargin));
    }
  }
  // The old routine is stopped even if no date lies ahead, or it would still refresh at a time
  // taken from the previous record.
  _nextTheme.Stop();
  if (next != DateTime::Max()) _nextTheme = Start(RefreshAt(next));
}

// Compares the time every second instead of waiting once, because the computer may have been
// asleep.
Routine GashaponManager::RefreshAt(DateTime time) {
  while (App::ServerTime() < time) co_await Seconds{1};
  RefreshMetadata();
}

// Changes only the player's part; prices, prizes and events stay as they are until a refresh. The
// record is changed in place, so whoever holds the pointer from `Record` sees the new state too.
void GashaponManager::Apply(const HandlerResponses::GashaponDataBase& state) {
  if (!_metadata) return;
  _metadata->gashapon = state.gashapon;
  _metadata->isFreeCost = state.isFreeCost;
  _metadata->isLuck = state.isLuck;
  _metadata->isHasOrder = state.isHasOrder;
}

// The prices and the multiple are those of the time at which the spin was asked for.
void GashaponManager::Play(std::string_view type) {
  // Without a record there are no prices to book, so the spin fails at once and no request is
  // sent.
  if (!_metadata) return GashaponFailedToPlay.Raise();
  using Answer = std::shared_ptr<GashaponResult>;
  App::Claim<Answer>(
      this, {.id = "lucky wheel",
             .request = [type] { return App::GetMetagameHandlerClient().GetGashapon(type); },
             .pay =
                 [this, type, asked = _metadata](const Answer& result) {
                   // `asked` shares ownership of the record, so its config stays valid even if a
                   // refresh replaces or drops `_metadata` before the answer comes.
                   Apply(*result);
                   // An answer with a negative index leaves the last wheel in place, and
                   // `LuckRewardMultipleForAnim` goes on using it.
                   if (_metadata && result->randIndex >= 0)
                     _metadata->randIndex = result->randIndex;
                   Book(*result, type, asked->gashaponConfig);
                 },
             .reveal =
                 [this, type, asked = _metadata](const Answer& result) {
                   // Listeners hear of an answer without prizes as a failed spin, although `pay`
                   // has taken over its state all the same.
                   if (result->rewards.empty())
                     GashaponFailedToPlay.Raise();
                   else
                     GashaponPlayed.Raise(*result, type);
                   Report(*result, type, asked->gashaponConfig,
                          _metadata ? _metadata->randIndex : 0);
                   RefreshTopBar();
                 },
             .failed =
                 [this] {
                   GashaponFailedToPlay.Raise();
                   RefreshTopBar();
                 }});
}

void GashaponManager::Book(const GashaponResult& result, std::string_view type,
                           const Config& config) {
  const bool lucky = result.gashaponType == GashaponResultType::luck;
  // On a lucky wheel with a multiple of 3, each reward is merged three times. A fraction is cut
  // off, so 2.5 books it twice. The index is taken from the answer and not from the record, and a
  // negative one counts as 0.
  const int times = lucky ? TruncateToInt(MultipleOf(config, std::max(result.randIndex, 0))) : 1;
  LocalAnnex prizes;
  for (const auto& reward : result.rewards) {
    for (int time = 0; time < times; ++time)
      Utils::EmailAnnexMerge(prizes, Utils::ConvertLocalAnnex(reward.rewards));
  }
  User::LocalProfile& player = App::UserProfile();
  player.ApplyEmailAnnex(prizes, result.chestRewards, false, false, "Gashopon");
  // Prizes are booked in either case, but the price is taken off only if the answer says that the
  // spin cost something. Free and lucky spins match neither branch below.
  if (!result.isCost) return;
  const bool ten = type == kTenTimes;
  if (result.gashaponType == GashaponResultType::hard)
    player.SetHardCurrency(player.HardCurrency() - (ten ? config.tenHardCost : config.oneHardCost));
  else if (result.gashaponType == GashaponResultType::coupons)
    SpendTickets(config.tokenId, ten ? config.tenCoupons : config.oneCoupons);
}

void GashaponManager::ClaimChest(int target) {
  if (!_metadata) return;
  // The contents are copied now, because a refresh may replace the record before the answer comes.
  HandlerResponses::Email::Annex annex;
  const auto& chests = _metadata->gashaponConfig.chestReward;
  const auto chest =
      std::ranges::find(chests, target, &HandlerResponses::GashaponChestReward::target);
  // An unknown target is still sent to the server. The annex then stays empty, only the answer's
  // own chest rewards are booked, and nothing is logged for analytics.
  const bool isKnown = chest != chests.end();
  if (isKnown) annex = chest->rewards;
  using Answer = std::shared_ptr<GashaponResult>;
  App::Claim<Answer>(
      this,
      {.id = "lucky wheel chest",
       .request = [target] { return App::GetMetagameHandlerClient().GashaponClaimChest(target); },
       .pay =
           [this, annex](const Answer& result) {
             Apply(*result);
             App::UserProfile().ApplyEmailAnnex(Utils::ConvertLocalAnnex(annex),
                                                result->chestRewards, false, false, "Gashopon");
           },
       .reveal =
           [this, annex, isKnown, target](const Answer& result) {
             GashaponClaimChest.Raise(annex, result->chestRewards);
             if (isKnown) Analytics::SendGetExtraWheelBoxThinkingLogEvent(target);
             RefreshTopBar();
           },
       .failed = [this] { GashaponClaimChestFailed.Raise(); }});
}

void GashaponManager::JoinGashaponBroadcast() {
  App::GetMetagameHandlerClient().JoinGashaponBroadcast()->OnFinished([](Framework::Task<>& task) {
    LogFailure(task, "The feed of the lucky wheel could not be joined");
  });
}

void GashaponManager::LeaveGashaponBroadcast() {
  App::GetMetagameHandlerClient().LeaveGashaponBroadcast()->OnFinished([](Framework::Task<>& task) {
    LogFailure(task, "The feed of the lucky wheel could not be left");
  });
}

void GashaponManager::NoteLuckySpin() {
  // Changes only the local record; the next answer or refresh overwrites it with the server's
  // state.
  if (_metadata) _metadata->isHasOrder = true;
}

// If the device's clock is ahead of the server's, the answer undoes the change and these are called
// again. `Reload` pauses before each request, so that the server is not asked all the time.
void GashaponManager::UpdateLuckyOver() {
  // Once the flag has changed, further calls do nothing until an answer sets it back. A caller
  // that tests the time again and again thus starts a single reload. `UpdateFreeCost` works in the
  // same way.
  if (!_metadata || !_metadata->isLuck) return;
  _metadata->isLuck = false;
  Reload();
}

void GashaponManager::UpdateFreeCost() {
  if (!_metadata || _metadata->isFreeCost) return;
  _metadata->isFreeCost = true;
  Reload();
}

void GashaponManager::Reload() {
  // Both callers have tested `_metadata`, so it is read here without a test. The theme has to be
  // noted now, since the refresh may replace the record.
  _oldTheme = _metadata->gashaponConfig.themeId;
  _reload.Stop();
  // The manager is passed as a parameter and not captured. A coroutine keeps its parameters in its
  // own frame, whereas the captures of this temporary lambda are gone after the statement, long
  // before the pause ends.
  _reload = Start([](Ref<GashaponManager> self) -> Routine {
    co_await Seconds{kReloadSeconds};
    self->RefreshMetadata();
  }(this));
}

void GashaponManager::AddGashaponPrize(Prize prize) {
  // The newest prize goes to the front, and the oldest ones drop out at the back. While the wheel
  // is closed the limit is 0, so the prize is removed again at once, though the event is still
  // raised.
  _gashaponPrizes.push_front(std::move(prize));
  while (std::ssize(_gashaponPrizes) > BroadcastHistoryNum()) _gashaponPrizes.pop_back();
  GashaponPrizesRefreshed.Raise();
}

void GashaponManager::AddGashaponPrizeForLuck(Prize prize) {
  _gashaponPrizesFotLuck.push_front(std::move(prize));
  while (std::ssize(_gashaponPrizesFotLuck) > BroadcastHistoryNum())
    _gashaponPrizesFotLuck.pop_back();
  GashaponPrizesRefreshedForLuck.Raise();
}

void GashaponManager::RefreshTopBar() {
  // An answer can arrive while no top bar exists.
  const auto bar = ui::Find<TopBar>();
  if (!bar) return;
  if (auto* top = App::ScreenManager()->Top()) bar->CheckBackActive(*top);
  bar->UpdateRaffleTickets();
}

void GashaponManager::ShowScreen() {
  if (!IsEnable()) return App::ShowMessage(LocalizationKey("inventory.drawClosed").GetLocalized());
  App::ScreenManager()->ShowScreen(Screens::Gashapon);
}

void GashaponManager::ShowGetTicketsPopup() {
  ui::Sounds().PlayPopUpOpen();
  App::ScreenManager()->AppendWindow(ui::Get<GetLotteryTicketsPopup>());
}
