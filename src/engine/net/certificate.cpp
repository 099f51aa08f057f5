/*
 * Reads X.509 and PKCS#12 bytes with OpenSSL and hands on plain strings, so that no OpenSSL object
 * made here outlives a call. Both parsers free what they made on every path. Certificate::Of only
 * borrows its argument, so it also serves a certificate presented during a TLS handshake. What
 * OpenSSL prints or encodes goes through a memory BIO in Written.
 */
#include "engine/net/certificate.h"

#include <openssl/err.h>
#include <openssl/pem.h>
#include <openssl/pkcs12.h>
#include <openssl/x509.h>

#include "engine/base/scope_exit.h"

namespace engine {
namespace {

template <class Write>
std::string Written(Write write) {
  BIO* memory = BIO_new(BIO_s_mem());
  ScopeExit release([&] { BIO_free(memory); });
  write(memory);
  char* data = nullptr;
  // The data belongs to the BIO, so it is copied before release frees it.
  const long size = BIO_get_mem_data(memory, &data);
  return size > 0 ? std::string(data, size) : std::string();
}

std::string NameText(const X509_NAME* name) {
  return Written([&](BIO* out) { X509_NAME_print_ex(out, name, 0, XN_FLAG_RFC2253); });
}

}  // namespace

Expected<Certificate> Certificate::Parse(std::string_view bytes) {
  BIO* in = BIO_new_mem_buf(bytes.data(), static_cast<int>(bytes.size()));
  // The marker alone chooses PEM; bytes without it are read as DER.
  X509* certificate = bytes.contains("-----BEGIN")
                          ? PEM_read_bio_X509(in, nullptr, nullptr, nullptr)
                          : d2i_X509_bio(in, nullptr);
  ScopeExit release([&] {
    X509_free(certificate);
    BIO_free(in);
    // A failed parse leaves entries in the thread's OpenSSL error queue, which a later TLS call
    // could take for its own.
    ERR_clear_error();
  });
  if (!certificate) return Failure("The {} bytes are no X.509 certificate", bytes.size());
  return Of(*certificate);
}

Certificate Certificate::Of(const X509& certificate) {
  return {NameText(X509_get_subject_name(&certificate)),
          NameText(X509_get_issuer_name(&certificate)),
          Written([&](BIO* out) { i2d_X509_PUBKEY_bio(out, X509_get_X509_PUBKEY(&certificate)); })};
}

Expected<ClientCertificate> ClientCertificate::FromPkcs12(std::string_view bytes,
                                                          const std::string& password) {
  // d2i_PKCS12 moves this pointer past what it has read.
  const auto* start = reinterpret_cast<const unsigned char*>(bytes.data());
  PKCS12* file = d2i_PKCS12(nullptr, &start, std::ssize(bytes));
  X509* certificate = nullptr;
  EVP_PKEY* key = nullptr;
  ScopeExit release([&] {
    EVP_PKEY_free(key);
    X509_free(certificate);
    PKCS12_free(file);
    ERR_clear_error();
  });
  if (!file) return Failure("The {} bytes are no PKCS#12 file", bytes.size());
  if (!PKCS12_parse(file, password.c_str(), &key, &certificate, nullptr) || !key || !certificate)
    return Failure("The password opens no certificate with a key");
  return ClientCertificate{
      Written([&](BIO* out) { PEM_write_bio_X509(out, certificate); }), Written([&](BIO* out) {
        // No cipher is given, so the private key's PEM is unencrypted.
        PEM_write_bio_PrivateKey(out, key, nullptr, nullptr, 0, nullptr, nullptr);
      })};
}

}  // namespace engine
