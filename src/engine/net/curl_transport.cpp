/*
 * Carries web requests with one libcurl multi handle. Start wraps a request in a Transfer, which
 * sets up an easy handle and adds it to the multi handle. Poll then moves all transfers on without
 * blocking, so the callbacks for body, headers, progress and certificates run inside it, on the
 * caller's thread. When libcurl reports an end, Poll takes the transfer out of the map, and
 * Conclude gives the request its answer or its error. Requests that were finished from outside are
 * dropped at the next Poll.
 */
#include "engine/net/curl_transport.h"

#include <curl/curl.h>
#include <openssl/ssl.h>

#include "engine/base/error.h"
#include "engine/base/scope_exit.h"
#include "engine/base/strings.h"

namespace engine {
namespace {

// Gives an empty string when the URL cannot be parsed or lacks the part. A missing port becomes
// the scheme's own, 80 for http and 443 for https.
std::string UrlPart(const std::string& url, CURLUPart which) {
  CURLU* parsed = curl_url();
  char* part = nullptr;
  ScopeExit release([&] {
    curl_free(part);
    curl_url_cleanup(parsed);
  });
  curl_url_set(parsed, CURLUPART_URL, url.c_str(), 0);
  return curl_url_get(parsed, which, &part, CURLU_DEFAULT_PORT) == CURLUE_OK ? part : "";
}

// A CR or LF inside a name or value would end its header line early and make the rest a line of
// its own.
bool BreaksLines(const HttpRequest& request) {
  auto breaks = [](const std::string& text) { return text.find_first_of("\r\n") != text.npos; };
  return breaks(request.method) || std::ranges::any_of(request.headers, [&](const auto& header) {
           return breaks(header.first) || breaks(header.second);
         });
}

// One request on its way.
class Transfer {
 public:
  Transfer(CURLM* multi, std::shared_ptr<WebRequest> request, const HttpProxyAddress& proxy)
      : _multi(multi), _request(std::move(request)) {
    SetMessage(_request->Request());
    SetReceivers();
    SetTrust(_request->Request());
    SetProxy(_request->Request().url, proxy);
    curl_multi_add_handle(_multi, _easy);
  }
  Transfer(const Transfer&) = delete;
  ~Transfer() {
    // The order matters: the easy handle leaves the multi handle before it is freed, and the lists
    // go last because libcurl keeps pointers to them.
    curl_multi_remove_handle(_multi, _easy);
    curl_easy_cleanup(_easy);
    curl_slist_free_all(_headers);
    curl_slist_free_all(_route);
  }

  CURL* Handle() const { return _easy; }
  bool IsOver() const { return _request->IsDone(); }

  void Conclude(CURLcode result) {
    long status = 0;
    curl_easy_getinfo(_easy, CURLINFO_RESPONSE_CODE, &status);
    _response.status = status;
    if (result == CURLE_OK) return _request->Answer(std::move(_response));
    _request->Fail(_tooLarge ? "The answer is too large" : curl_easy_strerror(result), status);
  }

 private:
  template <class Value>
  void Set(CURLoption option, Value value) {
    curl_easy_setopt(_easy, option, value);
  }

  void SetMessage(const HttpRequest& request) {
    Set(CURLOPT_URL, request.url.c_str());
    Set(CURLOPT_NOSIGNAL, 1L);
    Set(CURLOPT_ACCEPT_ENCODING, "");
    if (request.body || request.method == "POST") {
      // The explicit size lets a body hold zero bytes. libcurl does not copy the POSTFIELDS data,
      // so the body must live as long as the transfer, which holding _request sees to.
      Set(CURLOPT_POSTFIELDSIZE_LARGE,
          static_cast<curl_off_t>(request.body ? request.body->size() : 0));
      Set(CURLOPT_POSTFIELDS, request.body ? request.body->data() : "");
    }
    if (request.method == "HEAD") Set(CURLOPT_NOBODY, 1L);
    // A custom method stays in force across redirects. POST is left to libcurl, which can then go
    // on with GET after a 303.
    if (request.method != "POST") Set(CURLOPT_CUSTOMREQUEST, request.method.c_str());
    if (!request.login.empty()) {
      Set(CURLOPT_USERNAME, request.login.c_str());
      Set(CURLOPT_PASSWORD, request.password.c_str());
    }
    // An entry without a value removes the header, so a large body is not held back for a 100
    // Continue.
    _headers = curl_slist_append(nullptr, "Expect:");
    for (const auto& [name, value] : request.headers) {
      _headers = curl_slist_append(_headers, (name + ": " + value).c_str());
    }
    Set(CURLOPT_HTTPHEADER, _headers);
  }

  void SetReceivers() {
    Set(CURLOPT_BUFFERSIZE, 256L << 10);
    Set(CURLOPT_WRITEFUNCTION, &OnBody);
    Set(CURLOPT_WRITEDATA, this);
    Set(CURLOPT_HEADERFUNCTION, &OnHeader);
    Set(CURLOPT_HEADERDATA, this);
    Set(CURLOPT_XFERINFOFUNCTION, &OnProgress);
    Set(CURLOPT_XFERINFODATA, this);
    Set(CURLOPT_NOPROGRESS, 0L);
  }

  void SetBytes(CURLoption option, std::string bytes) {
    curl_blob blob{bytes.data(), bytes.size(), CURL_BLOB_COPY};
    Set(option, &blob);
  }

