#pragma once

#include <string>
#include <string_view>

#include "engine/base/expected.h"

struct x509_st;

namespace engine {

// What pinning needs of an X.509 certificate.
struct Certificate {
  std::string subject, issuer;  // "CN=Server One,O=Org"
  std::string publicKey;        // DER

  // From PEM or DER.
  static Expected<Certificate> Parse(std::string_view bytes);
  static Certificate Of(const x509_st& certificate);
};

// A certificate with its private key, both as PEM.
struct ClientCertificate {
  std::string certificate, key;

  static Expected<ClientCertificate> FromPkcs12(std::string_view bytes,
                                                const std::string& password);
};

}  // namespace engine
