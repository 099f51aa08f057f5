// One table for the offers of every kind: each appears when it should, is bought by taps, shows its
// prizes, is held on both sides, and goes when it is used up. A kind adds its rows from a file of
// its own:
//   const OfferRows kTankOffers({{.name = "TankOffer", .file = "tankOffer", .offer = "Cinder"}});
// tests/commerce/offers/offer_table_test.cpp runs them.
#pragma once

#include "support/game/claims_test.h"
#include "support/game/pay_sheet.h"

class OfferCard;

class OffersTest : public ClaimsTest {
 public:
  // How long it is until an hour after the next start of this offer.
  TimeSpan Until(const std::string& file, const std::string& offer);
  // Signs in an hour after the next start of this offer of `assets/server/offers/FILE.json`.
  void EnterDuring(const std::string& file, const std::string& offer,
                   LocalServer::ReadyPlayer player = LocalServer::ReadyPlayer::Veteran());
  // The right panel's carousel has a cell of this title.
  bool CarouselHas(const std::string& title);
  std::string CellTitles();
  // Brings the carousel to that cell, and taps it.
  void TapCell(const std::string& title);
  // The card of this title among the store's offers. It opens the store.
  OfferCard& StoreCard(const std::string& title);
};

struct OfferRow {
  std::string name;
  std::string file, offer;  // Where its content stands, and its name there. Empty if elsewhere.
  std::string title;        // The title of its carousel cell.
  bool forMoney = false;    // Whether the pay sheet opens.
  int uses = 1;
  // These default to the carousel's cell, and to the top window's "_buyButton".
  std::function<void(OffersTest&)> open, buy;
  // These default to `EnterDuring`, and to whether the carousel has the cell.
  std::function<void(OffersTest&)> enter;
  std::function<bool(OffersTest&)> isOffered;
  bool isRevealed = true;  // False if its own window shows what it has brought.
};

void PrintTo(const OfferRow& row, std::ostream* out);

struct OfferRows {
  explicit OfferRows(std::vector<OfferRow> rows);
  static std::vector<OfferRow>& All();
};
