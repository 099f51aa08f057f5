/*
 * Sends requests whose servers are judged by pinned public keys. The public verbs all end in
 * Send(), which refuses to start without pins, builds the request with CreateRequest() and passes
 * the answer to the callback before reporting it to the monitor. Pins and ClientIdentity are
 * shared services that read their files when first asked for, so later requests reuse them.
 */
#include "platform/network/secure_networking.h"

#include "core/analytics/monitor.h"
#include "core/device/app_date_time.h"
#include "core/text/plain_texts.h"
#include "engine/base/strings.h"
#include "engine/graphics/texture.h"
#include "engine/net/web_request.h"

namespace ZRV::Modules::SecureNetworking {
namespace {

void LogMonitorEvent(std::string_view eventId, ::Analytics::Params parameters = {}) {
  Monitor("SecureNetworking").LogEvent(eventId, std::move(parameters));
}

// Gives the text after the last equals sign of the first part that holds "CN=", so "O=Org,CN=host"
// gives "host". The result points into the argument and must not outlive it.
std::optional<std::string_view> CommonName(std::string_view distinguishedName) {
  for (const std::string_view part : Split(distinguishedName, ',')) {
    if (part.contains("CN=")) return Split(part, '=').back();
  }
  return std::nullopt;
}

// Keeps public keys, not whole certificates, so a renewed certificate still passes if its key pair
// stayed the same.
class Pins : public Tracked {
 public:
  Pins() {
    for (const std::string& path : ModuleData::Shared<SecureNetworkingData>().certificatesPaths) {
      const std::optional<std::string> bytes = Service<Resources>().ReadBytes(path);
      // A missing file is skipped without a log entry; the remaining pins still count.
      if (!bytes) continue;
      if (const Expected<Certificate> pinned = Certificate::Parse(*bytes))
        _publicKeys.insert(pinned->publicKey);
      else
        Log::Error("Cannot pin {}: {}", path, pinned.error());
    }
  }

  bool IsEmpty() const { return _publicKeys.empty(); }

  bool Accept(const Certificate& certificate) const {
    const auto subject = CommonName(certificate.subject), issuer = CommonName(certificate.issuer);
    const bool selfSigned = subject && subject == issuer;
    // A pinned key alone is not enough: both common names must be there and differ. A certificate
    // without an issuer name is refused as "certificateDenied".
    if (subject && issuer && !selfSigned && _publicKeys.contains(certificate.publicKey))
      return true;
    LogMonitorEvent(selfSigned ? "selfSignedCertificate" : "certificateDenied");
    return false;
  }

 private:
  std::set<std::string> _publicKeys;
};

// Without a usable file the certificate stays empty, and requests go out without one.
struct ClientIdentity {
  ClientIdentity() {
    const auto& settings = ModuleData::Shared<SecureNetworkingData>();
    const auto bytes = Service<Resources>().ReadBytes(settings.clientCertificatePath);
    if (!bytes) return;
    if (auto opened = ClientCertificate::FromPkcs12(*bytes, settings.clientCertificatePassword))
      certificate = std::move(*opened);
    else
      Log::Error("Cannot use {}: {}", settings.clientCertificatePath, opened.error());
  }

