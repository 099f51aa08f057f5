/*
 * Serves HTTP on the loopback address with one acceptor thread and one thread per client. Start
 * binds the listener and runs State::Accept, which puts each socket it has room for into clients
 * and gives it a thread running Serve: read one request, call the handler under a mutex, write the
 * answer. Answers are numbered as their handlers start, and one that stalls waits until
 * resumedUpTo reaches its number. The asked flag settles between the acceptor and a client's
 * thread whether that client may be dropped for a newer one. Destroying State ends and joins all
 * threads.
 */
#include "engine/net/http_server.h"

#include <netinet/in.h>
#include <openssl/ssl.h>
#include <signal.h>
#include <sys/socket.h>
#include <unistd.h>

#include <condition_variable>
#include <list>
#include <thread>

#include "engine/base/error.h"
#include "engine/base/strings.h"
#include "engine/net/tls_context.h"

namespace engine {
namespace {

constexpr size_t kMaxHeadBytes = 64 << 10, kMaxBodyBytes = 1 << 20;
// Each client has a socket and a thread. One more cuts the oldest that has not yet sent its
// request.
constexpr size_t kMostClients = 64;
// A read or a write that makes no progress for this long ends the connection.
constexpr timeval kLongestSilence{.tv_sec = 30};
constexpr auto kPauseAfterFailedAccept = std::chrono::milliseconds(100);

// One accepted socket, plain or with TLS. It carries one request.
class Connection {
 public:
  Connection(int socket, SSL_CTX* tls) : _socket(socket), _tls(tls ? SSL_new(tls) : nullptr) {
    for (const int timeout : {SO_RCVTIMEO, SO_SNDTIMEO})
      setsockopt(_socket, SOL_SOCKET, timeout, &kLongestSilence, sizeof kLongestSilence);
    if (!_tls) return;
    SSL_set_fd(_tls, _socket);
    // The handshake then happens in the first SSL_read, on the client's own thread, so a slow peer
    // does not hold up the acceptor.
    SSL_set_accept_state(_tls);
  }
  Connection(const Connection&) = delete;
  ~Connection() {
    SSL_free(_tls);
    close(_socket);
  }

  // Safe on any thread.
  void Cut() { shutdown(_socket, SHUT_RDWR); }

  std::optional<HttpServer::Request> ReadRequest() {
    std::string bytes;
    size_t headEnd;
    while ((headEnd = bytes.find("\r\n\r\n")) == bytes.npos) {
      if (bytes.size() > kMaxHeadBytes || !ReadMore(bytes)) return std::nullopt;
    }
    auto request = ParseHead(std::string_view(bytes).substr(0, headEnd));
    if (!request) return std::nullopt;

    const std::string announced = request->headers.Get("Content-Length");
    // A length that is no number becomes SIZE_MAX, which the limit below refuses.
    const auto length = announced.empty() ? 0 : ParseNumber<size_t>(announced).value_or(SIZE_MAX);
    if (length > kMaxBodyBytes) return std::nullopt;
    // Reads do not stop at the blank line, so the start of the body may already be here.
    request->body = bytes.substr(headEnd + 4);
    while (request->body.size() < length) {
      if (!ReadMore(request->body)) return std::nullopt;
    }
    request->body.resize(length);
    return request;
  }

  void Write(std::string_view bytes) {
    while (!bytes.empty()) {
      // SSL_write takes an int, so larger bodies go out in pieces of at most 1 MiB.
      const int size = static_cast<int>(std::min<size_t>(bytes.size(), 1 << 20));
      const ssize_t sent =
          _tls ? SSL_write(_tls, bytes.data(), size) : write(_socket, bytes.data(), size);
      if (sent <= 0) return;
      bytes.remove_prefix(sent);
    }
  }

