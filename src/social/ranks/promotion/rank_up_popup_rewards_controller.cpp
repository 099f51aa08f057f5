/*
 * Fills the celebration panel with unlocks and rewards, then reveals them one by one. Both Setup
 * overloads create list items and record them in _AnimList, whose order is the order of the
 * reveal. Enabling the object then starts separate routines for the button lock, the item
 * animations and the scrolling of the row, so the content must be complete by then. OK hides the
 * panel and raises the close event. A mark in the settings, kept per shown id, makes a rank
 * celebration reach back to the start of the ladder.
 */
#include "social/ranks/promotion/rank_up_popup_rewards_controller.h"

#include "app/catalogue.h"
#include "app/menu_flags.h"
#include "app/session.h"
#include "core/utils/scene_objects.h"
#include "data/activity/activity.h"
#include "data/progress/player_level_data.h"
#include "data/progress/rank_data.h"
#include "data/tanks/tank_item.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/canvas_group.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/scrolling/scroll_view.h"
#include "engine/canvas/text/text.h"
#include "engine/canvas/tweens.h"
#include "engine/storage/settings.h"
#include "engine/world/component_class.h"
#include "garage/rewards/cells/common_reward_item.h"
#include "profile/local_profile.h"
#include "social/ranks/rank_rows.h"
#include "ui/garage_audio.h"
#include "ui/kit/animate.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(RankUpPopupRewardsController);

using PassportUtil::PassportRewardItemType;
using PassportUtil::RewardEntry;

namespace {

std::string FirstRanksKey() { return "FirstRanksOwed_" + App::ShownId(); }

// One battle can bring several ranks, which are celebrated together. The last is `rank`.
std::vector<Def<RankData>> RanksReachedWith(const Def<RankData>& rank) {
  // With the last score at index 3 and the new rank at index 6, the result is ranks 4, 5 and 6.
  // Without a positive last score, before equals last and only the new rank is returned.
  const auto& ranks = App::Ranks();
  const int last = ranks.IndexOf(rank);
  int before = App::LastScore() > 0 ? ranks.IndexOf(ranks.GetByScore(App::LastScore())) : last;
  // Owed first ranks override the last score: the list then starts at index 1. Reading the mark
  // does not remove it; it stays until ForgetFirstRanks is called.
  if (Service<Settings>().HasKey(FirstRanksKey())) before = 0;
  std::vector<Def<RankData>> reached;
  // The minimum keeps the start from passing last. The new rank itself is added after the loop, so
  // it is present once even when the loop adds nothing.
  for (int next = std::min(before + 1, last); next < last; ++next) reached.push_back(ranks[next]);
  reached.push_back(rank);
  return reached;
}

}  // namespace

void RankUpPopupRewardsController::OweFirstRanks() {
  Service<Settings>().SetInt(FirstRanksKey(), 1);
}

void RankUpPopupRewardsController::ForgetFirstRanks() {
  Service<Settings>().DeleteKey(FirstRanksKey());
}

void RankUpPopupRewardsController::Wire(Wiring& w) {
  w.Click(_oKButton, &RankUpPopupRewardsController::ContinuePressed);
}

float RankUpPopupRewardsController::PopupAlpha() const { return _canvasGroup->Alpha(); }
void RankUpPopupRewardsController::SetPopupAlpha(float alpha) { _canvasGroup->SetAlpha(alpha); }

// The list refers to the items in both containers, so it is emptied together with them. Otherwise
// the next reveal would animate items of an earlier celebration.
void RankUpPopupRewardsController::ClearRewardItems() {
  _AnimList.clear();
  Utils::RemoveAllChildren(*_rewardsContainer);
  Utils::RemoveAllChildren(*_specialRewardsContainer);
}

