/*
 * Keeps the register of offer kinds and builds the carousel's list from it. Static OfferCells
 * objects each add a pair of functions; All runs the first of every pair afresh at each call, and
 * FollowAll hands the second a Follow for its events. Open searches the same list, so an offer
 * that has ended cannot be opened through it.
 */
#include "commerce/offer_carousel/offer_cells.h"

#include <algorithm>
#include <set>

#include "app/clock.h"

namespace {

struct CellSource {
  std::vector<OfferCellData> (*cells)();
  void (*follow)(const OfferCells::Follow&);
};

// The list is a static inside the function because constructors of static objects in other files
// use it: it is created at the first call, whichever file comes first.
std::vector<CellSource>& CellSources() {
  static std::vector<CellSource> sources;
  return sources;
}

}  // namespace

OfferCells::OfferCells(std::vector<OfferCellData> (*cells)(), void (*follow)(const Follow&)) {
  CellSources().push_back({cells, follow});
}

std::vector<OfferCellData> OfferCells::All() {
  std::vector<OfferCellData> all;
  for (const CellSource& source : CellSources()) {
    Guarded("The cells of an offer",
            [&] { std::ranges::move(source.cells(), std::back_inserter(all)); });
  }
  const DateTime now = App::ServerTime();
  // An end equal to the server's time counts as past.
  std::erase_if(all,
                [now](const OfferCellData& cell) { return cell.end.IsSet() && cell.end <= now; });
  // The sources are registered in any order, so the ids decide among offers of one kind.
  std::ranges::stable_sort(
      all, {}, [](const OfferCellData& cell) { return std::pair(cell.priority, cell.id); });
  // Two kinds may name the same pack.
  std::set<UniqueId> shown;
  // This must follow the sort, because the first cell of an id stays: a pack named by both
  // Discount and TierOffer keeps its Discount cell.
  std::erase_if(all, [&](const OfferCellData& cell) { return !shown.insert(cell.id).second; });
  return all;
}

void OfferCells::FollowAll(const Follow& follow) {
  for (const CellSource& source : CellSources()) source.follow(follow);
}

bool OfferCells::Open(UniqueId id) {
  for (const OfferCellData& cell : All()) {
    if (cell.id != id || !cell.open) continue;
    cell.open();
    return true;
  }
  return false;
}
