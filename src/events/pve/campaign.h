// A commander's campaign with the player's stars in it.
#pragma once

#include <optional>
#include <vector>

#include "metagame/records/events/pve.h"

class PveAllStageData {
 public:
  using Stage = HandlerResponses::Pve::Stage;

  static constexpr int kStagesOfTier = 10, kStarsOfTier = 30;

  struct StageData : Stage {
    int index = 0;                   // In the order of the campaign.
    std::optional<int> currentStar;  // None while the stage is locked.
  };

  // Why a stage can be fought, or not.
  enum class StageState { Enable, LockLastStage, LockLastTier, FullStar };

  // Where a tier opens: on one of its stages, or on its chest.
  struct Opening {
    bool IsChest() const { return stage == 0; }
    int stage = 0;   // From 1; 0 for the chest.
    int anchor = 0;  // The stage that is scrolled to the left edge, from 0.
  };

  PveAllStageData() = default;
  PveAllStageData(const HandlerResponses::Pve::Replica& replica,
                  const HandlerResponses::Pve::PveProgress& progress);

  bool IsEmpty() const { return AllStage.empty(); }
  int TierCount() const { return IsEmpty() ? 0 : AllStage.back().tier; }
  int Stars(int tier) const;
  int StageCount(int tier) const;
  // Null when there is no such stage.
  const StageData* Find(int tier, int stage) const;
  const StageData* Find(UniqueId stageId) const;
  // The furthest stage that the player has reached, and the one to fight next. Null without stages.
  const StageData* CurrentStage() const;
  const StageData* NextStage() const;

  bool IsTierLocked(int tier) const { return !NextStage() || NextStage()->tier < tier; }
  StageState StateOf(const StageData& stage) const;
  // What to select when this tier is opened. `from` is the stage from whose battle the player has
  // returned; it is ignored if it belongs to another tier.
  Opening Open(int tier, const Stage* from) const;

  std::vector<StageData> AllStage;  // By tier, then by stage.
};
