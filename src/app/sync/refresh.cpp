/*
 * Collects the refreshes that features declare while static variables are initialised, and later
 * binds them all to the end of a server sync.
 */
#include "app/sync/refresh.h"

#include <map>
#include <string_view>

#include "app/root/app_root.h"
#include "app/root/connect_loop.h"
#include "app/session.h"

namespace App {
namespace {

auto& DeclaredRefreshes() {
  // Created at the first use, so declarations from other .cpp files work in whatever order those
  // are initialised. The map sorts by order and then by name. It keeps only a view of the name,
  // which must therefore outlive it, as the macro's literal does.
  static std::map<std::pair<RefreshOrder, std::string_view>, void (*)()> refreshes;
  return refreshes;
}

}  // namespace

bool DeclareRefresh(RefreshOrder order, const char* name, void (*refresh)()) {
  if (!DeclaredRefreshes().emplace(std::pair{order, name}, refresh).second)
    throw InvalidOperationError(std::string("Two refreshes are called ") + name);
  return true;
}

bool AwaitsServerSync() { return AppRoot::Get().Connection().AwaitsSync(); }

void RefreshAfterEverySync() {
  for (const auto& [place, refresh] : DeclaredRefreshes()) ServerSyncDone().Bind(refresh);
}

}  // namespace App
