#pragma once

#include "app/managers.h"
#include "metagame/records/fwd.h"

// The clan's store, its gift packs and its cards.
class ClanStoreManager final : public Component {
 public:
  void GetClanStoreAllConfig();
  void RefreshPackBoxs();
  void InitClanCardAttribute();
  // The player's clan cards, and the state of the store, which is null until it has been fetched.
  const std::vector<HandlerResponses::Clans::ClanUserCard>& ClanUserCards() const;
  const HandlerResponses::Clans::ClanStore* ClanStore() const;
  Event<> PackBoxsRefreshed;
};

namespace App {

inline ::ClanStoreManager& ClanStoreManager() { return Get<::ClanStoreManager>(); }
void RefreshClanData();

}  // namespace App
