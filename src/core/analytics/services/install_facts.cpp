/*
 * Reads the facts of the installation from the settings, writing those that are not there yet, and
 * saves the raised session count.
 */
#include "core/analytics/services/install_facts.h"

#include "core/device/build_info.h"
#include "core/types/unique_id.h"
#include "engine/storage/settings.h"
#include "engine/world/world.h"

namespace Analytics {

InstallFacts InstallFacts::BeginSession() {
  Settings& settings = Service<Settings>();
  // The first value is computed in every session, but stored only while the key is absent; later
  // sessions get the stored one.
  const auto kept = [&](std::string_view key, std::string_view first) {
    if (!settings.HasKey(key)) settings.SetString(key, first);
    return settings.GetString(key);
  };
  InstallFacts facts{
      .firstInstallId = kept("Install.Id", UniqueId::Generate().ToString()),
      .firstAppVersion = kept("Install.FirstVersion", ZRV::Core::BuildInfo::BuildNumber()),
      .activationDate =
          kept("Install.ActivationDate", Time::Device().Utc().Format("yyyy-MM-ddTHH:mm:ssZ")),
      .sessionCount = TruncateToInt(settings.GetInt("Install.Sessions") + 1.0),
  };
  // With 4 sessions stored, this writes 5.
  settings.SetInt("Install.Sessions", facts.sessionCount);
  settings.Save();
  return facts;
}

}  // namespace Analytics
