/*
 * Claims the rewards of the novice steps and of the kill task, and shows them in the garage. Each
 * claim has two halves: a handler bound to the app books the server's answer, and a routine of the
 * controller awaits the same request and displays it. ShowRewards fills the reveal popup,
 * FinishAdd completes it, and a tank is presented separately. The flag _receivingNoviceReward is
 * shared by all claims and by pack deliveries, and keeps a new claim from starting while one is
 * under way.
 */
#include "garage/rewards/claims/garage_home_claim_reward_controller.h"

#include "app/catalogue.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/offers/personal/tier_offer_rewards_deliver_controller.h"
#include "core/analytics/events/commerce/rewards.h"
#include "data/activity/activity.h"
#include "data/activity/kill_task.h"
#include "data/packs/item_factories.h"
#include "data/packs/pack_item_data.h"
#include "data/rewards/annexes.h"
#include "data/tunables/user_local_profile_data.h"
#include "events/event_state.h"
#include "events/missions/victory_gift.h"
#include "garage/chests/opening/chest_opening_view.h"
#include "garage/rewards/claims/missed_rewards.h"
#include "garage/rewards/claims/reward_display.h"
#include "garage/rewards/reveal/new_tank.h"
#include "garage/rewards/reveal/obtain_item_popup_view.h"
#include "metagame/records/events/timed_events.h"
#include "metagame/session/metagame_handler_client.h"
#include "profile/local_profile.h"
#include "ui/screens/keys.h"

LIVES_WITH_GARAGE(GarageHomeClaimRewardController);

namespace {

// Null for a step that the activity does not have.
const LocalAnnex* RewardOfStep(int id) {
  // The pointer leads into the activity's own data, so a caller that waits afterwards must copy
  // the reward first.
  const auto& steps = App::Activity()._noviceActivity.conditions;
  const auto step = std::ranges::find(steps, id, &User::NoviceActivityData::Reward::id);
  return step == steps.end() ? nullptr : &step->reward;
}

void ReportClaimedStep(int id) {
  // Step ids count from 0 and the analytics from 1: of 7 steps, the last has id 6 and is reported
  // as 7.
  if (id + 1 == std::ssize(App::Activity()._noviceActivity.conditions))
    Log::Info("The last step of the victory gift, {}, has been claimed", id);
  Analytics::ClaimNoviceReward(id + 1);
}

// The answers of both claims are booked when they arrive, because the player may have left the
// garage by then, and that ends the controller's routines.
void BookClaimed(const LocalAnnex& annex, std::span<const HandlerResponses::ChestRewards> chests) {
  App::UserProfile().ApplyEmailAnnex(annex, chests, false, false, {});
}

// Returns the request with the booking already attached. A routine that awaits it has only the
// display left to do.
Reply<HandlerResponses::NoviceRewardContent> ClaimStep(int id) {
  const auto request = App::GetMetagameHandlerClient().ClaimNoviceReward(id);
  request->OnFinished(&App::GetInstance(), [id](auto& ended) {
    const auto reply = ended.ResultOr(nullptr);
    // The server may have paid although its answer was lost.
    if (!reply) {
      App::ExpectMissedRewards();
      return App::ResyncServer();
    }
    const LocalAnnex* reward = RewardOfStep(id);
    // If the activity no longer has the step, an empty annex is booked, and the chests from the
    // reply still count.
    BookClaimed(reward ? *reward : LocalAnnex(), reply->rewards.chestRewards);
    ReportClaimedStep(id);
  });
  return request;
}

// The conditions that a claim of the kill task has collected, and their merged rewards.
struct CollectedConditions {
  CollectedConditions(const HandlerResponses::Metagame::OfferItem& task,
                      const std::vector<int>& before, const std::vector<int>& after) {
    for (const int id : after) {
      // Keeps what is new and drops repeats: with 1, 2 before and 1, 2, 4, 4 after, `ids` becomes
      // just 4, and its reward is merged once.
      if (std::ranges::count(before, id) + std::ranges::count(ids, id) > 0) continue;
      ids.push_back(id);
      for (const auto& condition : task.conditions) {
        // An id without a matching condition stays in `ids` but adds no reward.
        if (condition.id == id)
          Utils::EmailAnnexMerge(rewards, Utils::ConvertLocalAnnex(condition.reward));
      }
    }
  }
  std::vector<int> ids;
  LocalAnnex rewards;
};

Def<TankData> FirstTankOf(const LocalAnnex& annex) {
  // Entries can be null and are skipped. Further tanks are not presented, since the callers show
  // one.
  const auto tank =
      std::ranges::find_if(annex.tanks, [](const auto& one) { return one != nullptr; });
  return tank == annex.tanks.end() ? nullptr : *tank;
}

}  // namespace

