/*
 * Turns the drag of one finger, or of the mouse, into a vector. OnFrame goes through the frame's
 * touches: while none is tracked, one that begins and passes Takes is claimed, and its later
 * positions move the thumb until it is over. A set `_trackingFinger` is what marks a drag, and
 * disabling the element clears it just as a lifted finger does. Distances on the screen are
 * divided by Radius, which includes the object's scale, while the thumb is placed in unscaled
 * units of `_reach`.
 */
#include "battle/input/virtual_joystick.h"

#include "battle/input/touch_drag.h"
#include "engine/canvas/graphics/image.h"
#include "engine/world/component_class.h"
#include "engine/world/world.h"

REGISTER_COMPONENT(VirtualJoystick);

void VirtualJoystick::OnCreated() {
  CanvasElement::OnCreated();
  // With the default reach of 80 the ring is 192 wide and the thumb 88, so at full deflection the
  // thumb's far edge is 124 from the centre and stands out over the ring's 96.
  _joystickBg = &Picture(Object(), "ring", _reach * 2.4f);
  RectOf(_joystickBg).SetAnchors({0, 0}, {0, 0});
  _joystickThumb = &Picture(_joystickBg->Object(), "thumb", _reach * 1.1f);
  Rest();
}

// If the stick was copied, the pictures have been copied with it.
Image& VirtualJoystick::Picture(SceneObject& parent, const std::string& name, float size) const {
  const SceneObject* copied = parent.Find(name);
  Image& picture = copied ? *copied->GetComponent<Image>() : AddPart<Image>(parent, name);
  picture.SetSprite(Asset<Sprite>("ui/stick/" + name));
  picture.SetCatchesTouches(false);
  picture.Rectangle().SetSizeDelta(Vector2(size));
  return picture;
}

void VirtualJoystick::OnFrame() {
  for (const Touch& touch : Service<Input>().Touches()) {
    if (touch.fingerId == _trackingFinger) {
      touch.IsOver() ? StopTracking() : UpdateThumbPos(touch.position);
    } else if (touch.phase == TouchPhase::Began && !IsDragging() && Takes(touch)) {
      _trackingFinger = touch.fingerId;
      // The start must be set before the thumb is moved, since the offset is measured from it. A
      // finger therefore begins at zero, while a mouse pressed beside the ring's centre deflects
      // the stick at once.
      SetStartPos(touch.fingerId == Touch::kMouse ? Vector2(_joystickBg->Object().Position())
                                                  : touch.position);
      // This zeroes the input, so it has to come before UpdateThumbPos.
      Show();
      UpdateThumbPos(touch.position);
    }
  }
}

bool VirtualJoystick::Takes(const Touch& touch) const {
  if (!IsActiveAndEnabled() || TouchDrag::UIClick(touch.position)) return false;
  if (touch.fingerId != Touch::kMouse) return TouchDrag::InsideCorners(Rectangle(), touch.position);
  const Rect ring = RectOf(_joystickBg).ScreenRect();
  return glm::distance(touch.position, (ring.Min() + ring.Max()) / 2.f) < ring.width / 2;
}

void VirtualJoystick::Show() {
  for (Image* picture : {_joystickBg.Get(), _joystickThumb.Get()}) {
    picture->SetEnabled(true);
    picture->SetAlpha(1);
  }
  RectOf(_joystickThumb).SetAnchoredPosition({0, 0});
  _inputValue = {0, 0};
}

void VirtualJoystick::Rest() {
  _inputValue = {0, 0};
  // OnDisabled leads here too, so the input is cleared even when there are no pictures to move.
  if (!_joystickBg || !_joystickThumb) return;
  RectOf(_joystickBg).SetAnchoredPosition(_origin);
  RectOf(_joystickThumb).SetAnchoredPosition({0, 0});
  _joystickBg->SetAlpha(_restingAlpha);
  _joystickThumb->SetAlpha(_restingAlpha);
}

void VirtualJoystick::StopTracking() {
  _trackingFinger.reset();
  Rest();
}

void VirtualJoystick::SetStartPos(Vector2 position) {
  _startPosition = position;
  _joystickBg->Object().SetPosition({position, 0});
}

void VirtualJoystick::UpdateThumbPos(Vector2 position) {
  // At a reach of 80 and a scale of 2 the radius is 160 pixels: a finger 80 pixels to the right
  // gives 0.5, and the thumb moves by 40 units.
  _inputValue = ClampLength((position - _startPosition) / Radius(), 1);
  RectOf(_joystickThumb).SetAnchoredPosition(_inputValue * _reach);
}

float VirtualJoystick::Radius() const { return _reach * _joystickBg->Object().Scale().x; }

Vector2 VirtualJoystick::JoystickBgSize() const {
  return RectOf(_joystickBg).Size() * Vector2(_joystickBg->Object().LocalScale());
}

float VirtualJoystick::JoystickRadiusCM() const {
  constexpr float kCmPerInch = 2.54f;
  // A radius of 160 pixels at 320 pixels per inch is 1.27 cm, which the default limit cuts to
  // 1.15.
  return std::min(Radius() * kCmPerInch / PixelsPerInch(), _maxJoystickRadiusCm);
}

void VirtualJoystick::AddJoystickThumbChild(SceneObject& child, SceneObject& moveAnim) {
  moveAnim.SetParent(&_joystickBg->Object());
  moveAnim.SetLocalPosition({0, 0, 0});
  child.SetParent(&_joystickThumb->Object());
  child.SetLocalPosition({0, 0, 0});
}
