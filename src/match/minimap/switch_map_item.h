#pragma once

#include "engine/canvas/fwd.h"
#include "engine/storage/asset.h"
#include "platform/localization/localization_key.h"
#include "ui/widget.h"

// A map's picture in the waiting window's slideshow, with a lock while the player's level is too
// low for it.
class SwitchMapItem final : public ui::Widget {
 public:
  void SetUp(const Asset<Sprite>& thumb);

  Ref<Image> Thumb;
  // The index of the map in the list that shows this item.
  int Index = -1;

 private:
  Ref<SceneObject> _lock;
  Ref<Text> _lockText;
  LocalizationKey _lockKey = "map.unlocksAt";
  FIELDS(Thumb, _lock, _lockText, _lockKey)
};
