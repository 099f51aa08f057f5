/*
 * Makes a P-256 key and an X.509 certificate for localhost that is signed with the same key, and
 * returns both as PEM text. All of it is built in memory, and the OpenSSL objects are freed when
 * `Generate` returns or throws.
 */
#include "local_server/identity.h"

#include <openssl/pem.h>

#include "engine/base/error.h"

namespace LocalServer {
namespace {

constexpr long kValidSeconds = 10L * 365 * 24 * 3600;

std::string Pem(const std::function<int(BIO*)>& write) {
  const std::unique_ptr<BIO, decltype(&BIO_free)> out(BIO_new(BIO_s_mem()), BIO_free);
  if (!write(out.get())) throw engine::Error("Cannot make a TLS identity");
  char* text = nullptr;
  // `text` points into the BIO's own buffer, so the string has to copy the bytes before `out`
  // frees them.
  const size_t size = BIO_get_mem_data(out.get(), &text);
  return {text, size};
}

}  // namespace

Identity Identity::Generate() {
  const std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)> key(EVP_EC_gen("P-256"), EVP_PKEY_free);
  const std::unique_ptr<X509, decltype(&X509_free)> owner(X509_new(), X509_free);
  X509* certificate = owner.get();
  X509_NAME* name = X509_get_subject_name(certificate);
  X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC,
                             reinterpret_cast<const uint8_t*>("localhost"), -1, -1, 0);
  // Issuer and subject are the same in a self-signed certificate. The call copies the name, so the
  // CN has to be in it by now.
  X509_set_issuer_name(certificate, name);
  ASN1_INTEGER_set(X509_get_serialNumber(certificate), 1);
  X509_gmtime_adj(X509_getm_notBefore(certificate), 0);
  X509_gmtime_adj(X509_getm_notAfter(certificate), kValidSeconds);
  X509_set_pubkey(certificate, key.get());
  // Signing comes last, because the signature covers all the fields set above.
  X509_sign(certificate, key.get(), EVP_sha256());
  return {Pem([&](BIO* out) { return PEM_write_bio_X509(out, certificate); }), Pem([&](BIO* out) {
            return PEM_write_bio_PrivateKey(out, key.get(), nullptr, nullptr, 0, nullptr, nullptr);
          })};
}

}  // namespace LocalServer
