// One connection to an MQTT 3.1 broker. A thread of its own talks to the broker; what happens waits
// until the owner calls `Take`, so the owner needs no locks. It does not connect again by itself.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace engine {

struct Certificate;

class MqttClient {
 public:
  struct Options {
    std::string host;
    int port = 0;
    std::string clientId, userName, password;
    int keepAliveSeconds = 30;
    // With a check the connection uses TLS, and trusts what the check accepts. It runs on the
    // connection's thread.
    std::function<bool(const Certificate&)> trusts;
    // A longer message is dropped. When more messages wait than this, the oldest are dropped.
    size_t longestMessage = 32 << 10, waitingMessages = 500;
  };

  struct Happening {
    enum class Kind { Connected, Subscribed, Message, Lost };

    Kind kind = Kind::Lost;
    int subscription = 0;  // What `Subscribe` answered.
    std::string topic, payload;
    std::string error;  // Why the connection is lost, or was never made.
  };

  explicit MqttClient(Options options);
  MqttClient(const MqttClient&) = delete;
  // Says goodbye to the broker, and does not wait for that.
  ~MqttClient();

  // What has happened since the last call. Nothing follows a `Lost`.
  std::vector<Happening> Take();

  // Each answers with 0 or false when nothing can be sent.
  int Subscribe(const std::string& topic);
  bool Unsubscribe(const std::string& topic);
  bool Publish(const std::string& topic, const std::string& payload);

 private:
  struct Line;
  const std::shared_ptr<Line> _line;
};

}  // namespace engine
