// The rules of the battle pass, and the lists that reward cells are made from. The list of a
// resolved bundle, `GetList(annex, isAmmoGroup)`, stands in data/rewards/reward_list.h.
#pragma once

#include <map>
#include <span>
#include <string>
#include <utility>
#include <vector>

#include "data/rewards/reward_list.h"
#include "metagame/records/common/item_amount.h"
#include "metagame/records/fwd.h"

namespace User {
struct MilitaryMeritContent;
struct MilitaryMeritData;
}  // namespace User

namespace PassportUtil {

struct RewardId {
  PassportRewardItemType kind;
  UniqueId id;  // Empty for a currency or other counter.
  int amount;
};

// The rewards of a bundle as the server sends it, tanks first.
std::vector<RewardId> GetList(const HandlerResponses::Email::Annex& annex);

struct RewardSum {
  int amount = 0;
  Asset<Sprite> icon;
  UniqueId id;
};
// The total amount of each item, grouped by the kind of reward.
using RewardGroups = std::map<PassportRewardItemType, std::vector<RewardSum>>;

// Adds the bundle to `pairs`.
void GetRewardItems(const LocalAnnex& annex, RewardGroups& pairs);
RewardGroups GetRewardItems(std::span<const LocalAnnex> annexs);
// Sums up levels. The text beside each selects its rewards: "all", "extra", or else the normal
// ones.
RewardGroups ConvertShowDatas(
    const std::map<int, std::pair<std::string, const User::MilitaryMeritContent*>>& showList);

// Converts patterns or decals to prizes of a chest. Each appears as often as it was won. Items that
// are not in `customs` are left out.
std::vector<HandlerResponses::ItemDuration> GetPatternDecal(
    std::span<const RewardSum> sums, std::span<const Def<TankCustomsData>> customs);

// The season that a player's record belongs to, or null. The record may be null.
const User::MilitaryMeritData* SeasonOf(const HandlerResponses::MilitaryMerit* merit);

// Whether anything can be claimed now. The lists receive the targets of those levels. Here and
// below, `merit` may be null.
bool HasRewards(const HandlerResponses::MilitaryMerit* merit, std::vector<int>& rewards,
                std::vector<int>& extraRewards);
// The same without the lists, for a red dot.
bool Notification(const HandlerResponses::MilitaryMerit* merit);
// The reached levels whose extra reward has not been claimed.
std::vector<const User::MilitaryMeritContent*> GetAccumulationRewardPool(
    const HandlerResponses::MilitaryMerit* merit);

// Refreshes the first pass, because a run in the tower of fortune has earned points for it.
void UpadteMilitaryMeritByTowerOfFortune();
// Queues the pass's screen, once for each category and season.
void ShowScreen(int category, DateTime startTime);

}  // namespace PassportUtil
