#include "support/game/offers_test.h"

namespace {

const OfferRows kTankOffers({{.name = "TankOffer",
                              .file = "tankOffer",
                              .offer = "RampartSale",
                              .title = "Rampart",
                              .forMoney = true}});

}  // namespace
