#pragma once

#include <map>
#include <span>

#include "core/types/unique_id.h"
#include "engine/base/type_name.h"
#include "engine/world/ref.h"
#include "ui/window.h"

// The popups of one kind of offer, one for each offer, so that several can wait in the queue.
class OfferPopups {
 public:
  // It is built at its first use. Outside the menus this raises an error.
  GameScreen::Window& Of(UniqueId offer, const std::string& className);
  template <class T>
  T& Of(UniqueId offer) {
    return dynamic_cast<T&>(Of(offer, engine::TypeName<T>()));
  }
  // Drops the popups of all other offers. One that the player has open stays until he closes it.
  void Keep(std::span<const UniqueId> offers);

 private:
  std::map<UniqueId, Ref<GameScreen::Window>> _popups;
};
