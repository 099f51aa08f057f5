#pragma once

#include "events/tournament/tournament_progress.h"
#include "metagame/records/competition/tournament.h"

namespace TournamentPrizes {

// What the reward holds, as the player reads it. `less`, if there is one, is taken off: the preview
// of the full prize lists what it adds to the smaller one. A collected reward names each kind of
// ammunition, a preview only their number.
std::vector<TournamentPrize> List(const HandlerResponses::TournamentReward& reward,
                                  const HandlerResponses::TournamentReward* less, int tier,
                                  bool collected);
// Fills the views, making more of them as needed, and hides those that are left.
void Show(const std::vector<TournamentPrize>& prizes,
          std::vector<Ref<TournamentRewardInfoItem>>& views,
          const TournamentRewardInfoItem& original, SceneObject& container);

// The figure that stands for a reward beside its score and cards.
struct ThirdReward {
  Asset<Sprite> icon;
  int count = 0;
};
std::optional<ThirdReward> ThirdOf(const HandlerResponses::TournamentReward& reward);

}  // namespace TournamentPrizes
