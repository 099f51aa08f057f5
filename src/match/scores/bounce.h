#pragma once

#include "engine/canvas/text/text.h"
#include "engine/canvas/tweens.h"

// Draws the eye to a label whose text changes.
inline void BounceTo(engine::Text& label, std::string text) {
  if (label.GetText() == text) return;
  label.SetText(std::move(text));
  KillTweens(label.Object());
  label.Object().SetLocalScale(engine::Vector3(1.6f));
  TweenScale(label.Object(), engine::Vector3(1), 0.3f);
}
