// One end of a link between a client and a server. A message travels as one frame: the length of
// its body and its id, 16 bits each, then the body.
#pragma once

#include <memory>
#include <optional>

#include "engine/netplay/wire.h"
#include "engine/world/ref.h"

namespace engine {

class NetworkObject;

namespace Channel {
inline constexpr int kReliable = 0;
// A packet may be lost, and one that is overtaken is dropped.
inline constexpr int kUnreliable = 1;
// Reliable and in order, but apart from channel 0.
inline constexpr int kEvents = 2;
inline constexpr int kCount = 3;
}  // namespace Channel

// What carries the packets.
class NetworkLink {
 public:
  virtual ~NetworkLink() = default;

  // False while the other end has not yet answered.
  virtual bool IsEstablished() const { return true; }
  // After so long a silence it ends.
  virtual void SetTimeout(uint32_t milliseconds) {}
  // False when the link is closed.
  virtual bool Send(std::span<const uint8_t> packet, int channel) = 0;
  // The next packet that has arrived, good until the next call.
  virtual std::optional<std::span<const uint8_t>> Receive() = 0;
  virtual void Close() = 0;
  // Stays true while packets that came before the end wait to be received.
  virtual bool IsOpen() const = 0;
  // The transport's number for why it has closed; 0 for a plain end.
  virtual int ErrorCode() const { return 0; }
  virtual int RoundTripMilliseconds() const = 0;
};

class NetworkConnection {
 public:
  NetworkConnection(int id, std::unique_ptr<NetworkLink> link) : _id(id), _link(std::move(link)) {}
  NetworkConnection(const NetworkConnection&) = delete;
  ~NetworkConnection() { Disconnect(); }

  int Id() const { return _id; }
  bool IsConnected() const { return !_ended; }
  // The client has its scene, and gets objects and broadcasts.
  bool IsReady() const { return _ready; }
  int RoundTripMilliseconds() const { return _link->RoundTripMilliseconds(); }
  // The object of this connection's player; on the server.
  const Ref<NetworkObject>& Player() const { return _player; }

  // False when it has not left: the link is closed, or the body too long.
  bool Send(int16_t messageId, const auto& body, int channel = Channel::kReliable) {
    BeginFrame(messageId).Write(body);
    return SendFrame(channel);
  }
  // For a body that is written piece by piece.
  NetworkWriter& BeginFrame(int16_t messageId);
  bool SendFrame(int channel);
  // No hook runs on this side.
  void Disconnect();

 private:
  friend class NetworkManager;

  int _id;
  std::unique_ptr<NetworkLink> _link;
  NetworkWriter _frame;
  Ref<NetworkObject> _player;
  bool _ready = false, _ended = false;
};

using ConnectionPtr = std::shared_ptr<NetworkConnection>;

// A message that has arrived.
struct NetworkMessage {
  // None for a malformed body; a server then drops the connection too.
  template <class T>
  std::optional<T> Read() {
    std::optional<T> body = reader.Read<T>();
    if (reader.Failed()) body.reset();
    return body;
  }

  int16_t id;
  ConnectionPtr connection;
  NetworkReader reader;
};

}  // namespace engine
