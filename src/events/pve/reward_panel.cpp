/*
 * Turns an annex, a tier's chest or a list of random tokens into reward looks, which one private
 * Show draws on a growing pool of tiles. Each setup call replaces what the panel displayed before.
 */
#include "events/pve/reward_panel.h"

#include "data/catalogue.h"
#include "data/rewards/annexes.h"
#include "data/tokens/token_kinds.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"
#include "events/pve/commander_replica_manager.h"
#include "garage/rewards/items/reward_looks.h"

REGISTER_COMPONENT(CommanderModeRewardPanel);

void CommanderModeRewardPanel::Show(const std::vector<ui::RewardLook>& looks) {
  // Tiles are added but never removed: after a call with five looks, a call with two reuses tiles
  // 0 and 1 and hides 2 to 4.
  while (_tiles.size() < looks.size())
    _tiles.emplace_back(&Instantiate(_tile, _tile->Object().Parent()));
  for (size_t i = 0; i < _tiles.size(); ++i) {
    _tiles[i]->SetActive(i < looks.size());
    if (i < looks.size()) _tiles[i]->Show(looks[i]);
  }
}

void CommanderModeRewardPanel::Setup(const LocalAnnex& rewards) { Show(Rewards::LooksOf(rewards)); }

void CommanderModeRewardPanel::SetupChest(int tier) {
  const auto* campaign = App::CommanderReplicaManager().ChosenCampaign();
  // With no campaign chosen, a default annex is converted instead.
  Setup(Utils::ConvertLocalAnnex(campaign ? campaign->tiersChest.ValueOr(std::to_string(tier))
                                          : HandlerResponses::Email::Annex()));
}

void CommanderModeRewardPanel::SetupRandom(
    const std::vector<HandlerResponses::TokenReward>& tokens) {
  std::vector<ui::RewardLook> looks;
  for (const auto& reward : tokens) {
    const Def<TokenData> token = Catalogue::Current().tankTokenDatas.Get(reward.id);
    // An id that the catalogue doesn't hold gets no tile.
    if (!token) continue;
    // The amount 1 only fills the slot, since the text is replaced below: 2 to 5 reads "2-5", and
    // 3 to 3 reads "3".
    looks.push_back(Rewards::LookOf(RewardItemData(token, Rewards::TypeOfToken(token), 1)));
    looks.back().text = reward.minToken == reward.maxToken
                            ? std::to_string(reward.maxToken)
                            : fmt::format("{}-{}", reward.minToken, reward.maxToken);
  }
  Show(looks);
}
