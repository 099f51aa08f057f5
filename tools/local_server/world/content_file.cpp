/*
 * Finds the server's content below the assets folder and reads it into a typed value; a failure to
 * load or to read it is thrown as an `Error`.
 */
#include "local_server/world/content_file.h"

#include "engine/storage/files.h"

namespace LocalServer {

std::filesystem::path ContentPath(std::string_view name) {
  return Service<Folders>().assets / "server" / name;
}

void ReadContentFile(const Type& type, void* value, std::string_view name) {
  const Expected<std::string> text = ReadFile(ContentPath(name));
  if (!text) throw Error(text.error());
  if (const Expected<> read = ReadOwnFile(type, value, *text, name); !read)
    throw Error(read.error());
}

}  // namespace LocalServer
