#include "ui/widgets/scrolling/scroll_companions.h"

#include "core/app/screen_overlay.h"
#include "engine/animation/ease.h"
#include "engine/canvas/layout/content_size_fitter.h"
#include "engine/canvas/layout/grid_layout.h"
#include "engine/input/input.h"
#include "engine/world/component_class.h"
#include "ui/garage_audio.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(ScrollerSound);
REGISTER_COMPONENT(DynamicGridSize);
REGISTER_COMPONENT(ScreenClickController);

void ScrollerSound::OnFrame() {
  const LayoutGroup* layout = _content ? _content->GetComponent<LayoutGroup>() : nullptr;
  if (!layout) return;
  const Vector2 position = _content->AnchoredPosition();
  _totalScrolled += glm::distance(position, std::exchange(_oldPosition, position));
  const int axis = _horizontal ? Axis::Horizontal : Axis::Vertical;
  if (!_item || _totalScrolled < (_item->Size() + layout->GetPadding().Total())[axis]) return;
  ui::Sounds().PlayScrollLists();
  _totalScrolled = 0;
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
  _candetect |= !overlay || overlay->IsScreenOpen();
  const auto touches = Service<Input>().Touches();
  if (touches.empty() || touches.front().phase != TouchPhase::Began || !CanTrack()) return;
  Positionoffset.Raise(RectOf(*_clickObj->Parent()).ScreenToLocal(touches.front().position));
}

void ScreenClickController::OnDisabled() {
  if (_clickObj) _clickObj->SetActive(false);
}

void ScreenClickController::GenerateObj(Vector2 vector) {
  if (!std::exchange(_canChange, false)) return;
  _clickObj->SetLocalPosition({vector, 0});
  StopAll();
  Start(Ripple());
  Invoke("AnimShow", 0.05f, [this] { _canChange = true; });
}

Routine ScreenClickController::Ripple() {
  constexpr float kSeconds = 0.35f, kSmallest = 0.3f;
  _clickObj->SetActive(true);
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
