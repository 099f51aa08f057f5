/*
 * Runs an MQTT connection on a detached thread and queues what happens for the owner to collect
 * with Take. The thread and the client share a Line: mosquitto's callbacks, driven by Live, pass
 * through Add into waiting under the mutex, while Subscribe, Unsubscribe and Publish call
 * mosquitto from the owner's side. Setting lost ends the loop and makes later calls fail; setting
 * closed stops the queue and lets the loop run out. Whichever side lets go last destroys the Line.
 */
#include "engine/net/mqtt_client.h"

#include <mosquitto.h>
#include <openssl/ssl.h>

#include <atomic>
#include <deque>
#include <mutex>
#include <thread>

#include "engine/net/certificate.h"
#include "engine/net/waker.h"

namespace engine {

// Shared with the thread, which may outlive the client while it still looks up the host's name.
struct MqttClient::Line {
  using Kind = Happening::Kind;

  explicit Line(Options settings) : options(std::move(settings)) {
    [[maybe_unused]] static const int started = mosquitto_lib_init();
    client = mosquitto_new(options.clientId.c_str(), true, this);
    if (!client) return;
    mosquitto_int_option(client, MOSQ_OPT_PROTOCOL_VERSION, MQTT_PROTOCOL_V31);
    // Needed because the owner calls mosquitto while Live runs its loop on another thread.
    mosquitto_threaded_set(client, true);
    mosquitto_username_pw_set(client, options.userName.c_str(), options.password.c_str());
    if (options.trusts) UseTls();
    mosquitto_connect_callback_set(client, [](mosquitto*, void* line, int refusal) {
      if (!refusal) static_cast<Line*>(line)->Add({.kind = Kind::Connected});
      if (refusal) static_cast<Line*>(line)->Lose(mosquitto_connack_string(refusal));
    });
    mosquitto_subscribe_callback_set(client, [](mosquitto*, void* line, int id, int, const int*) {
      static_cast<Line*>(line)->Add({.kind = Kind::Subscribed, .subscription = id});
    });
    mosquitto_message_callback_set(client,
                                   [](mosquitto*, void* line, const mosquitto_message* message) {
                                     static_cast<Line*>(line)->Receive(*message);
                                   });
  }
  ~Line() {
    if (client) mosquitto_destroy(client);
    SSL_CTX_free(tls);
  }

  void UseTls() {
    tls = SSL_CTX_new(TLS_client_method());
    const auto check = [](X509_STORE_CTX* store, void* line) -> int {
      const X509* presented = X509_STORE_CTX_get0_cert(store);
      if (presented && static_cast<Line*>(line)->options.trusts(Certificate::Of(*presented)))
        return 1;
      X509_STORE_CTX_set_error(store, X509_V_ERR_CERT_UNTRUSTED);
      return 0;
    };
    // Without peer verification a client's handshake would go on even when the check returns 0.
    SSL_CTX_set_verify(tls, SSL_VERIFY_PEER, nullptr);
    SSL_CTX_set_cert_verify_callback(tls, check, this);
    // Keeps mosquitto from configuring the context itself, so the settings made here remain.
    mosquitto_int_option(client, MOSQ_OPT_SSL_CTX_WITH_DEFAULTS, 0);
    mosquitto_void_option(client, MOSQ_OPT_SSL_CTX, tls);
  }

  void Live() {
    IgnoreBrokenPipesOnThisThread();
    int result = client ? mosquitto_connect_async(client, options.host.c_str(), options.port,
                                                  options.keepAliveSeconds)
                        : MOSQ_ERR_NOMEM;
    // The last turns send the farewell.
    for (int turnsLeft = 4; result == MOSQ_ERR_SUCCESS && !lost && turnsLeft > 0;) {
      // Each turn waits at most 250 ms for the network, so the four turns after closed wait about
      // a second at most. A failed connection or a refusal ends the loop sooner.
      result = mosquitto_loop(client, 250, 1);
      if (closed) --turnsLeft;
    }
    Lose(mosquitto_strerror(result));
  }

  void Receive(const mosquitto_message& message) {
    const auto length = static_cast<size_t>(message.payloadlen);
    if (length > options.longestMessage) return;
    const auto* bytes = static_cast<const char*>(message.payload);
    // The payload is copied because mosquitto frees the message after the callback; the pointer
    // may be null for an empty one.
    Add({.kind = Kind::Message,
         .topic = message.topic,
         .payload = std::string(bytes, bytes ? length : 0)});
  }

  void Lose(std::string error) {
    // The exchange lets only the first error through, so the one Live reports at its end does not
    // follow a refusal.
    if (!lost.exchange(true)) Add({.error = std::move(error)});
  }

  void Add(Happening happening) {
    const std::lock_guard lock(mutex);
    if (closed) return;
    const bool isMessage = happening.kind == Kind::Message;
    if (isMessage && ++messages > options.waitingMessages) {
      // Only messages make room, the oldest first, so news of the connection and of subscriptions
      // is kept. With waitingMessages 2, a queue of Connected, m1, m2 becomes Connected, m2, m3
      // when m3 comes.
      waiting.erase(std::ranges::find(waiting, Kind::Message, &Happening::kind));
      --messages;
    }
    waiting.push_back(std::move(happening));
  }

  const Options options;
  mosquitto* client = nullptr;
  SSL_CTX* tls = nullptr;
  std::atomic<bool> closed = false, lost = false;

  std::mutex mutex;
  std::deque<Happening> waiting;
  size_t messages = 0;  // Among those that wait.
};

MqttClient::MqttClient(Options options) : _line(std::make_shared<Line>(std::move(options))) {
  std::thread([line = _line] { line->Live(); }).detach();
}

MqttClient::~MqttClient() {
  _line->closed = true;
  if (_line->client) mosquitto_disconnect(_line->client);
}

std::vector<MqttClient::Happening> MqttClient::Take() {
  const std::lock_guard lock(_line->mutex);
  _line->messages = 0;
  const std::deque<Happening> taken = std::exchange(_line->waiting, {});
  return {std::make_move_iterator(taken.begin()), std::make_move_iterator(taken.end())};
}

int MqttClient::Subscribe(const std::string& topic) {
  int id = 0;
  // mosquitto returns 0 for success. The id comes back in the Subscribed happening once the server
  // has replied; an id of 0 tells the caller that nothing was sent.
  const bool sent =
      !_line->lost && _line->client && !mosquitto_subscribe(_line->client, &id, topic.c_str(), 0);
  return sent ? id : 0;
}

bool MqttClient::Unsubscribe(const std::string& topic) {
  return !_line->lost && _line->client &&
         !mosquitto_unsubscribe(_line->client, nullptr, topic.c_str());
}

bool MqttClient::Publish(const std::string& topic, const std::string& payload) {
  // True means that mosquitto took the message, not that it arrived, as it goes out with QoS 0.
  return !_line->lost && _line->client &&
         !mosquitto_publish(_line->client, nullptr, topic.c_str(), static_cast<int>(payload.size()),
                            payload.data(), 0, false);
}

}  // namespace engine
