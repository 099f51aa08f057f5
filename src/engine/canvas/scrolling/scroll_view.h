#pragma once

#include "engine/canvas/canvas_element.h"
#include "engine/canvas/events/pointer_handlers.h"
#include "engine/world/hook.h"

namespace engine {

// Moves a content rectangle behind a viewport by drag, wheel and inertia. To pass a drag on to
// another view, call its drag handlers.
class ScrollView : public CanvasElement, public IDragHandler, public IWheelHandler {
 public:
  // What happens at the content's ends.
  enum class Movement { Elastic, Clamped, Unrestricted };

  bool horizontal = false, vertical = true;
  Movement movement = Movement::Elastic;
  bool inertia = true;
  float decelerationRate = 0.135f;  // The share of the speed that is left after a second.
  float elasticity = 0.1f;          // About the seconds that springing back takes.
  float wheelStep = 80;
  Vector2 velocity{0};  // Of the content, in units a second.

  // With the normalized position, late in each frame in which the content moved or a size changed.
  Hook<Vector2> Scrolled;
  Event<> DragBegan, DragEnded;

  // A view that was given none takes its child "Content", or makes that and a mask. The new content
  // hangs from the top, or from the left in a view that only scrolls sideways.
  RectTransform& Content();
  void SetContent(RectTransform* content) { _content = content; }
  // The view's own rectangle unless another is set. The content lies below it.
  RectTransform& Viewport() const { return _viewport ? *_viewport : Rectangle(); }
  void SetViewport(RectTransform* viewport) { _viewport = viewport; }

  // (0, 0) shows the content's lower left, (1, 1) its upper right. These lay the content out first.
  Vector2 NormalizedPosition();
  void SetNormalizedPosition(Vector2 position);
  void SetNormalizedPosition(Axis::Index axis, float position);
  void ScrollToTop() { SetNormalizedPosition(Axis::Vertical, 1); }
  void ScrollToBottom() { SetNormalizedPosition(Axis::Vertical, 0); }

  bool IsDragging() const { return _drag.has_value(); }
  void StopMovement() { velocity = Vector2(0); }
  // Moves the content without disturbing a drag or a glide.
  void MoveContentTo(Vector2 anchoredPosition);

  bool CatchesTouches() const override { return true; }
  bool WantsDrag(const PointerEvent& event) const override;
  void OnBeginDrag(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;
  void OnEndDrag(const PointerEvent& event) override;
  void OnWheel(const PointerEvent& event) override;

 protected:
  void OnEnabled() override;
  void OnDisabled() override;
  void OnLateFrame() override;

 private:
  struct Drag {
    int pointerId;
    Vector2 pointerStart, contentStart;
  };

  bool Scrolls(int axis) const { return axis == Axis::Horizontal ? horizontal : vertical; }
  void OnAnyPress(const PointerEvent& event);
  // In the viewport's space, and at least of its size.
  Rect ContentBounds();
  // How far the content, once moved by `distance`, must go back to cover the viewport.
  Vector2 Overshoot(Vector2 distance = Vector2(0));
  void Glide(float seconds);
  void FollowDrag(float seconds);
  void Report();

  Optional<RectTransform> _content, _viewport;
  std::optional<Drag> _drag;
  Vector2 _lastPosition{0};
  Rect _lastBounds, _lastView;
  std::optional<uint32_t> _restingAt;  // The object's revision.
  FIELDS(horizontal, vertical, movement, inertia, decelerationRate, elasticity, wheelStep, _content,
         _viewport, Scrolled)
};

}  // namespace engine
