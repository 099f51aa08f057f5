#pragma once

#include "events/tournament/tournament_progress.h"
#include "metagame/records/competition/tournament.h"

namespace TournamentPrizes {

// Lists the contents of a reward as texts. If `less` is given, its contents are subtracted, so that
// the preview of the full prize lists only what it adds. For a collected reward, each kind of
// ammunition is named; a preview only shows the total number.
std::vector<TournamentPrize> List(const HandlerResponses::TournamentReward& reward,
                                  const HandlerResponses::TournamentReward* less, int tier,
                                  bool collected);
// Fills the views, making more of them as needed, and hides those that are left.
void Show(const std::vector<TournamentPrize>& prizes,
          std::vector<Ref<TournamentRewardInfoItem>>& views,
          const TournamentRewardInfoItem& original, SceneObject& container);

// What a cell shows of a reward beside its score and its cards: the first kind that it has.
struct ExtraReward {
  Asset<Sprite> icon;
  int count = 0;
};
std::optional<ExtraReward> ExtraOf(const HandlerResponses::TournamentReward& reward);

}  // namespace TournamentPrizes
