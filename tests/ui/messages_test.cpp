/*
 * Tests the three ways of telling the player something in passing: the banner with its queue, the
 * strip for short messages, and texts that float up from an object. Most of it is about time: a
 * test adds messages, lets the world run for a while and looks at what is visible or still queued.
 * The durations are chosen to fall just before or after a change, so they add up along a test and
 * a changed wait shifts the checks after it.
 */
#include "engine/canvas/canvas_group.h"
#include "engine/canvas/graphics/image.h"
#include "support/engine/hand.h"
#include "support/ui/ui_test.h"
#include "ui/messages/generic_message.h"
#include "ui/messages/notifications_controller.h"
#include "ui/messages/quick_message_feedback.h"
#include "ui/screen_hooks.h"

namespace {

using MessagesTest = UiTest;

TEST_F(MessagesTest, TheBannerCountsRepeatsAndMovesOn) {
  auto& banner = ui.Build<NotificationsController>();
  banner.AddNotification("A chest is ready", ui::Theme::Icon("chest"),
                         NotificationsController::MessageType::IconText);
  // Not the same text as the first message but a part of it, and it must count as a repeat: the
  // banner then reads "(1)" and no entry of its own follows.
  banner.AddNotification("chest");
  banner.AddNotification("Welcome");
  ui.Build<GenericMessage>().ShowWarningMessage("Not enough coins");
  RunFor(1);
  ui.Picture("banners");
  // With the second before it this makes 2.9 s, when the first message is still up; 0.6 s later
  // the next one has taken its place.
  RunFor(1.9);
  EXPECT_EQ(ui.TextOf(banner, "_panelFormat1"), "A chest is ready (1)");
  RunFor(0.6);
  EXPECT_FALSE(ui.Visible(banner, "_panelFormat1"));
  EXPECT_EQ(ui.TextOf(banner, "_panelFormat3"), "Welcome");
  const CanvasGroup& look = *banner.GetComponent<CanvasGroup>();
  banner.SetLocked(true);
  // Longer than a message normally stays. "Welcome" must still be there after the unlocking, so
  // the time spent locked does not count against it.
  RunFor(4);
  EXPECT_EQ(look.Alpha(), 0);
  banner.SetLocked(false);
  RunFor(2);
  EXPECT_EQ(look.Alpha(), 1);
  EXPECT_EQ(banner.Notifications().size(), 1u);

  // Adds 25 messages, from "A!" to "Y!". The queue stops at 15.
  for (char name = 'A'; name < 'Z'; ++name)
    banner.AddNotification({name, '!'}, nullptr, NotificationsController::MessageType::TextIcon);
  EXPECT_EQ(banner.Notifications().size(), 15u);
}

TEST_F(MessagesTest, ABannerThatWasNeverShownStaysHiddenWhenItIsLocked) {
  auto& banner = ui.Build<NotificationsController>();
  banner.AddNotification("Welcome");
  banner.SetLocked(true);
  // Looks in ten short steps instead of once at the end, so that even a brief flash of the banner
  // is noticed.
  for (int frame = 0; frame < 10; ++frame) {
    RunFor(0.05);
    EXPECT_EQ(banner.GetComponent<CanvasGroup>()->Alpha(), 0);
  }
}

TEST_F(MessagesTest, TheBannerKeepsOffTextsAndButtons) {
  auto& banner = ui.Build<NotificationsController>();
  auto& page = ui.Build<GenericMessage>();
  banner.AddNotification("Welcome");
  RunFor(1);
  // Taken while nothing is in the way; the title is then put exactly on this spot, and the banner
  // has to leave it within a second.
  const Rect home = RectOf(banner).ScreenRect();
  Text& title = AddPart<Text>(page.Object(), "Title");
  title.SetText("A title that comes later");
  RectOf(title).SetSize({400, 40});
  title.Object().SetPosition(Vector3(home.Center(), 0));
  RunFor(1);
  EXPECT_FALSE(RectOf(banner).ScreenRect().Overlaps(RectOf(title).ScreenRect()));
}

TEST_F(MessagesTest, AnInvitationStaysForTheFingerAndLeadsThere) {
  auto& banner = ui.Build<NotificationsController>();
  bool isThere = false;
  // Unlike a plain notification, an invitation must not move when a text appears under it, because
  // the player may already be reaching for it.
  banner.AddInvitation("Eve invites you", ui::Theme::Icon("friends"), [&] { isThere = true; });
  RunFor(1.5);
  const Vector2 place = RectOf(banner).ScreenRect().Center();
  Text& title = AddPart<Text>(ui.Root(), "Title");
  title.SetText("A hint that comes later");
  title.Object().SetPosition(Vector3(place, 0));
  RunFor(1);
  // Taps the place measured before the title came. The invitation runs its action there and leaves
  // the queue.
  Hand(world).Tap(place);
  EXPECT_TRUE(isThere);
  EXPECT_TRUE(banner.Notifications().empty());
}

TEST_F(MessagesTest, AnInvitationStaysAsLongAsItStandsAndGivesOthersTheirTurns) {
  auto& banner = ui.Build<NotificationsController>();
  // The front of the queue is the message on show; an empty queue reads as an empty text.
  const auto first = [&] {
    return banner.Notifications().empty() ? "" : banner.Notifications().front().message;
  };
  bool stands = true;
  // The invitation asks this condition again and again, so changing the variable later is enough
  // to end it. The lambda refers to a local, which has to outlive the banner's use of it.
  const InvitationTerm term = {.stands = [&] { return stands; }, .lasts = true};
  banner.AddInvitation("Eve waits", ui::Theme::Icon("friends"), [] {}, term);
  RunFor(20);
  EXPECT_EQ(first(), "Eve waits");
  // The lasting invitation gives way to the new message, then comes back to the front once that
  // has had its time.
  banner.AddNotification("Saved");
  RunFor(1.5);
  EXPECT_EQ(first(), "Saved");
  RunFor(4);
  EXPECT_EQ(first(), "Eve waits");
  stands = false;
  RunFor(1);
  EXPECT_EQ(first(), "");
}

TEST_F(MessagesTest, PlainMessagesWaitForTheRewardPopup) {
  struct Hooks : ui::ScreenHooks {
    // Keeps the callback and answers true, which tells the banner that the message is taken care
    // of and must not be queued now.
    bool DeferNotification(std::function<void()> show) override { return held = show, true; }
    std::function<void()> held;
  };
  const auto hooks = std::make_shared<Hooks>();
  world.Provide<ui::ScreenHooks>(hooks);
  auto& banner = ui.Build<NotificationsController>();
  banner.AddNotification("Later");
  RunFor(1);
  EXPECT_TRUE(banner.Notifications().empty());
  hooks->held();
  EXPECT_EQ(banner.Notifications().size(), 1u);
  ui.Destroy(banner);
  // The callback outlives the banner here, so calling it must do nothing instead of reaching for
  // the destroyed object.
  hooks->held();
}

TEST_F(MessagesTest, TheStripGivesEachMessageItsTime) {
  auto& strip = ui.Build<GenericMessage>();
  strip.ShowErrorMessage("First");
  strip.ShowMessage("Second");
  RunFor(1.9);
  // Repeats of the message on show and of the one waiting. They must not be queued again, or the
  // strip would still be busy at the last check, 4.2 s after the start.
  for (const char* again : {"First", "Second", "Second"}) strip.ShowMessage(again);
  EXPECT_EQ(ui.TextOf(strip, "_message"), "First");
  EXPECT_EQ(ui.Get<Image>(strip, "_messageIcon").GetSprite(), ui::Theme::Icon("error"));
  RunFor(1);
  EXPECT_EQ(ui.TextOf(strip, "_message"), "Second");
  // The first message was an error with an icon; the plain one after it must not keep that icon.
  EXPECT_FALSE(ui.Visible(strip, "_messageIcon"));
  RunFor(1.3);
  EXPECT_FALSE(ui.Visible(strip, "_container"));
}

TEST_F(MessagesTest, FloatingTextsAreFewAndGoByThemselves) {
  auto& feedback = ui.Build<QuickMessageFeedback>();
  SceneObject& parent = ui.Root().AddChild("Parent");
  // Seven are asked for and six remain, the most that one parent shows at a time.
  for (int i = 0; i < 7; ++i) feedback.ShowMessage("+1", parent);
  EXPECT_EQ(parent.ChildCount(), 6);
  RunFor(2.1);
  feedback.ShowMessage("+1", parent);
  EXPECT_EQ(parent.ChildCount(), 1);
  // The texts hang below the parent and not below the feedback, so switching it off does not hide
  // them by itself; it has to remove them.
  feedback.SetActive(false);
  Frames();
  EXPECT_EQ(parent.ChildCount(), 0);
}

}  // namespace
