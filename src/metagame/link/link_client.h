// One connection to the metagame server, used once:
//   1. `initClient` starts a thread that connects.            CONNECTING > CONNECTED, TIMEOUT or
//   ERROR
//   2. `connect` shakes hands; until then nothing else is sent.
//   3. `request`, `notify` and `on` do the work.
//   4. Either side closes, or the line fails.                 DISCONNECTED or KICKED
// The thread only brings news. Every callback runs on the world's thread, and every time limit but
// the heartbeat's goes by the world's real clock, in `checkTimeout`.
#pragma once

#include <deque>
#include <memory>

#include "engine/world/event.h"
#include "metagame/link/event_manager.h"
#include "metagame/link/message_protocol.h"
#include "metagame/link/network_state.h"
#include "metagame/link/package.h"

namespace MetagameLink::Client {

class Transporter;
struct Endpoint;

// A request's body for a report, without the tokens and the id that let somebody sign in.
std::string TextWithoutSecrets(const Json& body);

// Create it with `std::make_shared`. When the last pointer is gone, the connection is closed
// without calling anybody.
class LinkClient : public std::enable_shared_from_this<LinkClient> {
 public:
  static constexpr int kRetries = 1;
  static constexpr double kTimeoutSeconds = 10;

  LinkClient();
  ~LinkClient();

  // The data is null but for a kick.
  Event<NetWorkState, const Json&> NetWorkStateChangedEvent;
  NetWorkState State() const { return _netWorkState; }

  // The limit covers resolving, connecting and TLS.
  void initClient(Endpoint endpoint, std::function<void(NetWorkState)> callback, int timeoutMSec);
  // The callback gets the server's "user" object, or none. After false it is never called.
  bool connect(Json user = {}, ResponseCallback handshakeCallback = {});

  // `action` runs exactly once. A retry is the same body under a new id.
  void request(std::string route, Json msg, ResponseCallback action, int retryCount = kRetries,
               double timeoutSeconds = kTimeoutSeconds);
  void request(std::string route, ResponseCallback action);
  // Both raise an object-disposed error once the connection is over.
  void notify(const std::string& route, const Json& msg);
  void on(const std::string& eventName, PushHandler action);

  // The owner must call this in every frame.
  void checkTimeout();
  void Pause(bool paused);

  void disconnect();
  void kick(const Json& data);
  // Closes the connection without reporting a state. Callbacks that still wait for an answer get
  // none.
  void Dispose();

 private:
  enum class ProtocolState { unconnected, start, handshaking, working, closed };

  void TakeNews();
  void ProcessArrived(bool pushesWait);
  void Connected();
  void FailToConnect(NetWorkState state, std::string_view error);
  void ProcessPackage(const Package& package);
  void ProcessHandshake(std::string_view body);
  void ProcessData(std::string_view body);
  void EndHandshake(std::optional<Json> user);
  void Send(PendingRequest request);
  Expected<> Transmit(const std::string& route, uint32_t id, const Json& msg);
  void End(NetWorkState state, const Json& data = {});
  void NetWorkChanged(NetWorkState state, const Json& data = {});
  void RequireOpen() const;

  NetWorkState _netWorkState = NetWorkState::CLOSED;
  ProtocolState _state = ProtocolState::unconnected;
  bool _paused = false;
  // The time limit of the connect, and later that of the handshake.
  std::optional<Deadline> _deadline;
  std::function<void(NetWorkState)> _initCallback;
  ResponseCallback _handshakeCallback;
  MessageProtocol _messageProtocol;
  EventManager _eventManager;
  std::unique_ptr<Transporter> _transporter;
  std::deque<Package> _arrived;
  int _frameOfLastAnswer = 0;
};

}  // namespace MetagameLink::Client
