// The log of the process, safe on any thread. No secret, token or private id belongs in it.
#pragma once

#include <fmt/format.h>

#include <functional>
#include <optional>
#include <string_view>

namespace engine::Log {

enum class Level { Debug, Info, Warning, Error };

void Write(Level level, std::string_view message);

// Lines from this level up are printed on standard error; listeners get all of them.
void SetPrintedLevel(std::optional<Level> level);

template <class... Args>
void Debug(fmt::format_string<Args...> format, Args&&... args) {
  Write(Level::Debug, fmt::format(format, std::forward<Args>(args)...));
}
template <class... Args>
void Info(fmt::format_string<Args...> format, Args&&... args) {
  Write(Level::Info, fmt::format(format, std::forward<Args>(args)...));
}
template <class... Args>
void Warning(fmt::format_string<Args...> format, Args&&... args) {
  Write(Level::Warning, fmt::format(format, std::forward<Args>(args)...));
}
template <class... Args>
void Error(fmt::format_string<Args...> format, Args&&... args) {
  Write(Level::Error, fmt::format(format, std::forward<Args>(args)...));
}

// Gets every line while it lives, on the thread that wrote it, one line at a time.
class Listener {
 public:
  using Callback = std::function<void(Level, std::string_view)>;

  explicit Listener(Callback callback);
  Listener(const Listener&) = delete;
  Listener& operator=(const Listener&) = delete;
  ~Listener();

 private:
  Callback _callback;
};

}  // namespace engine::Log
