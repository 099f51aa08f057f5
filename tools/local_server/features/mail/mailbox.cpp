#include "engine/base/pending.h"
#include "local_server/routes.h"

namespace LocalServer {
namespace {

Json GetUserEmails(Call&) {
  Pending("the mail");
  return Json::Object{{"emails", Json::Array{}}};
}

const Routes kMailboxRoutes("metagame.metagameHandler", {{"getUserEmails", GetUserEmails}});

}  // namespace
}  // namespace LocalServer
