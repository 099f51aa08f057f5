#pragma once

#include <vector>

#include "battle/fwd.h"
#include "engine/audio/audio_source.h"
#include "engine/math/color.h"

namespace engine {
class Renderer;
}

// The round area of a conquest. The team with more living tanks in it gets a point each second.
// Who holds it is never sent: each side counts the tanks that it sees. It does and shows nothing
// until the session initialises it.
class ConquestController final : public Component {
 public:
  void PlaceArea(Vector3 centre, float radius);
  // For the side that runs the match; offline that side shows the area too.
  void InitServer() { Init(true); }
  void InitClient() { Init(false); }

  GameTeam ScoringTeam() const { return _scoringTeam; }
  bool IsInsideArea(const TankController& tank) const;

 private:
  void OnPhysics() override;

  void Init(bool isServer);
  void CollectTanksInside();
  void SetScoringTeam(GameTeam team);
  void ShowHolder();
  void Score();

  // The drawn circle. It is one metre wide until it is scaled to the area.
  Ref<Renderer> _areaFxRenderer;
  // The colours of an area that is held by nobody, by the viewer's team, and by the other.
  Color _noneColor, _teamAColor, _teamBColor;
  Ref<AudioSource> _audioSource;
  Asset<AudioClip> _wonSound, _lostSound;
  float _radius = 0;

  bool _initialized = false, _isServer = false;
  GameTeam _scoringTeam = GameTeam::None;
  float _scoreTimer = 0;
  std::vector<TankController*> _inside;  // Valid only within one step.
  FIELDS(_areaFxRenderer, _noneColor, _teamAColor, _teamBColor, _audioSource, _wonSound, _lostSound,
         _radius)
};
