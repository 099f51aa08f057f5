#pragma once

#include <atomic>
#include <random>

#include "local_server/server.h"

// Makes the local server break the line now and then, or send an answer late, twice or never. On a
// slow line, every answer is late.
class BadLine {
 public:
  struct Faults {
    bool mishaps = false, slow = false;
  };

  BadLine(LocalServer::Server& server, unsigned seed);
  ~BadLine();

  // The line is good until this is called.
  void SetFaults(Faults faults);
  // Runs once in each frame.
  void Step();
  // True from a request that will not be answered in time until `Recovered`. Meanwhile the client
  // waits for a time-out, so its clock must run although it awaits the server.
  bool IsStalled() const { return _stalled || _faults.load().slow; }
  void Recovered() { _stalled = false; }
  // The mishaps since the last call, as "route: mishap".
  std::vector<std::string> TakeMishaps();

  // Whether a sound client logs this error when the line fails.
  static bool Explains(std::string_view error);

 private:
  // Runs on the server's thread.
  LocalServer::Mishap Decide(const std::string& route);

  LocalServer::Server& _server;
  std::mt19937 _random, _delays;
  std::atomic<Faults> _faults;
  std::atomic<bool> _stalled = false;
  std::mutex _mutex;
  std::vector<std::string> _mishaps;
};