// Has to run before any item is added, because it clears the lists. The icon panel chosen here
// also decides the animation in RewarderAnim.
void RankUpPopupRewardsController::Prepare(bool isRank) {
  ClearRewardItems();
  _rankIconPanel->SetActive(isRank);
  _levelIconPanel->SetActive(!isRank);
  _titleText->SetText((isRank ? _rankUpTitleKey : _levelUpTitleKey).GetLocalized());
  _specialRewardText->SetText((isRank ? _tankUnlockKey : _functionUnlockKey).GetLocalized());
  _rewardText->SetText((isRank ? _rankUpKey : _levelUpKey).GetLocalized());
}

template <class T>
T& RankUpPopupRewardsController::InstantiateItem(const Template<T>& original,
                                                 SceneObject& container) {
  T& item = Utils::InstantiateListItem(*original, container);
  // Each new item joins the end of the list, so unlocks, which are created before the rewards, are
  // also revealed before them.
  _AnimList.push_back(&item.Object());
  return item;
}

void RankUpPopupRewardsController::AddReward(const RewardEntry& reward, bool asShellGroup) {
  InstantiateItem(_rewardItem, *_rewardsContainer).Setup(reward, asShellGroup);
}

void RankUpPopupRewardsController::Setup(const Def<RankData>& rank) {
  SetPopupAlpha(0);
  // OnEnabled reads this flag, so a missing rank leaves the panel transparent and starts no sound
  // or routine.
  _filled = static_cast<bool>(rank);
  if (!rank) return;
  Prepare(true);
  _badgeIcon->SetSprite(rank->Sprite());
  _badgeText->SetText(rank->Title());

  // Rewards of all reached ranks are added up, so two ranks with 100 and 150 coins give one item
  // of 250 coins.
  int coins = 0, gems = 0, energy = 0;
  for (const Def<RankData>& reached : RanksReachedWith(rank)) {
    for (const Def<TankData>& tank : reached->UnlockedTanks())
      InstantiateItem(_tank, *_specialRewardsContainer).SetUp(*tank->CreateItem());
    coins += reached->SoftCurrencyReward();
    gems += reached->HardCurrencyReward();
    // Assigned rather than added: several full refills still fill the energy just once, up to the
    // maximum.
    if (reached->FullFuel()) energy = App::UserProfile().MaxEnergy();
  }
  // At this point the list holds only unlocked tanks. After the rewards are added it would no
  // longer tell whether the special panel has content.
  _specialRewardsPanel->SetActive(!_AnimList.empty());

  using enum PassportRewardItemType;
  for (const auto& [kind, amount] :
       {std::pair{SoftCurrency, coins}, {HardCurrency, gems}, {Energy, energy}}) {
    if (amount > 0) AddReward({nullptr, kind, amount});
  }
}

void RankUpPopupRewardsController::Setup(const Def<PlayerLevelData>& level) {
  constexpr size_t kGroupEntry = 4;
  _filled = true;
  Prepare(false);
  _levelText->SetText(std::to_string(level->Level()));

  for (const auto& feature : User::Activity::Current().FunctionUnlockData) {
    if (feature.type == User::FunctionUnlockLocalData::Type::None ||
        feature.levelData != App::UserProfile().PlayerLevel())
      continue;
    InstantiateItem(_feature, *_specialRewardsContainer)
        .Setup(feature.icon, feature.discriptionKey.GetLocalized());
  }
  // As with ranks, this test has to come before the first AddReward, while the list holds only
  // features.
  _specialRewardsPanel->SetActive(!_AnimList.empty());

  const std::vector<RewardEntry> rewards = PassportUtil::GetList(level->Reward(), false);
  // The size is tested first because entry 4 is read below. A group of equal ammunition is shown
  // by that one entry, after the first two rewards; a list of four or fewer is shown item by item.
  if (rewards.size() > kGroupEntry && CheckIsShellGroup(rewards)) {
    AddReward(rewards[0]);
    AddReward(rewards[1]);
    AddReward(rewards[kGroupEntry], true);
  } else {
    for (const RewardEntry& reward : rewards) AddReward(reward);
  }
}

