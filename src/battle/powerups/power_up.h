#pragma once

#include "data/gear/power_up_card_data.h"
#include "engine/math/vectors.h"

class PowerUpControllerBase;
class TankController;

// One use of a card.
struct PowerUp {
  // The card as a `T`; null if there is no card. A card of another class is a programming error.
  template <class T>
  Def<T> As() const {
    const Def<T> card = CardData.As<T>();
    if (CardData && !card)
      throw InvalidOperationError(fmt::format("{} is no {}", CardData.ToString(), TypeName<T>()));
    return card;
  }

  // In seconds, with the caster's modifiers. Offline the cool-down stays 0.
  float Time = 0, CoolingTime = 0;
  Def<PowerUpCardData> CardData;
  Ref<TankController> Caster;
  Ref<PowerUpControllerBase> Controller;
  Vector3 CastPosition{0};
};
