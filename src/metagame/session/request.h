// One row of a request table, and what comes back for it.
#pragma once

#include <functional>
#include <optional>
#include <string>

#include "engine/fields/mapping.h"
#include "metagame/records/common/error.h"

// Which key, after the access token, tells the server who asks.
enum class UserKey {
  UserId,         // The private id as "userId".
  Uid,            // The private id as "uid".
  PublicId,       // The public id as "userId".
  NamedPublicId,  // The public id as "publicId".
  None,
};

// Requests that change the profile reach the server one at a time, in the order of their calls.
enum class Turn {
  Free,         // Sent at once.
  Queued,       // The envelope is made at the call.
  QueuedFirst,  // The envelope is made when it is the request's turn.
};

struct MetagameRequest {
  std::string route;
  // They follow the envelope, in this order.
  Json::Object keys;
  UserKey user = UserKey::UserId;
  Turn turn = Turn::Free;
  // Whether a failure raises `ProfileUpdateFailed`.
  bool raises = false;
  // The member of the answer that is the result; without one, the whole answer is.
  std::string member;
  int retries = 1;
  // Runs just before sending, for keys that must be read that late. After false nothing is sent or
  // raised, and the result is its type's default.
  std::function<bool(Json& body)> late;
};

struct MetagameResponse {
  // The answer, or one member of it, as a T. Raises a format error for what is missing or
  // malformed.
  template <class T>
  T Read(std::string_view member = {}) const {
    T value{};
    ReadInto(TypeOf<T>(), &value, member);
    return value;
  }
  // The server's refusal; none without an answer, or when it has no "error".
  std::optional<HandlerResponses::Error> DeserializeError() const;

  std::string route;
  // Null when no answer came.
  Json body;
  bool succeeded = false;

 private:
  void ReadInto(const Type& type, void* value, std::string_view member) const;
};
