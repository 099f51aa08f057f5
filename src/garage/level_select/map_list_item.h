#pragma once

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "ui/widget.h"

// One map of the waiting window's roulette.
class MapListItem final : public ui::Widget {
 public:
  void Setup(Def<MapSceneData> map);
  void SetSelected(bool selected);
  const Def<MapSceneData>& MapData() const { return _mapData; }

 private:
  Def<MapSceneData> _mapData;

  Ref<Image> _thumb;
  Ref<Text> _title, _lockedLvl;
  Ref<SceneObject> _select, _lock;
  FIELDS(_thumb, _title, _lockedLvl, _select, _lock)
};

// One playing mode that can be selected by tapping it. Members of a party can't select one.
class LevelListItem final : public ui::Widget {
 public:
  Event<LevelListItem&> EventItemSelected;
  Event<> _partyMemberChangingMap;

  // Whether the player's level is high enough. In a party, the lowest level of its members counts.
  static bool CheckLevelUnlocked(const ILevelUnlockable& unlockable);

  void Setup(Def<::PlayData> play);
  const Def<::PlayData>& PlayData() const { return _playData; }
  void Selected(bool selected);
  void OnSelected();

 private:
  void Wire(Wiring& w) override;

  Def<::PlayData> _playData;

  Ref<MapListItem> _map;
  FIELDS(_map)
};
