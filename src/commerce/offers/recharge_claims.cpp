// Collects the steps of a recharge event that the player has reached and not collected in time.
#include "app/managers.h"
#include "app/menus/claim.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/offers/remote/special_remote_offer_manager.h"
#include "garage/rewards/claims/reward_display.h"
#include "metagame/records/clans/clan_gifts.h"
#include "metagame/records/store/special_offer.h"
#include "metagame/session/metagame_handler_client.h"

class RechargeClaims final : public Component {
  using Offer = HandlerResponses::SpecialRemoteOffer;

  void OnCreated() override {
    App::SpecialRemoteOfferManager().RechargeRefreshed.Bind(this, &RechargeClaims::Follow);
    Follow();
  }

  // The server only sends running events. So the last event is kept until it has disappeared, and
  // its rewards are claimed then. If that happens during a battle, the claim waits for the menus,
  // where the player can see the prizes.
  void Follow() {
    auto running = App::SpecialRemoteOfferManager().ActiveRecharge();
    const bool over = _last && (!running || running->id != _last->id);
    if (over && !App::ScreenManager()) return;
    if (over) ClaimAccRechargeRewards(*_last);
    _last = std::move(running);
  }

  void ClaimAccRechargeRewards(const Offer& ended) {
    if (!ended.dyData || !ended.dyData->recharge) return;
    const auto& [points, received, total] = *ended.dyData->recharge;
    for (const auto& step : ended.gears) {
      if (static_cast<float>(points) >= step.target &&
          std::ranges::count(received, step.target) == 0)
        ClaimStep(ended.stateId, step);
    }
  }

  // If the claim fails, the other steps are still claimed. The rewards are added to the popup that
  // is already open.
  void ClaimStep(UniqueId state, const HandlerResponses::SpecialOfferGears& step) {
    using Answer = std::shared_ptr<HandlerResponses::Clans::OfferRewards>;
    App::Claim<Answer>(
        this, {.id = fmt::format("recharge {} {}", state.ToString(), step.target),
               .request =
                   [=] {
                     return App::GetMetagameHandlerClient().ClaimAccumulativeActivityReward(
                         state, step.target);
                   },
               .pay =
                   [rewards = step.rewards](const Answer& answer) {
                     App::ClaimEmailAnnexRewards(rewards, answer->chestRewards, "AccRecharge");
                   }});
  }

  SpecialRemoteOfferManager::OfferPtr _last;
};

LIVES_WITH_APPLICATION(RechargeClaims);
