/*
 * Keeps a JSON object whole; its fields are read later, when Overwrite applies them.
 */
#include "metagame/records/common/json_override.h"

void JsonOverride::ReadJson(const Json& json, Reading& reading) {
  // Anything but an object is reported and leaves the earlier content in place.
  if (!json.IsObject()) return reading.Mismatch("an object", json);
  _content = json;
}
