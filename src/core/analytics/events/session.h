// What the application tells analytics as it starts and as the player signs in.
#pragma once

#include "core/analytics/event.h"
#include "core/types/unique_id.h"

namespace Analytics {

// Starts the module and the outside services. The stored settings must be open.
void Start();
// At the start, and whenever the application resumes.
void StartSession();

// Both as soon as the profile is built.
void LogIn(UniqueId publicId);
void SendPlayerStatus();
// When the connection has succeeded.
void Init(UniqueId userPublicId);

void LoginForGameToFirebase();

}  // namespace Analytics
