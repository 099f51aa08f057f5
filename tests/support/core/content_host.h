#pragma once

#include <mutex>

#include "core/assets/assets_data.h"
#include "core/assets/assets_data_id.h"
#include "engine/bundles/bundle_format.h"
#include "engine/net/http_server.h"

// A content host on loopback, with the means to publish bundles and catalogues on it.
class ContentHost {
 public:
  struct Bundle {
    std::string name;
    // Each is an asset whose guid is "guid:" and the file's name, with the file ids 0, 1 and 2.
    BundleFiles files;
    std::vector<int> dependencies;
  };
  using Flaw = std::function<void(HttpServer::Response&)>;

  ContentHost();

  AssetSystem::AssetsDataId Publish(const std::vector<Bundle>& bundles);
  // A catalogue bundle with any content.
  AssetSystem::AssetsDataId PublishCatalogue(const BundleFiles& files);
  // Changes all later answers for a bundle; null mends it.
  void Spoil(std::string bundle, Flaw flaw);
  void Stall(std::string bundle);
  void Resume() { _server->Resume(); }

  std::string Url() const { return _server->Url("/content"); }
  int Requests(const std::string& bundle);
  // By file name.
  std::map<std::string, std::string> Files();

 private:
  HttpServer::Response Answer(const HttpServer::Request& request);

  std::mutex _mutex;
  std::map<std::string, std::string> _files;
  std::map<std::string, Flaw> _flaws;
  std::map<std::string, int> _requests;
  std::unique_ptr<HttpServer> _server;
};
