// The game's one client of the metagame server. Nearly every operation is one row:
//
//   Reply<TeamLobby> MetagameHandlerClient::GetTeams(int tier) {
//     return Call<TeamLobby>({.route = "metagame.teamHandler.getTeams", .keys = {{"tier", tier}},
//                             .turn = Turn::Queued, .raises = true});
//   }
//
// A request goes through these steps; the first three happen inside the call:
//   1. The envelope: the access token and the user's id. Without a user the task is faulted.
//   2. A queued request draws its ticket for the profile lock, and waits for its turn.
//   3. It is sent; again after 10 seconds while retries are left.
//   4. No answer, or a "code" from 400 up, is a failure: `ProfileUpdateFailed` if the row says so.
//   5. The result is read and applied. A malformed answer faults the task.
//   6. The turn is given up, and only then does the task finish.
#pragma once

#include "core/tasks/lock.h"
#include "metagame/link/network_state.h"
#include "metagame/records/fwd.h"
#include "metagame/session/connection_result.h"
#include "metagame/session/request.h"
#include "metagame/session/request_task.h"
#include "metagame/session/user.h"

class AppEnvironment;
namespace MetagameLink::Client {
class LinkClient;
}
namespace HandlerResponses {
struct MetagameFile;
}

// The task of an operation that answers with a record: null when the request failed.
template <class Record>
using Reply = TaskPtr<std::shared_ptr<Record>>;

class MetagameHandlerClient final : public Component {
 public:
  using IUser = MetagameUser;
  using Request = MetagameRequest;
  using Response = MetagameResponse;

  // A connection was lost; not raised for `Disconnect`. The data is null but for a kick.
  Event<DisconnectReason, const Json&> EventServerDisconnected;
  Event<const std::string&, const Json&> EventPushReceived;
  // With the route of a request that was to change or load the profile.
  Event<const std::string&> ProfileUpdateFailed;
  Event<const std::string&> PointBuySuccedd;
  // `Disconnect` takes the chat down too; the text is the reason to give it.
  Event<const std::string&> ChatMustDisconnect;

  // The connection (connection.cpp).
  TaskPtr<ConnectionResult> Connect(const AppEnvironment& env);
  void Disconnect();
  bool IsConnected() const { return _connected; }
  // A connect, a request or the fetch of the game data is under way.
  bool AwaitsServer() const { return _tasksUnderWay > 0; }
  void RegisterForPush(const std::string& route);
  void ConsumePushes();

  // What the handshake told.
  const ::ChatHostInfo& ChatHostInfo() const { return _chatHostInfo; }
  std::string MetagameServerHttpUrl() const;
  std::string BuildMetagameServerHttpUrl(std::string_view path) const;
  std::string BuildCaptchaHttpUrl() const;
  DateTime ServerTime() const;
  DateTime ToServerTime(DateTime deviceTime) const;
  DateTime FromServerTime(DateTime serverTime) const;

  // Null before the first connect, and a null user from each connect until the owner sets the
  // profile.
  IUser* User() const { return _user.get(); }
  void SetUser(std::shared_ptr<IUser> user) { _user = std::move(user); }

  // For the log: the text without the access token and the private id.
  std::string WithoutSecrets(std::string text) const;

  // Bodies (envelope.cpp). Those with an id raise an object-disposed error when there is no user.
  Json CreateMessage() const;
  Json CreateUserIdMessage(std::string_view key) const { return CreateUserIdMessage(false, key); }
  Json CreateUserIdMessage(bool usePublicId, std::string_view key) const;
  Json CreateUserIdChampionshipMessage(UniqueId championshipId) const;

  // The result is a record, which `apply` sees first; null after a failure, or for a null member.
  template <class Record>
  Reply<Record> Call(Request request, std::function<void(Record&)> apply = {});
  // The result is a value, or its type's default after a failure. `CallFor<Json>` is the raw
  // answer.
  template <class T>
  TaskPtr<T> CallFor(Request request);
  // The result is whether it succeeded.
  TaskPtr<bool> CallOk(Request request, std::function<void()> apply = {});
  // `conclude` makes the result, of a failure too.
  template <class T>
  TaskPtr<T> CallWith(Request request, std::function<T(const Response&)> conclude);

  // The game data (game_data/fetch.cpp): nothing when the server's is the one that this build has.
  TaskPtr<HandlerResponses::MetagameFile> GetMetagameInfo(const AppEnvironment& env);

  // The operations. Their bodies are in app/requests/operations/.

  // Players (users.cpp). Without an answer the first two are faulted, and so is a refused creation.
  TaskPtr<UniqueId> CreateUser();
  Reply<HandlerResponses::UserProfile> GetUserProfile(UniqueId userId);
  Reply<HandlerResponses::UserProfile> GetPublicUserProfile(UniqueId publicId);

 private:
  using NetWorkState = MetagameLink::Client::NetWorkState;

  void OnFrame() override;
  void OnPause(bool paused) override;
  void OnDestroyed() override;

  RoutineOf<ConnectionResult> ConnectTask(AppEnvironment env);
  RoutineOf<std::optional<ConnectorConnectionResult>> Knock(AppEnvironment env, std::string host);
  void BeginSession(ConnectorConnectionResult answer);
  void ReportDisconnection();
  void CountUntilFinished(Framework::Task<>& task);

  TaskPtr<> StartExchange(Request request, std::function<void(const Response&)> conclude);
  Routine Exchange(Request request, std::function<void(const Response&)> conclude);
  Json CreateBody(UserKey user, Json::Object keys) const;
  bool Succeeded(const Json& answer) const;

  RoutineOf<HandlerResponses::MetagameFile> GetMetagameInfoTask(AppEnvironment env);

  std::shared_ptr<MetagameLink::Client::LinkClient> _client;
  NetWorkState _currentState = NetWorkState::CLOSED;
  Json _currentStateData;
  std::weak_ptr<Framework::Task<>> _connecting;
  bool _connected = false;
  int _tasksUnderWay = 0;
  std::vector<std::pair<std::string, Json>> _pushes;

  std::shared_ptr<IUser> _user;
  Framework::Lock _profileLock;
  std::string _signInId, _accessToken, _serverMetagameHash;
  NetworkAddress _httpAddress;
  ::ChatHostInfo _chatHostInfo;
};

template <class T>
TaskPtr<T> MetagameHandlerClient::CallWith(Request request,
                                           std::function<T(const Response&)> conclude) {
  auto task = Framework::MakeTask<RequestTask<T>>();
  task->Follow(StartExchange(std::move(request),
                             [task, conclude = std::move(conclude)](const Response& response) {
                               task->value = conclude(response);
                             }));
  return task;
}

template <class T>
TaskPtr<T> MetagameHandlerClient::CallFor(Request request) {
  auto conclude = [member = request.member](const Response& response) {
    return response.succeeded ? response.Read<T>(member) : T{};
  };
  return CallWith<T>(std::move(request), std::move(conclude));
}

template <class Record>
Reply<Record> MetagameHandlerClient::Call(Request request, std::function<void(Record&)> apply) {
  using Result = std::shared_ptr<Record>;
  auto conclude = [member = request.member, apply = std::move(apply)](const Response& response) {
    Result record = response.succeeded ? response.Read<Result>(member) : nullptr;
    if (record && apply) apply(*record);
    return record;
  };
  return CallWith<Result>(std::move(request), std::move(conclude));
}
