#pragma once

#include "garage/ammo/ammo_card_item.h"

// A card of the panel. A tap chooses the shells for the battles, or leads to where they are sold.
class AmmoPanelCard final : public AmmoCardItem {
  void Wire(Wiring& w) override;
};

// All kinds of special ammunition for the main gun, with the player's shells. The garage shows it
// where he forms his troop.
class AmmoPanel final : public ui::Widget {
 public:
  void Refresh();

 private:
  void OnCreated() override;
  void OnEnabled() override { Refresh(); }

  std::vector<Ref<AmmoPanelCard>> _ammoCards;

  Ref<SceneObject> _content;
  Template<AmmoPanelCard> _card;
  FIELDS(_content, _card)
};
