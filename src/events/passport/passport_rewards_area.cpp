/*
 * Paints the panel beside the track from two inputs: the selection it stores and the pass handed
 * in at each refresh. Setup fills in the reward's picture and texts and stores the selection, and
 * ShowIntroduction drops it, but neither switches the panels. The caller has to follow up with
 * Refresh, which does that and then sets the badges.
 */
#include "events/passport/passport_rewards_area.h"

#include "data/themes/pass_port_ui_data.h"
#include "events/passport/passport_util.h"
#include "garage/rewards/cells/reward_item_tips_popup.h"
#include "garage/rewards/items/reward_looks.h"
#include "metagame/records/events/military_merit.h"
#include "ui/kit/animate.h"
#include "ui/kit/marks.h"
#include "ui/kit/price_button.h"

REGISTER_COMPONENT(PassportRewardsArea);

void PassportRewardsArea::Setup(const LocalAnnex& annex, SelectData selectData) {
  const auto rewards = PassportUtil::GetList(annex, true);
  // An older selection survives this return, since it is replaced further down.
  if (rewards.empty()) return;
  _selectData = selectData;
  SetupRewardArea(rewards.front());
  ui::Animate(*_rewardItemPanel, "pop");
}

void PassportRewardsArea::ShowIntroduction() { _selectData.reset(); }

void PassportRewardsArea::SetupRewardArea(const PassportUtil::RewardEntry& reward) {
  _icon->Show(Rewards::LookOf(reward));
  const Rewards::Tip tip = Rewards::TipOf(Rewards::ItemOf(reward));
  _titleText->SetText(tip.name);
  _descriptionText->SetText(tip.description);
}

void PassportRewardsArea::Refresh(const HandlerResponses::MilitaryMerit& pass) {
  _rewardItemPanel->SetActive(_selectData.has_value());
  _introducePanel->SetActive(!_selectData);
  _notPurchasedPanel->SetActive(!pass.hasExtraRewards);
  _purchasedPanel->SetActive(pass.hasExtraRewards);
  _multipleText->SetActive(!pass.hasExtraRewards);
  _multipleBuyText->SetActive(pass.hasExtraRewards);
  // A locked extra track is offered beside the introduction or an extra reward, but not beside a
  // normal one.
  _unlockExtraButton->SetActive(!pass.hasExtraRewards && (!_selectData || _selectData->Extra));
  UpdateBottoms(pass);
}

// With 120 points, a target of 100 is claimable until that side's claimed list contains it, and a
// target of 150 is locked. An extra reward has no badge before the track is bought.
void PassportRewardsArea::UpdateBottoms(const HandlerResponses::MilitaryMerit& pass) {
  const bool shown = _selectData && (pass.hasExtraRewards || !_selectData->Extra);
  // Zero reaches no badge, because shown is false without a selection.
  const int target = _selectData ? _selectData->Target : 0;
  const auto& claimed =
      _selectData && _selectData->Extra ? pass.receivedExtraRewards : pass.receivedRewards;
  const bool received = std::ranges::count(claimed, target) > 0;
  const bool reached = pass.totalScores >= target;
  _receivedGo->SetActive(shown && received);
  _canReceiveGo->SetActive(shown && reached && !received);
  _levelLockGo->SetActive(shown && !reached);
}

void PassportRewardsArea::ShowTheme(const PassPortUIData& theme) {
  if (theme.MainRewardSprite()) _mainRewardIcon->SetSprite(theme.MainRewardSprite());
  _bundleText->SetText(TextOrEmpty(theme.BundlesNameKey()));
}

void PassportRewardsArea::ShowMultiple(int rewardCount) {
  // Exactly 100 rewards still give X10, and 101 give X4.
  for (const Ref<Text>& text : {_multipleText, _multipleBuyText})
    text->SetText(rewardCount > 100 ? "X4" : "X10");
}

void PassportRewardsArea::ShowDiscount(int percent) { _discount->ShowPercent(percent); }
