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
  // One line: what a locked slot needs, or how far the slot has come.
  std::string text;
  // How much of the need is met; the goal is 0 for a player level, which the text names already.
  int64_t value = 0, goal = 0;
};

SlotFacts DescribeSlot(int slot);

// Has the label count down the building of the slot. `progressed` gets the share that is done, each
// second. `ended` is called once the slot can be claimed.
void CountDownSlot(const Ref<Text>& label, int slot, std::function<void()> ended,
                   std::function<void(float progress)> progressed = {});
