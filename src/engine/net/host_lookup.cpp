/*
 * Runs the blocking getaddrinfo on a detached thread and hands the result over through a
 * packaged_task, whose future, unlike that of std::async, does not wait when destroyed.
 */
#include "engine/net/host_lookup.h"

#include <netdb.h>

#include <thread>

namespace engine {
namespace {

Expected<uint32_t> Resolve(const std::string& host) {
  // One socket type is asked for, as otherwise each address would be listed once per type.
  const addrinfo wanted{.ai_family = AF_INET, .ai_socktype = SOCK_DGRAM};
  addrinfo* found = nullptr;
  const int error = getaddrinfo(host.c_str(), nullptr, &wanted, &found);
  if (error == EAI_NODATA || error == EAI_ADDRFAMILY) return Failure("");
  if (error) return Failure("{}: {}", host, gai_strerror(error));
  const uint32_t address = reinterpret_cast<const sockaddr_in*>(found->ai_addr)->sin_addr.s_addr;
  freeaddrinfo(found);
  return address;
}

}  // namespace

std::future<Expected<uint32_t>> LookUpHost(std::string host) {
  std::packaged_task<Expected<uint32_t>()> lookUp(
      [host = std::move(host)] { return Resolve(host); });
  auto address = lookUp.get_future();
  std::thread(std::move(lookUp)).detach();
  return address;
}

}  // namespace engine
