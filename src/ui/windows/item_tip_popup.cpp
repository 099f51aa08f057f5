/*
 * Shows a small bubble with a text over a target and hides it at the next touch. ShowTip finds the
 * text for the tip's type, works out the bubble's place within this object's own rectangle and
 * shows it; OnFrame watches for new touches.
 */
#include "ui/windows/item_tip_popup.h"

#include "engine/canvas/text/text.h"
#include "engine/input/input.h"
#include "engine/world/component_class.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(ItemTipPopup);

void ItemTipPopup::Wire(Wiring& w) { w.StartsHidden(popUp); }

void ItemTipPopup::OnFrame() {
  if (std::ranges::count(Service<Input>().Touches(), TouchPhase::Began, &Touch::phase) > 0)
    Dissmis();
}

void ItemTipPopup::ShowTip(SceneObject& target, ItemTip type) {
  const auto entry = std::ranges::find(itemInfors, type, &ItemInfors::ItemType);
  if (entry == itemInfors.end())
    throw InvalidOperationError("There is no tip for " + EnumName(type));

  RectTransform& bubble = RectOf(popUp);
  Vector2 offset = _deviation;
  Vector2 middle(target.Position());
  if (const auto* item = target.GetComponent<RectTransform>()) {
    // Half of both heights lies between the two middles: heights of 40 and 60 with a deviation of
    // 8 give 58.
    offset.y += (bubble.Height() + item->Height()) / 2;
    middle = item->ScreenRect().Center();
  }
  Vector2 place = RectOf(*this).ScreenToLocal(middle) + offset;
  // The target may lie half beyond the screen's edge.
  const float most = std::max((RectOf(*this).Width() - bubble.Width()) / 2, 0.0f);
  // A bubble wider than its area has a `most` of 0 and stays in the middle.
  place.x = std::clamp(place.x, -most, most);
  bubble.SetAnchoredPosition(place);
  popUp->SetActive(true);
  _tipText->SetText(entry->key.GetLocalized());
}