  std::optional<ClientCertificate> certificate;
};

// Slashes are trimmed at both ends only if the path starts with one: "host/api" with "/v1/items/"
// gives "host/api/v1/items", while "items/" keeps its last slash.
std::string AddressOf(const Target& target) {
  std::string_view path = target.path;
  if (path.starts_with('/')) {
    while (path.starts_with('/')) path.remove_prefix(1);
    while (path.ends_with('/')) path.remove_suffix(1);
  }
  return fmt::format("{}{}{}{}", target.url, target.url.ends_with('/') ? "" : "/", path,
                     target.queryParameters ? "?" + target.queryParameters->ToString() : "");
}

HttpRequest CreateRequest(const Target& target, std::string_view method,
                          std::optional<std::string> content) {
  HttpRequest request{
      .url = AddressOf(target), .method = ToUpper(method), .body = std::move(content)};
  request.headers.Set("Content-Type", "application/json; charset=UTF-8");
  if (!target.login.empty() && !target.password.empty()) {
    request.login = target.login;
    request.password = target.password;
  }
  request.clientCertificate = Service<ClientIdentity>().certificate;
  request.acceptCertificate = [](const Certificate& certificate) {
    return Service<Pins>().Accept(certificate);
  };
  return request;
}

std::string DictionaryToDataArray(const Parameters& parameters) {
  Json object = Json::Object{};
  for (const auto& [key, value] : parameters) object.Set(key, value);
  return object.ToString();
}

void Report(const HttpRequest& request, std::string_view method, const Response* response,
            DateTime sent) {
  ::Analytics::Params parameters{
      {"url", request.url},
      {"method", method},
      {"statusCode", response ? std::to_string(response->StatusCode()) : "null"},
      {"duration", TruncateToInt((AppDateTime::UtcNow() - sent).TotalMilliseconds())}};
  if (request.body) parameters.Set("contentLength", request.body->size());
  LogMonitorEvent("request", std::move(parameters));
}

// `method` is spelt as the monitor spells it.
void Send(const Target& target, const char* method, std::optional<std::string> content,
          Callback callback) {
  const Pins& pins = Service<Pins>();
  // This raises in the caller's own call, before anything is sent, and the callback never runs.
  if (pins.IsEmpty()) {
    LogMonitorEvent("noServerCertificates");
    throw Error("SecureNetwokring Exception: No server certificates found. Cannot verify server!");
  }
  const DateTime sent = AppDateTime::UtcNow();
  WebRequest::Fetch(
      CreateRequest(target, method, std::move(content)), &pins, [=](WebRequest& request) {
        // The answer lives only while this function runs, so a callback must copy what it wants to
        // keep.
        const Response answer(static_cast<int>(request.Response().status), request.Response().body);
        const Response* response = request.IsNetworkError() ? nullptr : &answer;
        // The report comes after the callback, so the reported duration includes the callback's
        // own time.
        if (callback) callback(response);
        Report(request.Request(), method, response, sent);
      });
}

}  // namespace

std::string Response::DataAsText() const { return Utils::ToValidUtf8(_data); }

std::shared_ptr<Texture> Response::DataAsTexture2D() const {
  // A decoded picture is kept for later calls; after a failure the pointer stays null and the next
  // call decodes again.
  if (!_texture) _texture = Texture::Decode(_data).value_or(nullptr);
  return _texture;
}

void Get(const Target& target, Callback callback) {
  Send(target, "Get", std::nullopt, std::move(callback));
}

void Post(const Target& target, std::string data, Callback callback) {
  Send(target, "Post", std::move(data), std::move(callback));
}

void Post(const Target& target, const Parameters& parameters, Callback callback) {
  Post(target, DictionaryToDataArray(parameters), std::move(callback));
}

void Put(const Target& target, const Parameters& parameters, Callback callback) {
  Send(target, "Put", DictionaryToDataArray(parameters), std::move(callback));
}

void Patch(const Target& target, const Parameters& parameters, Callback callback) {
  Send(target, "Patch", DictionaryToDataArray(parameters), std::move(callback));
}

void GetText(const Target& target, TextCallback done) {
  try {
    Get(target, [done](const Response* response) {
      // A failed request, such as one with status 404, still hands over its body as the text;
      // without an answer the text is empty.
      done(response && response->IsSuccess(), response ? response->DataAsText() : "");
    });
  } catch (const Error& error) {
    // Here `done` runs before GetText returns, unlike with a real answer, so the caller's state
    // must be ready first.
    done(false, error.Message());
  }
}

}  // namespace ZRV::Modules::SecureNetworking
