// What features serve over HTTP, beside the game data and the bundles (content.h):
//   /config   the remote configuration: a section for each file in assets/server/config/, named
//             like the file, then what the `OnConfig` hooks set, and the option `lesson`
//   a `Page`  whatever starts with its path
//   the rest  the files in assets/server/www/
#pragma once

#include "engine/net/http_server.h"
#include "local_server/world/transaction.h"

namespace LocalServer {

//   const Page kHistory("/history/", [](Transaction&, const HttpServer::Request& request) {...});
// Nobody is signed in over HTTP. A refusal becomes the status 400.
struct Page {
  using Function = std::function<HttpServer::Response(Transaction&, const HttpServer::Request&)>;

  Page(std::string pathStart, Function serve);

  static HttpServer::Response Serve(Transaction& transaction, const HttpServer::Request& request);
};

Json ConfigAt(DateTime now);

}  // namespace LocalServer
