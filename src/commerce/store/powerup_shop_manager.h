#pragma once

#include "app/managers.h"
#include "app/menus/feed.h"
#include "core/types/unique_id.h"
#include "data/fwd.h"
#include "engine/time/time_span.h"
#include "metagame/records/fwd.h"

// The day's power-up cards and their prices.
class PowerupShopManager final : public Component {
 public:
  void Init() { Fetch(); }
  void Fetch();

  bool HasLoaded() const;
  bool HasNewCards() const { return false; }
  void SetHasNewCards(bool isNew);
  // Until the next selection. Zero without a shop, and negative once that time has passed.
  TimeSpan RemainingTime() const;
  std::vector<std::shared_ptr<PowerUpCardItem>> Items() const;

  // Each takes the id of a card's definition, and gives the largest int for a card that is not on
  // sale. The price is the one before discounts.
  int GetTimesBought(UniqueId card) const;
  int GetMaxBuyAmount(UniqueId card) const;
  int GetPrice(UniqueId card) const;

  // Pays and grants the card at once, and tells the server. The caller has tested the balance.
  void Buy(const PowerUpCardItem& item);

  Event<> OnShopUpdate;

 private:
  using ShopPtr = std::shared_ptr<HandlerResponses::PowerupShop>;

  static TaskPtr<ShopPtr> RequestShop();
  static DateTime EndOf(const ShopPtr& shop);
  void OnCreated() override;
  // Null for a card that is not on sale.
  HandlerResponses::PowerupShopItem* GetEntry(UniqueId card) const;

  App::Feed<ShopPtr> _powerupShop{{.request = RequestShop, .expires = EndOf, .firstPause = 60}};
};

namespace App {

inline ::PowerupShopManager& PowerupShopManager() { return Get<::PowerupShopManager>(); }

}  // namespace App
