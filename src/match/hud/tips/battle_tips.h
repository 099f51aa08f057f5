// What a beginner is told in his first battles: a card beside the field, and a hand at the control
// that it speaks of.
#pragma once

#include <deque>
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
  // One card at a time: the others wait for their turn. Each comes at most once in a battle, and
  // goes after a while, or at a tap on it.
  void Show(BattleTip tip, SceneObject* control = nullptr);
  void ShowIn(float seconds, BattleTip tip, SceneObject* control = nullptr);
  void Hide(BattleTip tip);
  // True while the tip is shown or queued.
  bool Has(BattleTip tip) const;

  // Names a shell that runs out, for three seconds.
  void AmmosTip(const AmmoData& ammo, bool isFire);

 private:
  struct Entry {
    BattleTip tip;
    Ref<SceneObject> control;
  };

  void Wire(Wiring& w) override;
  void OnFrame() override;
  void ShowNext();
  void Close();

  std::deque<Entry> _entries;  // The first entry is the one that is shown.
  std::set<BattleTip> _told;
  float _readingLeft = 0;  // Does not run while the HUD is hidden.

  Ref<Button> _card;
  Ref<Text> _text;
  Ref<ui::HandTip> _hand;
  Ref<SceneObject> ammosTipGo;
  Ref<Text> ammosTipText;
  LocalizationKey ammosTipKey1 = "battleTip.lastShell", ammosTipKey2 = "battleTip.noShells";
  FIELDS(_card, _text, _hand, ammosTipGo, ammosTipText, ammosTipKey1, ammosTipKey2)
};
