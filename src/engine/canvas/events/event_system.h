#pragma once

#include <map>

#include "engine/canvas/events/pointer_handlers.h"
#include "engine/time/clock.h"
#include "engine/world/event.h"

namespace engine {

struct Touch;

// Turns the input into presses, clicks and drags at the start of each frame, for every finger on
// its own; a service, which the first canvas starts.
//
// The second tap of a double one never clicks what the first has brought under the finger. See
// `Deliberate` for controls that spend.
class EventSystem : public Tracked {
 public:
  EventSystem();

  // Every press, before its handlers, also one that hits nothing.
  Event<const PointerEvent&> Pressed;
  // Every click of a finger or the mouse, before its handlers, with the object that has them.
  Event<SceneObject&> Clicking;

  // Switching off ends the presses and drags under way, without a click.
  bool Enabled() const { return _enabled; }
  void SetEnabled(bool enabled);
  void CancelPointers();

  // The objects whose graphics catch a touch at this pixel, the topmost first.
  std::vector<SceneObject*> HitAll(Vector2 screen) const;
  // Null where the touch reaches the scene.
  SceneObject* Hit(Vector2 screen) const;

  // Press, release and click on an object, wherever it is and whatever covers it. A hidden or
  // locked control does nothing, as under a finger.
  static void Tap(SceneObject& object);

 private:
  struct Pointer {
    PointerEvent event;
    Ref<SceneObject> pressed, dragged;
    // The target and its parents: a list can still be dragged when the pressed row has gone.
    std::vector<Ref<SceneObject>> ancestry;
    bool isStray = false;
  };
  struct Click {
    Ref<SceneObject> object;
    Vector2 position{0};
    RealTime time;
    double watched = 0;
    bool deliberate = false;
    int cost = 0;
  };

  void Update();
  void Follow(const Touch& touch);
  void Press(const Touch& touch);
  void Move(Pointer& pointer, Vector2 position);
  void BeginDrag(Pointer& pointer);
  void Release(Pointer& pointer, bool mayClick);
  bool IsStray(const Pointer& pointer) const;
  void TurnWheel();

  // Shared, since a handler may cancel the pointer that it is hearing of.
  std::map<int, std::shared_ptr<Pointer>> _pointers;
  std::optional<Click> _lastClick;
  // The time so far, without hitches: a finger that came down while the screen stood still has not
  // seen what the last click has brought.
  double _watched = 0;
  RealTime _lastUpdate;
  bool _enabled = true;
};

}  // namespace engine
