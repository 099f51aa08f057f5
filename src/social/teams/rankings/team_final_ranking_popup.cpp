/*
 * Shows the place reached in the past week and a cell for each reward it brought. Setup looks the
 * reward up by place, keeps it in teamRewardDataTemp and creates the cells in sorted order; Show
 * then animates the cells, so Setup has to come before it. Dismiss takes the kept reward out again
 * to report its tokens to analytics.
 */
#include "social/teams/rankings/team_final_ranking_popup.h"

#include "app/session.h"
#include "core/analytics/events/commerce/store.h"
#include "data/competitions/position_rewards.h"
#include "data/customs/tank_customs_data.h"
#include "data/gear/ammo_data.h"
#include "data/gear/power_up_card_data.h"
#include "data/progress/rank_data.h"
#include "data/tokens/token_data.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/rewards/cells/reward_item_base.h"
#include "garage/rewards/items/reward_looks.h"
#include "profile/local_profile.h"
#include "social/teams/team_utils.h"
#include "ui/kit/animate.h"
#include "ui/texts/effect_texts.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(TeamFinalRankingPopup);

namespace {

using enum PassportUtil::PassportRewardItemType;
using Entries = std::vector<PassportUtil::RewardEntry>;

// Kinds that are not listed here are not shown.
constexpr PassportUtil::PassportRewardItemType kOrder[] = {TankShredCurrency,
                                                           TankToken,
                                                           SoftCurrency,
                                                           Chests,
                                                           Patterns,
                                                           Decals,
                                                           UnlimitedEnergies,
                                                           Energy,
                                                           PowerUpCards,
                                                           Ammos,
                                                           HardCurrency,
                                                           TechTreePoints,
                                                           Score,
                                                           CashCoupons,
                                                           Coupons,
                                                           AmmoGroup};

// The rarest customs, the rarest and highest cards, and the farthest shells come first.
std::tuple<int64_t, int64_t, double> WorthOf(const PassportUtil::RewardEntry& entry) {
  // Tuples are compared from left to right, so a later value matters only when the earlier ones
  // are equal: a custom unlocked at a score of 500 precedes one at 300 whatever their effects. A
  // custom without a rank counts as 0.
  if (const Def<TankCustomsData> custom = entry.item.As<TankCustomsData>()) {
    const Def<RankData> rank = custom->UnlockedRank();
    return {rank ? rank->ScoreNeeded() : 0, Utils::CustomsEffectNum(*custom),
            Rewards::HoursOf(*custom)};
  }
  if (const Def<PowerUpCardData> card = entry.item.As<PowerUpCardData>())
    return {static_cast<int>(card->CardRarity()), card->Tier(), 0};
  if (const Def<AmmoData> ammo = entry.item.As<AmmoData>())
    return {static_cast<int>(ammo->DistanceMultiplier().range), 0, 0};
  // Entries without a measure of worth all compare equal, and the stable sort then keeps them in
  // the order they came in.
  return {};
}

Entries Sorted(Entries entries) {
  const auto placeOf = [](const PassportUtil::RewardEntry& entry) {
    const auto place = std::ranges::find(kOrder, entry.kind) - std::begin(kOrder);
    // Decals directly follow Patterns in kOrder, so 5 - 1 gives them the patterns' place, 4.
    // Moving either of them in the list would merge the decals with some other kind.
    return entry.kind == Decals ? place - 1 : place;  // Sorted among the patterns.
  };
  // For a kind missing from kOrder the search ends at the array's end, which gives an index equal
  // to its size, and the entry is removed.
  std::erase_if(entries, [&](const auto& entry) { return placeOf(entry) >= std::ssize(kOrder); });
  std::ranges::stable_sort(entries, [&](const auto& a, const auto& b) {
    // Places ascend but worth descends, hence the opposite comparisons.
    return placeOf(a) != placeOf(b) ? placeOf(a) < placeOf(b) : WorthOf(a) > WorthOf(b);
  });
  return entries;
}

}  // namespace

void TeamFinalRankingPopup::Wire(Wiring& w) { w.Control("Ok", &TeamFinalRankingPopup::Back); }

void TeamFinalRankingPopup::Setup(int previousPosition) {
  // The reward has to be set before FillRewards, which takes no argument and reads this field.
  teamRewardDataTemp = TeamUtils::GetTeamRewardData(previousPosition);
  FillRewards();
  previousPositionText->SetText(std::to_string(previousPosition));
  _titleText->SetText(LocalizationKey("team.weekOver").GetLocalized(_titleKey.GetLocalized()));
}

void TeamFinalRankingPopup::FillRewards() {
  // Cells of an earlier Setup are destroyed first, or the new ones would be added behind them. The
  // exchange leaves the list empty for the push_back below, and references that no longer point to
  // a cell are skipped.
  for (const auto& cell : std::exchange(_rewardAnims, {})) {
    if (cell) cell->Object().Destroy();
  }
  _rewardText->SetActive(static_cast<bool>(teamRewardDataTemp));
  _rewardParent->SetActive(static_cast<bool>(teamRewardDataTemp));
  _noRewardText->SetActive(!teamRewardDataTemp);
  // A place without a reward shows only _noRewardText, and the empty list gives StartRewardAnim
  // nothing to do.
  if (!teamRewardDataTemp) return;
  for (const PassportUtil::RewardEntry& entry :
       Sorted(PassportUtil::GetList(teamRewardDataTemp->Annex(), true))) {
    RewardItemBase& cell = Instantiate(_rewardTemplate, _rewardParent.Get());
    cell.SetActive(true);
    // Tokens and chests are given their title, amount and picture one by one; the other kinds let
    // the cell work these out from the item.
    if (entry.kind == TankToken || entry.kind == Chests)
      cell.Setup(Rewards::TitleOf(Rewards::ItemOf(entry)), std::to_string(entry.amount),
                 entry.Thumbnail());
    else
      cell.Setup(Rewards::ItemOf(entry));
    // The order of this list is also the order in which the cells pop in.
    _rewardAnims.push_back(&cell);
  }
}

void TeamFinalRankingPopup::Show() {
  Window::Show();
  StartRewardAnim();
}

void TeamFinalRankingPopup::StartRewardAnim() {
  constexpr float kPause = 0.15f;
  // The first cell waits 0.15 s, the second 0.3 s, the third 0.45 s.
  for (float delay = kPause; const auto& cell : _rewardAnims) {
    ui::Animate(cell->Object(), "pop", delay);
    delay += kPause;
  }
}

void TeamFinalRankingPopup::Dismiss() {
  Window::Dismiss();
  // Taking the reward out of the field means that a second Dismiss finds none and reports nothing
  // twice.
  const Def<TeamRewardData> reward = std::exchange(teamRewardDataTemp, {});
  if (!reward || reward->Annex().tokens.empty()) return;
  // Only the first token entry is reported, and only with a token and a positive amount.
  const auto& [token, amount] = reward->Annex().tokens.front();
  if (token && amount > 0) Analytics::RepeatLogin(amount, "teamBattle");
}
