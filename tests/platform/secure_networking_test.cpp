/*
 * Sends requests to a real local server and to a fake client, and checks which get through and
 * what is reported. Identity creates a key with its certificate, Pin places a certificate among
 * the resources, and PostTo starts a server with an identity and waits for the answer. Tests pin
 * first and post second; whether both use the same identity decides the outcome. Reported joins
 * the recorded analytics events, so refusals can be told apart by name.
 */
#include "platform/network/secure_networking.h"

#include <openssl/pem.h>
#include <openssl/pkcs12.h>

#include "core/analytics/services/recorder.h"
#include "engine/device/device.h"
#include "engine/net/http_server.h"
#include "engine/storage/resources.h"
#include "platform/network/proxy_observer.h"
#include "support/engine/fake_http.h"
#include "support/engine/world_test.h"

namespace {

using namespace ZRV::Modules::SecureNetworking;
using testing::HasSubstr;
using testing::Not;

// A fresh key with its certificate. Pinning looks at no signature, so the key signs for any issuer.
HttpServer::Options Identity(const char* subject, const char* issuer) {
  const std::shared_ptr<EVP_PKEY> key(EVP_EC_gen("P-256"), EVP_PKEY_free);
  const std::shared_ptr<X509> certificate(X509_new(), X509_free);
  // Both names belong to the certificate and are changed in place, so they are not freed here.
  // Equal subject and issuer texts make it count as self-signed.
  for (const auto& [name, text] : {std::pair{X509_get_subject_name(certificate.get()), subject},
                                   {X509_get_issuer_name(certificate.get()), issuer}}) {
    X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC,
                               reinterpret_cast<const unsigned char*>(text), -1, -1, 0);
  }
  // Dates, names and public key have to be in place before the signature, which covers them.
  X509_gmtime_adj(X509_getm_notBefore(certificate.get()), 0);
  X509_gmtime_adj(X509_getm_notAfter(certificate.get()), 3600);
  X509_set_pubkey(certificate.get(), key.get());
  X509_sign(certificate.get(), key.get(), EVP_sha256());

  const std::shared_ptr<BIO> out(BIO_new(BIO_s_mem()), BIO_free);
  PEM_write_bio_X509(out.get(), certificate.get());
  PEM_write_bio_PrivateKey(out.get(), key.get(), nullptr, nullptr, 0, nullptr, nullptr);
  char* bytes;
  const long size = BIO_get_mem_data(out.get(), &bytes);
  // The memory belongs to the BIO and has no terminating zero, hence the copy by length. Both
  // options get this one text, which holds certificate and key.
  const std::string pem(bytes, size);
  return {.certificate = pem, .privateKey = pem};
}

std::string AsPkcs12(const HttpServer::Options& identity, const std::string& password) {
  const std::shared_ptr<BIO> in(BIO_new_mem_buf(identity.certificate.c_str(), -1), BIO_free);
  // Both reads move forward through one BIO, in the order Identity wrote: certificate, then key.
  const std::shared_ptr<X509> certificate(PEM_read_bio_X509(in.get(), nullptr, nullptr, nullptr),
                                          X509_free);
  const std::shared_ptr<EVP_PKEY> key(PEM_read_bio_PrivateKey(in.get(), nullptr, nullptr, nullptr),
                                      EVP_PKEY_free);
  const std::shared_ptr<PKCS12> file(
      PKCS12_create(password.c_str(), "", key.get(), certificate.get(), nullptr, 0, 0, 0, 0, 0),
      PKCS12_free);
  // With a null pointer the call returns the size alone. The second call writes the bytes and
  // moves its pointer past them, so it gets a separate variable.
  std::string bytes(i2d_PKCS12(file.get(), nullptr), '\0');
  auto* end = reinterpret_cast<unsigned char*>(bytes.data());
  i2d_PKCS12(file.get(), &end);
  return bytes;
}

struct SecureNetworkingTest : WorldTest {
  void Pin(const HttpServer::Options& identity) {
    Service<Resources>().AddFile("Certificates/zrv.cer", identity.certificate);
  }

  // Posts to a real server, which echoes the body with a 404.
  std::optional<Response> PostTo(const HttpServer::Options& identity) {
    const auto server = HttpServer::Start(
                            [this](const HttpServer::Request& request) {
                              // The counter is atomic so that the handler may run on another
                              // thread than the test.
                              ++served;
                              return HttpServer::Response{404, request.body};
                            },
                            identity)
                            .value();
    // The answer stays empty when the callback gets null, so a flag is needed to tell a refusal
    // from a call still under way.
    std::optional<Response> answer;
    bool done = false;
    Post({server->Url(), "/echo", "user", "secret"}, Parameters{{"k", "v"}, {"n", "2"}},
         [&](const Response* response) {
           if (response) answer = *response;
           done = true;
         });
    EXPECT_TRUE(AwaitPeer([&] { return done; }));
    return answer;
  }

  std::string Reported() const {
    std::string all;
    for (const auto& entry : recorder.Entries()) all += entry.ToString() + "\n";
    return all;
  }

