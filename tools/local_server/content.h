#pragma once

#include <filesystem>
#include <mutex>

#include "core/fwd.h"
#include "engine/net/http_server.h"

namespace LocalServer {

// What is served over HTTP; safe on any thread.
//   /metadata        the game data in its envelope
//   /config/HASH     the same enciphered, as a content host has it
//   /bundles/NAME    a file of the bundle folder
class Content {
 public:
  explicit Content(std::filesystem::path bundles) : _bundles(std::move(bundles)) {}

  // Until a document is published the hash is empty, like that of the client's own definitions.
  void Publish(std::string_view document);
  std::string Hash() const;

  HttpServer::Response Serve(const HttpServer::Request& request) const;

 private:
  std::optional<std::string> Find(std::string_view path) const;

  const std::filesystem::path _bundles;
  mutable std::mutex _mutex;
  std::string _hash, _enciphered;
};

}  // namespace LocalServer
