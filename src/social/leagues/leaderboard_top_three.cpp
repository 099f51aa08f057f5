/*
 * Shows the first three entries of a ranking on pedestals, with their rewards. The controller's
 * Setup hands each pedestal its place, its entry or null, and its reward; SetUp then rewrites the
 * whole pedestal, so it can be called again with other data. A tap goes from the item's event
 * through the controller to the callback of the latest Setup.
 */
#include "social/leagues/leaderboard_top_three.h"

#include "core/text/format.h"
#include "data/progress/flag_data.h"
#include "data/progress/medal_data.h"
#include "data/progress/rank_data.h"
#include "engine/base/strings.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "social/clans/badges/clan_badge.h"
#include "social/leagues/reward_tiles.h"
#include "social/ranks/rank_ladder.h"
#include "ui/kit/labels.h"
#include "ui/kit/reward_tile.h"
#include "ui/texts/player_text.h"
#include "ui/texts/user_name.h"
#include "ui/theme.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(LeaderboardTopThreeItem);
REGISTER_COMPONENT(LeaderboardTopThreeItemController);

void LeaderboardTopThreeItem::Wire(Wiring& w) { w.OwnClick(&LeaderboardTopThreeItem::ItemClick); }

// An empty pedestal has no id, and a tap on it raises nothing.
void LeaderboardTopThreeItem::ItemClick() {
  if (!_uniqueId.IsEmpty()) EventItemClicked.Raise(_uniqueId);
}

void LeaderboardTopThreeItem::SetUp(int place, const PlayerLeaderboardInfo* info,
                                    const PlaceReward& reward) {
  static constexpr std::array kMetals{"gold", "silver", "bronze"};
  // The place indexes the metals directly, so it must be from 1 to 3: place 2 gives "silver".
  const Color metal = *ui::Theme::ColorNamed(kMetals[place - 1]);
  _pedestal->SetColor(metal);
  // Without an entry only the rim turns to steel. The pedestal keeps its metal, and the place and
  // reward stay readable.
  _rim->SetColor(info ? metal : ui::Theme::kSteel);
  _place->SetText(std::to_string(place));
  _crown->SetActive(info && place == 1);
  ui::ShowOrHide(*_leagueIcon, reward.medal ? reward.medal->Sprite() : Asset<Sprite>());
  ShowGoods(_rewards, reward.goods);
  ui::ShowOrHide(*_pastScores, info ? info->pastScores : "");

  // The id is cleared for an empty pedestal too. Otherwise a tap would still open whoever stood
  // here before.
  _uniqueId = info ? info->publicId : UniqueId();
  const Def<RankData> rank = info ? info->rank : nullptr;
  ui::ShowOrHide(*_rankIcon, rank ? rank->Sprite() : Asset<Sprite>());
  const bool isClan = info && info->badge;
  _clanBadge->SetActive(isClan);
  if (isClan) _clanBadge->Setup(*info->badge);
  ui::ShowOrHide(*_flag, info && info->flag ? info->flag->Sprite() : Asset<Sprite>());
  _rankEffect->SetActive(RankLadder::Glows(rank));
  _userName->Setup(
      info ? Utils::EscapeTags(info->name.value_or("")) : "–",
      info ? info->vipinfor.value_or(HandlerResponses::VipInfo()) : HandlerResponses::VipInfo());
  _userName->SetNameColor(RankLadder::NameColor(rank));
  _result->SetActive(info != nullptr);
  // Without an entry the old score text stays, but _result was hidden just above. A score that is
  // missing or not a number shows as 0.
  if (info)
    _score->SetText(Format("{0:N0}", ParseNumber<int64_t>(info->score.value_or("")).value_or(0)));
}

void LeaderboardTopThreeItemController::Wire(Wiring& w) {
  for (const auto& item : _leaderboardTopThreeItems) {
    if (item)
      w.On(item->EventItemClicked, [this](UniqueId id) {
        // _open is read at the time of the tap, so Setup can replace it without wiring the items
        // again.
        if (_open) _open(id);
      });
  }
  w.StartsHidden(_leagueHandTip, _segmentCompetitionHandTip);
}

void LeaderboardTopThreeItemController::Setup(const std::vector<PlayerLeaderboardInfo>& ranking,
                                              std::function<void(UniqueId)> open,
                                              const RewardOf& rewardOf) {
  _open = std::move(open);
  // All pedestals are set up, also those beyond the end of the ranking: with two entries the third
  // gets null, but still its reward.
  for (size_t i = 0; i < _leaderboardTopThreeItems.size(); ++i) {
    const int place = static_cast<int>(i) + 1;
    _leaderboardTopThreeItems[i]->SetUp(place, i < ranking.size() ? &ranking[i] : nullptr,
                                        rewardOf ? rewardOf(place) : PlaceReward());
  }
  _leagueHandTip->SetActive(false);
  _segmentCompetitionHandTip->SetActive(false);
}
