/*
 * Checks how the client picks its game data: the built-in set, a cached download or a fresh one
 * from the content host or, failing that, the game server. Each fetch connects first, since the
 * handshake may announce the hash of the wanted version. The hash kept in the settings also names
 * the cache file, so the tests compare the two after a fetch. A download that fails or cannot be
 * read must leave both as they were.
 */
#include "core/crypto/aes.h"
#include "core/save/save_file.h"
#include "engine/storage/files.h"
#include "engine/storage/settings.h"
#include "metagame/game_data/metagame_file.h"
#include "metagame/records/game_data/document.h"
#include "support/engine/fake_http.h"
#include "support/metagame/server_test.h"

namespace {

using testing::ElementsAre;
using testing::HasSubstr;

constexpr char kHashRoute[] = "metagame.metagameHandler.getMetadataHash";

// The doubled braces are how fmt writes single ones, so Document(1) starts with {"game":
// {"minVersion": 1}.
std::string Document(int version) {
  return fmt::format(R"({{"game": {{"minVersion": {}}}, "battle": {{}}, "store": {{}}}})", version);
}

std::string Enciphered(std::string_view text) {
  return AesTool::Encrypt(text, "#pL4mX8sVb2nC#Qd", "5381729046152837").value();
}

// Wraps an enciphered document together with a hash of its own, which takes the place of the
// announced one when the download is saved.
std::string Envelope(std::string_view hash, std::string_view document) {
  return Json(Json::Object{{"shasum", hash}, {"metagameJson", Enciphered(document)}}).ToString();
}

class GameDataTest : public ConnectedTest {
 protected:
  // The version of the fetched document, "built in", or the fault.
  std::string Fetch(const AppEnvironment& env) {
    EXPECT_EQ(Connect(), ConnectionResult::Success);
    const auto task = Await(client.GetMetagameInfo(env));
    if (task->IsFaulted()) return task->Exception().Message();
    const auto& [document, requiresInject, hash] = task->Result();
    // A document comes back exactly when it has to be injected; for the built-in version the
    // pointer is null.
    EXPECT_EQ(requiresInject, document != nullptr);
    return document ? std::to_string(document->game.minVersion) : "built in";
  }
  std::string Fetch() { return Fetch(Env()); }
  // The hash has to be set before Fetch, because the handshake that delivers it takes place
  // inside.
  std::string FetchAnnounced(std::string_view hash) {
    server->NextHandshake(Json::Object{{"metagameHash", hash}});
    return Fetch();
  }
  std::string SavedHash() { return Service<Settings>().GetString("MetagameInfoSumSaveKey"); }
  std::vector<std::string> CachedFiles() {
    std::vector<std::string> names;
    for (const auto& entry : std::filesystem::directory_iterator(cache))
      names.push_back(entry.path().filename());
    return names;
  }

