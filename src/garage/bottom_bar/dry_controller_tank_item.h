#pragma once

#include <memory>

#include "data/fwd.h"
#include "engine/canvas/events/pointer_handlers.h"
#include "engine/world/component.h"

class TroopTankCard;

// Lets a tank's card be dragged. Dropping it on a slot of the troop selects that slot and shows the
// tank in the hall; it does not put the tank into the troop.
class DryControllerTankItem final : public Component, public IDragHandler {
 public:
  // The card that follows the finger. Without one, nothing moves.
  Ref<TroopTankCard> itemClone;
  bool draggable = false;

  bool WantsDrag(const PointerEvent& event) const override { return draggable; }
  void OnBeginDrag(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;
  void OnEndDrag(const PointerEvent& event) override;

 private:
  std::shared_ptr<TankItem> tankItem;
};
