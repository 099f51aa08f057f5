// What the tables of the bots share.
#pragma once

#include <algorithm>
#include <functional>
#include <vector>

#include "data/content_check.h"
#include "engine/math/random.h"

namespace BotTables {

// The first element that passes, or null.
template <class T>
const T* FirstWhere(const std::vector<T>& items, auto passes) {
  const auto found = std::ranges::find_if(items, passes);
  return found == items.end() ? nullptr : &*found;
}

// The row of that tier, else the default row, else the last. Null only without rows.
template <class Row>
const Row* RowOfTier(const std::vector<Row>& rows, int tier) {
  if (const Row* own = FirstWhere(rows, [tier](const Row& row) { return row._tier == tier; }))
    return own;
  if (const Row* usual = FirstWhere(rows, &Row::_isDefault)) return usual;
  return rows.empty() ? nullptr : &rows.back();
}

template <class Entry>
int AllWeight(const std::vector<Entry>& entries, int Entry::*weight) {
  double sum = 0;
  for (const Entry& entry : entries) sum += entry.*weight;
  return TruncateToInt(sum);
}

// Null if all weights are 0.
template <class Entry>
const Entry* Draw(const std::vector<Entry>& entries, int Entry::*weight, Random& random) {
  const int total = AllWeight(entries, weight);
  if (total <= 0) return nullptr;
  int64_t left = random.Range(0, total);
  for (const Entry& entry : entries) {
    if ((left -= entry.*weight) < 0) return &entry;
  }
  return nullptr;
}

template <class Entry>
void CheckWeights(ContentCheck& check, std::string_view field, const std::vector<Entry>& entries,
                  int Entry::*weight) {
  const bool noneNegative =
      std::ranges::all_of(entries, [&](const Entry& entry) { return entry.*weight >= 0; });
  check.Expect(noneNegative && AllWeight(entries, weight) > 0, field,
               "needs a weight above 0, and none below");
}

}  // namespace BotTables