bool RankUpPopupRewardsController::CheckIsShellGroup(std::span<const RewardEntry> rewards) {
  const auto first = std::ranges::find(rewards, PassportRewardItemType::Ammos, &RewardEntry::kind);
  // Amounts are compared with the first ammunition entry, which counts itself. Amounts of 40, 40
  // and 40 make a group, while 40, 40 and 20 give a count of two and do not.
  return first != rewards.end() && std::ranges::count_if(rewards, [&](const RewardEntry& reward) {
                                     return reward.kind == first->kind &&
                                            reward.amount == first->amount;
                                   }) > 2;
}

void RankUpPopupRewardsController::OnEnabled() {
  constexpr float kFadeSeconds = 0.25f;
  if (!_filled) return;
  TweenAlpha(*_canvasGroup, 1, kFadeSeconds);
  // The two similar names are different objects: _OkButton is the canvas group that fades,
  // _oKButton is the button that takes the click. The group stays invisible until RewarderAnim has
  // finished.
  _OkButton->SetAlpha(0);
  ui::Sounds().PlayeMedalRewardSound();
  Start(UnlockButton());
  ShowRewarderAnim();
}

// This lock runs on its own clock, beside the one on the canvas group. With five items the reveal
// ends after 0.6 + 5 × 0.15 = 1.35 seconds, but the button still waits until 3.5.
Routine RankUpPopupRewardsController::UnlockButton() {
  _oKButton->SetInteractable(false);
  co_await Seconds{3.5};
  _oKButton->SetInteractable(true);
}

void RankUpPopupRewardsController::ShowRewarderAnim() {
  Start(RewarderAnim());
  Start(ContainerScrollAnimation());
}

Routine RankUpPopupRewardsController::RewarderAnim() {
  constexpr float kBadgeSeconds = 0.6f, kInterval = 0.15f, kButtonFadeSeconds = 0.4f;
  _OkButton->SetInteractable(false);
  // The delay grows with each item: three items start at 0.6, 0.75 and 0.9 seconds, and the button
  // fades in from 1.05. With no items the wait is just 0.6 seconds.
  float delay = kBadgeSeconds;
  for (const Ref<SceneObject>& item : _AnimList) {
    ui::Animate(*item, _rankIconPanel->ActiveSelf() ? "stamp" : "pop", delay);
    delay += kInterval;
  }
  co_await Seconds{delay};
  _OkButton->SetInteractable(true);
  TweenAlpha(*_OkButton, 1, kButtonFadeSeconds);
}

// A row that is wider than the screen shows its far end by itself.
Routine RankUpPopupRewardsController::ContainerScrollAnimation() {
  // The speed is fixed, so the duration follows from the overhang: a row of 2400 units in a
  // viewport of 1500 travels 900 units in one second.
  constexpr float kUnitsPerSecond = 900;
  _scrollRect->SetEnabled(true);
  _scrollRect->SetNormalizedPosition(Axis::Horizontal, 0);
  co_await Seconds{0.3};
  RectTransform& row = _scrollRect->Content();
  const float distance = row.Size().x - _scrollRect->Viewport().Size().x;
  if (distance <= 0) co_return;
  // Scrolling is off while the tween moves the row, so that a drag does not work against it. A row
  // that fits has returned above with scrolling still on.
  _scrollRect->SetEnabled(false);
  const float seconds = distance / kUnitsPerSecond;
  TweenAnchoredX(row, row.AnchoredPosition().x - distance, seconds, {.ease = Ease::InOutSine});
  co_await Seconds{seconds};
  _scrollRect->SetEnabled(true);
}

void RankUpPopupRewardsController::ContinuePressed() {
  // Hidden before the event is raised, so that listeners find the panel already inactive.
  SetActive(false);
  OnPopupClose.Raise();
}
