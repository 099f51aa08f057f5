// The application that the results of a battle promote: a made-up game with a page of its own.
#include "local_server/world/pages.h"
#include "local_server/world/transaction.h"

namespace LocalServer {
namespace {

HttpServer::Response ServePromotion(Transaction& transaction, const HttpServer::Request&) {
  const std::string& url = transaction.host.httpUrl;
  const Json row = Json::Object{{"icon", url + "/promotion/tidewatch.png"},
                                {"url", url + "/promotion/tidewatch.html"},
                                {"name", "Tidewatch"}};
  return {.body = Json(Json::Object{{"default", row}}).ToString()};
}

const Page kPromotion("/Quellarn.json", ServePromotion);

}  // namespace
}  // namespace LocalServer
