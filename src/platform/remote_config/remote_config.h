#pragma once

#include <any>
#include <map>

#include "core/app/module_data.h"
#include "core/app/singleton.h"
#include "platform/network/secure_networking.h"

namespace ZRV::Modules {

// Bases for the records of sections.
struct BasicRemoteConfig {
  bool Enabled = false;
  FIELDS(Enabled)
};
struct BasicEnabledRemoteConfig {
  bool Enabled = true;
  FIELDS(Enabled)
};

struct RemoteConfigData : ModuleData {
  // "https://..."; without one, the service is never asked.
  std::string host;
  std::string login, password;
  FIELDS(host, login, password)
};

// Lets a platform's native code see the configuration too; a service.
class RemoteConfigBridge {
 public:
  virtual ~RemoteConfigBridge() = default;
  virtual void Init() {}
  virtual void SetData(const std::string& text) {}
};

// Settings that a service hands out: one JSON object with a section for each feature. The last text
// is stored, so the sections are there offline too. It is fetched at the start, and on a resume
// when it has grown old.
class RemoteConfig final : public AutoCreateManager<RemoteConfig> {
 public:
  static constexpr std::string_view ApiVersion = "2.1.0";

  using Done = SecureNetworking::TextCallback;
  using ClientGet = SecureNetworking::TextGetter;

  // If a download function is given, the manager starts afresh with it.
  static void Initialize(ClientGet clientGet = {});

  // After a successful download, one of the first two events is raised, and then the third.
  static Event<>& Changed();
  static Event<>& ConfigUnchanged();
  static Event<>& DownloadFinished();

  // `defaultValue` stands for a section that is missing or cannot be read. Ask for an optional to
  // tell that case.
  template <class T>
  static T Get(const std::string& rootElement, T defaultValue = {}) {
    RemoteConfig* self = Instance();
    if (!self || self->Data().empty()) return defaultValue;
    std::any& cached = self->_objectCache[rootElement];
    if (cached.type() != typeid(T)) {
      T section{};
      cached = self->ReadSection(rootElement, TypeOf<T>(), &section) ? std::move(section)
                                                                     : std::move(defaultValue);
    }
    return std::any_cast<T>(cached);
  }

  // The collection's present content is sent with every request. An empty collection is ignored.
  static void AddCustomParameters(std::shared_ptr<const QueryParameters> collection);
  // Forgets the text and fetches it anew; the result of a running download is dropped.
  static void ForceUpdate();
  // Does nothing while a download is running.
  void Download();

 private:
  void OnCreated() override;
  void OnStart() override;
  void OnPause(bool paused) override;

  const std::string& Data();
  void SetData(std::string text);
  bool ReadSection(std::string_view rootElement, const Type& type, void* section);
  QueryParameters Query() const;
  void OnDownloaded(bool success, const std::string& text);
  void UpdateLocalConfig(const std::string& newConfig);

  bool _downloading = false, _downloadAgain = false;
  RealTime _downloadTime;
  std::vector<std::shared_ptr<const QueryParameters>> _customParametersList;
  std::string _dataCached;
  std::map<std::string, std::any> _objectCache;
};

}  // namespace ZRV::Modules
