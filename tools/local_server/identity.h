#pragma once

#include <string>

namespace LocalServer {

// What a server shows over TLS, as PEM. Clients pin the certificate's key.
struct Identity {
  // A new key with a certificate that it signs itself.
  static Identity Generate();

  std::string certificate, privateKey;
};

}  // namespace LocalServer
