// Tweens of what the canvas shows. Each belongs to its target, so `KillTweens(target)` ends it, and
// starts from the value that the target has once the delay is over.
#pragma once

#include "engine/animation/tween.h"
#include "engine/canvas/fwd.h"

namespace engine {

Tween TweenAlpha(Graphic& graphic, float to, float time, TweenOptions options = {});
Tween TweenAlpha(CanvasGroup& group, float to, float time, TweenOptions options = {});
Tween TweenColor(Graphic& graphic, Color to, float time, TweenOptions options = {});
Tween TweenFill(Image& image, float to, float time, TweenOptions options = {});
Tween TweenSlider(Slider& slider, float to, float time, TweenOptions options = {});

Tween TweenAnchoredPosition(RectTransform& rectangle, Vector2 to, float time,
                            TweenOptions options = {});
Tween TweenAnchoredX(RectTransform& rectangle, float to, float time, TweenOptions options = {});
Tween TweenAnchoredY(RectTransform& rectangle, float to, float time, TweenOptions options = {});
Tween TweenSizeDelta(RectTransform& rectangle, Vector2 to, float time, TweenOptions options = {});
Tween TweenPreferredSize(LayoutElement& element, Vector2 to, float time, TweenOptions options = {});
Tween TweenScale(SceneObject& object, Vector3 to, float time, TweenOptions options = {});

}  // namespace engine
