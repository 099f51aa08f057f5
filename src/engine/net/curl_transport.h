#pragma once

#include "engine/net/http.h"

namespace engine {

// The real transport. It checks peers, follows redirects and unpacks compressed answers.
std::shared_ptr<HttpTransport> MakeCurlTransport();

}  // namespace engine
