#pragma once

#include "client/options.h"
#include "local_server/server.h"

// Makes the server that the options name the current world's environment, and chooses the login
// id. When they name none, the local server starts: it runs for as long as the answer is held.
Expected<std::unique_ptr<LocalServer::Server>> ChooseServer(const ClientOptions& options);
