#include "events/check_in/check_in_rewards_manager.h"

#include "app/managers.h"
#include "app/menus/claim.h"
#include "app/requests/check_in.h"
#include "app/requests/chests.h"
#include "app/services.h"
#include "app/session.h"
#include "core/analytics/events/commerce/chests.h"
#include "core/analytics/events/commerce/rewards.h"
#include "garage/rewards/claims/missed_rewards.h"
#include "metagame/records/events/check_in.h"
#include "profile/amounts.h"
#include "profile/local_profile.h"
#include "ui/screen_manager.h"

LIVES_WITH_GARAGE(CheckInRewardsManager);

namespace {

constexpr int kBattlesBeforeEvent = 5;

// A reward that the player has not seen yet, because he has started a battle first.
struct UnseenReward {
  UniqueId player;
  CheckInRewardsManager::EventPtr event;
};

void KeepUnseen(const CheckInRewardsManager::EventPtr& event) {
  if (event && event->reward) Service<UnseenReward>() = {App::UserProfile().Id(), event};
}

// Only the first kind that the reward has is paid.
void BookEventReward(User::LocalProfile& player, const HandlerResponses::CheckInEvent& event) {
  const HandlerResponses::CheckInReward& reward = *event.reward;
  Analytics::MarkCheckInRewardClaimed(event.rewardsCollected, reward);
  if (reward.softCurrency > 0) {
    player.SetSoftCurrency(User::SaturatingAdd(player.SoftCurrency(), *reward.softCurrency));
  } else if (reward.hardCurrency > 0) {
    player.SetHardCurrency(User::SaturatingAdd(player.HardCurrency(), *reward.hardCurrency));
  } else if (event.chestRewards) {
    player.Reward(*event.chestRewards);
    App::GetInventory();
    Analytics::OpenChest(event.chestRewards->chestId, 0, *event.chestRewards);
  }
}

}  // namespace

ZRV::Modules::BasicRemoteConfig CheckInRewardsManager::GetConfig() {
  return ZRV::Modules::RemoteConfig::Get<ZRV::Modules::BasicRemoteConfig>("CheckInRewards");
}

bool CheckInRewardsManager::IsValid() const {
  return _data && _data->Active() && GetConfig().Enabled;
}

bool CheckInRewardsManager::HasUnseenReward() const { return IsValid() && _data->reward; }

void CheckInRewardsManager::OnCreated() {
  _player = App::UserProfile().Id();
  const UnseenReward unseen = std::exchange(Service<UnseenReward>(), {});
  if (unseen.player == _player) _data = unseen.event;
  App::ServerSyncDone().Bind(this, &CheckInRewardsManager::Fetch);
  // On a device's first start the configuration may come after the profile.
  ZRV::Modules::RemoteConfig::Changed().Bind(this, [this] {
    if (!_data) Fetch();
  });
  Fetch();
}

void CheckInRewardsManager::OnDestroyed() {
  if (App::IsValid()) KeepUnseen(_data);
}

void CheckInRewardsManager::Fetch() {
  // The player may have changed, because the menus stay open for a moment after a change of the
  // account.
  const UniqueId player = App::UserProfile().Id();
  if (std::exchange(_player, player) != player) _data = nullptr;
  if (App::UserProfile().Stats().Battles <= kBattlesBeforeEvent || !GetConfig().Enabled) return;
  // A profile that is loaded after the request holds the reward already.
  App::GetCheckInRewards()->OnFinished<Framework::Task<EventPtr>>(
      [self = Ref(this), player = Ref(&App::UserProfile())](Framework::Task<EventPtr>& request) {
        const EventPtr event = request.ResultOr(nullptr);
        if (event && event->reward && player == &App::UserProfile())
          BookEventReward(*player, *event);
        if (!event) {
          // The server may have paid although the connection broke.
          if (!App::IsMetagameConnected()) App::ExpectMissedRewards();
          return;
        }
        self ? self->OnFetched(event) : KeepUnseen(event);
      });
}

void CheckInRewardsManager::OnFetched(const EventPtr& event) {
  // A reconnect must not swallow a reward that is still to be shown.
  if (_data && _data->reward && !event->reward &&
      event->rewardsCollected == _data->rewardsCollected) {
    event->reward = _data->reward;
    event->chestRewards = _data->chestRewards;
  }
  _data = event;
  Changed.Raise();
  if (HasUnseenReward())
    App::ScreenManager()->EnqueueScreen(Screens::CheckInRewards, GameScreen::WindowPriority::High);
}
