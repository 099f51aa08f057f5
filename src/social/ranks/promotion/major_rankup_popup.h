#pragma once

#include "engine/world/hook.h"
#include "ui/widget.h"

class RankUpPopupRewardsController;

// Opens the celebration for the player's present rank or level.
class MajorRankupPopup final : public ui::Widget {
 public:
  enum class UpType { MajorRankUp, LevelUp };

  // Raised when the player has closed the popup. After a battle, the rewards of a new level are
  // only paid then.
  Event<UpType> Closed;
  // The celebration of the level follows half a second after this one has closed.
  bool LaterLevelUp = false;

  void Init();
  void InitLevelUp();
  // Hides it without raising `Closed`.
  void DisablePopup();
  void ClosePopup();

 private:
  void Wire(Wiring& w) override;
  void Open(UpType type);

  UpType _upType = UpType::MajorRankUp;
  Ref<RankUpPopupRewardsController> _rewardsPopup;
  Hook<> _showEvent, _dismissEvent;
  FIELDS(_rewardsPopup, _showEvent, _dismissEvent, LaterLevelUp)
};