// Keeps the flag set while a routine runs, however the routine ends.
struct GarageHomeClaimRewardController::Receiving {
  explicit Receiving(GarageHomeClaimRewardController* controller) : controller(controller) {
    controller->_receivingNoviceReward = true;
  }
  ~Receiving() {
    // The controller may be gone before its routine is torn down, so the reference is tested
    // before the flag is cleared.
    if (controller) controller->_receivingNoviceReward = false;
  }
  Ref<GarageHomeClaimRewardController> controller;
};

void GarageHomeClaimRewardController::TryClaimNoviceReward(bool claimAll) {
  const int id = App::Activity().TryGetVictoryGiftFristCanClaimId();
  // A negative id means that no step is ready. When all are claimed, the id serves only this test,
  // since that routine asks for each step itself.
  if (id < 0 || _receivingNoviceReward) return;
  Start(claimAll ? ClaimAllNoviceRewardTask() : ClaimNoviceRewardTask(id));
}

void GarageHomeClaimRewardController::TryClaimKillReward() {
  if (!_receivingNoviceReward) Start(ClaimAllKillRewardTask());
}

Routine GarageHomeClaimRewardController::ClaimNoviceRewardTask(int id) {
  const Receiving receiving(this);
  const auto reply = (co_await ClaimStep(id))->ResultOr(nullptr);
  if (!reply || !RewardOfStep(id)) co_return;
  // A copy, because the activity's data may change during the wait below.
  const LocalAnnex reward = *RewardOfStep(id);

  const auto popup = ui::Get<ObtainItemPopupView>();
  // Read once, so that leaving the window and updating the progress go by the same answer even if
  // the activity ends during the wait.
  const bool animates = App::Activity().NoviceActivityRunning();
  if (!animates) VictoryGift::LeaveWindow();
  // Without chests, ShowAnnex does the whole display. With chests, cards and chest contents are
  // put into one popup, which is then completed here.
  if (reply->rewards.chestRewards.empty()) {
    co_await App::ShowAnnex(reward, {});
  } else {
    ShowRewards(reward, reply->rewards.chestRewards);
    popup->FinishAdd();
  }
  // While the popup is revealing, the progress waits until it closes. Otherwise it moves at once.
  if (animates && popup->IsRevealing())
    popup->SetupCloseCallback([id] { VictoryGift::UpdateProgresCompelted({id}); });
  else if (animates)
    VictoryGift::UpdateProgresCompelted({id});
  // Both ways of showing the reward leave tanks out of the cards, so the tank is presented here.
  if (const Def<TankData> tank = FirstTankOf(reward)) Rewards::PresentNewTank(tank, false);
}

Routine GarageHomeClaimRewardController::ClaimAllNoviceRewardTask() {
  const Receiving receiving(this);
  std::vector<int> claimed;
  LocalAnnex gathered;
  ChestContents chestRewards;
  for (int id; (id = App::Activity().TryGetVictoryGiftFristCanClaimId()) >= 0;) {
    // Getting the same id again means that the activity has not moved on. Without this test the
    // loop could claim one step forever.
    if (std::ranges::count(claimed, id) > 0) break;
    const auto reply = (co_await ClaimStep(id))->ResultOr(nullptr);
    // A failure ends the loop but keeps what came before: if steps 0 and 1 succeed and 2 fails,
    // the rewards of 0 and 1 are still shown.
    if (!reply) break;
    claimed.push_back(id);
    if (const LocalAnnex* reward = RewardOfStep(id)) Utils::EmailAnnexMerge(gathered, *reward);
    std::ranges::copy(reply->rewards.chestRewards, std::back_inserter(chestRewards));
  }
  if (claimed.empty()) co_return;
  ShowRewards(gathered, chestRewards);
  co_await Reveal(FirstTankOf(gathered));
  VictoryGift::UpdateProgresCompelted(claimed);
}

