#pragma once

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "match/hud/hud_panel.h"

// Stands among the active power-ups while a special shell's effect lies on the player.
class AmmoSkillIconItem final : public HudPanel {
 public:
  void Init(Def<::AmmoData> ammoData, float time);
  const Def<::AmmoData>& AmmoData() const { return _ammoData; }

 private:
  void OnPhysics() override;

  Ref<Image> _thumbnail, _overlayImage;
  Ref<Text> _effectText;
  Def<::AmmoData> _ammoData;
  float _timer = 0, _maxTimer = 0;
  bool startCount = false;
  FIELDS(_thumbnail, _overlayImage, _effectText)
};
