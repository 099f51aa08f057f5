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
// For each kind of reward, one sum for each item.
using RewardGroups = std::map<PassportRewardItemType, std::vector<RewardSum>>;

// Adds the bundle to `pairs`.
void GetRewardItems(const LocalAnnex& annex, RewardGroups& pairs);
RewardGroups GetRewardItems(std::span<const LocalAnnex> annexs);
// Sums up levels. The text beside each selects its rewards: "all", "extra", or else the normal
// ones.
RewardGroups ConvertShowDatas(
    const std::map<int, std::pair<std::string, const User::MilitaryMeritContent*>>& showList);

// These patterns or decals as the prizes of a chest, each as often as it was won. Those that are
// not among `customs` are left out.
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

// Asks the server again for the state of the first pass, since a play has earned score.
void UpadteMilitaryMeritByTowerOfFortune();
// Queues the pass's screen, once for each category and season.
void ShowScreen(int category, DateTime startTime);

}  // namespace PassportUtil
