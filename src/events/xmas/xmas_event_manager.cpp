#include "events/xmas/xmas_event_manager.h"

#include <charconv>

#include "app/clock.h"
#include "app/managers.h"
#include "app/menus/claim.h"
#include "app/requests/check_in.h"
#include "app/requests/chests.h"
#include "app/services.h"
#include "app/session.h"
#include "data/chests/crates.h"
#include "events/xmas/xmas_event_window.h"
#include "garage/bottom_bar/garage_botton_bar.h"
#include "garage/home/garage_home.h"
#include "garage/rewards/claims/missed_rewards.h"
#include "metagame/records/clans/clan_war.h"
#include "platform/remote_config/remote_config.h"
#include "profile/amounts.h"
#include "profile/local_profile.h"
#include "ui/screen_hooks.h"
#include "ui/screen_manager.h"

LIVES_WITH_GARAGE(XmasEventManager);

using HandlerResponses::XmasEventBigReward;
using HandlerResponses::XmasEventReward;

namespace {

constexpr int kBattlesBeforeXmas = 5;

bool IsSwitchedOn() {
  return ZRV::Modules::RemoteConfig::Get<ZRV::Modules::BasicRemoteConfig>("XmasEvent").Enabled;
}

bool IsMoney(const XmasEventReward& reward) {
  return reward.softCurrency > 0 || reward.hardCurrency > 0;
}

bool HoldsAnything(const XmasEventReward& reward) { return IsMoney(reward) || CrateOf(reward); }

// Only the first kind that the reward has is paid.
void BookMoney(const XmasEventReward& reward) {
  User::LocalProfile& player = App::UserProfile();
  if (reward.softCurrency > 0)
    player.SetSoftCurrency(User::SaturatingAdd(player.SoftCurrency(), *reward.softCurrency));
  else if (reward.hardCurrency > 0)
    player.SetHardCurrency(User::SaturatingAdd(player.HardCurrency(), *reward.hardCurrency));
}

bool IsHomeFree() {
  const GameScreen::ScreenManager* screens = App::ScreenManager();
  const ui::PopupGate& gate = Service<ui::PopupGate>();
  return screens && screens->Count() == 1 && screens->IsActiveScreen(Screens::GarageHome) &&
         !gate.TutorialRunning() && !gate.ReceivingReward();
}

// The number in the key of a big reward, such as "big_2".
int IndexOf(std::string_view key) {
  int index = 0;
  const std::string_view number = key.substr(std::min(key.find('_') + 1, key.size()));
  std::from_chars(number.data(), number.data() + number.size(), index);
  return std::max(index, 0);
}

// A reward that the player has not seen yet, because he has started a battle first.
struct UnseenGift {
  UniqueId player;
  XmasEventManager::EventPtr event;
  XmasEventManager::Chests chests;
};

UnseenGift& UnseenOf(UniqueId player) {
  UnseenGift& unseen = Service<UnseenGift>();
  if (unseen.player != player) unseen = {.player = player};
  return unseen;
}

// Whether the window has opened by itself since the program's start.
struct XmasOfThisRun {
  bool wasOpened = false;
};

}  // namespace

bool XmasEventManager::IsValid() const {
  if (!_data || !_data->enabled) return false;
  const TimeSpan since = App::ServerTime() - _data->startDate;
  return since > TimeSpan::Zero() &&
         since < TimeSpan::FromDays(static_cast<double>(_data->rewards.size()));
}

bool XmasEventManager::HasReward() const { return _data && HoldsAnything(_data->reward); }

bool XmasEventManager::HasUnseen() const { return HasReward() || !_chests.empty(); }

bool XmasEventManager::HasBigReward() const {
  if (!_data) return false;
  const auto isBig = [](const std::string& key) { return key.starts_with("big_"); };
  const auto& collected = _data->collectedRewards;
  const auto days = std::ranges::count_if(collected, std::not_fn(isBig));
  for (size_t index = 0; index < _data->bigRewards.size(); ++index) {
    if (days >= _data->bigRewards[index].nCheckins.value_or(0) &&
        std::ranges::count(collected, "big_" + std::to_string(index)) == 0)
      return true;
  }
  return false;
}

XmasEventManager::Chests XmasEventManager::TakeReward() {
  if (_data) _data->reward = {};
  return std::exchange(_chests, {});
}

void XmasEventManager::OnCreated() {
  _player = App::UserProfile().Id();
  if (UnseenGift unseen = std::exchange(Service<UnseenGift>(), {}); unseen.player == _player) {
    _data = std::move(unseen.event);
    _chests = std::move(unseen.chests);
  }
  App::ServerSyncDone().Bind(this, &XmasEventManager::OnServerSyncDone);
  // On a device's first start the configuration may come after the profile.
  ZRV::Modules::RemoteConfig::Changed().Bind(this, [this] {
    if (!_data) OnServerSyncDone();
  });
  OnServerSyncDone();
  OnGarageHomeShown();
}

void XmasEventManager::OnDestroyed() {
  if (App::IsValid() && HasUnseen())
    Service<UnseenGift>() = {App::UserProfile().Id(), _data, _chests};
}

void XmasEventManager::OnGarageHomeShown() {
  if (!App::ScreenManager()) return;
  auto& opened = ui::Get<GarageBottonBar>()->EventOnOpenTransitionFinished;
  opened.Bind(this, [this] { OnGarageHomeTransitioned(); });
}

