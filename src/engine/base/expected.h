// The result of something that can fail in normal use: a value, or a text that says what failed.
#pragma once

#include <fmt/format.h>

#include <expected>
#include <string>

namespace engine {

template <class T = void>
using Expected = std::expected<T, std::string>;

// `return Failure("Cannot open {}", path);`
template <class... Args>
std::unexpected<std::string> Failure(fmt::format_string<Args...> format, Args&&... args) {
  return std::unexpected(fmt::format(format, std::forward<Args>(args)...));
}

}  // namespace engine
