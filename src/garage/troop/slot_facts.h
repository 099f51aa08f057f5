// What every view of a troop's slot shows while the slot has no tank.
#pragma once

#include <functional>
#include <string>

#include "engine/canvas/graphics/sprite.h"
#include "engine/storage/asset.h"
#include "garage/troop/tank_slot_build_factory_manager.h"
#include "ui/fwd.h"

struct SlotFacts {
  TankSlotStatus status = TankSlotStatus::Unlocked;
  Asset<Sprite> icon;
  // A line that says what a locked slot requires, or how far its building has come.
  std::string text;
  // The player's progress towards the requirement. The goal is 0 if the requirement is a player
  // level, because the text already names it.
  int64_t value = 0, goal = 0;
};

SlotFacts DescribeSlot(int slot);

// The parts of a widget that show an empty slot.
struct EmptySlotView {
  Ref<Image> icon;
  Ref<Text> state, progress, time;
};
// Fills them. `ended` runs when the building of the slot is finished.
void ShowEmptySlot(int slot, const EmptySlotView& view, std::function<void()> ended);

// Shows a countdown on the label while the slot is being built. Calls `progressed` every second
// with the finished share, and `ended` when the slot can be claimed.
void CountDownSlot(const Ref<Text>& label, int slot, std::function<void()> ended,
                   std::function<void(float progress)> progressed = {});
