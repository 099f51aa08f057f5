#pragma once

#include "core/assets/bundles_load_task.h"
#include "core/types/ranges.h"
#include "data/fwd.h"
#include "engine/world/event.h"
#include "ui/widget.h"

class ChestOpener;
class CraneController;
namespace engine {
class RawImage;
}

// The card of one chest slot.
class ChestItemUI final : public ui::Widget {
 public:
  enum class ChestState { Empty, Normal, Delivering, WaitingForClaim, Premium, Opened };
  static constexpr int kVipSlot = 3;

  // Raised with the slot, and with whether its unlocking can be started now.
  Event<int, bool> EventOpenChest;
  Event<> UpdateAlert;

  void SetUp(const Def<ChestData>& chestItem, int slot);
  // Forgets its slot until the next `SetUp`.
  void Reset();
  void ChestClicked();
  void ShowPremiumPopup();
  void DisableTip();
  // While `held`, the hand that points at the tutorial chest stays hidden.
  void HoldTip(bool held);
  void RefreshNewMark();
  // A hand that points at the card.
  void ShowMissionTip(bool shown, bool hasChest);

  // The crate that stands in the slot; null until its model is there. A crate without a chest is in
  // the state `Opened`, and is cleared away when its rewards have been shown.
  ChestOpener* Chest() const;
  void DestroyChest();
  // Lifts the crate over all windows, so that it can be seen opening; and lets others lie over it.
  void StartChestAnimation();
  void FinishOpeningChest();
  bool OpeningChest() const { return _openingChest; }
  // For a hall that has places for crates: the crane carries this chest's crate over `place` and
  // drops it there. The shipped hall has no such places, and shows the crate on the card.
  void DeliverCrate(CraneController& crane, SceneObject& place);

  ChestState ChestStateChange() const { return _state; }
  const Def<ChestData>& Data() const { return _chestItem; }

 private:
  void Wire(Wiring& w) override;
  void OnEnabled() override;
  void OnFrame() override;
  void OnTapped();
  ChestState CurrentState() const;
  void RefreshState();
  void RefreshTip();
  void ShowTimeLeft(TimeSpan left);
  void SetNeedle(float degrees);
  Routine PlaceCrate();
  void RemoveCrate();
  void ClearAway();
  Routine CarryCrate(Ref<CraneController> crane, Ref<SceneObject> place);

  Def<ChestData> _chestItem;
  int _slot = -1;
  ChestState _state = ChestState::Empty;
  DateTime _countsTo;
  AssetSystem::BundlesLoadTaskPtr _getChestTask;
  Ref<ChestOpener> _chest;
  Ref<SceneObject> _stand;  // Where the crate stands for its picture.
  bool _openingChest = false, _isLeaving = false, _shakes = false, _tipIsHeld = false;

  Ref<Image> _face, chestIcon, textBg, _arrow;
  Ref<Text> chestName, _unlock, _open, _opened, _timer, _free;
  Ref<SceneObject> _empty, _premium, _premiumChestBg, _unlocking, _possibleAction, _normalHighlight,
      _normalhighlightll, _sweepAwayThoroughly, _missionTip, _emptyMissionTip, _crateStage,
      _burstLight;
  Ref<RawImage> _crate;
  Color _waitingColor, _readyColor;
  Utils::Range _arrowRange{120, -120};
  float _openingScale = 2;  // The crate grows to this while it opens.
  FIELDS(_face, chestIcon, textBg, _arrow, chestName, _unlock, _open, _opened, _timer, _free,
         _empty, _premium, _premiumChestBg, _unlocking, _possibleAction, _normalHighlight,
         _normalhighlightll, _sweepAwayThoroughly, _missionTip, _emptyMissionTip, _crateStage,
         _burstLight, _crate, _waitingColor, _readyColor, _arrowRange, _openingScale)
};
