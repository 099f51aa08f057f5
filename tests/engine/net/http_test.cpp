/*
 * Runs WebRequest against a small HTTP server started for each test and checks what comes back.
 * Answer picks the behaviour by path: packed, moved, missing, cut short, stalled, or an echo of
 * what arrived. Fetch sends a request and waits until it is done. The timeout test sends its
 * requests directly, because it has to look at them halfway.
 */
#include "engine/net/http.h"

#include <zlib.h>

#include "engine/net/http_server.h"
#include "support/engine/world_test.h"

namespace engine {
namespace {

std::string Gzip(std::string text) {
  z_stream stream{};
  // Adding 16 to the 15 window bits makes zlib write a gzip header and trailer in place of its
  // own.
  deflateInit2(&stream, Z_BEST_SPEED, Z_DEFLATED, 15 + 16, 8, Z_DEFAULT_STRATEGY);
  // The bound is large enough for a single deflate with Z_FINISH to take it all. The string is cut
  // to the true length afterwards.
  std::string packed(deflateBound(&stream, text.size()), 0);
  stream.next_in = reinterpret_cast<Bytef*>(text.data());
  stream.avail_in = text.size();
  stream.next_out = reinterpret_cast<Bytef*>(packed.data());
  stream.avail_out = packed.size();
  deflate(&stream, Z_FINISH);
  packed.resize(stream.total_out);
  deflateEnd(&stream);
  return packed;
}

HttpServer::Response Answer(const HttpServer::Request& request) {
  if (request.path == "/packed")
    return {200, Gzip(std::string(100'000, 'x')), {{"Content-Encoding", "gzip"}}};
  if (request.path == "/moved") return {302, "", {{"Location", "/packed"}}};
  if (request.path == "/escape") return {302, "", {{"Location", "file:///etc/passwd"}}};
  if (request.path == "/missing") return {404, "gone"};
  if (request.path == "/cut") return {.body = "0123456789", .cutAfter = 5};
  if (request.path == "/stall") return {.body = "0123456789", .stallAfter = 5};
  // Sends back what the server understood, so a test can check a request by its answer. The two
  // headers in "Seen" are joined without a gap.
  return {200,
          fmt::format("{}|{}|{}|{}", request.method, request.path, request.query, request.body),
          {{"Seen", request.headers.Get("authorization") + request.headers.Get("x-note")},
           {"Asked", request.headers.Get("Host")}}};
}

struct HttpTest : WorldTest {
  std::shared_ptr<WebRequest> Fetch(HttpRequest request) {
    // Only a bare path gets the server's address. Full and empty URLs go out as they are.
    if (request.url.starts_with('/')) request.url = server->Url(request.url);
    auto sent = WebRequest::Fetch(std::move(request));
    EXPECT_TRUE(AwaitPeer([&] { return sent->IsDone(); }));
    return sent;
  }

  std::unique_ptr<HttpServer> server = HttpServer::Start(Answer).value();
};

TEST_F(HttpTest, CarriesMethodHeadersCredentialsAndBody) {
  // The length is given because the zero byte would end the literal after "a".
  const std::string body("a\0b", 3);
  for (const std::string method : {"POST", "PUT", "PATCH"}) {
    const auto request = Fetch({"/a%20b?" + EncodeForm({{"q", "x y&z"}}),
                                method,
                                {{"X-Note", "!"}},
                                body,
                                "user",
                                "pass"});
    // The path arrives decoded, while the query keeps its escapes.
    EXPECT_EQ(request->Response().body, method + "|/a b|q=x%20y%26z|" + body);
    EXPECT_EQ(request->Response().headers.Get("seen"), "Basic dXNlcjpwYXNz!");
  }
}

TEST_F(HttpTest, FollowsRedirectsAndUnpacks) {
  EXPECT_EQ(Fetch({"/moved"})->Response().body, std::string(100'000, 'x'));
}

TEST_F(HttpTest, AStatusFrom400IsStillAnAnswer) {
  const auto request = Fetch({"/missing"});
  EXPECT_TRUE(request->IsHttpError() && !request->IsNetworkError());
  EXPECT_EQ(request->ErrorText(), "404 Not Found");
  EXPECT_EQ(request->Response().body, "gone");
}

TEST_F(HttpTest, NoWholeAnswerGivesNoBody) {
  // Each ends as a network error: a body cut short, a redirect to a local file, such a file
  // itself, an address without an answer, no URL, a body over the limit, a header with a line
  // break, and a certificate check on a plain connection. The packed body is a few hundred bytes,
  // so its limit of 1000 must count the unpacked ones.
  const HttpRequest cases[] = {
      {"/cut"},
      {"/escape"},
      {"file:///etc/passwd"},
      {"http://127.0.0.1:1/"},
      {""},
      {.url = "/packed", .maxBytes = 1000},
      {.url = "/", .headers = {{"A", "1\r\nB: 2"}}},
      {.url = "/", .acceptCertificate = [](const Certificate&) { return true; }}};
  for (const HttpRequest& bad : cases) {
    const auto request = Fetch(bad);
    EXPECT_TRUE(request->IsNetworkError()) << bad.url;
    EXPECT_EQ(request->Response().body, "") << bad.url;
  }
}

TEST_F(HttpTest, TimesOutOnTheWorldsClockAndCallsOnlyALivingOwner) {
  auto owner = std::make_unique<Tracked>();
  const auto hasty = WebRequest::Fetch({.url = server->Url("/stall"), .timeout = 5}, owner.get(),
                                       [](WebRequest&) { FAIL(); });
  const auto patient = WebRequest::Fetch({.url = server->Url("/stall")});
  // Both have to hold 5 of their 10 bytes before the owner goes and the clock moves.
  ASSERT_TRUE(
      AwaitPeer([&] { return hasty->Progress() == 0.5f && patient->DownloadedBytes() == 5; }));
  owner.reset();
  // Six seconds of the world's time pass the timeout of 5 without any real waiting. The callback
  // must stay silent, as its owner is gone.
  world.Step(6);
  EXPECT_EQ(hasty->ErrorText(), "Request timeout");
  server->Resume();
  ASSERT_TRUE(AwaitPeer([&] { return patient->IsDone(); }));
  EXPECT_EQ(patient->Response().body, "0123456789");
}

TEST_F(HttpTest, APlainRequestReachesTheProxyWithItsPathOnly) {
  Service<Http>().proxy = {"127.0.0.1", server->Port()};
  // Names under .invalid never resolve, so an answer can only have come through the proxy, which
  // is the test's own server.
  const auto request = Fetch({"http://content.invalid/x?y=1"});
  EXPECT_EQ(request->Response().body, "GET|/x|y=1|");
  EXPECT_EQ(request->Response().headers.Get("Asked"), "content.invalid");
}

}  // namespace
}  // namespace engine
