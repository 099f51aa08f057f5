/*
 * Fills a popup with a place number, a medal colour and the tiles of a reward, and ties the
 * Collect control to Back; nothing is claimed here.
 */
#include "social/clans/legion_mission_rank_reward_popup.h"

#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/rewards/cells/tiles_with_tips.h"
#include "metagame/records/common/local_annex.h"
#include "ui/theme.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(LegionMissionRankRewardPopup);

namespace {

constexpr const char* kMedals[] = {"gold", "silver", "bronze"};

}  // namespace

void LegionMissionRankRewardPopup::Wire(Wiring& w) {
  w.Control("Collect", &LegionMissionRankRewardPopup::Back);
}

void LegionMissionRankRewardPopup::SetUpReward(const LocalAnnex& annex, int rank) {
  _title->SetText(LocalizationKey("missions.round.place").GetLocalized(rank));
  _place->SetText(std::to_string(rank));
  // The place is held between 1 and 3 before it picks a medal: 2 gives silver, 5 would give
  // bronze, while both texts keep the number as passed.
  _medal->SetColor(
      *ui::Theme::ColorNamed(kMedals[std::clamp<int>(rank, 1, std::size(kMedals)) - 1]));
  Rewards::ShowWithTips(rewardItems, annex);
}
