#pragma once

#include "ui/widget.h"

// One slot of the troop before a battle: its tank with tier and power, or why it has none.
class TankStatusInfo final : public ui::Widget {
 public:
  void Show();
  void Dismiss();
  // Opens the tip of a slot that has been built and waits to be claimed.
  void TryOpenClaimPopup();
  void SetBountyWarChampionshipInfo();
  void RefreshBountyWarInfos();

  int slot = 0;

 private:
  Ref<SceneObject> _equipped, _empty, _lock, _first;
  Ref<Image> _face, _picture;
  Ref<Text> _title, _tier, _power, _emptyText;
  FIELDS(_equipped, _empty, _lock, _first, _face, _picture, _title, _tier, _power, _emptyText)
};
