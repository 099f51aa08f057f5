#pragma once

#include "app/managers.h"
#include "metagame/records/store/user_offers.h"

// The war-aid offers.
class WarAidManager final : public Component {
 public:
  void Refresh(bool getInfo);
  std::optional<HandlerResponses::UserOfferMetadata> ActiveOffer() const;
  void SetAlreadyViewed(UniqueId pack);
  // True while an offer waits that the player has not seen.
  bool HasNotifition() const;
  Event<> OffersRefreshed;
};

namespace App {

inline ::WarAidManager& WarAidManager() { return Get<::WarAidManager>(); }
void RefreshUserWarAidOffers();

}  // namespace App
