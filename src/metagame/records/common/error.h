#pragma once

#include "engine/base/enum_names.h"
#include "metagame/records/record.h"

enum class HandlerErrorCode {
  UrInvalidToken = 444,
  UrNoAccountAssociated,
  TanksAccountAlreadySynced,
  UrFBAccountAlreadyAssociated,
  UrGCAccountAlreadyAssociated,
  MissingFields,
  TournamentNotFound,
  BotFlag,
};
template <>
inline constexpr engine::EnumRange engine::kEnumRange<HandlerErrorCode>{444, 451};

namespace HandlerResponses {

// The answer to any request that the server refuses.
struct Error {
  struct Payload {
    std::string code;
    FIELDS(code)
  };

  bool Empty() const { return !error; }
  bool HasError(std::string_view text) const { return error && error->contains(text); }
  bool HasCustomError(int custom) const {
    return payload && payload->code == std::to_string(custom);
  }
  bool HasCustomError(HandlerErrorCode custom) const {
    return HasCustomError(static_cast<int>(custom));
  }
  // The server's profile differs from ours: it is time to load it again.
  bool IsMismatch() const { return HasError("mismatch"); }

  std::optional<std::string> error;
  int64_t code = 0;
  std::optional<Payload> payload;
  FIELDS(error, code, payload)
};

}  // namespace HandlerResponses
