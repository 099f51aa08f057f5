#include "metagame/link/transporter.h"

#include <poll.h>

#include "engine/base/log.h"
#include "engine/base/scope_exit.h"

namespace MetagameLink::Client {
namespace {

using Clock = HeartBeatService::Clock;

constexpr size_t kReadBytes = 16 << 10, kShortMessageBytes = 16 << 10;
// How much data may pile up while the main thread doesn't take it. With more, the connection counts
// as broken.
constexpr size_t kMostUntakenBytes = 64 << 20;

int64_t Milliseconds(Clock::duration duration) {
  return std::chrono::ceil<std::chrono::milliseconds>(duration).count();
}

bool IsSignOfLife(const Package& package) {
  return package.type == PackageType::PKG_HEARTBEAT || package.type == PackageType::PKG_DATA;
}

}  // namespace

Transporter::Transporter(Endpoint endpoint, std::function<void()> onNews)
    : _onNews(std::move(onNews)), _thread(&Transporter::Run, this, std::move(endpoint)) {}

Transporter::~Transporter() {
  {
    std::lock_guard lock(_mutex);
    _closing = true;
  }
  _abort.Wake();
  _waker.Wake();
  _thread.join();
}

Transporter::News Transporter::TakeNews() {
  std::lock_guard lock(_mutex);
  _newsAnnounced = false;
  _untakenBytes = 0;
  return std::exchange(_news, {});
}

void Transporter::send(PackageType type, std::string_view body) {
  const std::string bytes = PackageProtocol::encode(type, body);
  std::unique_lock lock(_mutex);
  const bool first = _sendBuffer.empty();
  _sendBuffer += bytes;
  lock.unlock();
  if (first && (bytes.size() > kShortMessageBytes || !FlushAtOnce())) _waker.Wake();
}

void Transporter::StartHeartbeat(Clock::duration interval, bool paused) {
  std::lock_guard lock(_mutex);
  _heartbeat.emplace(interval, Clock::now()).Pause(paused, Clock::now());
  _waker.Wake();
}

void Transporter::Pause(bool paused) {
  std::lock_guard lock(_mutex);
  if (_heartbeat) _heartbeat->Pause(paused, Clock::now());
}

void Transporter::Run(Endpoint endpoint) {
  IgnoreBrokenPipesOnThisThread();
  Stream stream(std::move(endpoint));
  Expected<> end = stream.Open(_abort.Descriptor());
  if (end) end = Serve(stream);
  if (!end) Tell([&](News& news) { news.failure = end.error(); });
}

Expected<> Transporter::Serve(Stream& stream) {
  auto share = [this](Stream* open) {
    std::lock_guard lock(_streamMutex);
    _openStream = open;
  };
  share(&stream);
  ScopeExit withdraw([&] { share(nullptr); });
  Tell([](News& news) { news.connected = true; });
  while (Wait(stream)) {
    if (Expected<> done = Receive(stream); !done)
      return Failure("[endReceive] error: {}", done.error());
    if (Expected<> done = Beat(); !done) return done;
    if (Expected<> done = Flush(); !done)
      return Failure("[Transporter] BeginWrite error: {}", done.error());
  }
  return Flush();
}

// Reads until nothing is left: TLS may hold bytes that a poll does not show.
Expected<> Transporter::Receive(Stream& stream) {
  char buffer[kReadBytes];
  for (;;) {
    std::unique_lock lock(_streamMutex);
    const Expected<size_t> count = stream.Read(buffer);
    lock.unlock();
    if (!count) return std::unexpected(count.error());
    if (*count == 0) return {};

    std::vector<Package> packages;
    _assembler.processBytes({buffer, *count}, packages);
    if (packages.empty()) continue;
    bool flooded = false, closing = false;
    Tell([&](News& news) {
      for (Package& package : packages) {
        if (_heartbeat && IsSignOfLife(package)) _heartbeat->resetTimeout(Clock::now());
        _untakenBytes += sizeof package + package.body.size();
        news.packages.push_back(std::move(package));
      }
      flooded = _untakenBytes > kMostUntakenBytes;
      closing = _closing;
    });
    if (flooded) return Failure("the server sends more than can be handled");
    if (closing) return {};
  }
}

Expected<> Transporter::Beat() {
  std::lock_guard lock(_mutex);
  if (!_heartbeat) return {};
  const Clock::time_point now = Clock::now();
  const HeartBeatService::Verdict verdict = _heartbeat->Tick(now);
  if (verdict == HeartBeatService::Verdict::TimedOut) {
    return Failure("[sendHeartBeat] disconnect by timeout = {} interval = {}.",
                   Milliseconds(_heartbeat->Silence(now)), Milliseconds(_heartbeat->Interval()));
  }
  if (verdict == HeartBeatService::Verdict::Beat)
    _sendBuffer += PackageProtocol::encode(PackageType::PKG_HEARTBEAT);
  return {};
}

Expected<> Transporter::Flush() {
  std::lock_guard lock(_streamMutex);
  return WriteQueued();
}

// A write that fails here is repeated by the thread, which reports the failure.
bool Transporter::FlushAtOnce() {
  std::lock_guard lock(_streamMutex);
  return _openStream && _writing.empty() && WriteQueued() && _writing.empty();
}

Expected<> Transporter::WriteQueued() {
  for (;;) {
    // TLS wants a write that did not go through to be repeated as it was, so nothing is appended.
    if (_writing.empty()) {
      std::lock_guard lock(_mutex);
      _writing.swap(_sendBuffer);
    }
    if (_writing.empty()) return {};
    const Expected<size_t> count = _openStream->Write(_writing);
    if (!count) return std::unexpected(count.error());
    if (*count == 0) return {};
    _writing.erase(0, *count);
  }
}

bool Transporter::Wait(const Stream& stream) {
  int timeout = -1;
  if (std::lock_guard lock(_mutex); _heartbeat) {
    timeout = std::clamp<int64_t>(Milliseconds(_heartbeat->NextTick() - Clock::now()), 0, INT_MAX);
  }
  pollfd watched[] = {{stream.Socket(), POLLIN}, {_waker.Descriptor(), POLLIN}};
  if (std::lock_guard lock(_streamMutex); !_writing.empty()) watched[0].events |= POLLOUT;
  poll(watched, std::size(watched), timeout);
  if (watched[1].revents) _waker.Clear();

  std::lock_guard lock(_mutex);
  return !_closing;
}

void Transporter::Tell(const std::function<void(News&)>& change) {
  std::unique_lock lock(_mutex);
  change(_news);
  if (std::exchange(_newsAnnounced, true)) return;
  lock.unlock();
  _onNews();
}

}  // namespace MetagameLink::Client