void XmasEventManager::OnGarageHomeTransitioned() {
  if (!IsValid()) return;
  // No button opens this window. If the player has left a big reward in it, the window opens again
  // after the next start of the program.
  const bool isLeft = !Service<XmasOfThisRun>().wasOpened && HasBigReward();
  if ((HasUnseen() || isLeft) && !_opening.IsRunning()) _opening = Start(OpenAtHome());
}

// A popup or a lesson may come first.
Routine XmasEventManager::OpenAtHome() {
  do co_await Seconds{1};
  while (!IsHomeFree());
  // These crates were opened when their reward had been shown already.
  if (!HasReward() && HasUnseen()) co_return XmasEventWindow::HandOut(TakeReward());
  Service<XmasOfThisRun>().wasOpened = true;
  App::ScreenManager()->ShowScreen(Screens::XmasEvent);
}

void XmasEventManager::OnServerSyncDone() {
  // The player may have changed, because the menus stay open for a moment after a change of the
  // account.
  if (const UniqueId player = App::UserProfile().Id(); std::exchange(_player, player) != player) {
    _data = nullptr;
    _chests.clear();
  }
  if (App::UserProfile().Stats().Battles <= kBattlesBeforeXmas || !IsSwitchedOn()) return;
  // A profile that is loaded after the request holds the reward already.
  App::GetXmasEvent()->OnFinished<Framework::Task<EventPtr>>(
      [id = _player, player = Ref(&App::UserProfile())](Framework::Task<EventPtr>& request) {
        const EventPtr event = request.ResultOr(nullptr);
        if (!event) {
          // The server may have paid although the connection broke.
          if (!App::IsMetagameConnected()) App::ExpectMissedRewards();
          return;
        }
        const bool isNew = player == &App::UserProfile();
        if (auto* manager = App::Find<XmasEventManager>()) {
          if (isNew) manager->Book(event->reward);
          return manager->OnFetched(event);
        }
        // The player has started a battle. The server sends a crate again with the next calendar.
        if (!IsMoney(event->reward)) return;
        if (isNew) BookMoney(event->reward);
        UnseenOf(id).event = event;
      });
}

void XmasEventManager::OnFetched(const EventPtr& event) {
  // A reconnect must not swallow a reward that is still to be shown.
  if (HasReward() && !HoldsAnything(event->reward) && event->dayIndex == _data->dayIndex)
    event->reward = _data->reward;
  _data = event;
  _nextDay.Stop();
  // The server's day may begin slightly later, so the request may have to be repeated. At least 30
  // seconds pass between two requests.
  const DateTime nextDay = event->startDate.AddDays(event->dayIndex + 1).AddSeconds(1);
  if (IsValid()) _nextDay = Start(FetchAt(std::max(nextDay, App::ServerTime().AddSeconds(30))));
  Changed.Raise();
  OnGarageHomeTransitioned();
}

Routine XmasEventManager::FetchAt(DateTime time) {
  while (App::ServerTime() < time) co_await Seconds{1};
  OnServerSyncDone();
}

void XmasEventManager::Book(const XmasEventReward& reward) {
  BookMoney(reward);
  if (!IsMoney(reward) && CrateOf(reward)) ClaimCrates();
}

// If this fails, the server keeps the unopened crates, and sends today's crate again with the next
// calendar.
void XmasEventManager::ClaimCrates() {
  using Answer = std::shared_ptr<HandlerResponses::Clans::ClanWarRewards>;
  const auto pay = [id = _player](const Answer& answer) {
    for (const auto& chest : answer->rewards) App::UserProfile().Reward(chest);
    App::GetInventory();
    auto* manager = App::Find<XmasEventManager>();
    // If today's reward has been shown before the answer came, the crates are handed out here.
    if (manager && !manager->HasReward()) return XmasEventWindow::HandOut(answer->rewards);
    Chests& unseen = manager ? manager->_chests : UnseenOf(id).chests;
    unseen.insert(unseen.end(), answer->rewards.begin(), answer->rewards.end());
  };
  App::Claim<Answer>(this, {.id = "Christmas crates",
                            .request = [] { return App::ClaimXmasRewards(); },
                            .pay = pay,
                            // The server may have opened the crates although its answer was lost.
                            // The client reconnects only once, because a refusal would otherwise
                            // make it reconnect again and again.
                            .failed =
                                [this] {
                                  if (!std::exchange(_hasResynced, true)) App::ResyncServer();
                                }});
}

void XmasEventManager::CollectBigReward() {
  using Answer = std::shared_ptr<XmasEventBigReward>;
  const auto pay = [](const Answer& answer) {
    auto* manager = App::Find<XmasEventManager>();
    manager ? manager->Book(answer->reward) : BookMoney(answer->reward);
  };
  App::Claim<Answer>(this, {.id = "Christmas big reward",
                            .request = [] { return App::CollectXmasBigReward(); },
                            .accepts = [](const Answer& answer) { return !answer->key.empty(); },
                            .pay = pay,
                            .reveal =
                                [this](const Answer& answer) {
                                  if (_data) _data->collectedRewards.push_back(answer->key);
                                  if (const auto window = ui::Find<XmasEventWindow>())
                                    window->CollectedBigReward(IndexOf(answer->key));
                                },
                            // The server may have paid, and only its answer was lost.
                            .failed = [] { App::ResyncServer(); }});
}
