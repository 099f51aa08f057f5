#pragma once

#include <atomic>
#include <random>

#include "local_server/server.h"

// Makes the local server break the line now and then, or send an answer late, twice or never.
class BadLine {
 public:
  BadLine(LocalServer::Server& server, unsigned seed);
  ~BadLine();

  // The line is good until this is called with true.
  void SetFaulty(bool faulty);
  // True from a request that will not be answered in time until `Recovered`. Meanwhile the client
  // waits for a time-out, so its clock must run although it awaits the server.
  bool IsStalled() const { return _stalled; }
  void Recovered() { _stalled = false; }
  // The mishaps since the last call, as "route: mishap".
  std::vector<std::string> TakeMishaps();

  // Whether a sound client logs this error when the line fails.
  static bool Explains(std::string_view error);

 private:
  // Runs on the server's thread.
  LocalServer::Mishap Decide(const std::string& route);

  LocalServer::Server& _server;
  std::mt19937 _random;
  std::atomic<bool> _faulty = false, _stalled = false;
  std::mutex _mutex;
  std::vector<std::string> _mishaps;
};
