// The way of one request through `MetagameHandlerClient`.
#include "engine/base/strings.h"
#include "engine/world/world.h"
#include "metagame/link/link_client.h"
#include "metagame/session/answer_log.h"
#include "metagame/session/metagame_handler_client.h"
#include "metagame/session/request_queue.h"

Json MetagameHandlerClient::CreateMessage() const {
  Json message = Json::Object{};
  // While there is no token the key is left out, not sent empty.
  if (!_accessToken.empty()) message.Set("accessToken", _accessToken);
  return message;
}

Json MetagameHandlerClient::CreateUserIdMessage(bool usePublicId, std::string_view key) const {
  if (!_user) throw ObjectDisposedError("MetagameHandlerClient: User is null");
  if (_user->Id().IsEmpty()) throw ObjectDisposedError("MetagameHandlerClient: User is Empty");
  Json message = CreateMessage();
  message.Set(key, usePublicId ? _user->PublicId() : _user->Id());
  return message;
}

Json MetagameHandlerClient::CreateUserIdChampionshipMessage(UniqueId championshipId) const {
  return CreateBody(UserKey::UserId, {{"championshipId", championshipId}});
}

// `user` picks both the id and its key: `PublicId` sends the public id as "userId",
// `NamedPublicId` sends it as "publicId", and `Uid` sends the private id as "uid". Only `None`
// works without a signed-in user.
Json MetagameHandlerClient::CreateBody(UserKey user, Json::Object keys) const {
  const bool isPublic = user == UserKey::PublicId || user == UserKey::NamedPublicId;
  const auto idKey = user == UserKey::Uid             ? "uid"
                     : user == UserKey::NamedPublicId ? "publicId"
                                                      : "userId";
  Json body = user == UserKey::None ? CreateMessage() : CreateUserIdMessage(isPublic, idKey);
  for (auto& [key, value] : keys) body.Set(key, std::move(value));
  return body;
}

const MetagameUser& MetagameHandlerClient::Asker() const {
  // Static, because the caller gets a reference that must outlive this call.
  static const User::NullUser kNobody;
  if (_user) return *_user;
  return kNobody;
}

TaskPtr<bool> MetagameHandlerClient::CallOk(Request request, std::function<void()> apply) {
  return CallOk(std::move(request), [apply = std::move(apply)](const Response&) {
    if (apply) apply();
  });
}

// `apply` must not be empty here, since it is called unchecked after a success. The overload above
// may get an empty callback because its wrapper checks it.
TaskPtr<bool> MetagameHandlerClient::CallOk(Request request,
                                            std::function<void(const Response&)> apply) {
  return CallWith<bool>(std::move(request), [apply = std::move(apply)](const Response& response) {
    if (response.succeeded) apply(response);
    return response.succeeded;
  });
}

TaskPtr<bool> MetagameHandlerClient::ReportChange(std::string route, Json::Object keys,
                                                  std::function<void()> apply) {
  return CallOk(
      {.route = std::move(route), .keys = std::move(keys), .turn = Turn::Queued, .raises = true},
      std::move(apply));
}

TaskPtr<> MetagameHandlerClient::StartExchange(Request request,
                                               std::function<void(const Response&)> conclude) {
  const TaskPtr<> task = StartTask(*this, Exchange(std::move(request), std::move(conclude)));
  CountUntilFinished(*task);
  return task;
}

