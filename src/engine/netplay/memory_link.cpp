/*
 * Both ends of a link share one `Wire` with a lane for each direction, so what one end sends out
 * the other takes in. `Send` settles a packet's arrival time at once, from the conditions and a
 * seeded random source, and files the packet under it. Nothing moves by itself: `Receive` takes
 * out what is due when it is called.
 */
#include "engine/netplay/memory_link.h"

#include <map>

#include "engine/math/random.h"
#include "engine/math/scalar.h"
#include "engine/time/clock.h"

namespace engine {
namespace {

struct Packet {
  std::vector<uint8_t> bytes;
  int sequence;  // Counts the unreliable ones from 1; 0 for the others.
};

// One direction.
struct Lane {
  std::multimap<RealTime, Packet> underWay;
  std::array<RealTime, Channel::kCount> lastArrival;
  int sent = 0, newestReceived = 0;
};

struct Wire {
  explicit Wire(LinkConditions conditions) : conditions(conditions), random(conditions.seed) {}

  LinkConditions conditions;
  Random random;
  Lane lanes[2];
  bool closed = false;
};

class MemoryLink final : public NetworkLink {
 public:
  MemoryLink(std::shared_ptr<Wire> wire, int side)
      : _wire(std::move(wire)), _out(_wire->lanes[side]), _in(_wire->lanes[1 - side]) {}
  ~MemoryLink() override { Close(); }

  bool Send(std::span<const uint8_t> packet, int channel) override {
    if (_wire->closed) return false;
    const LinkConditions& conditions = _wire->conditions;
    const bool lost = _wire->random.Value() < conditions.loss;
    RealTime arrival = Time::Real() + conditions.delay + conditions.jitter * _wire->random.Value();
    int sequence = 0;
    if (channel == Channel::kUnreliable) {
      if (lost) return true;
      sequence = ++_out.sent;
    } else {
      // With a delay of 0.05 and no jitter, a lost packet sent at 1.00 comes at 1.15, and one sent
      // at 1.02 on the same channel is held until 1.15 too. The multimap keeps equal times in the
      // order of sending.
      if (lost) arrival = arrival + 2 * conditions.delay;
      arrival = _out.lastArrival.at(channel) = std::max(arrival, _out.lastArrival.at(channel));
    }
    _out.underWay.emplace(arrival, Packet{{packet.begin(), packet.end()}, sequence});
    return true;
  }

  std::optional<std::span<const uint8_t>> Receive() override {
    while (!_in.underWay.empty() && _in.underWay.begin()->first <= Time::Real()) {
      // The returned span points into `_received`, so it holds only until the next call.
      _received = std::move(_in.underWay.extract(_in.underWay.begin()).mapped());
      // Once 3 has come, a late 2 is dropped.
      if (_received.sequence != 0 && _received.sequence < _in.newestReceived) continue;
      _in.newestReceived = std::max(_in.newestReceived, _received.sequence);
      return _received.bytes;
    }
    return std::nullopt;
  }

  void Close() override { _wire->closed = true; }
  // After a close, this end counts as open until it has taken what is still under way.
  bool IsOpen() const override { return !_wire->closed || !_in.underWay.empty(); }
  int RoundTripMilliseconds() const override {
    return RoundToInt(1000 * (2 * _wire->conditions.delay + _wire->conditions.jitter));
  }

 private:
  std::shared_ptr<Wire> _wire;
  Lane &_out, &_in;
  Packet _received;
};

}  // namespace

LinkPair MakeMemoryLink(LinkConditions conditions) {
  const auto wire = std::make_shared<Wire>(conditions);
  return {std::make_unique<MemoryLink>(wire, 0), std::make_unique<MemoryLink>(wire, 1)};
}

}  // namespace engine
