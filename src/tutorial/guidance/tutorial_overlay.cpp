/*
 * Shows and hides the tutorial's hands, frames and masks, and raises single menu objects above
 * those masks. `Show` finds the control of a tip and hands it to a `TutorialPointer`, which is
 * made at the first use of that tip, kept in `_shown` and used again later. The pointer then
 * checks its control in each late frame, so a frame follows it and vanishes with it. Masks and
 * lifted objects share one scale of sorting orders that starts at `kOrder`. `Lift` notes what it
 * changes, and `LowerAll` must be called to put it back.
 */
#include "tutorial/guidance/tutorial_overlay.h"

#include <ranges>

#include "engine/canvas/canvas.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/rect_transform.h"
#include "engine/canvas/scrolling/scroll_view.h"
#include "engine/world/component_class.h"
#include "platform/localization/localization_key.h"
#include "ui/wiring.h"

namespace {

// If the control is scrolled out of view, the hand would seem to point at something else.
void ScrollIntoView(SceneObject& target) {
  // Only vertical lists are handled. A control outside a scroll view, or one that already lies
  // fully between the lower and upper edge, leaves the list where the player put it.
  auto* view = target.GetComponentInParent<ScrollView>();
  if (!view || !view->vertical) return;
  const Rect box = RectOf(target).ScreenRect(), shown = view->Viewport().ScreenRect();
  if (box.Min().y >= shown.Min().y && box.Max().y <= shown.Max().y) return;
  const Rect content = view->Content().ScreenRect();
  // How far the content can travel. If it is no taller than the view there is nothing to scroll,
  // and the division below would fail for zero.
  const float room = content.Size().y - shown.Size().y;
  if (room <= 0) return;
  // Puts the middle of the control in the middle of the view; position 1 is the top. With content
  // 1000 high, a view of 400 and a control 300 below the top, `above` is 300 - 200 = 100 and the
  // room is 600, so the position is 1 - 1/6, about 0.83. For a control only 100 below the top
  // `above` is -100, and the clamp keeps the list at its top.
  const float above = content.Max().y - box.Center().y - shown.Size().y / 2;
  view->SetNormalizedPosition(Axis::Vertical, 1 - Clamp01(above / room));
}

}  // namespace

REGISTER_COMPONENT(TutorialPointer);
REGISTER_COMPONENT(TutorialOverlay);

void TutorialPointer::PointAt(SceneObject& target, std::string text, bool isFrame) {
  _target = &target;
  _isFrame = isFrame;
  if (isFrame)
    _hand->Hide();
  else
    _hand->PointAt(RectOf(target), std::move(text));
  // `OnLateFrame` turns the frame on again once it places it. Until then it stays hidden, since a
  // pointer that is used again still has the place of its former control.
  _frame->SetActive(false);
  SetActive(true);
}

// Forgetting the target matters as well as hiding: `IsShown` and `Target` then agree that nothing
// is pointed at. Hiding twice does no harm.
void TutorialPointer::Hide() {
  _target = nullptr;
  SetActive(false);
}

bool TutorialPointer::IsShown() const {
  // The whole chain above the control counts, so a closed window makes this false without a call
  // to `Hide`. The target is kept, so the pointer counts as shown again when the control comes
  // back.
  return ActiveSelf() && _target && _target->ActiveInHierarchy();
}

void TutorialPointer::OnLateFrame() {
  // `IsShown` is tested first because the lines below use the target, which may be gone by now.
  _frame->SetActive(_isFrame && IsShown());
  if (!_frame->ActiveSelf()) return;
  const RectTransform& space = RectOf(*this);
  const Rect target = RectOf(*_target).ScreenRect();
  // The corners go from the screen into this pointer's own space, and the position is taken from
  // the middle of its rect. Corners at (100, 40) and (300, 100) with that middle at (0, 0) give
  // the position (200, 70) and, with the margin of 16, a size of 216 by 76.
  const Vector2 low = space.ScreenToLocal(target.Min()), high = space.ScreenToLocal(target.Max());
  // Rounded, so that a moving control does not lay the frame out anew in every frame.
  _frame->SetAnchoredPosition(glm::round((low + high) / 2.f - space.LocalRect().Center()));
  _frame->SetSizeDelta(glm::round(high - low) + 16.f);
}

