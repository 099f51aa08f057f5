#pragma once

class MetagameHandlerClient;
struct MetagameResponse;

// Writes the answers of some requests to the log, for debugging. No access token and no private id
// gets there.
void LogAnswer(const MetagameHandlerClient& client, const MetagameResponse& response);