Routine MetagameHandlerClient::Exchange(Request request,
                                        std::function<void(const Response&)> conclude) {
  // If the client has reconnected while the request waited for its turn, the request is dropped
  // like those that were lost with the old connection. On the new one it would arrive before the
  // handshake, and have to wait for its retry.
  const auto client = _client;
  Json body;
  // The turns live until the routine ends, so they are still held while the answer is awaited and
  // `conclude` runs. The next queued request therefore starts after this result is applied.
  std::shared_ptr<Framework::Lock::Task> laterTurn, fetchTurn, turn;
  // Built before any wait, so a missing user faults the task before it joins a queue. For
  // `QueuedFirst` the body is still null here.
  if (request.turn != Turn::QueuedFirst) body = CreateBody(request.user, std::move(request.keys));
  if (request.turn != Turn::Free && RequestQueue::IsFetchOfConnect(request.route, body)) {
    RequestQueue& queue = Service<RequestQueue>();
    // A request from before a reconnect gives up its turn at once, so that others don't wait for
    // its answer.
    const auto granted = [&](const std::shared_ptr<Framework::Lock::Task>& ticket) {
      return WaitWhile([this, client, ticket] { return client == _client && ticket->Step(); });
    };
    const auto waits = std::make_shared<bool>(true);
    queue.newestWaits = waits;
    const bool isNeededSoon = RequestQueue::IsNeededSoon(request.route);
    RequestQueue::Lane& lane = queue.NextLane(isNeededSoon);
    // A fetch that is not needed soon passes two locks and keeps both. So only one such fetch per
    // lane stands in the line for `fetches`, and an urgent one has at most that one of them ahead.
    if (!isNeededSoon) co_await granted(laterTurn = lane.laterFetches.GetWaitTask());
    co_await granted(fetchTurn = lane.fetches.GetWaitTask());
    *waits = false;
    if (client == _client) {
      turn = _fetchesTurn.lock();
      // The first fetch takes a ticket for the profile lock, and others share it while one of them
      // holds it. If A, B and C share a ticket, a queued request behind them is sent after the
      // last of the three ends.
      if (!turn) _fetchesTurn = turn = _profileLock.GetWaitTask();
      co_await granted(turn);
    }
  } else if (request.turn != Turn::Free) {
    const auto waiting = Service<RequestQueue>().waiting;
    // This only forgets the shared ticket. Fetches that hold it keep it, and this request waits
    // behind them.
    _fetchesTurn.reset();  // Later fetches must wait for this request.
    turn = co_await _profileLock.GetWaitTask();
  }
  // The requests ahead have finished, so the body gets the token and the user as they are now.
  if (request.turn == Turn::QueuedFirst) body = CreateBody(request.user, std::move(request.keys));
  // A refusal ends the routine before anything is sent, and `conclude` does not run.
  if (request.late && !request.late(body)) co_return;

  Response response{.route = std::move(request.route)};
  if (client) {
    const auto answer = Framework::MakeTask<Framework::ActionTask<Json>>();
    auto complete = [answer](std::optional<Json> json) {
      answer->Complete(std::move(json).value_or(Json()));
    };
    client->request(response.route, std::move(body), complete, request.retries);
    co_await answer;
    response.body = std::move(answer->Result());
  }

  // A request from before a reconnect is not counted, nor is one whose connection is already known
  // to be lost.
  if (response.body.IsNull() && _connected && client == _client) ++_lostAnswers;
  response.succeeded = Succeeded(response.body);
  LogAnswer(*this, response);
  // A failure left over from an old client stays silent, as the application answers this event by
  // reconnecting.
  if (!response.succeeded && request.raises && client == _client)
    ProfileUpdateFailed.Raise(response.route);
  conclude(response);
}

// An answer without a "code" is a success. A code of 399 still succeeds and 400 fails, while one
// that is not an integer throws, which faults the task before `conclude` runs.
bool MetagameHandlerClient::Succeeded(const Json& answer) const {
  if (answer.IsNull()) return false;
  const Json* code = answer.Find("code");
  if (!code) return true;
  if (!code->IsInteger()) throw FormatError("The \"code\" of an answer is not an integer");
  if (code->AsInt64() <= 399) return true;

  const Json& error = answer["error"];
  Log::Warning("Failed: {}", WithoutSecrets(error.IsString() || error.IsNull() ? error.AsString()
                                                                               : error.ToString()));
  return false;
}

// A server's complaint may quote what it was sent.
std::string MetagameHandlerClient::WithoutSecrets(std::string text) const {
  for (const std::string& secret : {_accessToken, _signInId, _user ? _user->Id().ToString() : ""}) {
    if (!secret.empty()) text = Replace(text, secret, "***");
  }
  return text;
}

// False means that the error is of another kind and nothing was logged, so the caller still has to
// deal with it.
bool LogIfDisconnection(const Fault& error) {
  if (!error.Is<TimeoutError>() && !error.Is<ObjectDisposedError>()) return false;
  Log::Warning("Network disconnected: {}", error.Message());
  return true;
}
