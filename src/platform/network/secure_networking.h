// Requests to our own HTTPS services. A server is accepted only by a pinned public key, never by
// the system's authorities; without any pinned certificate each call raises an error and sends
// nothing.
#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "core/app/module_data.h"
#include "platform/network/query_parameters.h"

namespace engine {
class Texture;
}

namespace ZRV::Modules::SecureNetworking {

struct SecureNetworkingData : ModuleData {
  // Files among the assets, as PEM or DER; read at the first request.
  std::vector<std::string> certificatesPaths{"Certificates/zrv.cer"};
  // A PKCS#12 file among the assets, for servers that ask for one. It may be missing.
  std::string clientCertificatePath = "Certificates/client.p12";
  std::string clientCertificatePassword = "quintafernel795!";
  FIELDS(certificatesPaths, clientCertificatePath, clientCertificatePassword)
};

class Response {
 public:
  Response(int statusCode, std::string data) : _statusCode(statusCode), _data(std::move(data)) {}

  int StatusCode() const { return _statusCode; }
  bool IsSuccess() const { return (_statusCode >= 200 && _statusCode < 300) || _statusCode == 304; }
  const std::string& Data() const { return _data; }
  std::string DataAsText() const;
  // Null unless the body is a picture.
  std::shared_ptr<Texture> DataAsTexture2D() const;

 private:
  int _statusCode;
  std::string _data;
  mutable std::shared_ptr<Texture> _texture;
};

struct Target {
  std::string url, path;
  // Sent only when there are both.
  std::string login, password;
  std::optional<QueryParameters> queryParameters;
};

// Runs in a later frame, with null when no answer came.
using Callback = std::function<void(const Response*)>;
// Goes as a JSON object.
using Parameters = OrderedMap<std::string, std::string>;

void Get(const Target& target, Callback callback);
void Post(const Target& target, std::string data, Callback callback);
void Post(const Target& target, const Parameters& parameters, Callback callback);
void Put(const Target& target, const Parameters& parameters, Callback callback);
void Patch(const Target& target, const Parameters& parameters, Callback callback);

// `Get` for those who want only the text. It raises nothing: a missing pin is a failure too.
using TextCallback = std::function<void(bool success, const std::string& text)>;
using TextGetter = std::function<void(const Target&, TextCallback)>;
void GetText(const Target& target, TextCallback done);

}  // namespace ZRV::Modules::SecureNetworking
