/*
 * Small helpers that sit beside scroll views, grids and touch areas. The sound helper looks at the
 * content each late frame, adds up what the player has scrolled and ticks once that reaches one
 * item's length. The grid helper works out its columns or rows at the start and again at each
 * resize. The click helper sends a new touch through its own event to `GenerateObj`, which places
 * the marker and starts the ripple.
 */
#include "ui/widgets/scrolling/scroll_companions.h"

#include "core/app/screen_overlay.h"
#include "engine/animation/ease.h"
#include "engine/canvas/layout/content_size_fitter.h"
#include "engine/canvas/layout/grid_layout.h"
#include "engine/canvas/scrolling/list_view.h"
#include "engine/canvas/scrolling/scroll_view.h"
#include "engine/input/input.h"
#include "engine/world/component_class.h"
#include "ui/garage_audio.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(ScrollerSound);
REGISTER_COMPONENT(DynamicGridSize);
REGISTER_COMPONENT(ScreenClickController);

void ScrollerSound::OnLateFrame() {
  // Skips the work while nothing on the object has changed. The stored revision starts empty, so
  // the first frame always goes on.
  if (std::exchange(_seenRevision, Object().Revision()) == Object().Revision()) return;
  auto* view = GetComponent<ScrollView>();
  if (!view) return;
  const RectTransform& content = view->Content();
  const float position =
      content.AnchoredPosition()[_horizontal ? Axis::Horizontal : Axis::Vertical];
  // The old position is replaced before the test for the player. Otherwise a jump made by code
  // would be counted in the player's next move.
  const float moved = std::abs(position - std::exchange(_oldPosition, position));
  if (moved == 0 || !IsMovedByPlayer(*view)) return;
  _totalScrolled += moved;
  // With a step of 100, moves of 60 and 50 make 110 and tick once. The count then restarts at 0,
  // not at 10, so a fast fling ticks at most once a frame.
  if (const float step = Step(content); step <= 0 || _totalScrolled < step) return;
  ui::Sounds().PlayScrollLists();
  _totalScrolled = 0;
}

// Filling a list or jumping to an item moves the content too, but leaves it at rest.
bool ScrollerSound::IsMovedByPlayer(const ScrollView& view) const {
  return view.IsDragging() || view.velocity != Vector2(0) || Service<Input>().Wheel() != Vector2(0);
}

float ScrollerSound::Step(const RectTransform& content) {
  const auto* layout = content.GetComponent<LayoutGroup>();
  if (!layout && !GetComponent<ListView>()) return 0;
  const SceneObject& items = content.Object();
  for (int index = 0; !_item && index < items.ChildCount(); ++index) {
    if (items.Child(index).ActiveSelf()) _item = &RectOf(items.Child(index));
  }
  if (!_item) return 0;
  const Vector2 step = _item->Size() + (layout ? layout->GetPadding().Total() : Vector2(0));
  return step[_horizontal ? Axis::Horizontal : Axis::Vertical];
}

void DynamicGridSize::OnStart() {
  RectOf(*this).Resized.Bind(this, &DynamicGridSize::Fit);
  Fit();
}

void DynamicGridSize::Fit() {
  using enum ContentSizeFitter::Fit;
  auto* grid = GetComponent<GridLayout>();
  const auto* fitter = GetComponent<ContentSizeFitter>();
  if (!grid || !fitter) return;
  // A width of 550 with cells of 90 and a spacing of 10 gives 5.5, which is cut to 5 columns. Only
  // the axis that the fitter leaves unconstrained is used, since the other one follows from the
  // content.
  const Vector2 cells = RectOf(*this).Size() / (grid->CellSize() + grid->Spacing());
  if (fitter->VerticalFit() == PreferredSize && fitter->HorizontalFit() == Unconstrained)
    grid->SetColumns(TruncateToInt(cells.x));
  if (fitter->VerticalFit() == Unconstrained && fitter->HorizontalFit() == PreferredSize)
    grid->SetRows(TruncateToInt(cells.y));
}

void ScreenClickController::Wire(ui::Wiring& w) {
  w.On(Positionoffset, &ScreenClickController::GenerateObj);
  w.StartsHidden(_clickObj);
}

void ScreenClickController::OnLateFrame() {
  const auto* overlay = Framework::ScreenOverlay::Current();
  // Once set, this stays set: touches count from the first frame in which a screen is open or
  // there is no overlay.
  _candetect |= !overlay || overlay->IsScreenOpen();
  const auto touches = Service<Input>().Touches();
  if (touches.empty() || touches.front().phase != TouchPhase::Began || !CanTrack()) return;
  Positionoffset.Raise(RectOf(*_clickObj->Parent()).ScreenToLocal(touches.front().position));
}

void ScreenClickController::OnDisabled() {
  // A ripple hides the marker only at its end, so one that is cut short needs this.
  if (_clickObj) _clickObj->SetActive(false);
}

void ScreenClickController::GenerateObj(Vector2 vector) {
  if (!std::exchange(_canChange, false)) return;
  _clickObj->SetLocalPosition({vector, 0});
  // Has to come before `Start`, so that it ends the previous ripple and not the new one. A touch
  // is accepted again after 0.05 seconds, long before the 0.35 seconds of a ripple are over.
  StopAll();
  Start(Ripple());
  Invoke("AnimShow", 0.05f, [this] { _canChange = true; });
}

Routine ScreenClickController::Ripple() {
  constexpr float kSeconds = 0.35f, kSmallest = 0.3f;
  _clickObj->SetActive(true);
  // Unscaled time keeps the ripple going at its own pace when the game is slowed or paused. At
  // share 0.5 the eased value is 0.875, so the images have scales of about 0.39 and 0.91, both at
  // half alpha.
  for (float share = 0; share < 1; share += Time::UnscaledDeltaTime() / kSeconds) {
    const float spread = Eased(Ease::OutCubic, share);
    _imageOne->Object().SetLocalScale(Vector3(Lerp(1.f, kSmallest, spread)));
    _imageTwo->Object().SetLocalScale(Vector3(Lerp(kSmallest, 1.f, spread)));
    _imageOne->SetAlpha(1 - share);
    _imageTwo->SetAlpha(1 - share);
    co_await NextFrame{};
  }
  _clickObj->SetActive(false);
}
