// What a beginner is told in his first battles: cards beside the field, and a hand at the control
// that the newest one speaks of.
#pragma once

#include <set>

#include "core/fwd.h"
#include "data/fwd.h"
#include "engine/base/enum_names.h"
#include "match/hud/hud_panel.h"
#include "platform/localization/localization_key.h"

namespace ui {
class HandTip;
}

enum class BattleTip {
  CriticalHit,
  Score,
  NearTeammate,
  Message,
  Map,
  HurryUp,
  EnterPoint,
  Scope,
  MoveJoystick,
  Ammo,
  CommonAmmo
};
template <>
inline constexpr engine::EnumRange engine::kEnumRange<BattleTip>{0, 10};

class BattleTips final : public HudPanel {
 public:
  // Each tip comes at most once in a battle, and stays until the player taps it. Its card has a
  // place of its own. Only tips that never meet in one battle share a place.
  void Show(BattleTip tip, SceneObject* control = nullptr);
  void Hide(BattleTip tip);
  bool Has(BattleTip tip) const;

  // Names a shell that runs out, for three seconds.
  void AmmosTip(const AmmoData& ammo, bool isFire);

 private:
  void Wire(Wiring& w) override;
  const Ref<Button>& CardOf(BattleTip tip) const;

  std::set<BattleTip> _told;
  BattleTip _pointedOut{};

  Ref<Button> CriticalHitTutorial, _ScoreTutorial, _NearTutorial, _MessageTutorial, _MapTutorial,
      _HurryUpTutorial, _EnterPointTutorial, _scopeTutorialObject, _moveTutorialJoystick,
      _ammoTutorialObject, _commonAmmoTips;
  Ref<ui::HandTip> _hand;
  Ref<SceneObject> ammosTipGo;
  Ref<Text> ammosTipText;
  LocalizationKey ammosTipKey1 = "battleTip.lastShell", ammosTipKey2 = "battleTip.noShells";
  FIELDS(CriticalHitTutorial, _ScoreTutorial, _NearTutorial, _MessageTutorial, _MapTutorial,
         _HurryUpTutorial, _EnterPointTutorial, _scopeTutorialObject, _moveTutorialJoystick,
         _ammoTutorialObject, _commonAmmoTips, _hand, ammosTipGo, ammosTipText, ammosTipKey1,
         ammosTipKey2)
};