  void SetTrust(const HttpRequest& request) {
    // The list of schemes binds redirects too, so a request that starts with https cannot be led
    // to http.
    const bool secure =
        request.acceptCertificate || UrlPart(request.url, CURLUPART_SCHEME) == "https";
    Set(CURLOPT_PROTOCOLS_STR, secure ? "https" : "http,https");
    Set(CURLOPT_FOLLOWLOCATION, 1L);
    Set(CURLOPT_MAXREDIRS, 8L);
    if (const auto& client = request.clientCertificate) {
      SetBytes(CURLOPT_SSLCERT_BLOB, client->certificate);
      SetBytes(CURLOPT_SSLKEY_BLOB, client->key);
    }
    if (!request.acceptCertificate) return;

    // The callback takes the place of OpenSSL's chain check. Peer verification stays on, since
    // otherwise the handshake would go on whatever the callback returns.
    Set(CURLOPT_SSL_CTX_FUNCTION, &OnTlsContext);
    Set(CURLOPT_SSL_CTX_DATA, this);
    Set(CURLOPT_SSL_VERIFYHOST, 0L);
    Set(CURLOPT_CAINFO, nullptr);
    Set(CURLOPT_CAPATH, nullptr);
    // A connection or session that is used again would skip the check.
    Set(CURLOPT_FRESH_CONNECT, 1L);
    Set(CURLOPT_FORBID_REUSE, 1L);
    Set(CURLOPT_SSL_SESSIONID_CACHE, 0L);
  }

  void SetProxy(const std::string& url, const HttpProxyAddress& proxy) {
    Set(CURLOPT_PROXY, "");  // Else the environment would choose one.
    const std::string host = UrlPart(url, CURLUPART_HOST);
    if (proxy.host.empty() || host == "localhost" || host == "127.0.0.1" || host == "[::1]") return;
    if (UrlPart(url, CURLUPART_SCHEME) == "https") {
      return Set(CURLOPT_PROXY, fmt::format("http://{}:{}", proxy.host, proxy.port).c_str());
    }
    // The empty host in front matches any host, so connections to this port go to the proxy
    // instead. A URL on port 80 with proxy host p on port 8080 gives ":80:p:8080".
    const std::string route =
        fmt::format(":{}:{}:{}", UrlPart(url, CURLUPART_PORT), proxy.host, proxy.port);
    _route = curl_slist_append(nullptr, route.c_str());
    Set(CURLOPT_CONNECT_TO, _route);
  }

  static size_t OnBody(char* data, size_t, size_t size, Transfer* self) {
    // With maxBytes 10 and 8 bytes held, a chunk of 2 is taken and one of 3 refused. Returning
    // fewer bytes than came ends the transfer with a write error, which Conclude words by this
    // flag.
    self->_tooLarge = self->_response.body.size() + size > self->_request->Request().maxBytes;
    if (self->_tooLarge) return 0;
    self->_response.body.append(data, size);
    return size;
  }

  static size_t OnHeader(char* data, size_t, size_t size, Transfer* self) {
    const std::string_view line(data, size);
    if (line.starts_with("HTTP/"))
      self->_response.headers.clear();  // They belong to a redirect.
    else
      self->_response.headers.AddLine(line);
    return size;
  }

  static int OnProgress(Transfer* self, curl_off_t toGet, curl_off_t got, curl_off_t toSend,
                        curl_off_t sent) {
    self->_request->ReportDownload(got, toGet);
    self->_request->ReportUpload(sent, toSend);
    return 0;
  }

  static CURLcode OnTlsContext(CURL*, SSL_CTX* context, Transfer* self) {
    SSL_CTX_set_cert_verify_callback(context, &OnCertificate, self);
    return CURLE_OK;
  }

  static int OnCertificate(X509_STORE_CTX* store, void* transfer) {
    const HttpRequest& request = static_cast<Transfer*>(transfer)->_request->Request();
    // Stays false if the check throws, so an error refuses the certificate.
    bool accepted = false;
    Guarded("A certificate check", [&] {
      accepted = request.acceptCertificate(Certificate::Of(*X509_STORE_CTX_get0_cert(store)));
    });
    X509_STORE_CTX_set_error(store, accepted ? X509_V_OK : X509_V_ERR_CERT_REJECTED);
    return accepted;
  }

  CURLM* _multi;
  CURL* _easy = curl_easy_init();
  curl_slist* _headers = nullptr;
  curl_slist* _route = nullptr;
  std::shared_ptr<WebRequest> _request;
  HttpResponse _response;
  bool _tooLarge = false;
};

class CurlTransport final : public HttpTransport {
 public:
  ~CurlTransport() override {
    // Each transfer takes itself out of _multi, so they must go first.
    _transfers.clear();
    curl_multi_cleanup(_multi);
  }

  void Start(std::shared_ptr<WebRequest> request, const HttpProxyAddress& proxy) override {
    if (BreaksLines(request->Request())) return request->Fail("A header holds a line break");
    auto transfer = std::make_unique<Transfer>(_multi, std::move(request), proxy);
    _transfers.emplace(transfer->Handle(), std::move(transfer));
  }

  void Poll() override {
    // Done requests are dropped first, so that libcurl no longer calls back for them.
    std::erase_if(_transfers, [](const auto& entry) { return entry.second->IsOver(); });
    int count = 0;
    curl_multi_perform(_multi, &count);
    while (const CURLMsg* message = curl_multi_info_read(_multi, &count)) {
      // The extracted node dies at the end of this statement, after Conclude, and takes the
      // transfer and its easy handle with it.
      _transfers.extract(message->easy_handle).mapped()->Conclude(message->data.result);
    }
  }

 private:
  CURLM* _multi = curl_multi_init();
  std::map<CURL*, std::unique_ptr<Transfer>> _transfers;
};

}  // namespace

std::shared_ptr<HttpTransport> MakeCurlTransport() {
  // Runs once, before the first multi handle is made.
  [[maybe_unused]] static const CURLcode started = curl_global_init(CURL_GLOBAL_DEFAULT);
  return std::make_shared<CurlTransport>();
}

}  // namespace engine
