/*
 * Collects the public keys of the listed certificate files and compares a server's key with them.
 * The component fills the `TrustedKeys` service when it is created; a copy of the list made
 * earlier lacks those keys.
 */
#include "metagame/link/certificate_validator.h"

#include "engine/storage/files.h"
#include "engine/world/component_class.h"
#include "engine/world/world.h"

namespace MetagameLink::Client {

Expected<> TrustedKeys::Add(std::string_view certificate) {
  const Expected<Certificate> parsed = Certificate::Parse(certificate);
  if (!parsed) return std::unexpected(parsed.error());
  _keys.push_back(parsed->publicKey);
  return {};
}

Expected<> TrustedKeys::AddFile(const std::filesystem::path& file) {
  const Expected<std::string> bytes = ReadFile(file);
  if (!bytes) return std::unexpected(bytes.error());
  if (Expected<> added = Add(*bytes); !added)
    return Failure("{}: {}", file.string(), added.error());
  return {};
}

bool TrustedKeys::ValidateServerCertificate(const Certificate& certificate) const {
  const bool trusted = !certificate.publicKey.empty() &&
                       std::ranges::find(_keys, certificate.publicKey) != _keys.end();
  // The exchange returns the earlier value, so repeated refusals log one error until `TakeRefusal`
  // clears the flag.
  if (!trusted && !_refused->exchange(true))
    Log::Error("The server's key does not match the pinned certificate");
  return trusted;
}

REGISTER_COMPONENT(CertificateValidator);

void CertificateValidator::OnCreated() {
  for (const std::string& file : _allowedServerCertificates) {
    const Expected<> added = Service<TrustedKeys>().AddFile(Service<Folders>().assets / file);
    // A file that can't be read or parsed is logged and skipped, and the loop goes on with the
    // others.
    if (!added) Log::Error("[CertificateValidator] {}", added.error());
  }
}

}  // namespace MetagameLink::Client
