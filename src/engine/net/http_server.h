#pragma once

#include <memory>

#include "engine/base/expected.h"
#include "engine/net/http_message.h"

namespace engine {

// A small HTTP server on 127.0.0.1, with threads of its own. It needs no world.
class HttpServer {
 public:
  struct Request {
    std::string method;
    std::string path;   // "/config/a b", unescaped
    std::string query;  // "a=1&b=x%20y", as it came
    HttpHeaders headers;
    std::string body;
  };

  struct Response {
    int status = 200;
    std::string body;
    HttpHeaders headers;
    // The whole body is announced, and the connection closed after so many bytes of it.
    std::optional<size_t> cutAfter;
    // After so many bytes of the body, nothing more is sent until `Resume`.
    std::optional<size_t> stallAfter;
  };

  struct Options {
    int port = 0;  // 0 takes a free one.
    // With both, as PEM, it speaks https.
    std::string certificate, privateKey;
  };

  // Runs on the server's threads, for one request at a time. An error in it is logged and gives a
  // 500.
  using Handler = std::function<Response(const Request&)>;

  static Expected<std::unique_ptr<HttpServer>> Start(Handler handler, const Options& options);
  static Expected<std::unique_ptr<HttpServer>> Start(Handler handler) {
    return Start(std::move(handler), {});
  }
  // Cuts all connections, and waits for a handler that is running.
  ~HttpServer();

  int Port() const;
  // "http://127.0.0.1:PORT", followed by `path`.
  std::string Url(std::string_view path = {}) const;
  // Lets the answers go on whose handlers have run by now.
  void Resume();

 private:
  struct State;
  explicit HttpServer(std::unique_ptr<State> state);

  std::unique_ptr<State> _state;
};

}  // namespace engine
