// The headers of this folder offer the server's operations to those who hold no client:
//
//   const auto clan = co_await App::GetClan(id);
//
// They do not ask whether there is a connection; a failure reaches the caller in the task.
#pragma once

#include "app/session.h"
#include "metagame/session/metagame_handler_client.h"

namespace App {

template <auto kOperation>
struct Forwarder;

template <class Result, class... Args, Result (MetagameHandlerClient::*kOperation)(Args...)>
struct Forwarder<kOperation> {
  static Result Call(Args... args) {
    return (GetMetagameHandlerClient().*kOperation)(std::forward<Args>(args)...);
  }
};

// A function with the operation's own arguments and result, that calls it on the application's
// client.
template <auto kOperation>
inline constexpr auto Forward = &Forwarder<kOperation>::Call;

}  // namespace App
