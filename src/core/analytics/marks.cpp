/*
 * Checks a stored mark and, if it is missing, writes it and returns true.
 */
#include "core/analytics/marks.h"

#include "engine/storage/settings.h"
#include "engine/world/world.h"

namespace Analytics {

bool Once(Text key) {
  Settings& settings = Service<Settings>();
  if (settings.GetInt(key) > 0) return false;
  settings.SetInt(key, 1);
  // Saved before the caller sends its event, so the mark outlasts a crash in between.
  settings.Save();
  return true;
}

bool OnceAsText(Text key) {
  Settings& settings = Service<Settings>();
  if (!settings.GetString(key).empty()) return false;
  settings.SetString(key, key);
  settings.Save();
  return true;
}

}  // namespace Analytics