 private:
  static std::optional<HttpServer::Request> ParseHead(std::string_view head) {
    const auto lines = Split(head, '\n');
    const auto words = Split(lines.empty() ? "" : lines[0], ' ');
    if (words.size() != 3) return std::nullopt;
    const size_t mark = words[1].find('?');
    // The target is divided before it is unescaped, so an escaped question mark stays in the path:
    // "/a%3Fb?x=1" gives the path "/a?b" and the query "x=1".
    HttpServer::Request request{std::string(words[0]), UnescapeUrl(words[1].substr(0, mark))};
    if (mark != std::string_view::npos) request.query = words[1].substr(mark + 1);
    for (size_t i = 1; i < lines.size(); ++i) request.headers.AddLine(lines[i]);
    return request;
  }

  bool ReadMore(std::string& bytes) {
    char buffer[16 << 10];
    const ssize_t size =
        _tls ? SSL_read(_tls, buffer, sizeof buffer) : read(_socket, buffer, sizeof buffer);
    if (size > 0) bytes.append(buffer, size);
    return size > 0;
  }

  int _socket;
  SSL* _tls;
};

std::string HeadOf(const HttpServer::Response& response) {
  std::string head =
      fmt::format("HTTP/1.1 {} {}\r\nConnection: close\r\nContent-Length: {}\r\n", response.status,
                  HttpReason(response.status), response.body.size());
  for (const auto& [name, value] : response.headers) head += fmt::format("{}: {}\r\n", name, value);
  return head + "\r\n";
}

}  // namespace

struct HttpServer::State {
  struct Client {
    Client(int socket, SSL_CTX* tls) : connection(socket, tls) {}

    Connection connection;
    std::atomic<bool> asked = false, served = false;
    // Declared last and so destroyed first: its destructor joins the thread before the flags and
    // the connection it uses go.
    std::jthread thread;
  };

  ~State() {
    // The flag comes first so that the woken acceptor leaves its loop. Once it is joined, this
    // thread may touch clients. Stalled answers are then released and the sockets cut, because
    // clear joins each client's thread and would otherwise wait for a stall or a silent peer.
    stopping = true;
    shutdown(listener, SHUT_RDWR);
    if (acceptor.joinable()) acceptor.join();
    ResumeUpTo(INT64_MAX);
    for (Client& client : clients) client.connection.Cut();
    clients.clear();
    close(listener);
  }

  void Accept() {
    // A client that has gone must not end the process. The clients' threads inherit the mask.
    sigset_t all;
    sigfillset(&all);
    // Faults stay unblocked, so that a crash handler can still run for them.
    for (int fatal : {SIGSEGV, SIGBUS, SIGFPE, SIGILL, SIGABRT}) sigdelset(&all, fatal);
    pthread_sigmask(SIG_BLOCK, &all, nullptr);

    while (!stopping) {
      const int socket = accept4(listener, nullptr, nullptr, SOCK_CLOEXEC);
      // Removing a client joins its thread, which has nothing left to do once served is set.
      clients.remove_if([](const Client& client) { return client.served.load(); });
      if (socket < 0) {
        // The process may have run out of sockets, which passes.
        if (!stopping) std::this_thread::sleep_for(kPauseAfterFailedAccept);
      } else if (!MakeRoom()) {
        close(socket);
      } else {
        Client& client = clients.emplace_back(socket, tls.get());
        // The list keeps its elements in place, so this reference holds while other clients come
        // and go.
        client.thread = std::jthread([this, &client] {
          Serve(client);
          // Tells the peer at once that the answer is over; the socket itself is closed only when
          // the client is removed from the list.
          client.connection.Cut();
          client.served = true;
        });
      }
    }
  }

  bool MakeRoom() {
    if (clients.size() < kMostClients) return true;
    const auto idle = std::ranges::find_if(clients, [](Client& client) { return !client.asked; });
    if (idle == clients.end()) return false;
    // Cutting ends a blocked read, so that the join in erase is short. If the request arrived
    // meanwhile, the client stays listed, and the count passes the limit for a while.
    idle->connection.Cut();
    // A client whose request has just come may go on to a long stall, so it is not waited for.
    if (!idle->asked.exchange(true)) clients.erase(idle);
    return true;
  }

