/*
 * Carries packets over ENet. A `Host` owns the socket, and its `Pump` sorts events into one
 * `Inbox` per peer, from which an `EnetLink` reads. A peer's `data` points to its inbox without
 * owning it, so the two are parted before the inbox goes. A dialled link pumps and flushes its own
 * host; accepted links share one, which `Accept` pumps.
 */
#include "engine/netplay/enet_link.h"

#include <enet/enet.h>

#include <cerrno>
#include <deque>

#include "engine/world/world.h"

namespace engine {
namespace {

// Above the longest frame, and far below what the library would gather for a stranger.
constexpr size_t kLongestPacket = 4 + UINT16_MAX, kMostWaitingBytes = 1 << 20;
constexpr size_t kMostWaitingPackets = 4096;
constexpr uint32_t kLongestWaitToResend = 400;
// What a side says when it leaves; silence arrives as 0.
constexpr uint32_t kFarewell = 1;

using OwnedPacket =
    std::unique_ptr<ENetPacket, decltype([](ENetPacket* packet) { enet_packet_destroy(packet); })>;

// What has come from one peer.
struct Inbox {
  // Points into the host's own array, so a link holds the host as well.
  ENetPeer* peer = nullptr;  // Null once it has ended.
  std::deque<OwnedPacket> packets;
  bool established = false;
  int error = 0;
};

std::optional<ENetAddress> Resolve(const std::string& host, int port) {
  ENetAddress address{.port = static_cast<uint16_t>(port)};
  // The cast keeps 16 bits: 65537 turns into 1, differs from the argument and is refused.
  if (port != address.port || enet_address_set_host(&address, host.c_str()) != 0) return {};
  return address;
}

}  // namespace

// A socket, and its peers.
class EnetListener::Host {
 public:
  // Null without a socket.
  static std::shared_ptr<Host> Create(const ENetAddress* listenAt, int peers) {
    ENetHost* socket = enet_host_create(listenAt, peers, Channel::kCount, 0, 0);
    return socket ? std::make_shared<Host>(socket) : nullptr;
  }
  explicit Host(ENetHost* socket) : _socket(socket) {
    _socket->maximumPacketSize = kLongestPacket;
    _socket->maximumWaitingData = kMostWaitingBytes;
    // A tank's states repeat most of one another's bytes.
    enet_host_compress_with_range_coder(_socket);
  }
  Host(const Host&) = delete;
  ~Host() {
    // Must come first, because `enet_peer_disconnect_now` throws away what is still queued.
    Flush();
    for (ENetPeer& peer : std::span(_socket->peers, _socket->peerCount))
      enet_peer_disconnect_now(&peer, kFarewell);
    enet_host_destroy(_socket);
  }

  int Port() const { return _socket->address.port; }
  Traffic Total() const { return {_socket->totalSentData, _socket->totalReceivedData}; }
  void Flush() { enet_host_flush(_socket); }
  bool IsParting() const {
    return std::ranges::any_of(std::span(_socket->peers, _socket->peerCount),
                               [](const ENetPeer& peer) {
                                 // The first state still has packets to deliver; the second waits
                                 // for the farewell to be confirmed.
                                 return peer.state == ENET_PEER_STATE_DISCONNECT_LATER ||
                                        peer.state == ENET_PEER_STATE_DISCONNECTING;
                               });
  }

  std::shared_ptr<Inbox> Connect(const ENetAddress& address) {
    // Only a socket with a fixed peer hears that nobody listens there.
    enet_socket_connect(_socket->socket, &address);
    return Adopt(*enet_host_connect(_socket, &address, Channel::kCount, 0));
  }
  std::shared_ptr<Inbox> TakeArrival() {
    if (_arrivals.empty()) return nullptr;
    const auto inbox = _arrivals.front();
    _arrivals.pop_front();
    return inbox;
  }

  void Pump() {
    // Before the service call, so that it already works with the shortened waits.
    for (ENetPeer& peer : std::span(_socket->peers, _socket->peerCount)) ResendSoon(peer);
    ENetEvent event;
    int result;
    // Cleared so that an old value is not taken for the reason of a failure here.
    errno = 0;
    while ((result = enet_host_service(_socket, &event, 0)) > 0) Handle(event);
    // Other failures end no link here; the next call tries again.
    if (result < 0 && errno == ECONNREFUSED) EndRefused();
  }

