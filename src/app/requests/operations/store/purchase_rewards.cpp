// The rewards for a first purchase, and the piggy bank.
#include "app/session.h"
#include "metagame/records/events/check_in.h"
#include "metagame/records/store/orders.h"
#include "metagame/records/store/vip.h"
#include "metagame/records/user/user_state.h"
#include "metagame/session/metagame_handler_client.h"
#include "platform/environment/app_environment.h"

namespace Metagame = HandlerResponses::Metagame;
using HandlerResponses::PiggyBank;
using HandlerResponses::UserFirstPackRecharge;

Reply<UserFirstPackRecharge> MetagameHandlerClient::ActiveNewFirstPay() {
  // The spelling of this route, and of the one in GetFirstPayResponse, is part of what the server
  // is sent. Correcting it on this side alone would call another route.
  return Call<UserFirstPackRecharge>(
      {.route = "metagame.userHandler.activeFirstPackRechaarge", .turn = Turn::Queued},
      [](UserFirstPackRecharge& offer) {
        Log::Info("<color=#ff0000>triggerTime:{}</color>", WriteJson(offer.tirggerTime).ToString());
      });
}

Reply<Metagame::FirstPayRewards> MetagameHandlerClient::GetFirstPayResponse() {
  return Call<Metagame::FirstPayRewards>(
      {.route = "metagame.userHandler.claimFirstPackRechaarge", .turn = Turn::Queued},
      [](Metagame::FirstPayRewards& rewards) {
        // Logs how many days the answer lists, not which days they are.
        Log::Info("<color=#ff0000>claimDays:{}</color>", rewards.claimDays.size());
      });
}

TaskPtr<bool> MetagameHandlerClient::ViewPurchaseReward() {
  return ReportChange("metagame.userHandler.viewPurchaseReward", {});
}

Reply<PiggyBank> MetagameHandlerClient::GetPiggyBank() {
  return Call<PiggyBank>({.route = "metagame.metagameHandler.getPiggyBank", .turn = Turn::Queued});
}

TaskPtr<bool> MetagameHandlerClient::ChestPiggyFull(int amount, std::function<void()> finished) {
  // With UserKey::None the body names the player itself, by the environment's GUID under userId.
  const TaskPtr<bool> task = CallOk({.route = "metagame.userHandler.giveBankLoad",
                                     .keys = {{"bankLoad", amount}, {"userId", App::Env().GUID()}},
                                     .user = UserKey::None});
  // An empty std::function throws when it is called, so the callback is attached only if there is
  // one. The task is not passed on to it, so finished learns that the request has ended but not
  // how; a caller who needs the outcome must look at the returned task.
  if (finished) task->OnFinished([finished](auto&) { finished(); });
  return task;
}
