/*
 * Serves packed bundles over HTTP from memory. Publishing packs and stores them under their file
 * names, and returns the id by which the catalogue is found; `Answer` looks files up, counts
 * requests and applies flaws. One mutex guards the maps, which the server's callback shares with
 * the test.
 */
#include "support/core/content_host.h"

#include "engine/fields/mapping.h"

using namespace AssetSystem;

ContentHost::ContentHost()
    : _server(HttpServer::Start([this](const auto& request) { return Answer(request); }).value()) {}

AssetsDataId ContentHost::Publish(const std::vector<Bundle>& bundles) {
  AssetsData catalogue;
  for (const auto& [name, files, dependencies] : bundles) {
    const PackedBundle packed = PackBundle(files);
    auto& info = catalogue._assetBundlesInfos.emplace_back();
    info = {name, packed.hash.ToString(), packed.crc, std::ssize(packed.bytes)};
    info._dependenciesIndexes = dependencies;
    for (const auto& [file, bytes] : files)
      info._assets.push_back({file, "guid:" + file, {0, 1, 2}});
    // Held for one round only, as `PublishCatalogue` takes the same mutex, which is not recursive.
    std::scoped_lock lock(_mutex);
    _files[info.FileName()] = packed.bytes;
  }
  return PublishCatalogue({{"AssetsData.json", WriteJson(catalogue).ToString()}});
}

AssetsDataId ContentHost::PublishCatalogue(const BundleFiles& files) {
  const PackedBundle packed = PackBundle(files);
  const AssetsDataId id(packed.hash.ToString(), packed.crc);
  std::scoped_lock lock(_mutex);
  _files[id.AssetBundleFileName()] = packed.bytes;
  return id;
}

void ContentHost::Spoil(std::string bundle, Flaw flaw) {
  std::scoped_lock lock(_mutex);
  _flaws[std::move(bundle)] = std::move(flaw);
}

void ContentHost::Stall(std::string bundle) {
  Spoil(std::move(bundle),
        [](HttpServer::Response& answer) { answer.stallAfter = answer.body.size() / 2; });
}

int ContentHost::Requests(const std::string& bundle) {
  std::scoped_lock lock(_mutex);
  return _requests[bundle];
}

std::map<std::string, std::string> ContentHost::Files() {
  std::scoped_lock lock(_mutex);
  return _files;
}

HttpServer::Response ContentHost::Answer(const HttpServer::Request& request) {
  // "menu_1a2b" belongs to the bundle "menu": the name ends at the first underscore.
  const std::string file(FileNameOfUrl(request.path)), bundle = file.substr(0, file.find('_'));
  std::scoped_lock lock(_mutex);
  // Counted before the lookup, so a 404 counts too.
  ++_requests[bundle];
  if (!_files.contains(file)) return {404};
  HttpServer::Response answer{200, _files[file]};
  // Runs under the lock, so a flaw must not call back into the host.
  if (_flaws[bundle]) _flaws[bundle](answer);
  return answer;
}