  void Serve(Client& client) {
    Connection& connection = client.connection;
    const auto request = connection.ReadRequest();
    if (client.asked.exchange(true)) return;  // The acceptor has cut this client to make room.
    if (!request) return connection.Write(HeadOf({.status = 400}));

    // Stands if the handler throws.
    Response response{.status = 500};
    std::unique_lock handling(handlerMutex);
    const int64_t number = ++handled;
    Guarded("An HTTP handler", [&] { response = handler(*request); });
    // Released before writing, so that a stalled or slow answer does not keep other handlers
    // waiting.
    handling.unlock();

    // The announced length stays that of the whole body. With 10 bytes, cutAfter 8 and stallAfter
    // 3, the head says 10, 3 bytes go out, and another 5 follow after Resume.
    std::string_view body = request->method == "HEAD" ? std::string_view() : response.body;
    body = body.substr(0, response.cutAfter.value_or(body.npos));
    const std::string_view first = body.substr(0, response.stallAfter.value_or(body.npos));
    connection.Write(HeadOf(response));
    connection.Write(first);
    if (!response.stallAfter) return;

    std::unique_lock stalling(stallMutex);
    resumed.wait(stalling, [&] { return resumedUpTo >= number; });
    if (resumedUpTo == INT64_MAX) return;
    stalling.unlock();
    connection.Write(body.substr(first.size()));
  }

  void ResumeUpTo(int64_t number) {
    std::scoped_lock lock(stallMutex);
    // The maximum keeps a late Resume from lowering the mark.
    resumedUpTo = std::max(resumedUpTo, number);
    resumed.notify_all();
  }

  Handler handler;
  std::shared_ptr<SSL_CTX> tls;
  int listener = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
  int port = 0;
  std::mutex handlerMutex, stallMutex;
  std::condition_variable resumed;
  std::atomic<bool> stopping = false;
  std::atomic<int64_t> handled = 0;
  int64_t resumedUpTo = 0;
  std::list<Client> clients;  // Only the acceptor's thread touches it while it runs.
  std::thread acceptor;
};

Expected<std::unique_ptr<HttpServer>> HttpServer::Start(Handler handler, const Options& options) {
  auto state = std::make_unique<State>();
  state->handler = std::move(handler);
  if (!options.certificate.empty() &&
      !(state->tls = MakeTlsContext(options.certificate, options.privateKey))) {
    return Failure("The HTTP server's certificate and key cannot be used");
  }

  sockaddr_in address{AF_INET, htons(options.port), {htonl(INADDR_LOOPBACK)}};
  auto* any = reinterpret_cast<sockaddr*>(&address);
  socklen_t size = sizeof address;
  const int on = 1;
  setsockopt(state->listener, SOL_SOCKET, SO_REUSEADDR, &on, sizeof on);
  if (bind(state->listener, any, size) || listen(state->listener, 64) ||
      getsockname(state->listener, any, &size)) {
    return Failure("Cannot listen on port {}: {}", options.port,
                   std::generic_category().message(errno));
  }
  // When port 0 was asked for, getsockname has filled in the one the system chose.
  state->port = ntohs(address.sin_port);
  state->acceptor = std::thread(&State::Accept, state.get());
  return std::unique_ptr<HttpServer>(new HttpServer(std::move(state)));
}

HttpServer::HttpServer(std::unique_ptr<State> state) : _state(std::move(state)) {}
// Defaulted here, where State is complete.
HttpServer::~HttpServer() = default;

int HttpServer::Port() const { return _state->port; }

std::string HttpServer::Url(std::string_view path) const {
  return fmt::format("{}://127.0.0.1:{}{}", _state->tls ? "https" : "http", Port(), path);
}

void HttpServer::Resume() { _state->ResumeUpTo(_state->handled); }

}  // namespace engine
