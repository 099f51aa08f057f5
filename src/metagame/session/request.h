// The description of one request to the metagame server, and of its answer.
#pragma once

#include <functional>
#include <optional>
#include <string>

#include "engine/fields/mapping.h"
#include "metagame/records/common/error.h"

// Which id the body carries after the access token, and under which key.
enum class UserKey {
  UserId,         // The private id as "userId".
  Uid,            // The private id as "uid".
  PublicId,       // The public id as "userId".
  NamedPublicId,  // The public id as "publicId".
  None,
};

// Whether a request waits for the profile lock. Queued requests reach the server one at a time, in
// the order of their calls; only what each connect fetches lets the others go first
// (request_queue.h).
enum class Turn {
  Free,         // Sent at once.
  Queued,       // The token and the id are read at the call.
  QueuedFirst,  // The token and the id are read when the lock is granted.
};

struct MetagameRequest {
  std::string route;
  // These follow the token and the id in the body, in this order.
  Json::Object keys;
  UserKey user = UserKey::UserId;
  Turn turn = Turn::Free;
  // Whether a failure raises `ProfileUpdateFailed`.
  bool raises = false;
  // The member of the answer that holds the result. If empty, the whole answer is the result.
  std::string member;
  int retries = 1;
  // Runs just before sending, to add keys that must not be read earlier. If it returns false,
  // nothing is sent or raised, and the result is its type's default.
  std::function<bool(Json& body)> late;
};

struct MetagameResponse {
  // Reads the whole answer, or one member of it. Throws `FormatError` if that is missing or
  // malformed.
  template <class T>
  T Read(std::string_view member = {}) const {
    T value{};
    ReadInto(TypeOf<T>(), &value, member);
    return value;
  }
  // The same for a record, which is null if the member is null.
  template <class Record>
  std::shared_ptr<Record> ReadRecord(std::string_view member = {}) const {
    return Read<std::shared_ptr<Record>>(member);
  }
  // For a member that a successful answer may lack; the record is then null.
  template <class Record>
  std::shared_ptr<Record> ReadIfThere(std::string_view member) const {
    return body.Contains(member) ? ReadRecord<Record>(member) : nullptr;
  }
  // Reads all members of the answer except its "code".
  template <class T>
  std::shared_ptr<TextMap<T>> ReadMap() const {
    const auto map = std::make_shared<TextMap<T>>();
    for (const auto& [name, value] : body.Members()) {
      if (name != "code") (*map)[name] = Read<T>(name);
    }
    return map;
  }
  // The server's refusal. There is none if no answer came, or if it has no "error".
  std::optional<HandlerResponses::Error> DeserializeError() const;

  std::string route;
  // Null when no answer came.
  Json body;
  bool succeeded = false;

 private:
  void ReadInto(const Type& type, void* value, std::string_view member) const;
};
