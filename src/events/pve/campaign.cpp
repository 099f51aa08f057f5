/*
 * Merges the stages of a campaign with the player's stars and answers what is open, what comes
 * next and what to select. The constructor sorts and numbers the stages once, and the other
 * methods read that vector without changing it. CurrentStage finds the furthest stage with a star
 * value, NextStage builds on it, and StateOf and Open build on NextStage.
 */
#include "events/pve/campaign.h"

using HandlerResponses::Pve::PveProgress;
using HandlerResponses::Pve::Replica;

PveAllStageData::PveAllStageData(const Replica& replica, const PveProgress& progress) {
  for (const auto& [id, stage] : replica.stages) {
    StageData& data = AllStage.emplace_back();
    static_cast<Stage&>(data) = stage;
    // A stage without stars keeps an empty currentStar, which counts as locked.
    if (const int stars = progress.stages.ValueOr(id); stars > 0) data.currentStar = stars;
  }
  std::ranges::stable_sort(
      AllStage, {}, [](const StageData& stage) { return std::pair(stage.tier, stage.stage); });
  // The numbers are given after the sort, because StateOf compares them to tell which stage comes
  // earlier.
  for (int i = 0; i < std::ssize(AllStage); ++i) AllStage[i].index = i;
  // The first stage is always open.
  if (!IsEmpty() && !AllStage.front().currentStar) AllStage.front().currentStar = 0;
}

int PveAllStageData::Stars(int tier) const {
  int stars = 0;
  for (const StageData& stage : AllStage) {
    if (stage.tier == tier) stars += stage.currentStar.value_or(0);
  }
  return stars;
}

int PveAllStageData::StageCount(int tier) const {
  return static_cast<int>(std::ranges::count(AllStage, tier, &StageData::tier));
}

const PveAllStageData::StageData* PveAllStageData::Find(int tier, int stage) const {
  const auto found = std::ranges::find_if(
      AllStage, [=](const StageData& each) { return each.tier == tier && each.stage == stage; });
  return found == AllStage.end() ? nullptr : &*found;
}

const PveAllStageData::StageData* PveAllStageData::Find(UniqueId stageId) const {
  const auto found = std::ranges::find(AllStage, stageId, &StageData::stageId);
  return found == AllStage.end() ? nullptr : &*found;
}

const PveAllStageData::StageData* PveAllStageData::CurrentStage() const {
  const StageData* reached = nullptr;
  for (const StageData& stage : AllStage) {
    // The last match wins, so the result depends on the sort order, and gaps before it do not
    // matter.
    if (stage.currentStar) reached = &stage;
  }
  return reached;
}

const PveAllStageData::StageData* PveAllStageData::NextStage() const {
  const StageData* reached = CurrentStage();
  // A reached stage with 0 stars is itself still to be fought. With stars 3, 1, none, the second
  // stage is reached and the third is next; after the very last stage the result stays on that
  // stage.
  if (!reached || *reached->currentStar == 0 || reached == &AllStage.back()) return reached;
  return reached + 1;
}

PveAllStageData::StageState PveAllStageData::StateOf(const StageData& stage) const {
  const int stars = stage.currentStar.value_or(0);
  if (stars >= 3) return StageState::FullStar;
  const StageData* next = NextStage();
  // A stage with 1 or 2 stars can be fought again, and so can one without stars up to the next
  // stage. Beyond that, the reason for the lock depends on whether the next stage lies in an
  // earlier tier.
  if (stars > 0 || (next && stage.index <= next->index)) return StageState::Enable;
  return next && next->tier < stage.tier ? StageState::LockLastTier : StageState::LockLastStage;
}

PveAllStageData::Opening PveAllStageData::Open(int tier, const Stage* from) const {
  const int last = std::max(StageCount(tier), 1);
  // The anchor counts from 0, so stage 4 scrolls to 3.
  const auto at = [last](int stage) { return Opening{stage, std::clamp(stage - 1, 0, last - 1)}; };
  const StageData* next = NextStage();
  if (!next || next->tier < tier) return at(1);
  if (from && from->tier == tier && from->stage < last) {
    // Opens the stage that the battle has unlocked. If it has unlocked none, opens the same stage
    // again.
    const StageData* opened = Find(tier, from->stage + 1);
    return at(opened && opened == next ? opened->stage : from->stage);
  }
  // With 10 stages, 30 stars open the chest and scroll to anchor 9.
  if (Stars(tier) >= 3 * last) return {0, last - 1};
  if (next->tier == tier && next->currentStar.value_or(0) == 0) return at(next->stage);
  // The tier has been played to its end, and some of its stars are missing.
  const auto missing = std::ranges::find_if(AllStage, [tier](const StageData& stage) {
    return stage.tier == tier && stage.currentStar.value_or(0) < 3;
  });
  return at(missing->stage);
}
