// For operations whose callers must tell a lost answer from a refusal. A lost one faults the task.
#pragma once

#include "metagame/session/network_task.h"
#include "metagame/session/request.h"

inline void RequireAnswer(const MetagameResponse& response) {
  if (response.body.IsNull()) throw TimeoutError("No answer to " + response.route);
}

// A refusal is null.
template <class Record>
std::shared_ptr<Record> ReadAnswer(const MetagameResponse& response, std::string_view member = {}) {
  RequireAnswer(response);
  return response.succeeded ? response.ReadRecord<Record>(member) : nullptr;
}