void TutorialOverlay::Wire(Wiring& w) {
  // These are the six objects that `Part` can return; `SetMask` switches them on.
  w.StartsHidden(_tutorialMaskPanel, _tutorialMaskScreenPanel, _voluntaryTutorialMaskButton,
                 _voluntaryTutorialScreenMaskButton, _tutorialMaskTopPanel, _TopMask);
}

// What lies below a mask still looks as if it could be pressed. So a tap there is answered by the
// hand that shows the right place.
void TutorialOverlay::OnCreated() {
  // These two masks are plain images, so they get a button here. The voluntary ones are buttons
  // already, and flows reach them through `MaskButton`.
  for (const Ref<Image>& mask : {_tutorialMaskPanel, _tutorialMaskScreenPanel})
    mask->Object().GetOrAddComponent<Button>().Clicked.Bind(this, &TutorialOverlay::StirHands);
}

void TutorialOverlay::StirHands() {
  for (const auto& [tip, pointer] : _shown)
    if (pointer && pointer->IsShown()) pointer->Stir();
}

SceneObject& TutorialOverlay::Part(Mask mask) const {
  switch (mask) {
    case Mask::Screen:
      return _tutorialMaskScreenPanel->Object();
    case Mask::Window:
      return _tutorialMaskPanel->Object();
    case Mask::VoluntaryScreen:
      return _voluntaryTutorialScreenMaskButton->Object();
    case Mask::VoluntaryWindow:
      return _voluntaryTutorialMaskButton->Object();
    case Mask::Top:
      return *_tutorialMaskTopPanel;
    // Leaves the switch for the return below it, so that each path through the function ends in an
    // object.
    case Mask::Upgrades:
      break;
  }
  return *_TopMask;
}

void TutorialOverlay::SetMask(Mask mask, bool shown, int level) {
  SceneObject& part = Part(mask);
  // The level counts from `kOrder`: by default a mask lies at 500 + 60 = 560 and a lifted object
  // at 561, just above it. A mask with a higher level would cover lifted objects again.
  part.GetOrAddComponent<Canvas>().SetSortingOrder(kOrder + level);
  part.SetActive(shown);
}

bool TutorialOverlay::IsMaskShown(Mask mask) const { return Part(mask).ActiveInHierarchy(); }

void TutorialOverlay::SetMaskColor(Color color) {
  _tutorialMaskPanel->SetColor(color);
  _tutorialMaskScreenPanel->SetColor(color);
}

Button& TutorialOverlay::MaskButton(Mask mask) const {
  // Meant for the two voluntary masks; any value other than `VoluntaryWindow` gives the button of
  // the screen mask.
  return mask == Mask::VoluntaryWindow ? *_voluntaryTutorialMaskButton
                                       : *_voluntaryTutorialScreenMaskButton;
}

void TutorialOverlay::Show(GuideTip tip, SceneObject* at) {
  // A given object wins over the table. If neither yields a control, the call changes nothing, and
  // a pointer already shown for this tip stays as it is.
  if (SceneObject* target = at ? at : LookOf(tip).control.Find()) PointAt(tip, *target);
}

void TutorialOverlay::PointAt(GuideTip tip, SceneObject& target) {
  ScrollIntoView(target);
  // The first use adds an empty entry, which is filled below. The reference stays valid through
  // the call to `Hide`, because that only looks up entries and a map does not move them.
  Ref<TutorialPointer>& pointer = _shown[tip];
  if (!pointer) {
    SceneObject& copy = Instantiate(*_pointer, _pointerParent.Get()).Object();
    RectOf(copy).Stretch();
    pointer = copy.GetComponent<TutorialPointer>();
  }
  const GuideTipLook& look = LookOf(tip);
  // The hint about videos may be shown for a long time, so it makes way for any other hand.
  if (look.kind == GuideTipKind::HomeHand && tip != GuideTip::_adsButtonHandTip)
    Hide(GuideTip::_adsButtonHandTip);
  // The bubble of a hand stays readable on the frame of the same control.
  if (look.kind == GuideTipKind::Frame) pointer->Object().SetAsFirstSibling();
  // A row without a text key skips the lookup and passes an empty text. For a frame the text is
  // not used at all.
  pointer->PointAt(target,
                   look.text.empty() ? "" : LocalizationKey(std::string(look.text)).GetLocalized(),
                   look.kind == GuideTipKind::Frame);
  // When the control is pressed, the player has followed the hint.
  if (auto* button = target.GetComponent<Button>())
    button->Clicked.Bind(pointer.Get(), &TutorialPointer::Hide);
}

