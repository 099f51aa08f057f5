/*
 * Keeps one instance of each template and sends them on flights at random intervals.
 * `ScenarioPlanes` picks a plane that is not flying, switches its parent on and calls `Spawn`; the
 * plane then moves itself until its curve ends and raises `EventFinished`, which leads to
 * `ReturnedPlane` and switches the parent off again.
 */
#include "battle/staging/scenario_planes.h"

#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"

REGISTER_COMPONENT(Plane);
REGISTER_COMPONENT(ScenarioPlanes);

void Plane::Spawn(Random& random) {
  // The parent takes the random place and heading, while `OnFrame` moves the plane along its local
  // z. So the curve runs straight ahead whatever the heading.
  SceneObject& flight = *Object().Parent();
  flight.SetPosition({random.Range(-_xOffset, _xOffset), 0, 0});
  flight.SetEulerAngles({0, random.Range(0.f, 360.f), 0});
  _time = 0;
  _alive = true;
}

void Plane::OnFrame() {
  if (!_alive) return;
  _time += Time::DeltaTime();
  const Vector3 place = Object().LocalPosition();
  Object().SetLocalPosition({place.x, place.y, _clip.Evaluate(_time)});
  if (_time >= _clip.LastTime()) FinishedAnimation();
}

void Plane::FinishedAnimation() {
  // Cleared before the event, so that listeners find the plane free already.
  _alive = false;
  EventFinished.Raise(*this);
}

void ScenarioPlanes::OnStart() {
  _spawnTime = _random.Range(_timeRange.x, _timeRange.y);
  for (const Asset<ObjectTemplate>& stored : _templates) {
    const auto model = stored.Get();
    if (!model) continue;
    SceneObject& flight = Instantiate(model->Root(), &Object());
    Plane& plane = *flight.GetComponentInChildren<Plane>(Search::IncludeInactive);
    plane.EventFinished.Bind(this, &ScenarioPlanes::ReturnedPlane);
    flight.SetActive(false);
    _instatiatedTemplates.emplace_back(&plane);
  }
}

void ScenarioPlanes::OnFrame() {
  if (_timer >= _spawnTime) {
    SpawnPlane();
    _timer = 0;
    _spawnTime = _random.Range(_timeRange.x, _timeRange.y);
  }
  _timer += Time::DeltaTime();
}

void ScenarioPlanes::SpawnPlane() {
  std::vector<Plane*> free;
  for (const Ref<Plane>& plane : _instatiatedTemplates) {
    if (!plane->Alive()) free.push_back(plane.Get());
  }
  // With all planes in the air this turn is dropped, and the next try comes after a new interval.
  if (free.empty()) return;
  Plane& plane = *free[_random.Range(0, static_cast<int>(free.size()))];
  plane.Object().Parent()->SetActive(true);
  plane.Spawn(_random);
  ++_livePlanes;
}

void ScenarioPlanes::ReturnedPlane(Plane& plane) {
  plane.Object().Parent()->SetActive(false);
  --_livePlanes;
}
