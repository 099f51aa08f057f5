// A streak is a series of offers that are bought one after another, with a prize at its end.
#pragma once

#include "metagame/records/record.h"
#include "metagame/records/store/remote_offer.h"

struct OfferStreakReward {
  int hard = 0, soft = 0, globalTech = 0;
  int chest_bronze = 0, chest_silver = 0, chest_gold = 0, chest_platinum = 0, chest_diamond = 0;
  // These three are reported to analytics, and never shown.
  UniqueId ammo, pattern, decal;
  FIELDS(hard, soft, globalTech, chest_bronze, chest_silver, chest_gold, chest_platinum,
         chest_diamond, ammo, pattern, decal)
};

struct OfferStreakData {
  using OfferStreakReward = ::OfferStreakReward;

  UniqueId id;  // Names the player's progress in the event.
  UniqueId eventId;
  DateTime startDate, endDate;
  std::string name;
  bool collectedFinalPrize = false, boughtAllOffers = false;
  int totalOffers = 0;  // Includes the offers that are not revealed yet.
  std::string buttonIconKey;
  OfferStreakReward rewards;
  IdMap<HandlerResponses::RemoteOffer> offers;
  std::vector<UniqueId> offersSequence, boughtOffers;
  // Each offer then has its own end date, and the newest one is always the current one.
  bool isTimedOffersStreak = false;
  // Set by `UpdateCurrentActiveOffer`, never by the server.
  UniqueId CurrentOfferId;

  // How the offer at one place of the series stands.
  enum class Place { Bought, Missed, Current, Upcoming, Hidden };

  // Finds the offer that is on sale. False if the server has not revealed any.
  bool UpdateCurrentActiveOffer();
  // Null while it is not known.
  const HandlerResponses::RemoteOffer* CurrentOffer() const { return offers.Find(CurrentOfferId); }
  bool IsBought(UniqueId offer) const;
  // Whether every revealed offer is bought, so that none is on sale.
  bool PlayerBoughtAllOffers() const;
  // One for each of `totalOffers`.
  std::vector<Place> Places() const;
  // At most `totalOffers`.
  int BoughtCount() const;

  FIELDS(id, eventId, startDate, endDate, name, collectedFinalPrize, boughtAllOffers, totalOffers,
         buttonIconKey, rewards, offers, offersSequence, boughtOffers, isTimedOffersStreak)
};

struct OfferStreakEventsList {
  std::vector<OfferStreakData> activeEvents;
  FIELDS(activeEvents)
};
