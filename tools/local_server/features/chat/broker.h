#pragma once

#include <condition_variable>
#include <deque>
#include <filesystem>
#include <map>
#include <mutex>
#include <thread>

#include "engine/base/expected.h"
#include "engine/net/mqtt_client.h"
#include "metagame/records/chat/message.h"

namespace LocalServer {

// The chat's broker: `mosquitto` as a child process on a free port of 127.0.0.1. A thread of its
// own starts it again when it has gone, and remembers what was said last in each room. The child
// ends with that thread, and so with this process, however that ends.
class Broker {
 public:
  static constexpr size_t kRememberedMessages = 40;

  // Fails when the program is not installed, or does not start. What was said is kept in the file;
  // without one it is forgotten at the end.
  static Expected<std::unique_ptr<Broker>> Start(const std::filesystem::path& historyFile);
  ~Broker();

  int Port() const { return _port; }
  int ProcessId() const;

  // If the broker is not running, the message is sent as soon as it is.
  void Publish(std::string topic, std::string payload);
  // The oldest first.
  std::vector<ChatHistoryMessage> History(const std::string& topic) const;
  // Puts a message into the history without sending it.
  void Remember(const std::string& topic, std::string payload);

 private:
  Broker(int port, std::filesystem::path historyFile);

  void Live();
  bool EnsureRunning();
  void Listen();
  void SaveHistory();

  const int _port;
  const std::filesystem::path _historyFile;

  mutable std::mutex _mutex;
  std::condition_variable _changed;
  std::map<std::string, std::deque<std::string>> _rooms;
  std::vector<ChatHistoryMessage> _outbox;
  int _process = 0;
  bool _connected = false, _stopping = false, _historyChanged = false;

  // For the thread alone.
  std::unique_ptr<engine::MqttClient> _client;
  std::chrono::steady_clock::time_point _started, _historySaved;
  std::thread _thread;
};

}  // namespace LocalServer
