#pragma once

#include <array>

#include "engine/canvas/graphics/image.h"
#include "metagame/records/clans/clan_war.h"
#include "ui/widget.h"

// The tug of war between two clans: the own colour from the left, the other one from the right, and
// three chests at the shares that win them.
class ClanWarBar final : public ui::Widget {
 public:
  static constexpr std::array kChestShares{0.25f, 0.5f, 0.75f};

  // Draws the own clan's share. When it passes a chest on its way up, the bar flashes.
  void UpdateStatusBar(float greenPercent);
  // Draws the chests that the own clan can win, of which the one in the middle is the big one.
  void ShowChests(const HandlerResponses::Clans::ClanWarResult& war);

 private:
  struct Chest {
    Ref<SceneObject> mark, won;
    Ref<Image> picture;
    FIELDS(mark, won, picture)
  };

  void Defaults() override;
  void OnCreated() override;
  Routine Flash();

  float _lastPercentage = -1;
  Color _greenBarOriginalColor;
  RoutineHandle _flashing;

  Ref<Image> _greenBar, _redBar;
  Ref<SceneObject> _greenGlow, _redGlow;
  std::vector<Chest> _chests;
  bool _showsChests = true, _alwaysShowChests = true, _alwaysLeftGlow = false;
  float _flashDuration = 0.25f;
  Color _flashColor = Color::White();
  FIELDS(_greenBar, _redBar, _greenGlow, _redGlow, _chests, _showsChests, _alwaysShowChests,
         _alwaysLeftGlow, _flashDuration, _flashColor)
};
