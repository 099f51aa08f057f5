#pragma once

#include "core/assets/bundles_load_task.h"
#include "core/types/ranges.h"
#include "data/fwd.h"
#include "engine/world/event.h"
#include "ui/widget.h"

class ChestOpener;
class CraneController;

// The card of one chest slot.
class ChestItemUI final : public ui::Widget {
 public:
  enum class ChestState { Empty, Normal, Delivering, WaitingForClaim, Premium, Opened };
  static constexpr int kVipSlot = 3;

  // Raised with the slot, and with whether its unlocking can be started now.
  Event<int, bool> EventOpenChest;
  Event<> UpdateAlert;

  void SetUp(const Def<ChestData>& chestItem, int slot);
  // Forgets what is shown, so that the next `SetUp` counts as a change.
  void Reset();
  void ChestClicked();
  void ShowPremiumPopup();
  void DisableTip();
  // While `held`, the hand that points at the tutorial chest stays hidden.
  void HoldTip(bool held);
  void RefreshNewMark();
  // A hand that points at the card.
  void ShowMissionTip(bool shown, bool hasChest);

  // For a hall that shows its chests as crates: the crane carries this chest's crate over `place`
  // and drops it there. The shipped hall has no such places.
  void DeliverCrate(CraneController& crane, SceneObject& place);
  // Null unless a crate has been delivered. A crate without a chest is in the state `Opened`.
  ChestOpener* Chest() const;
  void DestroyChest();
  void StartChestAnimation() { _openingChest = true; }
  void FinishOpeningChest() { _openingChest = false; }
  bool OpeningChest() const { return _openingChest; }

  ChestState ChestStateChange() const { return _state; }
  const Def<ChestData>& Data() const { return _chestItem; }

 private:
  void Wire(Wiring& w) override;
  void OnFrame() override;
  void OnTapped();
  ChestState CurrentState() const;
  void RefreshState();
  void RefreshTip();
  void ShowTimeLeft(TimeSpan left);
  void SetNeedle(float degrees);
  Routine CarryCrate(Ref<CraneController> crane, Ref<SceneObject> place);

  Def<ChestData> _chestItem;
  int _slot = -1;
  ChestState _state = ChestState::Empty;
  DateTime _countsTo;
  AssetSystem::BundlesLoadTaskPtr _getChestTask;  // Keeps the crate ready for its opening.
  Ref<ChestOpener> _chest;
  bool _openingChest = false, _tipIsHeld = false;

  Ref<Image> _face, chestIcon, textBg, _arrow;
  Ref<Text> chestName, _unlock, _open, _opened, _timer, _free;
  Ref<SceneObject> _empty, _premium, _premiumChestBg, _unlocking, _possibleAction, _normalHighlight,
      _normalhighlightll, _sweepAwayThoroughly, _missionTip, _emptyMissionTip;
  Ref<Image> _shakingIcon;
  Color _waitingColor, _readyColor;
  Utils::Range _arrowRange{120, -120};
  FIELDS(_face, chestIcon, textBg, _arrow, chestName, _unlock, _open, _opened, _timer, _free,
         _empty, _premium, _premiumChestBg, _unlocking, _possibleAction, _normalHighlight,
         _normalhighlightll, _sweepAwayThoroughly, _missionTip, _emptyMissionTip, _shakingIcon,
         _waitingColor, _readyColor, _arrowRange)
};
