#pragma once

#include "battle/fwd.h"
#include "garage/ammo/ammo_card_item.h"

class QuickMessageFeedback;

// A small card of ammunition with the button that buys a pack of it.
class BattleAmmoCard final : public AmmoCardItem {
 public:
  // Disables the button until the next `Refresh`.
  void Lock();

 private:
  void Wire(Wiring& w) override;
};

// Sells more of the equipped ammunition while the player waits for his respawn.
class ScoreScreenAmmoSelector final : public ui::Widget {
 public:
  void Setup(TankController& tank);
  void Refresh();
  // The pack that is sold in a battle for this ammunition; of several, the last.
  static Def<PackItemData> GetAmmoData(UniqueId ammoId);
  void OnPackPurchaseRequest(const Def<AmmoData>& ammo);
  // Handles the room's answer. Null stands for an unknown pack, or for an answer that was lost.
  void OnPackPurchaseConfirmation(const Def<PackItemData>& pack);
  void OnPackPurchaseFail(const Def<PackItemData>& pack) { Release(pack); }

 private:
  struct Offer {
    Ref<BattleAmmoCard> card;
    Def<PackItemData> pack;  // Null if none is sold.
    bool awaited = false;
  };

  void OnEnabled() override { Refresh(); }
  void Release(const Def<PackItemData>& pack);
  Offer* OfferOf(const Def<PackItemData>& pack);

  Ref<TankController> _controller;
  std::vector<Offer> _listItem;

  Template<BattleAmmoCard> _ammoCellTemplate;
  Ref<SceneObject> _container;
  Ref<QuickMessageFeedback> _quickMessageFeedback;
  FIELDS(_ammoCellTemplate, _container, _quickMessageFeedback)
};
