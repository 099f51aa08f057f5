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

// One play to tap. A member of a party cannot choose it.
class LevelListItem final : public ui::Widget {
 public:
  Event<LevelListItem&> EventItemSelected;
  Event<> _partyMemberChangingMap;

  // By the party's lowest level if the player is in one, else by the player's own.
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
