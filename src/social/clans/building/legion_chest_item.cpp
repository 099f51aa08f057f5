/*
 * Works out how far a player is with a clan chest and draws one cell for it. StateOf and
 * LastReached are static and depend on their arguments alone, so the window can use them for its
 * alert and its list. Setup turns their results into pictures, buttons and marks, and a click goes
 * out as an event with the chest's level. The small component that switches buttons with a loading
 * mark is defined here as well.
 */
#include "social/clans/building/legion_chest_item.h"

#include "app/catalogue.h"
#include "core/text/format.h"
#include "data/chests/chest_data.h"
#include "data/gear/ammo_data.h"
#include "data/packs/coupon_data.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "social/clans/building/disable_buttons.h"
#include "ui/kit/progress_track.h"
#include "ui/kit/reward_tile.h"
#include "ui/theme.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(DisableButtons);
REGISTER_COMPONENT(LegionChestItem);

namespace {

// The chests grow with their level.
constexpr const char* kChestPictures[] = {"bronze", "silver", "gold", "platinum", "diamond"};
// Runs parallel to the pictures and is read with the same index, so both need the same number of
// entries.
constexpr ui::Rarity kChestColors[] = {ui::Rarity::Common, ui::Rarity::Uncommon, ui::Rarity::Rare,
                                       ui::Rarity::Epic, ui::Rarity::Legendary};

}  // namespace

void DisableButtons::Switch(const std::vector<Link<Button>>& buttons, bool on) {
  // Links that lead to no button are skipped.
  for (const auto& button : buttons)
    if (button) button->SetInteractable(on);
}

// The order of the checks matters. A received chest stays Received whatever the clan's level is,
// and a missing clan level outweighs the player's score. With 500 points for a chest of 400 that
// needs clan level 4, the state is Locked at level 3 and CanReceive at level 4.
LegionChestItem::State LegionChestItem::StateOf(const ClanChestLevel& chest,
                                                const PlayerContribution& own, int clanLevel) {
  if (std::ranges::count(own.claimChestLevels, chest.chestLevel) > 0) return State::Received;
  if (clanLevel < chest.needClanLevel) return State::Locked;
  return own.chestScore >= chest.chestScore ? State::CanReceive : State::Earning;
}

int LegionChestItem::LastReached(std::span<const ClanChestLevel> chests,
                                 const PlayerContribution& own) {
  int last = 0;
  for (const ClanChestLevel& chest : chests) {
    // A score of 0 reaches nothing, not even a chest that asks for 0. With chests at 100, 200 and
    // 300 points, a score of 250 gives level 2. The clan's level isn't considered, so a locked
    // chest can count as reached.
    if ((own.chestScore > 0 && own.chestScore >= chest.chestScore) ||
        std::ranges::count(own.claimChestLevels, chest.chestLevel) > 0)
      last = std::max(last, chest.chestLevel);
  }
  return last;
}

void LegionChestItem::Wire(Wiring& w) {
  w.Click(_receiveButton, &LegionChestItem::ReceiveChest);
  w.Click(_gotoButton, [this] { GoToClicked.Raise(); });
}

void LegionChestItem::Setup(const ClanChestLevel& chest, const PlayerContribution& own,
                            int clanLevel, int lastReached) {
  _chestLevel = chest.chestLevel;
  const State state = StateOf(chest, own, clanLevel);
  const bool isLocked = clanLevel < chest.needClanLevel;
  // Levels count from 1 and the pictures from 0. Level 3 gives index 2, and level 7 is held at 5
  // and gives index 4, the last picture.
  const size_t look = std::clamp<size_t>(chest.chestLevel, 1, std::size(kChestPictures)) - 1;
  _title->SetText(_titleKey.GetLocalized(chest.chestLevel));
  _clanLevelText->SetText(_clanLevelKey.GetLocalized(chest.needClanLevel));
  _clanLevelText->SetColor(*ui::Theme::ColorNamed(isLocked ? "coral" : "text"));
  _chestIcon->SetSprite(Asset<Sprite>(fmt::format("sprites/chests/{}{}", kChestPictures[look],
                                                  state == State::Received ? "_open" : "")));
  _face->SetColor(ui::ColorOf(kChestColors[look]));
  // Capped at the chest's own score, so 500 points for a chest of 400 show as 400 of 400.
  _progress->Show(std::min<int64_t>(own.chestScore, chest.chestScore), chest.chestScore);
  _receiveButton->SetActive(state == State::CanReceive);
  _gotoButton->SetActive(state == State::Earning);
  _received->SetActive(state == State::Received);
  _locked->SetActive(state == State::Locked);
  // Marks the one chest to aim for next. With level 2 as the last one reached, it is chest 3,
  // provided that its score is still missing.
  _nextTip->SetActive(own.chestScore < chest.chestScore && lastReached + 1 == chest.chestLevel);
  ShowRewards(chest);
}

// Coupons come first, then currencies, then ammo, and that order decides what is seen: there is a
// fixed number of tiles, and rewards beyond it are left out. Tiles without a reward are hidden,
// because a cell may be set up again with another chest.
void LegionChestItem::ShowRewards(const ClanChestLevel& chest) {
  std::vector<ui::RewardLook> looks;
  for (const UniqueId id : chest.coupons)
    if (const auto coupon = App::IapDiscountCoupons().Get(id))
      looks.push_back({.picture = coupon->Thumbnail(),
                       .rarity = ui::Rarity::Legendary,
                       .text = coupon->Discount()});
  const auto add = [&](const char* icon, int amount, ui::Rarity rarity) {
    if (amount > 0) looks.push_back({Asset<Sprite>(icon), amount, rarity});
  };
  add("ui/icons/gem", chest.rewards.hardCurrency, ui::Rarity::Epic);
  add("ui/icons/coin", chest.rewards.softCurrency, ui::Rarity::Uncommon);
  add("ui/icons/global_tech", chest.rewards.techTreePoints, ui::Rarity::Rare);
  for (const auto& [id, amount] : chest.rewards.ammos)
    if (const auto ammo = Catalogue::Current().ammo.Get(id))
      looks.push_back({ammo->Thumbnail3D(), amount, ui::Rarity::Rare});
  for (size_t i = 0; i < _rewards.size(); ++i) {
    _rewards[i]->SetActive(i < looks.size());
    if (i < looks.size()) _rewards[i]->Show(looks[i]);
  }
}
