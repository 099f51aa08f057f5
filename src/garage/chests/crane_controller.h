// The crane that can carry a crate to its slot, and the labels that can float over such slots. The
// shipped hall has no slots of its own, so no scene uses them at present.
#pragma once

#include "data/chests/chest_data.h"
#include "engine/animation/curve.h"
#include "match/hud/world_to_screen_hud_item.h"

class CraneController final : public Component {
 public:
  // Raised when the hook starts down, and half a second after it has arrived.
  Event<> EventPlayAudio, EventFinishedCraneAnim;

  // Sends the trolley over the slot, lowers the hook and raises it again. It replaces a running
  // one.
  void PlayAnimation(Vector3 slotPosition);
  // Where a crate of this type hangs; empty for the types that hang nowhere.
  Ref<SceneObject> PivotFor(ChestType type) const;

  Ref<SceneObject> _engine, _hook;
  Ref<SceneObject> _bronzePivot, _silverPivot, _goldPivot, _platinumPivot, _diamondPivot;
  // The hook's height over the time of the lowering.
  Curve _curve = Curve::EaseInOut(0, 0, 1, -3);
  FIELDS(_engine, _hook, _bronzePivot, _silverPivot, _goldPivot, _platinumPivot, _diamondPivot,
         _curve)

 private:
  Routine Carry(Vector3 target);
  void SetHook(float time);

  RoutineHandle _run;
};

class BoxStateInfo final : public WorldToScreenHudItem {
  void OnCreated() override;

  Link<SceneObject> _followBox;
  FIELDS_AND(WorldToScreenHudItem, _followBox)
};

class BoxesState final : public ui::Widget {
  Ref<BoxStateInfo> _box1, _box2, _box3, _box4;
  FIELDS(_box1, _box2, _box3, _box4)
};
