#pragma once

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "platform/localization/localization_key.h"
#include "ui/widget.h"

namespace engine {
class RawImage;
}

// A chest of the clan war, with what it holds. Its model turns where its picture was.
class ClanWarChestDetails final : public ui::Widget {
 public:
  void Setup(const Def<ChestData>& chest, int64_t warLevel);
  void SetAmount(int amount);

 private:
  void OnEnabled() override;
  void OnDisabled() override { RemoveModel(); }
  Routine ShowModel();
  void RemoveModel();

  Def<ChestData> _chest;
  Ref<SceneObject> _stand;

  Ref<Text> _title;
  Ref<Image> _picture;
  Optional<Text> _level, _softCurrency, _hardCurrency, _cards;
  // Where the chest's model stands, in a layout that has room for one.
  Optional<engine::RawImage> _chestPosition;
  // Whether the chest bursts open and shows its treasure, or waits to be collected.
  bool _opens = true;
  LocalizationKey _levelKey = "clanWar.level", _powerups = "clanWar.cards";
  FIELDS(_title, _picture, _level, _softCurrency, _hardCurrency, _cards, _chestPosition, _opens,
         _levelKey, _powerups)
};
