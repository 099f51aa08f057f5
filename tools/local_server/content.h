#pragma once

#include <filesystem>
#include <mutex>
#include <optional>

#include "core/fwd.h"
#include "metagame/game_data/game_data_settings.h"

namespace LocalServer {

// The files that are served over HTTP; safe on any thread.
//   /metadata        the game data in its envelope
//   /config/HASH     the same enciphered, as a content host has it
//   /bundles/NAME    a file of the bundle folder
class Content {
 public:
  Content(std::filesystem::path bundles, GameDataSettings settings)
      : _bundles(std::move(bundles)),
        _settings(std::move(settings)),
        _hash(_settings.metagameHash) {}

  // Until a document is published the hash is that of the client's own definitions.
  void Publish(std::string_view document);
  std::string Hash() const;

  std::optional<std::string> Find(std::string_view path) const;

 private:
  const std::filesystem::path _bundles;
  const GameDataSettings _settings;
  mutable std::mutex _mutex;
  std::string _hash, _enciphered;
};

}  // namespace LocalServer
