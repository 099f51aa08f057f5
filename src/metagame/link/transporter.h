#pragma once

#include <functional>
#include <mutex>
#include <thread>

#include "engine/net/waker.h"
#include "metagame/link/heart_beat_service.h"
#include "metagame/link/package.h"
#include "metagame/link/stream.h"

namespace MetagameLink::Client {

// The thread of one connection: it connects, writes what is queued, assembles what arrives and
// keeps the heartbeat. It decides nothing and calls nobody back but `onNews`; its owner fetches the
// rest. A short message is written by the thread that sends it, which saves waking this one.
class Transporter {
 public:
  // In the order in which they happened.
  struct News {
    bool connected = false;
    std::vector<Package> packages;
    // Why the connection could not be made, or was lost. Nothing follows it.
    std::optional<std::string> failure;
  };

  // `onNews` runs on the thread, once after each `TakeNews`, when there is something to take.
  Transporter(Endpoint endpoint, std::function<void()> onNews);
  // Writes what the socket accepts at once, and then waits for the thread to end.
  ~Transporter();

  News TakeNews();
  void send(PackageType type, std::string_view body = {});
  void StartHeartbeat(HeartBeatService::Clock::duration interval, bool paused);
  void Pause(bool paused);

 private:
  void Run(Endpoint endpoint);
  Expected<> Serve(Stream& stream);
  Expected<> Receive(Stream& stream);
  Expected<> Beat();
  Expected<> Flush();
  // True when nothing is left for the thread to write.
  bool FlushAtOnce();
  // The caller holds `_streamMutex`.
  Expected<> WriteQueued();
  // False when it is time to end.
  bool Wait(const Stream& stream);
  // Lets `change` add to the news, under the lock.
  void Tell(const std::function<void(News&)>& change);

  const std::function<void()> _onNews;
  Waker _waker, _abort;

  std::mutex _mutex;
  News _news;
  bool _newsAnnounced = false, _closing = false;
  size_t _untakenBytes = 0;
  std::string _sendBuffer;
  std::optional<HeartBeatService> _heartbeat;

  // Held for every read and write, and taken before `_mutex`.
  std::mutex _streamMutex;
  Stream* _openStream = nullptr;
  std::string _writing;

  // Used only by the thread.
  PackageAssembler _assembler;
  std::thread _thread;
};

}  // namespace MetagameLink::Client
