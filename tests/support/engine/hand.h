#pragma once

#include "engine/canvas/rect_transform.h"
#include "engine/input/input.h"
#include "engine/world/world.h"

namespace engine {

// A pixel of the screen, or the middle of an object's rectangle.
struct Spot {
  Spot(float x, float y) : pixel(x, y) {}
  Spot(Vector2 pixel) : pixel(pixel) {}
  Spot(SceneObject& object);
  Spot(const Component& component) : Spot(component.Object()) {}
  template <class T>
  Spot(const Ref<T>& target) : Spot(*target) {}

  Vector2 pixel;
};

// A player's finger and keyboard. All goes through the real input, and steps the frames that it
// takes, so what is covered, masked or locked does not answer.
//   hand.Tap(button);   hand.Drag(list, {0, 300});   hand.Type("Rex");
class Hand {
 public:
  explicit Hand(World& world, int fingerId = 0) : _world(world), _fingerId(fingerId) {}

  void Tap(Spot spot);
  void Press(Spot spot);
  void MoveBy(Vector2 pixels, int frames = 6);
  void Release();
  // A drag comes to rest before it lets go; a flick does not.
  void Drag(Spot from, Vector2 pixels);
  void Flick(Spot from, Vector2 pixels);
  // Negative notches scroll down.
  void Wheel(Spot spot, float notches);

  void Type(std::string text);
  // `held` is Shift, Control or Alt.
  void Stroke(Key key, Key held = Key::None);

 private:
  Input& GetInput() const { return _world.Service<Input>(); }
  void Feed(TouchPhase phase);
  void Frame() { _world.Step(1.0 / 60); }

  World& _world;
  int _fingerId;
  Vector2 _position{0};
};

}  // namespace engine
