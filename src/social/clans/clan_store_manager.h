#pragma once

#include "app/managers.h"
#include "core/definitions/def.h"

class SocialLimitItemData;
#include "core/definitions/def.h"
#include "data/fwd.h"
#include "metagame/records/fwd.h"

// The clan's store, its gift packs and its cards.
class ClanStoreManager final : public Component {
 public:
  void GetClanStoreAllConfig();
  void RefreshPackBoxs();
  void InitClanCardAttribute();
  // Buys so many units of an item of which each member may buy a few.
  void BuyUserItem(const Def<SocialLimitItemData>& item, int units);
  // The player's clan cards, and the state of the store, which is null until it has been fetched.
  const std::vector<HandlerResponses::Clans::ClanUserCard>& ClanUserCards() const;
  const HandlerResponses::Clans::ClanStore* ClanStore() const;
  // The cards that the tank in this troop slot wears; null for none.
  std::shared_ptr<SocialCardItem> EquipClanCardFlag(int slot) const;
  std::shared_ptr<SocialCardItem> EquipClanCardDecorate(int slot) const;
  std::vector<std::shared_ptr<SocialCardItem>> GetCurrentEquipClanCards(int slot) const;
  // Puts the card on the slot's tank; a negative slot takes it off.
  void ApplyClanCard(const std::shared_ptr<SocialCardItem>& card, int slot);
  Event<> PackBoxsRefreshed;
  // Claims the player's share of a gift box; the rewards are booked here. The event carries the kind
  // of the box, the rewards or null, whether it succeeded, and 0 for paid, 1 for expired or 2 for
  // none left.
  void ClaimPackBox(const HandlerResponses::Clans::ClanPackBox& box);
  Event<UniqueId, const std::vector<HandlerResponses::ChestRewards>*, bool, int>
      ClaimPackBoxFinished;
  // A purchase of a limited item has ended: the item, whether it succeeded, and the number bought.
  Event<const Def<SocialLimitItemData>&, bool, int> BuyUserItemFinished;
};

namespace App {

inline ::ClanStoreManager& ClanStoreManager() { return Get<::ClanStoreManager>(); }
void RefreshClanData();
// Lets the clan's store sell again what was being bought when the line was cut.
void ClearClanStoreProcessingItems();

}  // namespace App
