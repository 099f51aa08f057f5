// What any reward is called and what it looks like. All views of rewards ask here, and so can a
// window that shows rewards on the kit's tiles:
//   for (const ui::RewardLook& look : Rewards::LooksOf(annex)) NewTile().Show(look);
#pragma once

#include "garage/rewards/items/reward_item_data.h"
#include "ui/kit/reward_tile.h"

class TimedGearData;

namespace Rewards {

// The same reward for the cells and the tip. A chest or a tank has no item type: it takes
// `SoftCurrency` and is known by its definition.
RewardItemData ItemOf(const PassportUtil::RewardEntry& entry);
// The item type that suits a token's kind.
ItemType TypeOfToken(const Def<TokenData>& token);

// Each uses the reward's definition if it has a title, picture or rarity, and otherwise the kind of
// the reward.
std::string TitleOf(const RewardItemData& reward);
Asset<Sprite> PictureOf(const RewardItemData& reward);
ui::Rarity RarityOf(const RewardItemData& reward);
// The name of the card's rarity, such as "Legendary".
std::string RarityNameOf(const PowerUpCardData& card);
// Rare and epic cards share one picture, which is tinted. All other pictures keep their colours.
Color TintOf(ItemType type);

// What the tip tells about a reward. A layout's own records replace the game's.
struct Tip {
  std::string name, description, duration;
  Asset<Sprite> picture;
};
Tip TipOf(const RewardItemData& reward, const std::vector<RewardItemTipsTypeData>& own = {});

// How long a new piece would last for this player, with the VIP bonus if it applies.
double HoursOf(const TimedGearData& gear);
int WholeHoursOf(const TimedGearData& gear);
// "72h", in the player's language.
std::string HoursText(double hours);
// Without `allowNewLine`, the text's spaces become no-break spaces.
std::string Wrappable(std::string text, bool allowNewLine);
// Whether the definition's rarity is "Vip".
bool IsForVip(const Def<IdentifiedDefinition>& data);

// A timed thing shows its hours in place of an amount.
ui::RewardLook LookOf(const RewardItemData& reward, ui::RewardState state = {});
ui::RewardLook LookOf(const PassportUtil::RewardEntry& entry, ui::RewardState state = {});
// Everything in the annex that can be shown, the headline first.
std::vector<PassportUtil::RewardEntry> EntriesOf(const LocalAnnex& annex);
std::vector<ui::RewardLook> LooksOf(const LocalAnnex& annex, ui::RewardState state = {});

}  // namespace Rewards