  Analytics::Recorder& recorder = Analytics::Recorder::Install();
  const HttpServer::Options ours = Identity("Server", "Authority");
  std::atomic<int> served = 0;
};

TEST_F(SecureNetworkingTest, TalksToThePinnedServer) {
  Pin(ours);
  // A 404 is still an answer with a body, unlike a refusal. The body's 17 characters are the
  // contentLength reported below.
  const Response answer = PostTo(ours).value();
  EXPECT_FALSE(answer.IsSuccess());
  EXPECT_EQ(answer.DataAsText(), R"({"k":"v","n":"2"})");
  EXPECT_THAT(
      Reported(),
      HasSubstr(R"("method":"Post","statusCode":"404","duration":"0","contentLength":"17")"));
  EXPECT_THAT(Reported(), Not(HasSubstr("secret")));
}

TEST_F(SecureNetworkingTest, RefusesAnotherKey) {
  Pin(ours);
  // The names equal the pinned ones but the key is new, so matching names are not enough. The
  // refusal comes before the request reaches the handler: served stays 0.
  EXPECT_FALSE(PostTo(Identity("Server", "Authority")));
  EXPECT_EQ(served, 0);
  EXPECT_THAT(Reported(), HasSubstr("SecureNetworking.certificateDenied"));
  EXPECT_THAT(Reported(), HasSubstr(R"("statusCode":"null")"));
}

TEST_F(SecureNetworkingTest, RefusesASelfSignedCertificateEvenWhenPinned) {
  const HttpServer::Options selfSigned = Identity("Server", "Server");
  Pin(selfSigned);
  // The pin matches this certificate exactly, so the refusal rests on subject and issuer being
  // equal.
  EXPECT_FALSE(PostTo(selfSigned));
  EXPECT_THAT(Reported(), HasSubstr("SecureNetworking.selfSignedCertificate"));
}

TEST_F(SecureNetworkingTest, SendsNothingWithoutAPin) {
  // Without a pin an error is thrown, where a refused certificate gives the callback null.
  EXPECT_THROW(PostTo(ours), Error);
  EXPECT_THAT(Reported(), HasSubstr("SecureNetworking.noServerCertificates"));
}

TEST_F(SecureNetworkingTest, BuildsTheAddress) {
  Pin(ours);
  const FakeHttp& http = FakeHttp::Install();
  // Slashes between host and path end up as one. An empty parameter list still leaves a question
  // mark, a parameter with an empty value is dropped, and the second a joins the first, ahead of
  // c. In values a space becomes %20 and & becomes %26.
  const std::pair<Target, const char*> cases[] = {
      {{"https://host", "//config/", "user", ""}, "https://host/config"},
      {{"https://host/", "config/"}, "https://host/config/"},
      {{"https://host", "c", "", "", QueryParameters{}}, "https://host/c?"},
      {{"https://host", "c", "", "",
        QueryParameters{{"a", "1"}, {"b", ""}, {"c", "2"}, {"a", "x y&z"}}},
       "https://host/c?a=1&a=x%20y%26z&c=2"}};
  for (const auto& [target, address] : cases) {
    Get(target, nullptr);
    Frames();
    EXPECT_EQ(http.requests.back()->Request().url, address);
    EXPECT_EQ(http.requests.back()->Request().login, "");
  }
}

TEST_F(SecureNetworkingTest, TakesTheDevicesProxyAtEachResume) {
  Device& device = Service<Device>();
  device.proxyHost = "10.0.0.1";
  HttpProxy::ProxyObserver::Initialize();
  EXPECT_EQ(Service<Http>().proxy.port, 80);
  device.proxyPort = 8080;
  // The second round has no host on the device, and the proxy from the first round stays in force.
  for (const char* host : {"10.0.0.2", ""}) {
    device.proxyHost = host;
    world.SetPaused(true);
    world.SetPaused(false);
    EXPECT_EQ(Service<Http>().proxy.host, "10.0.0.2");
    EXPECT_EQ(Service<Http>().proxy.port, 8080);
  }
}

TEST_F(SecureNetworkingTest, TheClientCertificateOpensWithThePasswordOfTheSettings) {
  const std::string file =
      AsPkcs12(Identity("Client", "Authority"), SecureNetworkingData().clientCertificatePassword);
  EXPECT_FALSE(ClientCertificate::FromPkcs12(file, "another"));
  Service<Resources>().AddFile("Certificates/client.p12", file);
  Pin(ours);
  EXPECT_TRUE(PostTo(ours));

  // The fake comes in only now, because PostTo above needs a real connection. Its recorded request
  // shows which certificate was offered.
  const FakeHttp& http = FakeHttp::Install();
  Get({"https://host"}, nullptr);
  Frames();
  const ClientCertificate offered = http.requests.at(0)->Request().clientCertificate.value();
  EXPECT_EQ(Certificate::Parse(offered.certificate)->subject, "CN=Client");
}

}  // namespace
