#pragma once

#include "engine/canvas/graphics/sprite.h"
#include "engine/storage/asset.h"
#include "ui/kit/rarity.h"
#include "ui/widget.h"

namespace ui {

// A ready reward glows, a claimed one is ticked off, and a locked one has a padlock.
enum class RewardState { Plain, Ready, Claimed, Locked };

struct RewardLook {
  Asset<Sprite> picture;
  int64_t amount = 0;  // Shown from 2 up.
  Rarity rarity = Rarity::Common;
  RewardState state = RewardState::Plain;
  std::string text;  // Replaces the amount: "3d", "10-20".
};

// One reward: its picture and amount on a tile of its rarity's colour.
class RewardTile final : public Widget {
 public:
  void Show(const RewardLook& reward);
  // Pops into sight after this many seconds. The tile must be active.
  void Reveal(float delay);
  // Makes the tile a button: `w.Click(_tile->AsButton(), …)`.
  Ref<Button> AsButton();

 private:
  Ref<Image> _face, _picture, _halo, _lock;
  Ref<SceneObject> _claimed;
  Ref<Text> _amount;
  FIELDS(_face, _picture, _halo, _lock, _claimed, _amount)
};

}  // namespace ui
