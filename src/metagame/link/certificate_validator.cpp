#include "metagame/link/certificate_validator.h"

#include <openssl/err.h>
#include <openssl/pem.h>

#include "engine/storage/files.h"
#include "engine/world/component_class.h"
#include "engine/world/world.h"

namespace MetagameLink::Client {
namespace {

using Certificate = std::unique_ptr<X509, decltype(&X509_free)>;

Certificate ParseCertificate(std::string_view bytes) {
  const std::unique_ptr<BIO, decltype(&BIO_free)> pem(BIO_new_mem_buf(bytes.data(), bytes.size()), BIO_free);
  X509* certificate = PEM_read_bio_X509(pem.get(), nullptr, nullptr, nullptr);
  auto* der = reinterpret_cast<const unsigned char*>(bytes.data());
  if (!certificate) certificate = d2i_X509(nullptr, &der, bytes.size());
  ERR_clear_error();
  return {certificate, X509_free};
}

std::string PublicKeyOf(const X509& certificate) {
  const ASN1_BIT_STRING* key = X509_get0_pubkey_bitstr(&certificate);
  return {reinterpret_cast<const char*>(ASN1_STRING_get0_data(key)), static_cast<size_t>(ASN1_STRING_length(key))};
}

}  // namespace

Expected<> TrustedKeys::Add(std::string_view certificate) {
  const Certificate parsed = certificate.empty() ? Certificate(nullptr, X509_free) : ParseCertificate(certificate);
  if (!parsed) return Failure("not an X.509 certificate");
  _keys.push_back(PublicKeyOf(*parsed));
  return {};
}

Expected<> TrustedKeys::AddFile(const std::filesystem::path& file) {
  const Expected<std::string> bytes = ReadFile(file);
  if (!bytes) return std::unexpected(bytes.error());
  if (Expected<> added = Add(*bytes); !added) return Failure("{} is {}", file.string(), added.error());
  return {};
}

bool TrustedKeys::ValidateServerCertificate(const X509& certificate) const {
  return std::ranges::find(_keys, PublicKeyOf(certificate)) != _keys.end();
}

REGISTER_COMPONENT(CertificateValidator);

void CertificateValidator::OnCreated() {
  for (const std::string& file : _allowedServerCertificates) {
    const Expected<> added = Service<TrustedKeys>().AddFile(Service<Folders>().assets / file);
    if (!added) Log::Error("[CertificateValidator] {}", added.error());
  }
}

}  // namespace MetagameLink::Client
