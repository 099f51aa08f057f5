/*
 * Shows cards with tips and moves a pointing hand to the control that a tip concerns. `Wire` hides
 * the cards at first and lets a click on one close it, so `Show` has just to activate the card.
 * Timers put away the hand and the separate notice about ammunition.
 */
#include "match/hud/tips/battle_tips.h"

#include "battle/input/key_hint.h"
#include "data/gear/ammo_data.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/rect_transform.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "ui/kit/pointers.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(BattleTips);

namespace {

constexpr float kHandSeconds = 9, kAmmoSeconds = 3;

}  // namespace

const Ref<Button>& BattleTips::CardOf(BattleTip tip) const {
  // Must keep the order of `BattleTip`, whose value is the index: `Map` is 4 and finds
  // `_MapTutorial`.
  const Ref<Button>* const cards[] = {
      &CriticalHitTutorial,   &_ScoreTutorial,      &_NearTutorial,       &_MessageTutorial,
      &_MapTutorial,          &_HurryUpTutorial,    &_EnterPointTutorial, &_scopeTutorialObject,
      &_moveTutorialJoystick, &_ammoTutorialObject, &_commonAmmoTips};
  return *cards[static_cast<int>(tip)];
}

void BattleTips::Wire(Wiring& w) {
  for (const BattleTip tip : EnumValues<BattleTip>()) {
    w.Click(CardOf(tip), [this, tip] { Hide(tip); });
    w.StartsHidden(CardOf(tip));
  }
  w.StartsHidden(ammosTipGo);
}

void BattleTips::Show(BattleTip tip, SceneObject* control) {
  if (!_told.insert(tip).second) return;
  const Ref<Button>& card = CardOf(tip);
  Text& label = *card->Object().Find("Words")->GetComponent<Text>();
  label.SetWrap(true);
  label.SetText(TextForControls(fmt::format("battleTip.{}", EnumName(tip))));
  card->SetActive(true);
  // Without a control, the hand stays with the tip that it points out already.
  if (!control) return;
  _pointedOut = tip;
  _hand->PointAt(RectOf(*control));
  // Otherwise the former timer would hide the hand early: with tips at 0 s and 5 s, the second
  // would keep it for just 4 s.
  CancelInvoke("HideHand");
  Invoke("HideHand", kHandSeconds, [this] { _hand->Hide(); });
}

void BattleTips::Hide(BattleTip tip) {
  CardOf(tip)->SetActive(false);
  // A hand that has moved on to another tip stays.
  if (_pointedOut == tip) _hand->Hide();
}

bool BattleTips::Has(BattleTip tip) const { return CardOf(tip)->ActiveSelf(); }

void BattleTips::AmmosTip(const AmmoData& ammo, bool isFire) {
  ammosTipText->SetText((isFire ? ammosTipKey1 : ammosTipKey2).GetLocalized(ammo.Title()));
  ammosTipGo->SetActive(true);
  CancelInvoke("ResetAmmosTipGoActive");
  Invoke("ResetAmmosTipGoActive", kAmmoSeconds, [this] { ammosTipGo->SetActive(false); });
}
