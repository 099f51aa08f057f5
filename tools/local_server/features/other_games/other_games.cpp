// The application that the results of a battle promote: a made-up game with a page of its own.
#include "engine/fields/mapping.h"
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

// How often the promoted game was shown and followed.
struct PromotionReports {
  static constexpr char kKey[] = "promotionReports";
  int seen = 0, clicked = 0;
  FIELDS(seen, clicked)
};

HttpServer::Response CountReport(Transaction& transaction, const HttpServer::Request& request) {
  auto& reports = transaction.State<PromotionReports>(UniqueId::Empty);
  ++(request.path.ends_with("seen") ? reports.seen : reports.clicked);
  return {.body = WriteJson(reports).ToString()};
}

const Page kSeen("/promotion/seen", CountReport), kClicked("/promotion/clicked", CountReport);
const Page kPromotion("/Quellarn.json", ServePromotion);

}  // namespace
}  // namespace LocalServer
