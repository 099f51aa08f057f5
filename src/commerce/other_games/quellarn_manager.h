#pragma once

#include <map>
#include <optional>
#include <string>

#include "app/managers.h"
#include "core/app/module_data.h"
#include "engine/canvas/graphics/sprite.h"
#include "engine/storage/asset.h"

namespace Zorvane::Quellarn {

// The application that this one promotes.
struct QuellarnConfigData {
  std::string icon, url, name;  // The first two are web addresses.
  FIELDS(icon, url, name)
};

struct QuellarnData : ZRV::Modules::ModuleData {
  std::string host;       // "https://..."; without one, the game's own server is asked.
  std::string urlSuffix;  // Appended to every link.
  FIELDS(host, urlSuffix)
};

// Fetches "/Quellarn.json", which maps an application's identifier or "default" to what it
// promotes, at the start and whenever the device's hour changes. A failed fetch changes nothing.
class QuellarnManager : public Component {
 public:
  using Document = std::map<std::string, QuellarnConfigData>;
  static constexpr std::string_view DEFAULT_ID = "default";
  static constexpr double NET_TIMEOUT = 15;

  virtual void Init();
  void FetchConfig();
  // Takes this application's row, or the default one. A document with neither promotes nothing.
  void CheckConfig(const Document& data);

  const std::optional<QuellarnConfigData>& Config() const { return _config; }
  // Empty until the picture has been fetched.
  Asset<Sprite> CachedIcon(const std::string& url) const;

 protected:
  // Hands the choice to whoever shows it.
  void Promote(std::optional<QuellarnConfigData> config);

 private:
  static std::string Address();

  std::optional<QuellarnConfigData> _config;
  bool _fetching = false;
};

// For tests: promotes what a document of its own names, with a new link every five minutes. Whoever
// wants it calls `Init`.
class FakeQuellarnManager final : public QuellarnManager {
 public:
  static const std::string_view CONFIG_MOCK;

  void Init() override;

 private:
  void LoadMock();

  DateTime _intervalTime;
};

}  // namespace Zorvane::Quellarn
