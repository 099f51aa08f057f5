#pragma once

#include <vector>

#include "engine/math/vectors.h"
#include "engine/world/component.h"
#include "ui/fwd.h"

// Bursts from the middle of its object when that is switched on, and flutters down.
class Confetti final : public Component {
  struct Piece {
    Ref<Image> image;
    Vector2 velocity;
    float spin;
  };

  void OnEnabled() override;
  void OnFrame() override;

  std::vector<Piece> _pieces;
  float _age = 0;
  int _count = 70;
  float _delay = 0.3f, _seconds = 3.2f;
  FIELDS(_count, _delay, _seconds)
};
