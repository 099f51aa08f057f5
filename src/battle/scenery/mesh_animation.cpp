/*
 * Animates a mesh by mixing the vertices of neighbouring key meshes on the CPU. `OnStart` loads
 * the keys and creates one working mesh; from then on each frame blends for the present `_time`
 * and then advances it, so the first pose is shown before time moves on. `Play` and `PlayReverse`
 * just set the direction and the starting time, which `OnFrame` picks up.
 */
#include "battle/scenery/mesh_animation.h"

#include "engine/base/log.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(MeshAnimation)
    .Operation("Play", &MeshAnimation::Play)
    .Operation("PlayReverse", &MeshAnimation::PlayReverse);

void MeshAnimation::Play() {
  _playDirection = 1;
  _time = 0;
}

void MeshAnimation::PlayReverse() {
  _playDirection = -1;
  _time = LastFrame();
}

void MeshAnimation::OnStart() {
  if (_frames.empty()) return;
  for (const Asset<Mesh>& frame : _frames) {
    const std::shared_ptr<Mesh>& key = _keys.emplace_back(frame.Get());
    // A failed check returns before `_mesh` is created, and without it `OnFrame` does nothing.
    if (!key || key->Vertices().size() != _keys[0]->Vertices().size())
      return Log::Error("The key mesh \"{}\" of {} does not fit", frame.Path(), Object().Path());
  }
  _vertices.assign(_keys[0]->Vertices().begin(), _keys[0]->Vertices().end());
  _mesh = std::make_shared<Mesh>();
  _mesh->name = "AnimatedMesh";
  _mesh->Set(_vertices, _keys[0]->Indices());
  Object().GetOrAddComponent<MeshRenderer>().SetMesh(_mesh);
  if (_playOnCreation) _playDirection = 1;
}

void MeshAnimation::OnFrame() {
  if (!_mesh || _playDirection == 0) return;
  Blend();
  Advance();
}

void MeshAnimation::Blend() {
  const size_t last = _keys.size() - 1;
  const size_t current = std::min(static_cast<size_t>(_time), last);
  // Looping blends the last key back into the first: with 4 keys, time 3.25 mixes 3/4 of key 3
  // with 1/4 of key 0.
  const size_t next = current < last ? current + 1 : _mode == Mode::Loop ? 0 : last;
  const float share = Clamp01(_time - static_cast<float>(current));
  for (size_t index = 0; index < _vertices.size(); ++index) {
    const Vertex &from = _keys[current]->Vertices()[index], &to = _keys[next]->Vertices()[index];
    _vertices[index].position = Lerp(from.position, to.position, share);
    _vertices[index].normal = Lerp(from.normal, to.normal, share);
    if (_animateColors)
      _vertices[index].color = Lerp(from.color.ToColor(), to.color.ToColor(), share);
  }
  _mesh->Set(_vertices, _keys[0]->Indices());
}

void MeshAnimation::Advance() {
  _time += Time::DeltaTime() * _framesPerSecond * _playDirection;
  if (_mode == Mode::Loop) {
    // The cycle is one frame longer than `LastFrame`, for the blend from last to first. With 4
    // keys, 4.25 becomes 0.25, and backwards -0.25 becomes 3.75.
    _time = glm::mod(_time, LastFrame() + 1);
  } else if (_time < 0 || _time > LastFrame()) {
    _time = std::clamp(_time, 0.f, LastFrame());
    _playDirection = _mode == Mode::PingPong ? -_playDirection : 0;
    Blend();  // So that the end itself is seen.
  }
}
