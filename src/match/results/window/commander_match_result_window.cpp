/*
 * Presents how a commander's stage ended: stars worked out from the place, tiles for the rewards,
 * and a row for the three-star reward. Setup books the stage's tokens in the local inventory and
 * prepares two lists of tiles, while SetupBaseReward fills a third with currencies and points. The
 * two write separate lists, so they may come in either order, but both belong before Show. Show
 * uses up the stored place, so a further Show returns false until the next Setup.
 */
#include "match/results/window/commander_match_result_window.h"

#include "app/session.h"
#include "battle/session/tank_network_manager.h"
#include "data/catalogue.h"
#include "data/item.h"
#include "data/tokens/commander_data.h"
#include "data/tokens/token_kinds.h"
#include "data/tunables/user_local_profile_data.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"
#include "events/pve/commander_replica_manager.h"
#include "garage/commanders/cells/stars.h"
#include "garage/rewards/items/reward_looks.h"
#include "match/hud/game_hud.h"
#include "profile/local_profile.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(CommanderMatchResultWindow);

void CommanderMatchResultWindow::Wire(Wiring& w) {
  w.Click(_continueButton, [this] { SetActive(false); });
}

// Each call adds the tokens to the inventory again, so it belongs once to each result.
void CommanderMatchResultWindow::Setup(int place, int randomSeed) {
  const auto lookOf = [](const Def<TokenData>& token, int amount) {
    return Rewards::LookOf(RewardItemData(token, Rewards::TypeOfToken(token), amount));
  };
  const auto& tokens = Catalogue::Current().tankTokenDatas;
  _place = place;
  _drawn.clear();
  _fullStar.clear();
  const auto* stage =
      App::CommanderReplicaManager().GetStage(Session().CommanderId, Session().CommanderStageId);
  Log::Info("得到第{}名次,随机数{}", place, randomSeed);
  // Without a stage both token lists stay empty, but the place is already stored, so Show still
  // presents the stars and the base pay.
  if (!stage) return;
  User::Inventory& inventory = App::UserProfile().Inventory();
  for (const auto& [id, amount] : TokensOf(*stage, place, randomSeed)) {
    const Def<TokenData> token = tokens.Get(id);
    if (!token) continue;
    inventory.Add(DataItemExtensions::FirstOrCreate(inventory.Items(), token), amount);
  }
  auto drawn = DrawnTokensOf(*stage, place, randomSeed);
  // Fragments come first, then medals, then the rest. The stable sort keeps the drawn order within
  // each group.
  std::ranges::stable_sort(drawn, {}, [&](const auto& entry) {
    const Def<TokenData> token = tokens.Get(entry.first);
    return token.As<CommanderFragmentData>() ? 0 : token.As<CommanderMedalData>() ? 1 : 2;
  });
  for (const auto& [id, amount] : drawn)
    if (const Def<TokenData> token = tokens.Get(id)) _drawn.push_back(lookOf(token, amount));
  for (const auto& reward : stage->fullStarRewards.tokens) {
    const Def<TokenData> token = tokens.Get(reward.id);
    if (!token) continue;
    _fullStar.push_back(lookOf(token, reward.amount));
    if (place > 1) _fullStar.back().state = ui::RewardState::Locked;
  }
}

void CommanderMatchResultWindow::SetupBaseReward(const EndGameReward& reward,
                                                 const LootAmounts& loot) {
  _basePay.clear();
  // Amounts of zero or less get no tile. Pay and loot of one currency are summed beforehand, so
  // 300 and 50 make one tile of 350.
  const auto add = [this](ItemType type, int amount) {
    if (amount > 0) _basePay.push_back(Rewards::LookOf(RewardItemData({}, type, amount)));
  };
  add(ItemType::SoftCurrency, reward.softCurrency + loot.soft);
  add(ItemType::HardCurrency, reward.hardCurrency + loot.hard);
  add(ItemType::Technology_Public, reward.globalTP);
  add(ItemType::Technology_Private, reward.localTP);
  add(ItemType::Integral, loot.score);
}

bool CommanderMatchResultWindow::Show() {
  if (_place < 1) return false;
  SetActive(true);
  // Places 1, 2 and 3 give 3, 2 and 1 stars. From place 4 on the result is held at 0, which counts
  // as a defeat below.
  const int stars = std::max(4 - _place, 0);
  _win->SetActive(stars > 0);
  _lose->SetActive(stars == 0);
  _rank->SetText(LocalizationKey("campaign.place").GetLocalized(_place));
  _fullStarRow->SetActive(!_fullStar.empty());
  _next->SetText(LocalizationKey(stars == 3  ? "campaign.forThree"
                                 : stars > 0 ? "campaign.winForThree"
                                             : "campaign.tryAgain")
                     .GetLocalized());
  _stars->SetupStarInfo(stars, 3);
  const auto commander = User::Profile::Data().CommanderDatas().Get(Session().CommanderId);
  _commander->SetSprite(commander ? commander->Thumbnail() : Asset<Sprite>());

  Looks looks = _drawn;
  std::ranges::copy(_basePay, std::back_inserter(looks));
  ShowTiles(_tiles, _tile, looks);
  // ShowTiles has just made at least as many tiles as there are looks, so the index holds. The
  // argument grows by 0.15 a tile: 0.6 for the first, 1.05 for the fourth.
  for (size_t i = 0; i < looks.size(); ++i) _tiles[i]->Reveal(0.6f + 0.15f * static_cast<float>(i));
  ShowTiles(_fullStarTiles, _fullStarTile, _fullStar);
  if (GameHud* hud = GameHud::Find()) hud->PlayVerdict(stars > 0);
  _place = 0;
  return true;
}

void CommanderMatchResultWindow::ShowTiles(Tiles& tiles, const Template<ui::RewardTile>& tile,
                                           const Looks& looks) {
  // Tiles are reused and not removed: with five from an earlier call and three looks, the last two
  // are only hidden.
  while (tiles.size() < looks.size())
    tiles.emplace_back(&Instantiate(tile, tile->Object().Parent()));
  for (size_t i = 0; i < tiles.size(); ++i) {
    tiles[i]->SetActive(i < looks.size());
    if (i < looks.size()) tiles[i]->Show(looks[i]);
  }
}