Routine GarageHomeClaimRewardController::ClaimAllKillRewardTask() {
  if (!App::KillTaskData() || !App::Activity().NoviceActivityRunning()) co_return;
  // This snapshot holds the conditions collected before the claim. What the claim has added can
  // only be found by comparing the reply with it.
  const HandlerResponses::Metagame::EventData before = *App::KillTaskData();
  const KillTask::Step* ready = KillTask::FirstReadyStep(before);
  if (!ready) co_return;
  // These are copies, because a connect during the request replaces the game data.
  const KillTask::Rules task = *KillTask::RulesOf(before.eid);

  const Receiving receiving(this);
  // Used by both the booking and the display, so that they agree on the new conditions. It
  // captures copies, because the handler may run after this routine has ended.
  const auto collectedBy = [task, before](const HandlerResponses::Metagame::EventResult& reply) {
    return CollectedConditions(task, before.info.rewardCollected,
                               reply.events.info.rewardCollected);
  };
  const auto request = App::GetMetagameHandlerClient().ClaimEventReward(before.eid);
  request->OnFinished(&App::GetInstance(), [=, number = ready->id + 1](auto& ended) {
    const auto reply = ended.ResultOr(nullptr);
    if (!reply) return App::ExpectMissedRewards();
    Analytics::ClaimNoviceReward(number);
    // The index is looked up when the answer arrives, since the list may have changed meanwhile.
    // If the event is gone, the update is skipped and the rewards are still booked.
    if (const int index = FindEventContentIndex(before.eid); index >= 0) {
      App::EventContent()->events[index] = reply->events;
      App::EventContentUpdated().Raise();
    }
    BookClaimed(collectedBy(*reply).rewards, reply->chestRewards);
  });
  const auto reply = (co_await request)->ResultOr(nullptr);
  if (!reply) co_return;
  const CollectedConditions collected = collectedBy(*reply);
  ShowRewards(collected.rewards, reply->chestRewards);
  co_await Reveal(FirstTankOf(collected.rewards));
  // Comes after Reveal, so the progress moves once the cards have been closed.
  VictoryGift::UpdateKillTaskProgresCompelted(collected.ids);
}

// Completes the popup that ShowRewards has filled and waits for it to close, so that the tank does
// not appear over the cards.
Routine GarageHomeClaimRewardController::Reveal(Def<TankData> tank) {
  ui::Get<ObtainItemPopupView>()->FinishAdd();
  co_await WaitWhile(ObtainItemPopupView::IsOnScreen);
  if (tank) Rewards::PresentNewTank(tank, false);
}

// Only prepares the popup: the caller must complete it with FinishAdd. Without `rewards`, entries
// already in the popup are kept; otherwise they are replaced.
void GarageHomeClaimRewardController::ShowRewards(const std::optional<LocalAnnex>& rewards,
                                                  const ChestContents& chestRewards) {
  const auto popup = ui::Get<ObtainItemPopupView>();
  ObtainItemData& data = popup->ObtainData;
  if (rewards) {
    LocalAnnex shown = *rewards;
    shown.tanks.clear();  // The caller presents the tank after the cards.
    data = popup->ChangeToObtainItemData(shown);
  }
  if (chestRewards.empty()) return;
  if (data.ItemCount() > 0)
    popup->AddObtainItemData(data);
  else
    data.Add(CommonData(ItemType::SoftCurrency, 0));  // The popup opens only with an entry.
  popup->SetRewardDisplay(chestRewards);
}

// Gives -1 both when no event content is loaded and when the event is not in it.
int GarageHomeClaimRewardController::FindEventContentIndex(UniqueId eid) {
  if (!App::EventContent()) return -1;
  const auto& events = App::EventContent()->events;
  const auto found = std::ranges::find(events, eid, &HandlerResponses::Metagame::EventData::eid);
  return found == events.end() ? -1 : static_cast<int>(found - events.begin());
}

void GarageHomeClaimRewardController::DeliverPackItemDataRewards(const PackItem& item,
                                                                 bool newTank) {
  // The delivery is no routine of this controller, so the flag is set by hand. It stays set until
  // EndDelivery has finished.
  _receivingNoviceReward = true;
  const Def<PackItemData> pack = item.Data();
  const auto tankFactory = pack->FirstFactory<TankFactoryData>();
  // Stays null unless the tank is new and the pack has a tank factory, and then nothing is
  // presented.
  const Def<TankData> tank = newTank && tankFactory ? tankFactory->Info()._tankData : nullptr;
  const auto [hard, soft, tech] = App::AmountsOf(*pack);
  App::Get<TierOfferRewardsDeliverController>().DeliverRewards(
      pack, hard, soft, tech, [self = Ref(this), tank] {
        // The delivery may outlast the controller, which is why it is held by a reference and
        // tested. The tank is presented either way.
        if (self) self->Start(self->EndDelivery());
        if (tank) Rewards::PresentNewTank(tank, true);
      });
}

Routine GarageHomeClaimRewardController::EndDelivery() {
  // The flag is already set by now. What matters here is that the guard clears it when the routine
  // ends.
  const Receiving receiving(this);
  // Waits for both the cards and the chest view, since a delivery can show either. If neither is
  // open, the flag is released without delay.
  co_await WaitWhile([] {
    const auto chest = ui::Find<ChestOpeningView>();
    return ObtainItemPopupView::IsOnScreen() || (chest && chest->Active());
  });
}
