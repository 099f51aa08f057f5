/*
 * Keeps one published document enciphered in memory under a hash derived from its text, and
 * answers request paths from that document or from the bundle folder. Publish replaces hash and
 * ciphertext under one lock, so Find and Hash cannot meet a half-changed pair.
 */
#include "local_server/content.h"

#include "core/crypto/aes.h"
#include "core/types/unique_id.h"
#include "engine/storage/files.h"

namespace LocalServer {

void Content::Publish(std::string_view document) {
  std::lock_guard lock(_mutex);
  _hash = UniqueId::GenerateName(UniqueId::NamespaceOID, document).ToString();
  _enciphered = AesTool::Encrypt(document, _settings.key, _settings.iv).value();
}

std::string Content::Hash() const {
  std::lock_guard lock(_mutex);
  return _hash;
}

std::optional<std::string> Content::Find(std::string_view path) const {
  if (constexpr std::string_view kBundles = "/bundles/"; path.starts_with(kBundles)) {
    const std::string_view name = path.substr(kBundles.size());
    if (_bundles.empty() || !IsPlainFileName(name)) return std::nullopt;
    Expected<std::string> bytes = ReadFile(_bundles / name);
    return bytes ? std::optional(std::move(*bytes)) : std::nullopt;
  }

  std::lock_guard lock(_mutex);
  // Before the first Publish there is a hash but no document, so both document paths yield
  // nothing.
  if (_enciphered.empty()) return std::nullopt;
  if (path == "/config/" + _hash) return _enciphered;
  if (path == "/metadata")
    return Json(Json::Object{{"shasum", _hash}, {"metagameJson", _enciphered}}).ToString();
  return std::nullopt;
}

}  // namespace LocalServer
