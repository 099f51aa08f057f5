/*
 * Drives the web and loading tasks against a fake HTTP layer that records requests and answers
 * them on demand or through a respond callback. Tasks advance with the world's frames, so a test
 * makes a task, runs frames, and then reads its status, text or decoded content. Failures show up
 * as status codes or missing products, seldom as exceptions.
 */
#include "core/crypto/encodings.h"
#include "core/loading/loading_tasks.h"
#include "core/loading/web_request_task.h"
#include "core/loading/www_task.h"
#include "engine/audio/audio_clip.h"
#include "support/engine/fake_http.h"
#include "support/engine/photographer.h"
#include "support/engine/world_test.h"

namespace Framework {
namespace {

struct WebTasksTest : WorldTest {
  // Throws if no request has gone out yet, so frames must run first.
  WebRequest& Sent() { return *http.requests.at(0); }

  FakeHttp& http = FakeHttp::Install();
};

TEST_F(WebTasksTest, ASlowDownloadNeverTimesOutAndAStalledOneDoes) {
  const auto task = WebRequestTask::Get("http://host/file");
  std::vector<float> seen;
  task->OnProgress([&](WebRequestTask& self) { seen.push_back(self.Progress()); }).Send();
  Frames();
  // The parts take 150 seconds together without a timeout, because each report of progress starts
  // the wait anew. Only the 62 seconds of silence afterwards end the request.
  for (int part = 1; part <= 3; ++part) {
    world.Step(50);
    Sent().ReportDownload(part, 4);
    Frames();
  }
  EXPECT_THAT(seen, testing::ElementsAre(0, 0.25, 0.5, 0.75));
  world.Step(62);
  EXPECT_EQ(task->StatusCode(), 408);
  EXPECT_EQ(Sent().ErrorText(), "Request aborted");
  EXPECT_NO_THROW(task->Dispose());
}

TEST_F(WebTasksTest, ARaisingProgressCallbackLosesNoDownload) {
  http.respond = [](const HttpRequest& request) { return HttpResponse{200, *request.body}; };
  const auto task = MakeTask<WWWTask>("http://host/chat", WWWTask::Form{{"room", "a b"}});
  task->OnProgress([](WWWTask&) { throw Error("Broken bar"); });
  // A task that hasn't finished reports -1.
  EXPECT_EQ(task->StatusCode(), -1);
  Frames();
  EXPECT_EQ(task->StatusCode(), 200);
  // The fake server echoes the request body, which shows how the form was encoded.
  EXPECT_EQ(task->Text(), "room=a%20b");
  EXPECT_EQ(log.Count("Broken bar"), 1);
}

TEST_F(WebTasksTest, TheStatusOfAFailedFetchComesFromItsErrorText) {
  const auto missing = MakeTask<WWWTask>("http://host/a"),
             unreachable = MakeTask<WWWTask>("http://host/b");
  Frames();
  http.requests[0]->Answer({404});
  // This error text holds no status number, so the code falls back to 0, whereas the 404 answer
  // yields its own.
  http.requests[1]->Fail("Cannot connect");
  Frames();
  EXPECT_EQ(missing->StatusCode(), 404);
  EXPECT_EQ(unreachable->StatusCode(), 0);
}

TEST_F(WebTasksTest, LettingGoStopsTheDownload) {
  auto task = MakeTask<WWWTask>("http://host/a");
  Frames();
  // Dropping the last reference has to end the request that is still open.
  task.reset();
  EXPECT_TRUE(Sent().IsDone());
}

TEST_F(WebTasksTest, AFailedLoadCompletesWithoutAProduct) {
  Service<Resources>().AddFile("note.txt", "hello");
  const auto bundle = AssetBundleLoadTask::FromBytes("noise");
  const auto other = MakeTask<ResourceLoadTask<ObjectTemplate>>(LoadResourceAsync("note"));
  ASSERT_TRUE(AwaitPeer([&] { return bundle->IsFinished() && other->IsFinished(); }));
  EXPECT_FALSE(bundle->IsFaulted() || bundle->AssetBundle());
  // The resource was found, so the untyped asset exists, but it is text and not an ObjectTemplate,
  // so the typed one is null.
  EXPECT_TRUE(other->GetAsset() && !other->Asset());
  EXPECT_THROW(other->AllAssetsCast(), InvalidConversionError);
}

TEST_F(WebTasksTest, TheBodyIsDecodedAsAPictureOrASound) {
  // 16 x 16 pixels, red above blue.
  const std::string jpeg = *Crypto::FromBase64(
      "/9j/4AAQSkZJRgABAQAAAQABAAD/2wBDAAMCAgMCAgMDAwMEAwMEBQgFBQQEBQoHBwYIDAoMDAsKCwsN"
      "DhIQDQ4RDgsLEBYQERMUFRUVDA8XGBYUGBIUFRT/2wBDAQMEBAUEBQkFBQkUDQsNFBQUFBQUFBQUFBQU"
      "FBQUFBQUFBQUFBQUFBQUFBQUFBQUFBQUFBQUFBQUFBQUFBQUFBT/wAARCAAQABADAREAAhEBAxEB/8QA"
      "FgABAQEAAAAAAAAAAAAAAAAAAAcI/8QAFBABAAAAAAAAAAAAAAAAAAAAAP/EABYBAQEBAAAAAAAAAAAA"
      "AAAAAAAJB//EABQRAQAAAAAAAAAAAAAAAAAAAAD/2gAMAwEAAhEDEQA/AM6MMVTAQJcZHQB//9k=");
  http.respond = [](const HttpRequest& request) { return HttpResponse{200, *request.body}; };
  const auto echo = [&](std::string body) {
    const auto task = MakeTask<WWWTask>("http://host/file", std::move(body));
    Frames(2);
    return task;
  };
  Texture texture(1, 1);
  // The cuts fall within the first marker bytes, within the header and just before the end. The
  // texture must keep its width of 1 each time, so a picture that is broken off late may not
  // replace it either.
  for (const size_t cut : {size_t{3}, size_t{100}, jpeg.size() - 8}) {
    echo(jpeg.substr(0, cut))->LoadImageIntoTexture(texture);
    EXPECT_EQ(texture.Width(), 1);
  }
  echo(jpeg)->LoadImageIntoTexture(texture);
  // Row 0 is the bottom one, so the red upper half is found at y = 15. The tolerance of 8 allows
  // for JPEG loss.
  EXPECT_THAT(texture.GetPixel(8, 15), LooksLike(0xFF0000, 8));
  EXPECT_THAT(texture.GetPixel(8, 0), LooksLike(0x0000FF, 8));

  const auto sound = echo(R"({"tones": [{"length": 0.5}]})");
  EXPECT_NEAR(sound->GetAudioClip()->Length(), 0.5, 0.01);
  EXPECT_FALSE(sound->GetAudioClipCompressed(false, AudioType::Wav));
  EXPECT_FALSE(sound->Texture());
}

}  // namespace
}  // namespace Framework
