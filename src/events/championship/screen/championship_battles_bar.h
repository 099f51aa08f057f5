#pragma once

#include "ui/widget.h"

// A mark for each match of the player's round, and the championship's day.
class ChampionshipBattlesBar final : public ui::Widget {
 private:
  void OnStart() override;
  void OnEnabled() override { Refresh(); }
  void Refresh();
  void ClearBattlesBar();

  std::vector<Ref<SceneObject>> _battleObjects;

  Template<Image> _battleFought, _battleToFight;
  Ref<SceneObject> _battleBar;
  Ref<Text> _roundText, _battlesText, _days;
  FIELDS(_battleFought, _battleToFight, _battleBar, _roundText, _battlesText, _days)
};
