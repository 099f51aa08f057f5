/*
 * Drives the captcha window with faked pictures and prepared answers of the server, and notes in
 * outcome which callback has run. The window comes up when BotDetectorController is asked to
 * verify the player or when a battle search is refused. A test waits for the picture, sends an
 * answer and then looks for a new picture or the end. The OK button marks the steps: it can be
 * pressed once a picture is there, and is off while an answer is under way.
 */
#include "app/services.h"
#include "data/catalogue.h"
#include "data/modes/mode_data.h"
#include "engine/canvas/controls/button.h"
#include "engine/graphics/texture.h"
#include "match/captcha/bot_detector_controller.h"
#include "match/captcha/captcha_window.h"
#include "match/start_battle_controller.h"
#include "profile/local_profile.h"
#include "support/engine/fake_http.h"
#include "support/game/game_test.h"
#include "support/ui/ui_driver.h"
#include "ui/screen_manager.h"

namespace {

struct CaptchaTest : GarageTest {
  CaptchaTest() {
    http.respond = [this](const HttpRequest&) {
      return HttpResponse{.status = 200,
                          .body = broken-- > 0 ? "no picture" : Texture(8, 4).EncodePng()};
    };
  }
  void Begin() {
    // The callbacks append, so if one ran twice, or both ran, the text would match neither
    // expected word.
    App::Get<BotDetectorController>().VerifyPlayer([this] { outcome += "verified"; },
                                                   [this] { outcome += "aborted"; });
    window = world.FindFirst<CaptchaWindow>(Search::IncludeInactive);
    AwaitPicture();
  }
  void AwaitPicture() {
    ASSERT_TRUE(PlayUntil([this] { return ui.Get<Button>(window, "_okButton").Interactable(); }));
    ui.Settle();
    ui.Picture("captcha");
  }
  // The reply is prepared before the tap that asks for it. It alone decides the result, whatever
  // text is typed.
  void Send(std::string_view reply) {
    server->Answer("metagame.metagameHandler.clearBotFlag", *Json::Parse(reply));
    ui.Type(window, "_inputField", "x7");
    ui.Tap(window, "_okButton");
    EXPECT_FALSE(ui.Get<Button>(window, "_okButton").Interactable());
  }
  void ExpectEnd(std::string_view expected) {
    ASSERT_TRUE(PlayUntil([this] { return !outcome.empty(); }));
    ui.Settle();
    EXPECT_EQ(outcome, expected);
    EXPECT_FALSE(window->Active());
    EXPECT_EQ(App::ScreenManager()->Count(), 1);
  }

  FakeHttp& http = FakeHttp::Install();
  ui::Driver ui{world};
  Ref<CaptchaWindow> window;
  std::string outcome;
  int broken = 0;
};

TEST_F(CaptchaTest, ABrokenPictureAndAWrongAnswerBringAnotherAndTheRightOneGoesOn) {
  broken = 1;
  Begin();
  // One request for the broken picture and one for its replacement, which the window fetches
  // without a tap. The wrong answer below brings the third.
  ASSERT_EQ(http.requests.size(), 2u);
  EXPECT_TRUE(
      http.requests[0]->Request().url.ends_with("/captcha/" + Profile().PublicId().ToString()));
  Send(R"({"valid": false, "banned": false})");
  AwaitPicture();
  EXPECT_TRUE(ui.Visible(window, "_errorText"));
  EXPECT_EQ(http.requests.size(), 3u);
  // A valid answer counts even with banned set, so this ends as verified. The ban test has valid
  // false and ends as aborted.
  Send(R"({"valid": true, "banned": true})");
  ExpectEnd("verified");
}

TEST_F(CaptchaTest, ASearchThatIsRefusedAsABotsIsRepeatedAfterTheAnswer) {
  const std::string route = "metagame.metagameHandler.getRoomServer";
  // The refusal stays in force, so the test can only ask whether the search is sent again, not
  // whether it succeeds.
  server->On(route, [](LocalServer::Call&) { return LocalServer::Refusal{"bot", 451}; });
  App::Get<StartBattleController>().FindMatch(Catalogue::Current().Find<ModeData>("FreeForAll"));
  ASSERT_TRUE(PlayUntil([this] { return bool(window = world.FindFirst<CaptchaWindow>()); }));
  AwaitPicture();
  Settle();  // The refusal has made the client connect anew.
  // Forgets the first search, so that a call found on this route afterwards is the repeated one.
  server->ForgetReceived();
  Send(R"({"valid": true})");
  EXPECT_TRUE(PlayUntil([&] { return !server->Received(route).empty(); }));
}

TEST_F(CaptchaTest, AnAnswerThatGotLostIsNotCalledWrong) {
  Begin();
  // Only the next call is dropped, so the second answer gets through.
  server->Next("metagame.metagameHandler.clearBotFlag", LocalServer::Mishap::Drop);
  Send(R"({"valid": true})");
  AwaitPicture();
  EXPECT_FALSE(ui.Visible(window, "_errorText"));
  Settle();
  Send(R"({"valid": true})");
  ExpectEnd("verified");
}

TEST_F(CaptchaTest, ABanSendsThePlayerAway) {
  Begin();
  Send(R"({"valid": false, "banned": true})");
  ExpectEnd("aborted");
}

TEST_F(CaptchaTest, AnAnswerThatArrivesAfterTheCrossStartsNothing) {
  Begin();
  Send(R"({"valid": true})");
  ui.Tap(window, "_closeButton");
  // The wait ends early if outcome becomes anything but aborted, so it has to run out without the
  // late answer adding a word.
  EXPECT_FALSE(PlayUntil([this] { return outcome != "aborted"; }, 2));
  ExpectEnd("aborted");
}

}  // namespace