  // Packets that still wait are sent before the link closes.
  static void Release(Inbox& inbox) {
    // Once parted, later events of this peer find no inbox and are ignored. Packets that have
    // already arrived stay in the inbox and can still be read. A second call does nothing.
    if (ENetPeer* peer = std::exchange(inbox.peer, nullptr)) {
      peer->data = nullptr;
      enet_peer_disconnect_later(peer, kFarewell);
    }
  }

 private:
  // The library doubles its wait before each further resend. After a pause of the network, a lost
  // packet would so hold up all others for seconds more, and could even end the link.
  void ResendSoon(ENetPeer& peer) {
    // With a round trip of 50 ms and a variance of 5 the sum is 70, so 400 holds; with 300 and 50
    // it is 500, which wins, so a slow line is not flooded with early resends.
    const uint32_t longest =
        std::max(kLongestWaitToResend, peer.roundTripTime + 4 * peer.roundTripTimeVariance);
    ENetList& sent = peer.sentReliableCommands;
    for (auto* node = enet_list_begin(&sent); node != enet_list_end(&sent);
         node = enet_list_next(node)) {
      // The cast works because the list node is the first member of the command.
      uint32_t& wait = reinterpret_cast<ENetOutgoingCommand*>(node)->roundTripTimeout;
      if (wait <= longest) continue;
      wait = longest;
      peer.nextTimeout = _socket->serviceTime;  // When the library looks at them again.
    }
  }

  // The caller must keep the result, since the peer holds only a bare pointer: a link does so, or
  // `_arrivals` until a link is made.
  static std::shared_ptr<Inbox> Adopt(ENetPeer& peer) {
    const auto inbox = std::make_shared<Inbox>(&peer);
    peer.data = inbox.get();
    return inbox;
  }

  // `enet_peer_reset` raises no event, so each inbox is told of its end by hand. Only a connected
  // socket hears of a refusal, which here means a dialled one with its single peer.
  void EndRefused() {
    for (ENetPeer& peer : std::span(_socket->peers, _socket->peerCount)) {
      if (auto* inbox = static_cast<Inbox*>(peer.data)) {
        inbox->error = LinkError::kRefused;
        inbox->peer = nullptr;
      }
      peer.data = nullptr;
      enet_peer_reset(&peer);
    }
  }

  void Handle(const ENetEvent& event) {
    // Owned from the start, so a packet that no inbox takes is freed on return.
    OwnedPacket packet(event.packet);
    auto* inbox = static_cast<Inbox*>(event.peer->data);
    if (event.type == ENET_EVENT_TYPE_CONNECT) {
      // A dialled peer got its inbox in `Connect`; one without is a new client, which waits for
      // `Accept`.
      if (!inbox) inbox = _arrivals.emplace_back(Adopt(*event.peer)).get();
      inbox->established = true;
      // Or the library would drop states whenever the round trip wavers.
      enet_peer_throttle_configure(event.peer, ENET_PEER_PACKET_THROTTLE_INTERVAL, 1, 0);
    } else if (inbox && event.type == ENET_EVENT_TYPE_RECEIVE) {
      inbox->packets.push_back(std::move(packet));
      // The 4097th unread packet ends the link. The error stays 0, so once the rest is read this
      // looks like a plain end.
      if (inbox->packets.size() > kMostWaitingPackets) Release(*inbox);
    } else if (inbox) {
      inbox->error = event.data == kFarewell ? 0 : LinkError::kTimedOut;
      // Both pointers go, because the library will reuse the peer for another client.
      inbox->peer = nullptr;
      event.peer->data = nullptr;
    }
  }

  ENetHost* _socket;
  std::deque<std::shared_ptr<Inbox>> _arrivals;
};

namespace {

using Host = EnetListener::Host;

// Joins a host and an inbox into one link. It works without a host as long as the inbox has no
// peer and `_drives` is false.
class EnetLink final : public NetworkLink, public Tracked {
 public:
  EnetLink(std::shared_ptr<Host> host, std::shared_ptr<Inbox> inbox)
      : _host(std::move(host)), _inbox(std::move(inbox)) {}
  ~EnetLink() override { Close(); }

