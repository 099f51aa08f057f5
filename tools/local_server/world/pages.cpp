/*
 * Answers HTTP requests by their path. "/config" is built from content files and hooks, then the
 * registered pages are tried, and what is left is looked up in the "www" folder. `Page`
 * constructors fill the table that `Serve` walks, so pages have to exist before requests come in.
 */
#include "local_server/world/pages.h"

#include "engine/base/strings.h"
#include "engine/storage/files.h"
#include "local_server/options.h"
#include "local_server/world/content_file.h"
#include "local_server/world/hooks.h"

namespace LocalServer {
namespace {

// The longer of two paths that start alike comes first.
using PageTable = std::map<std::string, Page::Function, std::greater<>>;

PageTable& Pages() {
  // Made at the first call, so a constant `Page` in another file can register itself whatever the
  // order of initialisation.
  static PageTable pages;
  return pages;
}

HttpServer::Response ServeFile(std::string_view path) {
  std::filesystem::path file = ContentPath("www");
  for (const std::string_view name : Split(path, '/')) {
    if (name.empty()) continue;
    // Each part is checked before it joins the path. Empty parts, as from the leading slash, are
    // skipped.
    if (!IsPlainFileName(name)) return {.status = 404};
    file /= name;
  }
  std::error_code ignored;
  // A folder gives 404 as well, and the error code keeps a failed lookup from throwing.
  if (!is_regular_file(file, ignored)) return {.status = 404};
  return {.body = ReadFile(file).value()};
}

}  // namespace

Page::Page(std::string pathStart, Function serve) {
  if (!Pages().emplace(pathStart, std::move(serve)).second)
    throw InvalidOperationError(pathStart + " has two pages");
}

HttpServer::Response Page::Serve(Transaction& transaction, const HttpServer::Request& request) {
  if (request.path == "/config") {
    Json config = ConfigAt(transaction.now);
    if (const std::string& lesson = transaction.host.options.lesson; !lesson.empty())
      config.Set("Onboarding", Json::Object{{"Enabled", true}, {"Lesson", lesson}});
    return {.body = config.ToString()};
  }
  // The first match wins. The descending order puts "/history/old/" before "/history/", so the
  // more specific page is asked first.
  for (const auto& [pathStart, serve] : Pages()) {
    if (request.path.starts_with(pathStart)) return serve(transaction, request);
  }
  return ServeFile(request.path);
}

Json ConfigAt(DateTime now) {
  std::error_code noFolder;
  std::vector<std::filesystem::path> files;
  // Without the folder the loop has nothing to do, and the sections come from the hooks alone.
  for (const auto& file : std::filesystem::directory_iterator(ContentPath("config"), noFolder))
    files.push_back(file.path());
  std::ranges::sort(files);  // The client tells a change by the text.

  Json config = Json::Object{};
  for (const std::filesystem::path& file : files) {
    // A mistake in one file is reported and costs only that file's section.
    Defects::Guard("A section of /config", [&] {
      Json section;
      ReadContentFile(TypeOf<Json>(), &section, "config/" + file.filename().string());
      config.Set(file.stem().string(), std::move(section));
    });
  }
  // Hooks run after the files, so they can replace a section that a file has set.
  OnConfig::Run(config, now);
  return config;
}

}  // namespace LocalServer
