#include "metagame/link/stream.h"

#include <curl/curl.h>
#include <openssl/ssl.h>

namespace MetagameLink::Client {
namespace {

std::unexpected<std::string> FailureOf(CURLcode code) {
  return Failure("{}", curl_easy_strerror(code));
}

// Replaces the usual check against certificate authorities.
CURLcode RequireTrustedKey(CURL*, void* context, void* keys) {
  auto check = [](X509_STORE_CTX* store, void* keys) -> int {
    const Certificate presented = Certificate::Of(*X509_STORE_CTX_get0_cert(store));
    if (static_cast<TrustedKeys*>(keys)->ValidateServerCertificate(presented)) return 1;
    X509_STORE_CTX_set_error(store, X509_V_ERR_CERT_UNTRUSTED);
    return 0;
  };
  SSL_CTX_set_verify(static_cast<SSL_CTX*>(context), SSL_VERIFY_PEER, nullptr);
  SSL_CTX_set_cert_verify_callback(static_cast<SSL_CTX*>(context), check, keys);
  return CURLE_OK;
}

// The host may come from a redirect, and must not bring other parts of an address along.
Expected<std::string> UrlOf(const Endpoint& endpoint) {
  const std::string& host = endpoint.host;
  if (host.empty() || host.find_first_of("/\\@?# ") != host.npos)
    return Failure("\"{}\" is not a host name", host);
  const bool bareIPv6 = host.contains(':') && !host.starts_with('[');
  return fmt::format("{}://{}:{}", endpoint.tls ? "https" : "http",
                     bareIPv6 ? "[" + host + "]" : host, endpoint.port);
}

}  // namespace

Stream::Stream(Endpoint endpoint) : _endpoint(std::move(endpoint)) {
  [[maybe_unused]] static const CURLcode started = curl_global_init(CURL_GLOBAL_DEFAULT);
  _transfer = curl_easy_init();
  _driver = curl_multi_init();
}

Stream::~Stream() {
  curl_multi_remove_handle(_driver, _transfer);
  curl_easy_cleanup(_transfer);
  curl_multi_cleanup(_driver);
}

Expected<> Stream::Configure() {
  const Expected<std::string> url = UrlOf(_endpoint);
  if (!url) return std::unexpected(url.error());
  curl_easy_setopt(_transfer, CURLOPT_URL, url->c_str());
  curl_easy_setopt(_transfer, CURLOPT_CONNECT_ONLY, 1L);
  curl_easy_setopt(_transfer, CURLOPT_PROXY, "");
  curl_easy_setopt(_transfer, CURLOPT_NOSIGNAL, 1L);
  curl_easy_setopt(_transfer, CURLOPT_QUICK_EXIT,
                   1L);  // Don't wait for a name server when giving up.
  if (!_endpoint.tls) return {};

  curl_easy_setopt(_transfer, CURLOPT_SSL_ENABLE_ALPN, 0L);
  curl_easy_setopt(_transfer, CURLOPT_SSL_VERIFYPEER, 0L);
  curl_easy_setopt(_transfer, CURLOPT_SSL_VERIFYHOST, 0L);
  curl_easy_setopt(_transfer, CURLOPT_SSL_CTX_DATA, &*_endpoint.tls);
  if (curl_easy_setopt(_transfer, CURLOPT_SSL_CTX_FUNCTION, RequireTrustedKey) != CURLE_OK) {
    return Failure("This libcurl cannot check the server's key: it must be built with OpenSSL");
  }
  return {};
}

Expected<> Stream::Open(int abort) {
  if (Expected<> configured = Configure(); !configured) return configured;
  curl_multi_add_handle(_driver, _transfer);
  for (int running = 0; curl_multi_perform(_driver, &running) == CURLM_OK && running;) {
    curl_waitfd aborted{abort, CURL_WAIT_POLLIN, 0};
    curl_multi_poll(_driver, &aborted, 1, 1000, nullptr);
    if (aborted.revents) return FailureOf(CURLE_ABORTED_BY_CALLBACK);
  }

  int left = 0;
  const CURLMsg* end = curl_multi_info_read(_driver, &left);
  const CURLcode result = end ? end->data.result : CURLE_COULDNT_CONNECT;
  if (result == CURLE_COULDNT_RESOLVE_HOST) return Failure("GetHostEntryAsync empty!");
  if (result != CURLE_OK) return FailureOf(result);
  curl_easy_getinfo(_transfer, CURLINFO_ACTIVESOCKET, &_socket);
  return {};
}

Expected<size_t> Stream::Read(std::span<char> buffer) {
  size_t count = 0;
  const CURLcode result = curl_easy_recv(_transfer, buffer.data(), buffer.size(), &count);
  if (result == CURLE_AGAIN) return 0;
  if (result != CURLE_OK) return FailureOf(result);
  if (count == 0) return Failure("EndRead return length = 0");
  return count;
}

Expected<size_t> Stream::Write(std::string_view bytes) {
  size_t count = 0;
  const CURLcode result = curl_easy_send(_transfer, bytes.data(), bytes.size(), &count);
  if (result == CURLE_AGAIN) return 0;
  if (result != CURLE_OK) return FailureOf(result);
  return count;
}

}  // namespace MetagameLink::Client
