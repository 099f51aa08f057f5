#pragma once

#include "app/managers.h"
#include "commerce/offers/popups/offer_popups.h"
#include "data/fwd.h"
#include "metagame/records/store/user_offers.h"

class MilitaryRankOfferPopUpWindow;
class PackItem;
class TierOfferPopUpWindow;

// Opens the popups of the player's own offers by themselves. It lives with the garage.
class UserOfferController final : public Component {
 public:
  using Offer = HandlerResponses::UserOfferMetadata;

  // Queues the popup of each running tier offer that is due.
  void Refresh();
  // False for null, for a beginner, and for an offer that has popped up a short time ago.
  static bool CanAutoShowOffer(const Offer* offer);
  void EnqueueOffer(const Offer& offer, std::function<void()> presented, float delay);
  // A tank of an offer's tier makes that offer pop up again, and has the server start new ones.
  void OnTankUnlocked(const Def<TankData>& tank);

  // The offers of military ranks. `WaitTutorial` queues them once the victory gift has been shown.
  Routine WaitTutorial();
  MilitaryRankOfferPopUpWindow* LoadMilitaryRankOffer(const PackItem& pack);
  void ClearMilitaryRankItem();

 private:
  void OnCreated() override;

  OfferPopups _loadTierOffers, _loadOffers;
};
