#pragma once

#include <vector>

#include "core/types/unique_id.h"

// A row of distinct ids that knows the position of each. A short one is scanned; a longer one keeps
// an open-addressed table of positions.
class IdIndex {
 public:
  static constexpr int kScannedIds = 10;

  // -1 for an id that is not there.
  int Find(const UniqueId& id) const;

  // The caller has made sure that `id` is new and `position` in range.
  void Insert(int position, const UniqueId& id);
  void Replace(int position, const UniqueId& id);
  void Erase(int position);
  void Clear();

 private:
  size_t FirstSlot(const UniqueId& id) const;
  void Enter(int position);
  void Rebuild();

  std::vector<UniqueId> _ids;
  std::vector<int> _slots;  // A power of two of them, at most half in use; -1 is free.
};
