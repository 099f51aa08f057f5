#pragma once

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "platform/localization/localization_key.h"
#include "ui/widget.h"

// A chest of the clan war, with what it holds.
class ClanWarChestDetails final : public ui::Widget {
 public:
  void Setup(const Def<ChestData>& chest, int64_t warLevel);
  void SetAmount(int amount);

 private:
  void OnEnabled() override;
  void OnDisabled() override;
  Routine ShowModel();

  Def<ChestData> _chest;
  Ref<SceneObject> _model;

  Ref<Text> _title;
  Ref<Image> _picture;
  Optional<Text> _level, _softCurrency, _hardCurrency, _cards;
  // Where the chest's model stands, in a layout that has room for one.
  Optional<SceneObject> _chestPosition;
  LocalizationKey _levelKey = "clanWar.level", _powerups = "clanWar.cards";
  FIELDS(_title, _picture, _level, _softCurrency, _hardCurrency, _cards, _chestPosition, _levelKey,
         _powerups)
};
