#pragma once

#include "core/fwd.h"
#include "engine/graphics/renderer.h"

// Has its object's `MeshRenderer` blend from one key mesh to the next. They all have the same
// number of vertices.
class MeshAnimation final : public Component {
 public:
  enum class Mode { Once, Loop, PingPong };

  void Play();
  void PlayReverse();

 private:
  void OnStart() override;
  void OnFrame() override;

  void Blend();
  void Advance();
  float LastFrame() const { return static_cast<float>(_frames.size()) - 1; }

  float _framesPerSecond = 30;
  bool _playOnCreation = true, _animateColors = false;
  std::vector<Asset<Mesh>> _frames;
  Mode _mode = Mode::Loop;

  std::vector<std::shared_ptr<Mesh>> _keys;
  std::vector<Vertex> _vertices;
  std::shared_ptr<Mesh> _mesh;
  float _time = 0;           // In frames.
  float _playDirection = 0;  // 1, -1, or 0 while it stands.
  FIELDS(_framesPerSecond, _playOnCreation, _frames, _animateColors, _mode)
};
