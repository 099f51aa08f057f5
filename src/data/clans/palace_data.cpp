/*
 * Turns the event's start text into a date and keeps the share icon in step with the shard reward.
 */
#include "data/clans/palace_data.h"

#include "core/definitions/definition_class.h"
#include "core/types/time_records.h"
#include "data/rewards/reward_list.h"

REGISTER_DEFINITION(Clan9PalaceData);

std::optional<DateTime> Clan9PalaceData::StarDateTime() const {
  return Utils::LimitedTimeOffer(StarTime(), "").StartDate();
}

void Clan9PalaceData::SetShardReward(ShardRewardConfig config) {
  // Must be read before config is moved away.
  const auto entries = PassportUtil::GetList(config.reward, false);
  _shardReward.Override(std::move(config));
  // The reward is already stored by now; the checks from here on only decide whether the icon
  // changes.
  if (entries.empty()) return;
  if (entries.front().kind != PassportUtil::PassportRewardItemType::Chests)
    return Log::Error("存在未知的奖励类型");
  if (entries.front().item) _shareIcon = entries.front().Thumbnail();
}
