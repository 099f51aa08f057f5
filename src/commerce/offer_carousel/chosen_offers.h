// Which of the player's own pack offers the carousel shows.
#pragma once

#include <vector>

#include "metagame/records/store/user_offers.h"

// Returns the running offers of all tiers. In some groups of the A/B test, it is a single offer
// instead: one for the player's rank, or one for a tier or for newcomers.
std::vector<HandlerResponses::UserOfferMetadata> ChosenPackOffers();
