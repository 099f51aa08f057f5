#pragma once

#include <atomic>
#include <filesystem>
#include <string>
#include <vector>

#include "core/fwd.h"
#include "engine/net/certificate.h"
#include "engine/world/component.h"

namespace MetagameLink::Client {

// The public keys that a metagame server may have; a service. The key alone decides: not the chain,
// the names or the dates of a certificate. An empty list trusts nobody.
class TrustedKeys {
 public:
  // A certificate in PEM or DER form.
  Expected<> Add(std::string_view certificate);
  Expected<> AddFile(const std::filesystem::path& file);

  bool ValidateServerCertificate(const Certificate& certificate) const;
  // Whether this list, or a connection's copy of it, has refused a server since the last call.
  bool TakeRefusal() { return _refused->exchange(false); }

 private:
  std::vector<std::string> _keys;
  std::shared_ptr<std::atomic<bool>> _refused = std::make_shared<std::atomic<bool>>();
};

// Trusts the certificates that the application's template lists, by their paths in the assets.
class CertificateValidator final : public Component {
 private:
  void OnCreated() override;

  std::vector<std::string> _allowedServerCertificates;
  FIELDS(_allowedServerCertificates)
};

}  // namespace MetagameLink::Client
