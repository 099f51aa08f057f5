#include "commerce/other_games/quellarn_manager.h"

#include "app/links.h"
#include "app/session.h"
#include "commerce/other_games/quellarn_controller.h"
#include "core/device/build_info.h"
#include "core/timers/time_util.h"
#include "engine/fields/mapping.h"
#include "engine/net/web_request.h"
#include "platform/network/web_pictures.h"

LIVES_WITH_APPLICATION(Zorvane::Quellarn::QuellarnManager);

namespace Zorvane::Quellarn {

std::string QuellarnManager::Address() {
  const std::string& host = QuellarnData::Shared<QuellarnData>().host;
  return host.empty() ? App::PageAddress("Quellarn.json") : host + "/Quellarn.json";
}

void QuellarnManager::Init() {
  TimeUtil::IntervalHour().Bind(this, &QuellarnManager::FetchConfig);
  // The server's host is known after the first connect.
  App::ServerSyncDone().Bind(this, [this] {
    if (!_config) FetchConfig();
  });
}

void QuellarnManager::FetchConfig() {
  const std::string address = Address();
  if (address.empty() || std::exchange(_fetching, true)) return;
  WebRequest::Fetch(
      {.url = address, .timeout = NET_TIMEOUT}, this, [this](const WebRequest& request) {
        _fetching = false;
        const auto json = request.Succeeded() ? Json::Parse(request.Response().body)
                                              : Expected<Json>(Failure("no answer"));
        const auto document = json ? FromJson<Document>(*json) : Failure("{}", json.error());
        if (!document) return Log::Warning("[Quellarn] Recv Error: {}", document.error());
        CheckConfig(*document);
      });
}

void QuellarnManager::CheckConfig(const Document& data) {
  const auto* build = ZRV::Core::BuildInfo::Data();
  auto row = data.find(build ? build->iPhoneBundleIdentifier : "");
  if (row == data.end()) row = data.find(std::string(DEFAULT_ID));
  if (row == data.end()) {
    _config.reset();
  } else {
    _config = row->second;
    _config->url += QuellarnData::Shared<QuellarnData>().urlSuffix;
    WebPictures::Load(_config->icon, [](const Asset<Sprite>&) {});
  }
  App::Get<QuellarnController>().SetData(_config);
}

Asset<Sprite> QuellarnManager::CachedIcon(const std::string& url) const {
  return WebPictures::Find(url);
}

}  // namespace Zorvane::Quellarn
