#include "match/results/window/commander_match_result_window.h"

#include "app/session.h"
#include "battle/session/tank_network_manager.h"
#include "data/catalogue.h"
#include "data/item.h"
#include "data/tokens/commander_data.h"
#include "data/tunables/user_local_profile_data.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"
#include "events/pve/commander_replica_manager.h"
#include "garage/commanders/stars.h"
#include "garage/rewards/items/reward_looks.h"
#include "profile/local_profile.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(CommanderMatchResultWindow);

void CommanderMatchResultWindow::Wire(Wiring& w) {
  w.Click(_continueButton, [this] { SetActive(false); });
}

void CommanderMatchResultWindow::Setup(int place, int randomSeed) {
  _place = place;
  _won.clear();
  const auto* stage =
      App::CommanderReplicaManager().GetStage(Session().CommanderId, Session().CommanderStageId);
  if (!stage) return;
  User::Inventory& inventory = App::UserProfile().Inventory();
  for (const auto& [id, amount] : TokensOf(*stage, place, randomSeed)) {
    const Def<TokenData> token = Catalogue::Current().tankTokenDatas.Get(id);
    if (!token) continue;
    inventory.Add(DataItemExtensions::FirstOrCreate(inventory.Items(), token), amount);
    _won.push_back(Rewards::LookOf(RewardItemData(token, Rewards::TypeOfToken(token), amount)));
  }
}

void CommanderMatchResultWindow::SetupBaseReward(const EndGameReward& reward) {
  _basePay.clear();
  const auto add = [this](ItemType type, int amount) {
    if (amount > 0) _basePay.push_back(Rewards::LookOf(RewardItemData({}, type, amount)));
  };
  add(ItemType::SoftCurrency, reward.softCurrency);
  add(ItemType::HardCurrency, reward.hardCurrency);
  add(ItemType::Technology_Public, reward.globalTP);
  add(ItemType::Technology_Private, reward.localTP);
}

bool CommanderMatchResultWindow::Show() {
  if (_place < 1) return false;
  SetActive(true);
  const int stars = std::max(4 - _place, 0);
  _win->SetActive(stars > 0);
  _lose->SetActive(stars == 0);
  _rank->SetText(LocalizationKey("campaign.place").GetLocalized(_place));
  _next->SetActive(stars < 3);
  _next->SetText(
      LocalizationKey(stars > 0 ? "campaign.winForThree" : "campaign.tryAgain").GetLocalized());
  _stars->SetupStarInfo(stars, 3);
  const auto commander = User::Profile::Data().CommanderDatas().Get(Session().CommanderId);
  _commander->SetSprite(commander ? commander->Thumbnail() : Asset<Sprite>());

  std::vector<ui::RewardLook> looks = _won;
  std::ranges::copy(_basePay, std::back_inserter(looks));
  while (_tiles.size() < looks.size())
    _tiles.emplace_back(&Instantiate(_tile, _tile->Object().Parent()));
  for (size_t i = 0; i < _tiles.size(); ++i) {
    _tiles[i]->SetActive(i < looks.size());
    if (i >= looks.size()) continue;
    _tiles[i]->Show(looks[i]);
    _tiles[i]->Reveal(0.6f + 0.15f * static_cast<float>(i));
  }
  _place = 0;
  return true;
}
