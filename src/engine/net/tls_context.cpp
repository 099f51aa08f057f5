/*
 * Parses a certificate and a private key from PEM text and loads the pair into a new server
 * context, which goes with its last shared owner.
 */
#include "engine/net/tls_context.h"

#include <openssl/ssl.h>

namespace engine {

std::shared_ptr<SSL_CTX> MakeTlsContext(const std::string& certificatePem,
                                        const std::string& keyPem) {
  BIO* certificateText = BIO_new_mem_buf(certificatePem.c_str(), -1);
  BIO* keyText = BIO_new_mem_buf(keyPem.c_str(), -1);
  X509* certificate = PEM_read_bio_X509(certificateText, nullptr, nullptr, nullptr);
  EVP_PKEY* key = PEM_read_bio_PrivateKey(keyText, nullptr, nullptr, nullptr);
  std::shared_ptr<SSL_CTX> context(SSL_CTX_new(TLS_server_method()), SSL_CTX_free);
  if (!certificate || !key ||
      SSL_CTX_use_cert_and_key(context.get(), certificate, key, nullptr, 1) != 1)
    context.reset();
  // The context has taken references of its own, and these calls accept null, so success and a
  // failed parse share one way out.
  EVP_PKEY_free(key);
  X509_free(certificate);
  BIO_free(keyText);
  BIO_free(certificateText);
  return context;
}

}  // namespace engine
