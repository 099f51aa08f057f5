// The headers of this folder offer operations of the metagame client as functions of `App`:
//
//   const auto clan = co_await App::GetClan(id);
//
// They do not check the connection first. The returned task tells whether the request failed.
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

// A function that calls the operation on the application's client, with the same arguments and
// result.
template <auto kOperation>
inline constexpr auto Forward = &Forwarder<kOperation>::Call;

}  // namespace App
