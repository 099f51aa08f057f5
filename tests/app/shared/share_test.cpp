/*
 * Drives the garage's share window through its two buttons, with a scripted camera and share sheet
 * in place of the real services. The invitation has to reach the clipboard, and the picture has to
 * travel from the camera's CaptureFinished event into the sheet.
 */
#include "app/shared/share_window.h"
#include "app/shared/social_share.h"
#include "engine/input/input.h"
#include "garage/left_panel/garage_left_panel.h"
#include "support/game/claims_test.h"

using testing::EndsWith;
using testing::StartsWith;

namespace {

struct ScriptedCamera final : ScreenshotManager {
  void Capture() override {
    ++captured;
    // Raised before Capture returns, so the picture counts as finished at once.
    CaptureFinished.Raise("garage.png");
  }
  int captured = 0;
};

struct ScriptedSheet final : ShareSheet {
  void ShareFile(const std::string& path) override { file = path; }
  std::string file;
};

TEST_F(ClaimsTest, AFriendIsInvitedAndThePictureOfAGarageShared) {
  const auto camera = std::make_shared<ScriptedCamera>();
  world.Provide<ScreenshotManager>(camera);
  Enter();
  const auto open = [&] {
    ui.Tap(ui::Get<GarageLeftPanel>(), "_shareFriendButton");
    EXPECT_TRUE(Shows(ui::Get<ShareWindow>()));
  };
  open();
  ui.Picture("share");
  ui.Tap(ui::Get<ShareWindow>(), "_inviteButton");
  ASSERT_TRUE(BackAt(1));
  EXPECT_THAT(Service<Input>().Clipboard(), StartsWith("Join me"));
  EXPECT_THAT(Service<Input>().Clipboard(), EndsWith("/links/invitation.html"));
  ui.Picture("share_copied");

  const auto sheet = std::make_shared<ScriptedSheet>();
  world.Provide<ShareSheet>(sheet);
  open();
  ui.Tap(ui::Get<ShareWindow>(), "_pictureButton");
  // The second tap comes while the first picture is still under way and must not start another:
  // the count below stays at 1.
  ui.Tap(ui::Get<ShareWindow>(), "_pictureButton");
  Wait(2);
  EXPECT_EQ(camera->captured, 1);
  EXPECT_EQ(sheet->file, "garage.png");
}

}  // namespace
