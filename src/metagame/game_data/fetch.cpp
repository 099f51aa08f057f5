// How `MetagameHandlerClient` gets the server's game data: not at all when the definitions hold
// that version, else from the cache, the content host or the server itself, the first that has it.
#include <future>

#include "core/device/region.h"
#include "core/save/save_file.h"
#include "engine/net/web_request.h"
#include "engine/storage/files.h"
#include "engine/storage/settings.h"
#include "metagame/game_data/game_data_store.h"
#include "metagame/game_data/local_config.h"
#include "metagame/session/metagame_handler_client.h"
#include "platform/environment/app_environment.h"

namespace {

using HandlerResponses::MetagameFile;
using ZRV::Core::SaveFile;

constexpr std::string_view kSavedHashKey = "MetagameInfoSumSaveKey";

// If the routine is stopped meanwhile, it waits for the work to end first.
template <class Work>
RoutineOf<std::invoke_result_t<Work>> OnWorker(Work work) {
  auto result = std::async(std::launch::async, std::move(work));
  co_await WaitUntil{
      [&] { return result.wait_for(std::chrono::seconds(0)) == std::future_status::ready; }};
  co_return result.get();
}

template <class T>
T OrRaise(Expected<T> result) {
  if (!result) throw Error(std::move(result.error()));
  if constexpr (!std::is_void_v<T>) return std::move(*result);
}

std::shared_ptr<WebRequest> Get(std::string url) {
  return WebRequest::Fetch({.url = std::move(url), .headers = {{"Accept-Encoding", "gzip"}}});
}

RoutineOf<std::optional<GameData>> FromCache(GameDataStore store, std::string hash) {
  if (Service<Settings>().GetString(kSavedHashKey) != hash ||
      !SaveFile(hash, store.folder).Exists())
    co_return std::nullopt;
  Expected<GameData> data = co_await OnWorker([&] { return store.ReadCache(hash); });
  if (data) co_return std::move(*data);
  Log::Warning("[Metagame] File read exception {}", data.error());
  co_return std::nullopt;
}

// Empty if the host does not have the file.
RoutineOf<std::string> FromContentHost(GameDataStore store, std::string url) {
  const auto request = co_await Get(url);
  if (request->Succeeded())
    co_return OrRaise(co_await OnWorker([&] { return store.Decrypt(request->Response().body); }));
  Log::Warning("[Metagame] CDN download failed: {}", request->ErrorText());
  co_return "";
}

RoutineOf<std::string> FromServer(std::string url) {
  Log::Warning("[Metagame] Using backup (fallback)");
  const auto request = co_await Get(url);
  if (!request->Succeeded() || request->Response().status != 200)
    throw Error("[Metagame] backup download also failed");
  co_return request->Response().body;
}

// The old cached file is deleted only when the new one has been written.
void Remember(const std::string& hash, const std::filesystem::path& folder) {
  Settings& settings = Service<Settings>();
  const std::string old = settings.GetString(kSavedHashKey);
  settings.SetString(kSavedHashKey, hash);
  settings.Save();
  if (old != hash) SaveFile(old, folder).Delete();
}

}  // namespace

TaskPtr<MetagameFile> MetagameHandlerClient::GetMetagameInfo(const AppEnvironment& env) {
  const TaskPtr<MetagameFile> task = StartNetworkTask(*this, GetMetagameInfoTask(env));
  CountUntilFinished(*task);
  return task;
}

RoutineOf<MetagameFile> MetagameHandlerClient::GetMetagameInfoTask(AppEnvironment env) {
  co_await LocalConfig::Fetch(MetagameServerHttpUrl());
  if (_serverMetagameHash.empty()) {
    auto conclude = [](const Response& response) {
      if (!response.succeeded) throw Error("[Metagame] Failed to get the metagame hash");
      return response.body["shasum"].AsString();
    };
    const auto asked = co_await CallWith<std::string>(
        {.route = "metagame.metagameHandler.getMetadataHash", .user = UserKey::None}, conclude);
    if (asked->IsFaulted()) asked->Exception().Rethrow();
    _serverMetagameHash = asked->Result();
  }

  const GameDataStore store{GameDataSettings::Data(), Service<Folders>().cache};
  const std::string hash = _serverMetagameHash;
  // If the server names no game data, it uses the data that ships with this build.
  if (hash.empty() || hash == store.settings.metagameHash) {
    Log::Info("[Metagame] Files match {}", hash);
    co_return MetagameFile{};
  }
  OrRaise(GameData::CheckHash(hash));
  Log::Info("[Metagame] Files don't match, app: {} != server: {}", store.settings.metagameHash,
            hash);

  if (std::optional<GameData> cached = co_await FromCache(store, hash)) {
    Log::Info("[Metagame] Up to date, returning last saved file");
    co_return MetagameFile{cached->document, true, hash};
  }

  Log::Info("[Metagame] Obsolete, download required");
  const std::string host = env.MetagameRepositoryLocalizedHost().GetHost(ZRV::Region::Id());
  std::string text;
  if (!host.empty()) text = co_await FromContentHost(store, host + hash);
  if (text.empty()) text = co_await FromServer(BuildMetagameServerHttpUrl("/metadata"));

  Log::Info("[Metagame] Updating local file");
  const auto [data, cached] =
      OrRaise(co_await OnWorker([&] { return store.Take(std::move(text), hash); }));
  _serverMetagameHash = data.hash;
  // If the disk is full, the data can't be cached and must be downloaded again at the next start.
  // But this run can still use it.
  cached ? Remember(data.hash, store.folder)
         : Log::Warning("[Metagame] Cannot cache the file: {}", cached.error());
  co_return MetagameFile{data.document, true, data.hash};
}
