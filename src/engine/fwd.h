// The engine's most used names, for headers that only mention them.
#pragma once

namespace engine {

class Component;
class Json;
class Reading;
class SceneObject;
class World;

template <class T>
class Ref;
template <class... Args>
class Event;
template <class T>
class RoutineOf;
using Routine = RoutineOf<void>;

}  // namespace engine
