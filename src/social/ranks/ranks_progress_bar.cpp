/*
 * Draws the major ranks as a filled bar with an icon at each rank, and works out how far the
 * player's score has come. UpdateProgressBar creates the icons if there are none, turns the score
 * into a single progress number and sets up the icons by it. _ranks and _rankIcons run in
 * parallel, so an index means the same rank in both. A tap passes from the icon's Tapped to the
 * bar's IconTapped.
 */
#include "social/ranks/ranks_progress_bar.h"

#include "app/session.h"
#include "core/text/amount_texts.h"
#include "core/utils/scene_objects.h"
#include "data/progress/rank_data.h"
#include "engine/world/component_class.h"
#include "profile/local_profile.h"
#include "social/ranks/rank_ladder.h"
#include "ui/kit/labels.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(RankIcon);
REGISTER_COMPONENT(RanksProgressBar);

void RankIcon::Wire(Wiring& w) {
  w.OwnClick([this] { Tapped.Raise(*this); });
  w.StartsHidden(checkIcon, _effects, progressText);
}

void RankIcon::SetWasReached(bool reached) {
  _wasReached = reached;
  checkIcon->SetActive(reached);
  mask->SetActive(!reached);
}

void RankIcon::ChangeIconSprite(const Asset<Sprite>& sprite, bool isPlayerRank) {
  const float scale = isPlayerRank ? 1.4f : 1;
  _effects->SetActive(isPlayerRank);
  _myImage->Object().SetLocalScale({scale, scale, 1});
  _myImage->SetSprite(sprite);
  mask->SetSprite(sprite);
}

void RankIcon::ShowProgress(std::string text) { ui::ShowOrHide(*progressText, std::move(text)); }

void RanksProgressBar::InstantiateIcons() {
  _ranks = RankLadder::MajorRanks();
  Utils::RemoveAllChildren(iconsLayout->Object());
  for (const Def<RankData>& rank : _ranks) {
    RankIcon& icon = Utils::InstantiateListItem(*iconImage, iconsLayout->Object());
    // The icons stand where the fill reaches their ranks.
    const float share = static_cast<float>(_rankIcons.size()) /
                        static_cast<float>(std::max<size_t>(_ranks.size() - 1, 1));
    // The icon is added to _rankIcons only at the end of the pass, so the size used above is its
    // own index. Five ranks give shares of 0, 0.25, 0.5, 0.75 and 1; the max keeps a single rank
    // from dividing by zero.
    RectOf(icon).SetAnchors({share, 0.5f}, {share, 0.5f});
    RectOf(icon).SetAnchoredPosition(Vector2(0));
    icon.Rank = rank;
    icon.Tapped.Bind(this, [this](RankIcon& tapped) { IconTapped.Raise(tapped); });
    _rankIcons.push_back(&icon);
  }
}

void RanksProgressBar::SetCurrentRankProgress(float progress) {
  _currentRankProgress = progress;
  // The bar spans the gaps between ranks: with five ranks, a progress of 2.5 fills 2.5 / 4 =
  // 0.625. With fewer than two ranks there is no gap, and the bar is full.
  progressFill->SetFillAmount(_ranks.size() > 1 ? progress / static_cast<float>(_ranks.size() - 1)
                                                : 1);
}

// Needs _ranks in order of rising score. With thresholds 0, 100 and 300, a score of 150 stops at
// index 2 and returns 1. A score beyond all thresholds returns the last index.
int RanksProgressBar::GetRankIndexBasedOnScore(int score) const {
  const auto above = std::ranges::find_if(
      _ranks, [&](const Def<RankData>& rank) { return rank->ScoreNeeded() > score; });
  return std::max(static_cast<int>(above - _ranks.begin()) - 1, 0);
}

float RanksProgressBar::GetProgressOfCurrentRank(int score, int index) const {
  // The last rank has no next one, so its share is 0.
  if (index + 1 >= std::ssize(_ranks)) return 0;
  const int64_t from = _ranks[index]->ScoreNeeded(), to = _ranks[index + 1]->ScoreNeeded();
  // With the same thresholds, a score of 150 at index 1 gives 50 / 200 = 0.25. Equal thresholds
  // give 0 instead of a division by zero.
  return to == from ? 0 : static_cast<float>(score - from) / static_cast<float>(to - from);
}

void RanksProgressBar::UpdateProgressBar() {
  if (_ranks.empty()) InstantiateIcons();
  const User::LocalProfile& player = App::UserProfile();
  const int score = player.Stats().Score, reached = GetRankIndexBasedOnScore(score);
  SetCurrentRankProgress(static_cast<float>(reached) + GetProgressOfCurrentRank(score, reached));

  const int count = static_cast<int>(_ranks.size());
  // The label belongs to the next rank to reach: a progress of 1.25 labels icon 2. At the last
  // rank, the clamp keeps it on the last icon.
  const int labelled = std::clamp(FloorToInt(_currentRankProgress) + 1, 0, std::max(count - 1, 0));
  for (int i = 0; i < count; ++i) {
    RankIcon& icon = *_rankIcons[i];
    icon.ChangeIconSprite(_ranks[i]->Sprite(), _ranks[i] == player.Rank());
    icon.SetWasReached(_currentRankProgress >= static_cast<float>(i));
    const std::string goal =
        player.NextRank() ? Utils::MinifyLong(_ranks[i]->ScoreNeeded()) : _maxKey.GetLocalized();
    icon.ShowProgress(i == labelled ? Utils::MinifyLong(score) + "/" + goal : "");
  }
}
