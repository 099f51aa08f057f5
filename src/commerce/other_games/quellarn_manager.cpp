/*
 * Fetches the document of promoted applications, picks the row for this one and hands it to
 * `QuellarnController`. `Init` starts the first fetch and binds the later ones. Each answer runs
 * through `CheckConfig` to `Promote`, which stores the choice and passes on a copy. The fake
 * manager feeds a built-in document into the same path on a timer of its own.
 */
#include "commerce/other_games/quellarn_manager.h"

#include "app/links.h"
#include "app/session.h"
#include "commerce/other_games/quellarn_controller.h"
#include "core/device/app_date_time.h"
#include "core/device/build_info.h"
#include "core/timers/time_util.h"
#include "engine/fields/mapping.h"
#include "engine/net/web_request.h"
#include "platform/network/web_pictures.h"

LIVES_WITH_APPLICATION(Zorvane::Quellarn::QuellarnManager);
LIVES_WITH_APPLICATION(Zorvane::Quellarn::FakeQuellarnManager);

namespace Zorvane::Quellarn {

std::string QuellarnManager::Address() {
  const std::string& host = QuellarnData::Shared<QuellarnData>().host;
  return host.empty() ? App::PageAddress("Quellarn.json") : host + "/Quellarn.json";
}

void QuellarnManager::Init() {
  Log::Debug("[Quellarn] Init");
  FetchConfig();
  TimeUtil::IntervalHour().Bind(this, &QuellarnManager::FetchConfig);
  // The server's host is known after the first connect.
  App::ServerSyncDone().Bind(this, [this] {
    // Needed when the first fetch had no address or failed. Once there is a choice, only the
    // hourly fetch renews it.
    if (!_config) FetchConfig();
  });
}

void QuellarnManager::FetchConfig() {
  const std::string address = Address();
  // The order matters: an empty address returns before `_fetching` is set. Otherwise the flag
  // would stay set with no request to clear it, and no later fetch would start.
  if (address.empty() || std::exchange(_fetching, true)) return;
  Log::Debug("[Quellarn] Async Config : {}", address);
  WebRequest::Fetch(
      {.url = address, .timeout = NET_TIMEOUT}, this, [this](const WebRequest& request) {
        // Cleared before the early returns below, so that a failed or unreadable answer does not
        // block the next fetch.
        _fetching = false;
        if (!request.Succeeded()) return Log::Warning("[Quellarn] Recv Error");
        const std::string& body = request.Response().body;
        Log::Debug("[Quellarn] Recv : {}", body);
        const auto json = Json::Parse(body);
        const auto document = json ? FromJson<Document>(*json) : Failure("{}", json.error());
        if (!document)
          return Log::Warning("[Quellarn] Async Config Error : \n {}", document.error());
        CheckConfig(*document);
      });
}

void QuellarnManager::CheckConfig(const Document& data) {
  const auto* build = ZRV::Core::BuildInfo::Data();
  // Without build data the empty identifier is looked up, and normally the default row is then
  // used.
  auto row = data.find(build ? build->iPhoneBundleIdentifier : "");
  if (row == data.end()) row = data.find(std::string(DEFAULT_ID));
  // Unlike a failed fetch, this clears an earlier promotion.
  if (row == data.end()) return Promote(std::nullopt);
  QuellarnConfigData config = row->second;
  // `config` is a copy, so the suffix does not get into the caller's document.
  config.url += QuellarnData::Shared<QuellarnData>().urlSuffix;
  // Starts the load early so that `CachedIcon` can find the picture later. The promotion does not
  // wait for it. The callback has its own copy of the address because `config` is moved away
  // below.
  WebPictures::Load(config.icon, [url = config.icon](const Asset<Sprite>& icon) {
    icon ? Log::Debug("[Quellarn] PreloadImage Success. {}", url)
         : Log::Debug("[Quellarn] PreloadImage Faild: {}", url);
  });
  Promote(std::move(config));
}

void QuellarnManager::Promote(std::optional<QuellarnConfigData> config) {
  _config = std::move(config);
  App::Get<QuellarnController>().SetData(_config);
}

Asset<Sprite> QuellarnManager::CachedIcon(const std::string& url) const {
  return WebPictures::Find(url);
}

constexpr std::string_view FakeQuellarnManager::CONFIG_MOCK = R"({
  "default": {
    "icon": "https://example.com/icon.png", "url": "https://example.com", "name": "Example"},
  "com.example.other": {
    "icon": "https://example.com/other.png", "url": "https://example.com/other", "name": "Other"}})";

void FakeQuellarnManager::Init() {
  constexpr double kMinutes = 5;
  Log::Debug("[Fake Quellarn] Init");
  LoadMock();
  _intervalTime = ZRV::AppDateTime::UtcNow();
  // Measures from the last load: after one at 12:00, a call at 12:04 does nothing and one at 12:05
  // loads again.
  TimeUtil::IntervalRemainTime().Bind(this, [this] {
    const DateTime now = ZRV::AppDateTime::UtcNow();
    if (now < _intervalTime.AddMinutes(kMinutes)) return;
    // Set before `LoadMock`, which builds the new link from this time.
    _intervalTime = now;
    LoadMock();
  });
}

void FakeQuellarnManager::LoadMock() {
  Log::Debug("[Fake Quellarn] Async Mock Config");
  // Neither result is checked, so the built-in document must remain valid JSON that fits
  // `Document`.
  CheckConfig(*FromJson<Document>(*Json::Parse(CONFIG_MOCK)));
  // `CheckConfig` has already promoted the plain link. This copy, whose link carries the time,
  // replaces it at once.
  if (std::optional<QuellarnConfigData> config = Config()) {
    config->url = fmt::format("{}/?v{}", config->url, _intervalTime.Ticks());
    Promote(std::move(config));
  }
}

}  // namespace Zorvane::Quellarn