void TutorialOverlay::SetText(GuideTip tip, std::string text) {
  // The text is replaced by pointing the tip's existing pointer again, as a hand, at the control
  // from the table. So a tip that never had a pointer, or whose control cannot be found by name,
  // is left alone.
  const auto shown = _shown.find(tip);
  SceneObject* target = LookOf(tip).control.Find();
  if (shown != _shown.end() && shown->second && target)
    shown->second->PointAt(*target, std::move(text), false);
}

void TutorialOverlay::Hide(GuideTip tip) {
  const auto shown = _shown.find(tip);
  // The pointer stays in `_shown` for the next `Show`, so an entry there does not mean that the
  // tip can be seen.
  if (shown != _shown.end() && shown->second) shown->second->Hide();
}

SceneObject* TutorialOverlay::TargetOf(GuideTip tip) const {
  const auto shown = _shown.find(tip);
  const bool isShown = shown != _shown.end() && shown->second && shown->second->IsShown();
  return isShown ? shown->second->Target() : nullptr;
}

// The hint about videos lets the popups through.
bool TutorialOverlay::IsHomeTipShown() const {
  return std::ranges::any_of(_shown, [](const auto& shown) {
    return LookOf(shown.first).kind == GuideTipKind::HomeHand &&
           shown.first != GuideTip::_adsButtonHandTip && shown.second && shown.second->IsShown();
  });
}

void TutorialOverlay::HideTips() {
  for (const auto& [tip, pointer] : _shown) {
    // A lasting hand stays until `Hide` is called for its tip or its control is pressed.
    if (pointer && LookOf(tip).kind != GuideTipKind::LastingHand) pointer->Hide();
  }
}

void TutorialOverlay::Lift(SceneObject& object, int level) {
  auto* layer = object.GetComponent<Canvas>();
  // An object is noted only the first time. If one with order 5 is lifted to level 61 and then to
  // 62, the second call must not note 561 as its former order, or `LowerAll` would leave it
  // raised.
  const bool isKnown =
      std::ranges::any_of(_lifted, [&](const Lifted& lifted) { return lifted.object == &object; });
  if (!isKnown) {
    // This must come before a canvas is added or changed below, while the old state can still be
    // read.
    _lifted.push_back(
        {&object, layer ? std::optional(std::pair(layer->SortingOrder(), layer->OverrideSorting()))
                        : std::nullopt});
  }
  if (!layer) layer = &object.AddComponent<Canvas>();
  layer->SetSortingOrder(kOrder + level);
}

void TutorialOverlay::LowerAll() {
  // The list is emptied before the work starts, so a second call finds nothing to restore. Objects
  // destroyed in the meantime are skipped.
  for (const Lifted& lifted : std::exchange(_lifted, {})) {
    auto* layer = lifted.object ? lifted.object->GetComponent<Canvas>() : nullptr;
    if (!layer) continue;
    if (!lifted.before) {
      // This canvas was added by `Lift`. It goes at once, so that a new `Lift` right after this
      // does not take it for the object's own.
      layer->DestroyNow();
      continue;
    }
    layer->SetSortingOrder(lifted.before->first);
    layer->SetOverrideSorting(lifted.before->second);
  }
}

SceneObject* TutorialOverlay::LiftedObject() const {
  // Searched from the newest entry. Lifting an object again does not move its entry, so the order
  // is that of the first lifts. Hidden objects are passed over but stay in the list until
  // `LowerAll`.
  for (const Lifted& lifted : _lifted | std::views::reverse) {
    if (lifted.object && lifted.object->ActiveInHierarchy()) return lifted.object.Get();
  }
  return nullptr;
}
