/*
 * Finds the position of an id, by a scan while there are few and through a hash table with linear
 * probing once there are more than kScannedIds. `_ids` holds the truth and `_slots` only positions
 * in it, so a change that moves or replaces ids rebuilds the table.
 */
#include "core/types/id_index.h"

#include <bit>

namespace {

struct Halves {
  uint64_t low, high;
  bool operator==(const Halves&) const = default;
};

Halves HalvesOf(const UniqueId& id) { return std::bit_cast<Halves>(id.ToByteArray()); }

}  // namespace

int IdIndex::Find(const UniqueId& id) const {
  const Halves wanted = HalvesOf(id);
  if (_slots.empty()) {
    const auto found = std::ranges::find(_ids, wanted, HalvesOf);
    return found == _ids.end() ? -1 : static_cast<int>(found - _ids.begin());
  }
  // Ends because at least half of the slots are free; a free slot's -1 is also the answer for an
  // id that is not there.
  for (size_t slot = FirstSlot(id);; slot = (slot + 1) & (_slots.size() - 1)) {
    const int position = _slots[slot];
    if (position < 0 || HalvesOf(_ids[position]) == wanted) return position;
  }
}

void IdIndex::Insert(int position, const UniqueId& id) {
  const bool appended = position == std::ssize(_ids);
  _ids.insert(_ids.begin() + position, id);
  // An appended id moves no other, so it can just be entered while the table stays at most half
  // full.
  if (appended && _ids.size() * 2 <= _slots.size())
    Enter(position);
  else
    Rebuild();
}

void IdIndex::Replace(int position, const UniqueId& id) {
  _ids[position] = id;
  Rebuild();
}

void IdIndex::Erase(int position) {
  _ids.erase(_ids.begin() + position);
  Rebuild();
}

void IdIndex::Clear() {
  _ids.clear();
  _slots.clear();
}

// Ids made by hand or from a clock differ in a few bits only, so all of them are mixed in.
size_t IdIndex::FirstSlot(const UniqueId& id) const {
  constexpr uint64_t kGolden = 0x9e3779b97f4a7c15;
  const auto [low, high] = HalvesOf(id);
  // Keeps the top bits as the slot: for 32 slots, 31 has 59 leading zeros, and the shift leaves 5
  // bits, 0 to 31.
  return (low * kGolden + std::byteswap(high)) * kGolden >> std::countl_zero(_slots.size() - 1);
}

void IdIndex::Enter(int position) {
  size_t slot = FirstSlot(_ids[position]);
  while (_slots[slot] >= 0) slot = (slot + 1) & (_slots.size() - 1);
  _slots[slot] = position;
}

void IdIndex::Rebuild() {
  _slots.clear();
  if (_ids.size() <= kScannedIds) return;
  // 11 ids ask for 22 slots and get 32, which lasts up to 16 ids; the 17th brings 64.
  _slots.resize(std::bit_ceil(_ids.size() * 2), -1);
  for (int position = 0; position < std::ssize(_ids); ++position) Enter(position);
}
