#pragma once

#include <map>
#include <span>

#include "core/types/unique_id.h"
#include "engine/world/ref.h"
#include "ui/window.h"

// The popups of one kind of offer, one for each offer, so that several can wait in the queue.
class OfferPopups {
 public:
  explicit OfferPopups(const std::string& className) : _className(className) {}

  // It is built at its first use. Outside the menus this raises an error.
  GameScreen::Window& Of(UniqueId offer);
  // Drops the popups of all other offers. One that the player has open stays until he closes it.
  void Keep(std::span<const UniqueId> offers);

 private:
  const std::string& _className;
  std::map<UniqueId, Ref<GameScreen::Window>> _popups;
};
