/*
 * Covers the parsing of build information and the small pieces of device state kept between runs
 * or cached: build number, player id and region. Each test changes the source and checks when the
 * change becomes visible.
 */
#include "engine/device/device.h"

#include "core/device/build_info.h"
#include "core/device/player_profile.h"
#include "core/device/region.h"
#include "engine/storage/resources.h"
#include "support/engine/world_test.h"

namespace ZRV {
namespace {

using Core::BuildInfo;
using Core::BuildInfoData;
using DeviceTest = WorldTest;

TEST_F(DeviceTest, BuildInfoIsReadLineByLine) {
  const auto data =
      BuildInfoData::Parse(
          "[BuildInfo]\r\nAppVersion : 1\r\nBuildDate:  12:30 \r\n\r\nnoise\r\nIsRetail: TRUE")
          .value();
  // The space before the colon keeps this line from matching its key, so the field stays empty.
  EXPECT_EQ(data.AppVersion, "");
  // The value starts after the first colon, so later ones survive, and surrounding blanks are
  // trimmed.
  EXPECT_EQ(data.BuildDate, "12:30");
  EXPECT_TRUE(data.IsRetail);
  EXPECT_EQ(BuildInfoData::Parse(data.ToString())->ToString(), data.ToString());
  EXPECT_EQ(BuildInfoData::Parse("AppVersion: 1").error(), "Not a BuildInfo");
  EXPECT_FALSE(BuildInfoData::Parse("[BuildInfo]\nIsRetail: yes"));
}

TEST_F(DeviceTest, TheBuildIsNewOnItsFirstRunOnly) {
  EXPECT_TRUE(BuildInfo::HasBuildNumberChanged());
  BuildInfo::Reset();
  EXPECT_FALSE(BuildInfo::HasBuildNumberChanged());
}

TEST_F(DeviceTest, ThePlayerIdTellsOfRealChanges) {
  int changes = 0;
  PlayerProfile::PlayerIdChanged().Bind(&Add(), [&] { ++changes; });
  // Neither the repeated id nor the empty one counts as a change, and the stored id stays "7".
  for (const char* id : {"7", "7", ""}) PlayerProfile::SetPlayerId(id);
  EXPECT_EQ(changes, 1);
  EXPECT_EQ(PlayerProfile::PlayerInfo("ZRV.Core.PlayerProfile.PlayerId").Info(), "7");
}

TEST_F(DeviceTest, TheRegionIsReadAgainAtAPause) {
  EXPECT_EQ(Region::Id(), "US");
  Service<Device>().region = "BR";
  EXPECT_EQ(Region::Id(), "US");
  world.SetPaused(true);
  EXPECT_EQ(Region::Id(), "BR");
}

}  // namespace
}  // namespace ZRV
