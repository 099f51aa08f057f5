// Finds the patterns and decals that the running activities give away, so that the decorate page
// can list them first.
#pragma once

#include <span>
#include <vector>

#include "data/customs/customs_showcase.h"
#include "data/fwd.h"
#include "engine/world/routine.h"

// Collects the customs of all sources. Ids stay in the order in which they were found, and
// duplicates are kept.
class ActivityCustomsCollector {
 public:
  // Starts the record of the next source. With `skipStoreSold`, it takes no customs that the store
  // sells for gems.
  void Begin(ActityCustomsType type, bool skipStoreSold = false);
  // An id that belongs to no pattern counts as a decal.
  void Add(UniqueId id);
  void Add(std::span<const UniqueId> ids);
  void Add(std::span<const Def<TankCustomsData>> customs);
  // Takes the customs that the pack contains directly.
  void Add(const Def<PackItemData>& pack);
  // Stores the lists in `App`, and has the garage's lists of customs rebuilt.
  void Publish() const;

  std::vector<UniqueId> patterns, decals;
  std::vector<ActivityCustoms> records;

 private:
  bool _skipStoreSold = false;
};

// Visits every source and publishes the result. A run that is stopped publishes nothing.
Routine IEnumeratorActiveCustoms();
