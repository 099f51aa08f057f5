// Which of the player's own pack offers the carousel shows.
#pragma once

#include <vector>

#include "metagame/records/store/user_offers.h"

// Those of all tiers, unless the A/B test chooses ranks, or tiers with a private pack: then one.
std::vector<HandlerResponses::UserOfferMetadata> ChosenPackOffers();
