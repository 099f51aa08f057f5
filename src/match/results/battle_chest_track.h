// The cycle of chests that victories earn, and where the player stands in it.
#pragma once

#include <vector>

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "platform/localization/localization_key.h"
#include "ui/widget.h"

// One chest of the track.
class BattleChestData final : public ui::Widget {
 public:
  // The chest's position on the track, from 1.
  int index = 0;

  void SetUp(const Def<ChestData>& chestData, int currentIndex);
  void SetChestHightLight(bool flag);
  // Only the current chest jumps.
  void PlayAnimator();

 private:
  void Wire(Wiring& w) override;

  int currentChestIndex = 0;
  Ref<Image> _chestIcon, _hightlight;
  Ref<Text> _title;
  LocalizationKey _winTimesKey = "result.wins";
  FIELDS(_chestIcon, _hightlight, _title, _winTimesKey)
};

class BattleChestTrack final : public ui::Widget {
 public:
  // The position on the track, counted from 1.
  int CurrentOtherIndex() const { return currentOtherIndex; }

  void SetUpBattleChest();
  void ShowChestAnim(bool hasChest);

 private:
  using Cycle = std::vector<Ref<BattleChestData>>;

  void LayOut(Cycle& cycle, SceneObject& parent, int firstChest);
  void ExhibitionNextRoundChests(Cycle& cycle, SceneObject& parent);
  Routine WinChest();
  void ShowNewChestCycleAnim();

  Cycle _chestList, _newChestList;
  int _chestsReceived = 0, _cycleLength = 0, currentOtherIndex = 0;
  bool isLast = false;

  Template<BattleChestData> _chestTemplate;
  Ref<SceneObject> _chestListContent, _newChestListContent;
  Ref<Slider> _battleChestSlider;
  FIELDS(_chestTemplate, _chestListContent, _newChestListContent, _battleChestSlider)
};