  // For one that has its socket to itself.
  void Drive() {
    _drives = true;
    // What was sent during a frame leaves together at its end.
    World::Current().On(Phase::End).Bind(this, &EnetLink::Flush);
  }

  bool IsEstablished() const override { return _inbox->established; }
  void SetTimeout(uint32_t milliseconds) override {
    // The wait for the first answer is the caller's to limit.
    if (_inbox->peer && _inbox->established)
      enet_peer_timeout(_inbox->peer, 0, milliseconds, milliseconds);
  }

  bool Send(std::span<const uint8_t> bytes, int channel) override {
    if (!_inbox->peer) return false;
    // Without the flag, a long state would turn reliable.
    OwnedPacket packet(enet_packet_create(bytes.data(), bytes.size(),
                                          channel == Channel::kUnreliable
                                              ? ENET_PACKET_FLAG_UNRELIABLE_FRAGMENT
                                              : ENET_PACKET_FLAG_RELIABLE));
    // Also fails before the other end has answered, as the library queues only for a connected
    // peer.
    if (!packet || enet_peer_send(_inbox->peer, static_cast<uint8_t>(channel), packet.get()) != 0)
      return false;
    // The library owns the packet only after a successful send; until then a failure frees it
    // here.
    packet.release();
    return true;
  }

  std::optional<std::span<const uint8_t>> Receive() override {
    // Pumps only when nothing waits, so a caller that reads until none comes also gets what the
    // socket has just received.
    if (_drives && _inbox->packets.empty()) _host->Pump();
    if (_inbox->packets.empty()) return std::nullopt;
    // Keeps the bytes behind the returned span alive; the next packet taken replaces them.
    _received = std::move(_inbox->packets.front());
    _inbox->packets.pop_front();
    return std::span(_received->data, _received->dataLength);
  }

  void Close() override {
    // Released before the flush, so that the farewell can leave with it if nothing else is queued.
    Host::Release(*_inbox);
    if (_drives) Flush();
  }
  bool IsOpen() const override { return _inbox->peer || !_inbox->packets.empty(); }
  int ErrorCode() const override { return _inbox->error; }
  int RoundTripMilliseconds() const override {
    return _inbox->peer ? static_cast<int>(_inbox->peer->roundTripTime) : 0;
  }

 private:
  void Flush() { _host->Flush(); }

  std::shared_ptr<Host> _host;
  std::shared_ptr<Inbox> _inbox;
  OwnedPacket _received;
  bool _drives = false;
};

// Has neither host nor peer, so it is closed from the start, sends nothing and only reports its
// error.
std::unique_ptr<NetworkLink> FailedLink(int error) {
  const auto inbox = std::make_shared<Inbox>();
  inbox->error = error;
  return std::make_unique<EnetLink>(nullptr, inbox);
}

}  // namespace

std::unique_ptr<NetworkLink> Dialer::Dial(const std::string& host, int port) {
  const std::optional<ENetAddress> address = Resolve(host, port);
  if (!address) return FailedLink(LinkError::kUnknownHost);
  // No address to listen at, and room for the one peer that is dialled.
  const auto socket = Host::Create(nullptr, 1);
  if (!socket) return FailedLink(LinkError::kNoSocket);
  auto link = std::make_unique<EnetLink>(socket, socket->Connect(*address));
  link->Drive();
  return link;
}

Expected<EnetListener> EnetListener::Open(const std::string& address, int port, int mostLinks) {
  const std::optional<ENetAddress> at = Resolve(address, port);
  // An address that cannot be resolved and a port that cannot be bound both end as a null host.
  auto host = at ? Host::Create(&*at, mostLinks) : nullptr;
  if (!host) return Failure("Cannot listen at {}:{}", address, port);
  return EnetListener(std::move(host));
}

int EnetListener::Port() const { return _host->Port(); }

Traffic EnetListener::Total() const { return _host->Total(); }

std::unique_ptr<NetworkLink> EnetListener::Accept() {
  // This also fills the inboxes of links handed out earlier, which do not pump themselves, so it
  // must be called even when no new client is expected.
  _host->Pump();
  const auto inbox = _host->TakeArrival();
  return inbox ? std::make_unique<EnetLink>(_host, inbox) : nullptr;
}

void EnetListener::Flush() { _host->Flush(); }

bool EnetListener::IsParting() const { return _host->IsParting(); }

}  // namespace engine
