/*
 * Downloads a config text, stores it in the settings and hands it to the bridge and to listeners.
 * Download() runs at the start, on a late enough resume and on ForceUpdate(), with one request at
 * a time. Its answer goes through OnDownloaded() to UpdateLocalConfig(), which replaces the stored
 * text only if the new one differs. ReadSection() parses the stored text, so a config from an
 * earlier run can be read before any answer arrives.
 */
#include "platform/remote_config/remote_config.h"

#include "core/analytics/module.h"
#include "core/analytics/monitor.h"
#include "core/device/app_date_time.h"
#include "core/device/build_info.h"
#include "core/device/region.h"
#include "engine/device/device.h"
#include "engine/storage/settings.h"
#include "engine/world/component_class.h"

namespace ZRV::Modules {
namespace {

constexpr std::string_view kCacheDataKey = "RemoteConfig.CacheData";
constexpr double kExpireSeconds = 660;

// What outlasts a reset of the manager.
struct Wiring {
  RemoteConfig::ClientGet clientGet;
  Event<> changed, unchanged, downloadFinished;
};

void ReportDownload(bool success, const std::string& text, DateTime started) {
  ::Analytics::Params parameters{{"success", success}};
  if (!success) parameters.Set("response", text);
  parameters.Set("duration", TruncateToInt((AppDateTime::UtcNow() - started).TotalMilliseconds()));
  Monitor("RemoteConfig").LogEvent("download", std::move(parameters));
}

}  // namespace

REGISTER_COMPONENT(RemoteConfig);

void RemoteConfig::Initialize(ClientGet clientGet) {
  if (clientGet) {
    Reset();
    Service<Wiring>().clientGet = std::move(clientGet);
  }
  Create();
}

Event<>& RemoteConfig::Changed() { return Service<Wiring>().changed; }
Event<>& RemoteConfig::ConfigUnchanged() { return Service<Wiring>().unchanged; }
Event<>& RemoteConfig::DownloadFinished() { return Service<Wiring>().downloadFinished; }

void RemoteConfig::AddCustomParameters(std::shared_ptr<const QueryParameters> collection) {
  RemoteConfig* self = Instance();
  if (!self || !collection || collection->IsEmpty()) return;
  auto& list = self->_customParametersList;
  // Pointers are compared, not contents, so the same collection is listed once. It is shared, and
  // values added to it later go into the next query.
  if (std::ranges::find(list, collection) == list.end()) list.push_back(std::move(collection));
}

void RemoteConfig::ForceUpdate() {
  RemoteConfig* self = Instance();
  if (!self) return;
  // With the stored text emptied, the next config that is not empty counts as changed.
  self->SetData("");
  // If a request is under way, its answer will be dropped and a new one sent. The flag must be set
  // before Download(), which sets `_downloading` itself.
  self->_downloadAgain = self->_downloading;
  self->Download();
}

void RemoteConfig::Download() {
  const RemoteConfigData& service = ModuleData::Shared<RemoteConfigData>();
  const ClientGet own = Service<Wiring>().clientGet;
  if (_downloading || (!own && service.host.empty())) return;

  // Both are set before the request because the getter may answer within the call, as GetText does
  // without pins; set later, `_downloading` would stay true and block further downloads.
  _downloading = true;
  _downloadTime = Time::Real();
  const Done done = [self = Ref(this), started = AppDateTime::UtcNow()](bool success,
                                                                        const std::string& text) {
    // The manager may be gone when the answer comes; the report is sent all the same.
    if (self) self->OnDownloaded(success, text);
    ReportDownload(success, text, started);
  };
  (own ? own : SecureNetworking::GetText)(
      {service.host, "/config", service.login, service.password, Query()}, done);
}

void RemoteConfig::OnCreated() {
  AutoCreateManager::OnCreated();
  Analytics::Initialize();
  Service<RemoteConfigBridge>().Init();
}

void RemoteConfig::OnStart() {
  Download();
  if (!Data().empty()) Service<RemoteConfigBridge>().SetData(Data());
}

void RemoteConfig::OnPause(bool paused) {
  if (paused) return;
  // Only a frame brings the pause onto the world's clock.
  Invoke("Resumed", 0, [this] {
    // A resume 600 seconds after the last download began does nothing, one after 700 seconds
    // starts another.
    if (Time::Real() - _downloadTime > kExpireSeconds) Download();
  });
}

const std::string& RemoteConfig::Data() {
  if (_dataCached.empty()) _dataCached = Service<Settings>().GetString(kCacheDataKey);
  return _dataCached;
}

void RemoteConfig::SetData(std::string text) {
  Service<Settings>().SetString(kCacheDataKey, text);
  Service<Settings>().Save();
  _dataCached = std::move(text);
  _objectCache.clear();
}

bool RemoteConfig::ReadSection(std::string_view rootElement, const Type& type, void* section) {
  if (const Expected<Json> config = Json::Parse(Data())) {
    const Json* json = config->Find(rootElement);
    // An absent section is a normal answer and is not reported, unlike a config that cannot be
    // parsed or read.
    if (!json) return false;
    Reading reading;
    reading.Read(type, section, *json);
    if (reading.Result()) return true;
  }
  Monitor("RemoteConfig").LogEvent("failToDeserializeResponse", {{"response", Data()}});
  return false;
}

QueryParameters RemoteConfig::Query() const {
  const Core::BuildInfoData* build = Core::BuildInfo::Data();
  QueryParameters query{{"region", Region::Id()},
                        {"language", Region::Locale()},
                        {"os_v", Service<Device>().operatingSystem},
                        {"device_type", Service<Device>().model},
                        {"adid", Analytics::AdId()},
                        {"activation_date", Analytics::ActivationDate()},
                        {"fiu", Analytics::FirstInstallId()},
                        {"fresh_install", Analytics::IsFirstSession() ? "True" : "False"},
                        {"platform", "android"},
                        {"build_n", Core::BuildInfo::BuildNumber()},
                        {"lib_v", std::string(ApiVersion)},
                        {"game_v", Core::BuildInfo::AppVersion()},
                        {"bundle_id", build ? build->iPhoneBundleIdentifier : ""}};
  // A custom name equal to one above adds a second value and does not replace the first.
  for (const auto& custom : _customParametersList) query.Add(*custom);
  return query;
}

void RemoteConfig::OnDownloaded(bool success, const std::string& text) {
  // The flag is cleared first, or the Download() below would return at once.
  _downloading = false;
  // An outdated answer is dropped, whether it succeeded or failed, and raises no event.
  if (std::exchange(_downloadAgain, false)) {
    Download();
  } else if (success) {
    UpdateLocalConfig(text);
    DownloadFinished().Raise();
  } else {
    Log::Error("Download remote config failed: {}", text);
  }
}

void RemoteConfig::UpdateLocalConfig(const std::string& newConfig) {
  if (newConfig == Data()) return ConfigUnchanged().Raise();
  // The text is stored before the bridge and the listeners hear of it, so those who read the
  // config then see the new one.
  SetData(newConfig);
  Service<RemoteConfigBridge>().SetData(newConfig);
  Changed().Raise();
}

}  // namespace ZRV::Modules