  const std::filesystem::path cache = Service<Folders>().cache;
};

TEST_F(GameDataTest, NothingIsFetchedForTheBuiltInVersion) {
  EXPECT_EQ(Fetch(), "built in");
  // With the built-in hash equal to the announced one there is nothing to download. The hash route
  // still counts one call afterwards, from the first fetch, so an announced hash spares the client
  // that question.
  GameDataSettings::Data().metagameHash = "abc";
  EXPECT_EQ(FetchAnnounced("abc"), "built in");
  EXPECT_EQ(server->Received(kHashRoute).size(), 1);

  server->Next(kHashRoute, Mishap::Refuse);
  EXPECT_EQ(Fetch(), "[Metagame] Failed to get the metagame hash");
}

TEST_F(GameDataTest, ADownloadIsCachedUntilTheNextVersion) {
  server->Publish(Document(1));
  EXPECT_EQ(Fetch(), "1");
  EXPECT_EQ(ZRV::Core::SaveFile(SavedHash(), cache).Read("data_cube"), Document(1));
  EXPECT_EQ(Fetch(), "1");
  // The second fetch was answered from the cache file, so the download is logged once for two
  // fetches.
  EXPECT_EQ(log.Count("download required"), 1);
  EXPECT_EQ(log.Count("Using backup"), 0);

  server->Publish(Document(2));
  // A default environment sends the client to the backup download. The list of files then holds
  // the new hash alone, so the file of version 1 is gone.
  EXPECT_EQ(Fetch(AppEnvironment()), "2");
  EXPECT_EQ(log.Count("Using backup"), 1);
  EXPECT_THAT(CachedFiles(), ElementsAre(SavedHash()));
}

TEST_F(GameDataTest, ABadCacheIsDownloadedAgain) {
  server->Publish(Document(1));
  ASSERT_EQ(Fetch(), "1");
  const ZRV::Core::SaveFile file(SavedHash(), cache);
  // Four kinds of damage: no file, a file that is no save file, an empty document, and valid JSON
  // with text where a number belongs. With the first download they make the five counted below.
  const std::function<void()> damages[] = {
      [&] { file.Delete(); }, [&] { WriteFile(file.FullPath(), "garbage").value(); },
      [&] { file.Write("data_cube", "").value(); },
      [&] {
        file.Write("data_cube", R"({"game": {"minVersion": "x"}, "battle": {}, "store": {}})")
            .value();
      }};
  for (const auto& damage : damages) {
    damage();
    EXPECT_EQ(Fetch(), "1");
  }
  EXPECT_EQ(log.Count("download required"), 5);
}

TEST_F(GameDataTest, OnlyGoodDownloadsReplaceTheCache) {
  const HttpResponse down{.status = 503};
  // Each row gives the content host's answer, the game server's answer, the expected result and
  // the hash that stays saved. In the second row "new" is announced, but the envelope carries
  // "own", so "own" is saved. In the failing rows "old" stays.
  const struct {
    HttpResponse contentHost, server;
    std::string outcome, savedHash;
  } cases[] = {
      {{.body = Enciphered(Document(2))}, down, "2", "new"},
      {{.body = Enciphered(Envelope("own", Document(3)))}, down, "3", "own"},
      {down, {.body = Document(4)}, "4", "new"},
      {down, {.body = Envelope("own", Document(5))}, "5", "own"},
      {down, down, "[Metagame] backup download also failed", "old"},
      {down, {.status = 204}, "[Metagame] backup download also failed", "old"},
      {down, {.body = R"({"error": "log in first"})"}, "no section", "old"},
      {down, {.body = "<html>"}, "Invalid JSON", "old"},
      {down, {.body = Envelope("../own", Document(6))}, "not a plain name", "old"},
  };
  FakeHttp& http = FakeHttp::Install();
  for (const auto& row : cases) {
    // Puts version 1 under "old" in place before each row, so a failed download has something to
    // leave alone.
    http.respond = [](const HttpRequest&) { return HttpResponse{.body = Enciphered(Document(1))}; };
    ASSERT_EQ(FetchAnnounced("old"), "1");
    http.respond = [&](const HttpRequest& request) {
      // The content host is asked for the announced hash under /config/; any other request counts
      // as one to the game server.
      return request.url.ends_with("/config/new") ? row.contentHost : row.server;
    };
    EXPECT_THAT(FetchAnnounced("new"), HasSubstr(row.outcome));
    EXPECT_EQ(SavedHash(), row.savedHash);
    EXPECT_THAT(CachedFiles(), ElementsAre(row.savedHash));
  }
}

TEST_F(GameDataTest, AHashIsNeverAPath) {
  FakeHttp& http = FakeHttp::Install();
  // A hash becomes part of a file name and an address, so a path, a query mark and a name of 129
  // letters are refused before any request goes out.
  for (const std::string& hash : {std::string("../x"), std::string("a?b"), std::string(129, 'a')}) {
    EXPECT_THAT(FetchAnnounced(hash), HasSubstr("not a plain name"));
  }
  EXPECT_TRUE(http.requests.empty());
}

}  // namespace
