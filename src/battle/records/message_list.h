/*
 * Collects up to 20 messages in place, without allocating for the list itself, and sends them as a
 * count followed by that many items. Reading goes through the same `Add` as local use, so the
 * limit holds for both.
 */
#pragma once

#include <array>
#include <span>

#include "core/fwd.h"
#include "engine/base/log.h"
#include "engine/netplay/wire.h"

namespace TankNetwork {

// A batch of messages of one kind, in an array of fixed size. Messages that don't fit are dropped
// with a warning.
template <class T>
class NetworkMessageList {
 public:
  static constexpr int MAX_BUFFER = 20;

  NetworkMessageList() = default;
  explicit NetworkMessageList(std::span<const T> items) {
    for (const T& item : items) Add(item);
  }

  void Add(const T& item) {
    if (_count < MAX_BUFFER)
      _items[_count++] = item;
    else
      Log::Warning("MAX BUFFER REACHED");
  }
  void Clear() { _count = 0; }

  int Count() const { return _count; }
  // The index must be below `Count()`; `at` checks it against the 20 places, not against the
  // count.
  const T& operator[](int index) const { return _items.at(index); }
  const T* begin() const { return _items.data(); }
  const T* end() const { return begin() + _count; }

  void Serialize(NetworkWriter& writer) const {
    writer.Write(_count);
    for (const T& item : *this) writer.Write(item);
  }
  void Deserialize(NetworkReader& reader) {
    Clear();
    // Items beyond the limit are still read, so that the reader ends up behind the list: of 25
    // sent, 20 are kept.
    for (int left = reader.ReadCount(); left > 0; --left) {
      const T item = reader.Read<T>();
      if (reader.Failed()) return;
      Add(item);
    }
  }

 private:
  std::array<T, MAX_BUFFER> _items{};
  int32_t _count = 0;
};

}  // namespace TankNetwork

using TankNetwork::NetworkMessageList;
