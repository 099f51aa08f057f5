/*
 * Asks the server whether a nickname is in use, and reads the answer from the boolean `taken`.
 */
#include "app/requests/accounts.h"

#include "app/session.h"

TaskPtr<bool> App::IsUserNameTaken(std::string_view name) {
  return GetMetagameHandlerClient().CallFor<bool>({.route = "metagame.userHandler.isNicknameTaken",
                                                   .keys = {{"name", name}},
                                                   .member = "taken"});
}
