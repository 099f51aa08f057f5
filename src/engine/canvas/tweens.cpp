/*
 * Builds tweens that move one property of an object to a given value. Every function hands its
 * target and a getter and setter pair to Drive, which makes the Tween and passes the options on.
 * No state is kept here.
 */
#include "engine/canvas/tweens.h"

#include "engine/canvas/canvas_group.h"
#include "engine/canvas/controls/slider.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/layout/layout_element.h"

namespace engine {
namespace {

// T is deduced from the getter, the setter and the end value at once, so all three must agree
// exactly: a getter that returns a const reference does not compile. Both methods must also be
// declared in Target itself, as a pointer to an inherited member has the type of the base class.
template <class Target, class T>
Tween Drive(Target& target, T (Target::*get)() const, void (Target::*set)(T), T to, float time,
            TweenOptions& options) {
  // The bound functions hold a bare pointer, so the target must exist whenever they are called.
  // The options can be moved from because each caller has its own copy.
  return Tween(target, std::move(options))
      .AppendTo(std::bind_front(get, &target), std::bind_front(set, &target), to, time);
}

}  // namespace

Tween TweenAlpha(Graphic& graphic, float to, float time, TweenOptions options) {
  return Drive(graphic, &Graphic::Alpha, &Graphic::SetAlpha, to, time, options);
}

Tween TweenAlpha(CanvasGroup& group, float to, float time, TweenOptions options) {
  return Drive(group, &CanvasGroup::Alpha, &CanvasGroup::SetAlpha, to, time, options);
}

Tween TweenColor(Graphic& graphic, Color to, float time, TweenOptions options) {
  return Drive(graphic, &Graphic::GetColor, &Graphic::SetColor, to, time, options);
}

Tween TweenFill(Image& image, float to, float time, TweenOptions options) {
  return Drive(image, &Image::FillAmount, &Image::SetFillAmount, to, time, options);
}

// Steps go through SetValue, so whatever it does for a new value can happen on the way too, not
// just at the end.
Tween TweenSlider(Slider& slider, float to, float time, TweenOptions options) {
  return Drive(slider, &Slider::Value, &Slider::SetValue, to, time, options);
}

Tween TweenAnchoredPosition(RectTransform& rectangle, Vector2 to, float time,
                            TweenOptions options) {
  return Drive(rectangle, &RectTransform::AnchoredPosition, &RectTransform::SetAnchoredPosition, to,
               time, options);
}

Tween TweenAnchoredX(RectTransform& rectangle, float to, float time, TweenOptions options) {
  return Drive(rectangle, &RectTransform::AnchoredX, &RectTransform::SetAnchoredX, to, time,
               options);
}

Tween TweenAnchoredY(RectTransform& rectangle, float to, float time, TweenOptions options) {
  return Drive(rectangle, &RectTransform::AnchoredY, &RectTransform::SetAnchoredY, to, time,
               options);
}

Tween TweenSizeDelta(RectTransform& rectangle, Vector2 to, float time, TweenOptions options) {
  return Drive(rectangle, &RectTransform::SizeDelta, &RectTransform::SetSizeDelta, to, time,
               options);
}

Tween TweenPreferredSize(LayoutElement& element, Vector2 to, float time, TweenOptions options) {
  return Drive(element, &LayoutElement::PreferredSize, &LayoutElement::SetPreferredSize, to, time,
               options);
}

Tween TweenScale(SceneObject& object, Vector3 to, float time, TweenOptions options) {
  return Drive(object, &SceneObject::LocalScale, &SceneObject::SetLocalScale, to, time, options);
}

}  // namespace engine
