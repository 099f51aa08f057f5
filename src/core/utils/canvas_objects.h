#pragma once

#include "core/fwd.h"
#include "engine/canvas/fwd.h"
#include "engine/math/vectors.h"

namespace Utils {

// Where a scrolled content must be anchored for `target` to stand where the content's origin would.
Vector2 SnapPosition(const Component& scroll, const Component& content, const Component& target);
// These lay out what has changed first.
void SnapTo(RectTransform& content, Vector2 position);
void SnapToRect(const Component& scroll, RectTransform& content, const Component& target);
void SnapToRectHorizontal(const Component& scroll, RectTransform& content, const Component& target);
void SnapToRectVertical(const Component& scroll, RectTransform& content, const Component& target);

// Show the texture, and scale the other axis to its aspect.
void MainTextureKeepWidth(RawImage& image, std::shared_ptr<Texture> texture);
void MainTextureKeekHeight(RawImage& image, std::shared_ptr<Texture> texture);

// Makes a label with a layout element wide enough for any remaining time, so that a countdown does
// not push its neighbours about. It leaves a sample in the label.
void ResizeTextFieldToFitTime(Text& field);

}  // namespace Utils
