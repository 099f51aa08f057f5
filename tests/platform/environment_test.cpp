/*
 * Loads two server environments from JSON into the shared service and checks how they are chosen,
 * described, stored and reset. Choices, overrides and player ids go through Settings to a file in
 * the test's home folder, where a test can read them back.
 */
#include "engine/device/device.h"
#include "engine/fields/mapping.h"
#include "engine/storage/settings.h"
#include "platform/environment/app_environment.h"
#include "support/engine/world_test.h"

namespace {

class EnvironmentTest : public WorldTest {
 protected:
  EnvironmentTest() {
    Service<Device>().region = "DE";
    settings.Open(home / "settings.json");
    // The second entry names no type and still comes out as Production with UseSSL on.
    all = FromJson<std::vector<AppEnvironment>>(Json::Parse(R"([
      {"_type": "Staging", "_customName": "east", "_port": 1, "_useSSL": false, "_serverHost": {"_defaultHost": "s"}},
      {"_port": 2, "_serverHost": {"_defaultHost": "p", "_countryHosts": [{"countryCode": "de", "host": "near"}]}}
    ])")
                                                    .value())
              .value();
  }

  Settings& settings = Service<Settings>();
  std::vector<AppEnvironment>& all = Service<Environments>().all;
};

TEST_F(EnvironmentTest, ProductionStaysActive) {
  AppEnvironment::SwitchEnvironment(AppEnvironment::EnvironmentType::Staging);
  EXPECT_EQ(settings.GetString("app.env.default"), "Staging");
  // The text form shows the first eight of these ten characters. HostUrl is near and not p because
  // region DE matches country code de despite the case.
  all[1].SetGUID("0123456789");
  EXPECT_EQ(Service<Environments>().Active().ToString(),
            "Production [Type=Production, HostUrl=near, Port=2, UseSSL=True, PublicGUID=01234567]");
  EXPECT_EQ(all[0].ToString(),
            "Staging (east) [Type=Staging, HostUrl=s, Port=1, UseSSL=False, PublicGUID=]");
}

TEST_F(EnvironmentTest, EachKeepsItsOwnPlayerWhereOnlyTheOwnerCanRead) {
  all[0].SetGUID("staging");
  all[1].SetGUID("production");
  // A second Settings on the same file shows what has reached the disk, not what the first holds
  // in memory.
  Settings stored;
  stored.Open(home / "settings.json");
  EXPECT_EQ(stored.GetString("env.keychain.Staging") + stored.GetString("unityplugin.keychain"),
            "stagingproduction");
  using std::filesystem::perms;
  EXPECT_EQ(status(home / "settings.json").permissions(), perms::owner_read | perms::owner_write);

  settings.SetInt("env.port.Production", 9);
  AppEnvironment::ResetEnvironment();
  EXPECT_FALSE(settings.HasKey("env.port.Production"));
  // The reset drops Production's id but leaves Staging's, so the joined text is staging alone.
  EXPECT_EQ(all[0].GUID() + all[1].GUID(), "staging");
  all[0].ClearGUID();
  EXPECT_FALSE(settings.HasKey("env.keychain.Staging"));
}

}  // namespace
