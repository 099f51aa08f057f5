#include "local_server/features/chat/broker.h"

#include <arpa/inet.h>
#include <fcntl.h>
#include <signal.h>
#include <spawn.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>

#include "engine/base/scope_exit.h"
#include "engine/fields/mapping.h"
#include "engine/storage/files.h"

namespace LocalServer {
namespace {

using namespace std::chrono_literals;
using engine::MqttClient;

constexpr char kProgram[] = "/usr/sbin/mosquitto", kLauncher[] = "/usr/bin/setpriv";
// A room that nobody has spoken in for long makes place for a new one.
constexpr size_t kMostRooms = 500;
constexpr auto kPauseBetweenStarts = 500ms, kPauseBetweenSaves = 1000ms;

int FreePort() {
  const int probe = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
  ScopeExit close([&] { ::close(probe); });
  sockaddr_in address{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
  socklen_t size = sizeof(address);
  auto* generic = reinterpret_cast<sockaddr*>(&address);
  if (bind(probe, generic, size) || getsockname(probe, generic, &size)) return 0;
  return ntohs(address.sin_port);
}

// There is no log, since it would contain the names with which players sign in, and these are
// private. "root" makes the broker stay the user who has started it, so that it still ends with its
// parent. A client that reads too slowly loses the newest messages once its queue is full; the
// queue has room for a few seconds of the worst flood.
std::string Configuration(int port) {
  return fmt::format(
      "listener {} 127.0.0.1\nallow_anonymous true\nlog_dest none\npersistence false\n"
      "message_size_limit 32768\nmax_queued_messages 5000\nuser root\n",
      port);
}

// 0 if it could not be started. It reads its configuration from a pipe, so there is no file to
// clean up.
int Spawn(int port) {
  int ends[2];
  if (pipe2(ends, O_CLOEXEC)) return 0;
  const std::string configuration = Configuration(port);
  const bool written =
      write(ends[1], configuration.data(), configuration.size()) == std::ssize(configuration);
  close(ends[1]);

  posix_spawn_file_actions_t actions;
  posix_spawn_file_actions_init(&actions);
  posix_spawn_file_actions_adddup2(&actions, ends[0], 0);
  posix_spawn_file_actions_addopen(&actions, 1, "/dev/null", O_WRONLY, 0);
  posix_spawn_file_actions_adddup2(&actions, 1, 2);
  posix_spawn_file_actions_addclosefrom_np(&actions, 3);
  // Signals that this program handles itself must reach the child as usual.
  posix_spawnattr_t attributes;
  posix_spawnattr_init(&attributes);
  sigset_t none;
  sigemptyset(&none);
  posix_spawnattr_setsigmask(&attributes, &none);
  posix_spawnattr_setflags(&attributes, POSIX_SPAWN_SETSIGMASK);

  const char* words[] = {kLauncher, "--pdeathsig", "KILL", kProgram, "-c", "/dev/stdin", nullptr};
  char* environment[] = {nullptr};
  pid_t process = 0;
  const bool spawned = written && !posix_spawn(&process, kLauncher, &actions, &attributes,
                                               const_cast<char**>(words), environment);
  posix_spawnattr_destroy(&attributes);
  posix_spawn_file_actions_destroy(&actions);
  close(ends[0]);
  return spawned ? process : 0;
}

}  // namespace

Broker::Broker(int port, std::filesystem::path historyFile)
    : _port(port), _historyFile(std::move(historyFile)) {
  if (_historyFile.empty() || !std::filesystem::exists(_historyFile)) return;
  const Expected<Json> stored = Json::Parse(ReadFile(_historyFile).value_or(""));
  const auto said = FromJson<std::vector<ChatHistoryMessage>>(stored.value_or(Json()));
  if (!said) {
    Log::Warning("The chat's history is lost: {}", said.error());
    return;
  }
  for (const ChatHistoryMessage& message : *said) Remember(message.topic, message.payload);
}

Expected<std::unique_ptr<Broker>> Broker::Start(const std::filesystem::path& historyFile) {
  for (const char* program : {kProgram, kLauncher})
    if (!std::filesystem::exists(program)) return Failure("{} is not installed", program);
  for (int attempt = 0; attempt < 3; ++attempt) {
    std::unique_ptr<Broker> broker(new Broker(FreePort(), historyFile));
    broker->_thread = std::thread(&Broker::Live, broker.get());
    std::unique_lock lock(broker->_mutex);
    if (broker->_changed.wait_for(lock, 3s, [&] { return broker->_connected; })) {
      lock.unlock();
      return broker;
    }
    lock.unlock();
  }
  return Failure("{} does not start", kProgram);
}

Broker::~Broker() {
  {
    const std::lock_guard lock(_mutex);
    _stopping = true;
  }
  _changed.notify_all();
  if (_thread.joinable()) _thread.join();
}

int Broker::ProcessId() const {
  const std::lock_guard lock(_mutex);
  return _process;
}

// The message also goes into the history at once, so that a player who joins the room just now does
// not miss it.
void Broker::Publish(std::string topic, std::string payload) {
  Remember(topic, payload);
  {
    const std::lock_guard lock(_mutex);
    _outbox.push_back({.payload = std::move(payload), .topic = std::move(topic)});
  }
  _changed.notify_all();
}

std::vector<ChatHistoryMessage> Broker::History(const std::string& topic) const {
  const std::lock_guard lock(_mutex);
  std::vector<ChatHistoryMessage> history;
  if (const auto room = _rooms.find(topic); room != _rooms.end())
    for (const std::string& payload : room->second) history.push_back({payload, topic});
  return history;
}

void Broker::Remember(const std::string& topic, std::string payload) {
  const std::lock_guard lock(_mutex);
  if (_rooms.size() >= kMostRooms && !_rooms.contains(topic)) _rooms.erase(_rooms.begin());
  std::deque<std::string>& room = _rooms[topic];
  // The broker also repeats what was published here.
  if (std::ranges::count(room, payload)) return;
  room.push_back(std::move(payload));
  if (room.size() > kRememberedMessages) room.pop_front();
  _historyChanged = true;
}

void Broker::SaveHistory() {
  _historySaved = std::chrono::steady_clock::now();
  std::vector<ChatHistoryMessage> all;
  {
    const std::lock_guard lock(_mutex);
    if (!std::exchange(_historyChanged, false) || _historyFile.empty()) return;
    for (const auto& [topic, room] : _rooms)
      for (const std::string& payload : room) all.push_back({payload, topic});
  }
  if (const auto written = WriteFile(_historyFile, WriteJson(all).ToString()); !written)
    Log::Warning("The chat's history is not stored: {}", written.error());
}

// The child ends with the thread that has started it, so only this thread starts it.
void Broker::Live() {
  for (std::unique_lock lock(_mutex); !_stopping; _changed.wait_for(lock, 20ms)) {
    lock.unlock();
    if (EnsureRunning()) Listen();
    if (std::chrono::steady_clock::now() > _historySaved + kPauseBetweenSaves) SaveHistory();
    lock.lock();
  }
  SaveHistory();
  _client.reset();
  if (!_process) return;
  kill(_process, SIGKILL);
  waitpid(_process, nullptr, 0);
}

bool Broker::EnsureRunning() {
  if (_process && waitpid(_process, nullptr, WNOHANG) == 0) return true;
  _client.reset();
  const auto now = std::chrono::steady_clock::now();
  if (_process && now - _started < kPauseBetweenStarts) return false;
  _started = now;
  const int process = Spawn(_port);
  const std::lock_guard lock(_mutex);
  _process = process;
  return process;
}

void Broker::Listen() {
  using Kind = MqttClient::Happening::Kind;
  if (!_client) {
    _client = std::make_unique<MqttClient>(MqttClient::Options{
        .host = "127.0.0.1", .port = _port, .clientId = "history", .waitingMessages = 20'000});
  }
  bool connected = _connected;
  for (MqttClient::Happening& happening : _client->Take()) {
    if (happening.kind == Kind::Connected) _client->Subscribe("chat/#");
    if (happening.kind == Kind::Subscribed) connected = true;
    if (happening.kind == Kind::Message) Remember(happening.topic, std::move(happening.payload));
    if (happening.kind == Kind::Lost) connected = false;
    if (happening.kind == Kind::Lost) _client.reset();
    if (!_client) break;
  }
  std::vector<ChatHistoryMessage> outbox;
  {
    const std::lock_guard lock(_mutex);
    if (std::exchange(_connected, connected) != connected) _changed.notify_all();
    if (connected) outbox = std::exchange(_outbox, {});
  }
  for (const ChatHistoryMessage& message : outbox) _client->Publish(message.topic, message.payload);
}

}  // namespace LocalServer
