// The player's commanders.
#include "metagame/records/user/commanders.h"

#include "metagame/session/metagame_handler_client.h"

namespace Metagame = HandlerResponses::Metagame;

Reply<std::vector<Metagame::CommanderRoleResult>> MetagameHandlerClient::GetUserCommander() {
  // The list is taken from the answer's userCommanders member and not from the body as a whole.
  // Like the other requests of commanders here, it uses Turn::QueuedFirst, so keep the turn the
  // same when adding one.
  return Call<std::vector<Metagame::CommanderRoleResult>>(
      {.route = "metagame.commanderHandler.getUserCommander",
       .turn = Turn::QueuedFirst,
       .member = "userCommanders"});
}

TaskPtr<bool> MetagameHandlerClient::UnLockCommander() {
  // Gives only whether it succeeded. A caller that needs the commanders afterwards has to ask
  // GetUserCommander for them.
  return CallOk({.route = "metagame.commanderHandler.unLockCommander", .turn = Turn::QueuedFirst});
}

Reply<Metagame::TankCommanders> MetagameHandlerClient::SetCommanderGoToWar(UniqueId commanderId,
                                                                           UniqueId tankId) {
  // The answer is the same type of record that GetCommanderGoToWarDetail reads, so a caller can
  // handle the outcome of an assignment just as it handles a plain query.
  return Call<Metagame::TankCommanders>({.route = "metagame.commanderHandler.setTankCommander",
                                         .keys = {{"tankId", tankId}, {"commanderId", commanderId}},
                                         .turn = Turn::QueuedFirst});
}

Reply<Metagame::TankCommanders> MetagameHandlerClient::GetCommanderGoToWarDetail() {
  return Call<Metagame::TankCommanders>(
      {.route = "metagame.commanderHandler.getTankCommanders", .turn = Turn::QueuedFirst});
}

Reply<Metagame::CommanderFragmentExchangeResult> MetagameHandlerClient::CommanderFragmentExchange(
    UniqueId tokenId, int amount) {
  // The amount is sent as tokenNum without any check of its range here.
  return Call<Metagame::CommanderFragmentExchangeResult>(
      {.route = "metagame.commanderHandler.exchangeToken",
       .keys = {{"tokenId", tokenId}, {"tokenNum", amount}},
       .turn = Turn::QueuedFirst});
}

Reply<Metagame::ExperienceCardDataResult> MetagameHandlerClient::UseExperienceCard(
    UniqueId tokenId) {
  // Only the card's token id is sent. No commander is named in the request, so a caller cannot
  // choose one through this method.
  return Call<Metagame::ExperienceCardDataResult>(
      {.route = "metagame.commanderHandler.useCommanderCard",
       .keys = {{"tokenId", tokenId}},
       .turn = Turn::QueuedFirst});
}

TaskPtr<bool> MetagameHandlerClient::SetCommanderStarAndLevel(UniqueId roleId, int star,
                                                              int level) {
  // Star and level are sent unchecked, and the route is a debug one.
  return CallOk(
      {.route = "metagame.commanderHandler.debugSetCommander",
       .keys = {{"roleId", roleId}, {"star", star}, {"level", level}},
       .turn = Turn::QueuedFirst},
      [=] {
        // This runs after the method has returned, so the three values are captured by copy.
        Log::Info("<color=$ff0000>ChangeCommanderStarAndLevel=>,roleId:{},star:{},level:{}</color>",
                  roleId, star, level);
      });
}
