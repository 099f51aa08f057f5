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

constexpr float kReadingSeconds = 9, kAmmoSeconds = 3;

}  // namespace

void BattleTips::Wire(Wiring& w) {
  w.Click(_card, &BattleTips::Close);
  w.StartsHidden(_card, ammosTipGo);
}

void BattleTips::Show(BattleTip tip, SceneObject* control) {
  if (!_told.insert(tip).second) return;
  _entries.push_back({tip, control});
  if (_entries.size() == 1) ShowNext();
}

void BattleTips::ShowIn(float seconds, BattleTip tip, SceneObject* control) {
  Invoke(EnumName(tip), seconds, [this, tip, control = Ref(control)] { Show(tip, control.Get()); });
}

void BattleTips::ShowNext() {
  _card->SetActive(!_entries.empty());
  _hand->Hide();
  if (_entries.empty()) return;
  const Entry& entry = _entries.front();
  _text->SetWrap(true);
  _text->SetText(TextForControls(fmt::format("battleTip.{}", EnumName(entry.tip))));
  if (entry.control) _hand->PointAt(RectOf(*entry.control));
  _readingLeft = kReadingSeconds;
}

void BattleTips::OnFrame() {
  if (!_entries.empty() && (_readingLeft -= Time::DeltaTime()) <= 0) Close();
}

void BattleTips::Close() {
  if (!_entries.empty()) Hide(_entries.front().tip);
}

void BattleTips::Hide(BattleTip tip) {
  CancelInvoke(EnumName(tip));
  const auto entry = std::ranges::find(_entries, tip, &Entry::tip);
  if (entry == _entries.end()) return;
  const bool wasShown = entry == _entries.begin();
  _entries.erase(entry);
  if (wasShown) ShowNext();
}

bool BattleTips::Has(BattleTip tip) const { return std::ranges::count(_entries, tip, &Entry::tip); }

void BattleTips::AmmosTip(const AmmoData& ammo, bool isFire) {
  ammosTipText->SetText((isFire ? ammosTipKey1 : ammosTipKey2).GetLocalized(ammo.Title()));
  ammosTipGo->SetActive(true);
  CancelInvoke("ResetAmmosTipGoActive");
  Invoke("ResetAmmosTipGoActive", kAmmoSeconds, [this] { ammosTipGo->SetActive(false); });
}
