#pragma once

#include <memory>
#include <string>

struct ssl_ctx_st;

namespace engine {

// For a server that shows this certificate. Both are PEM; null unless they are a valid pair.
std::shared_ptr<ssl_ctx_st> MakeTlsContext(const std::string& certificatePem,
                                           const std::string& keyPem);

}  // namespace engine
