#pragma once

#include <string>
#include <string_view>

#include "core/fwd.h"
#include "engine/json/json.h"

// Where the device keeps the player's private id: among the settings, whose file only its owner can
// read.
namespace ZRV::Core::UserSpace::KeychainAccess {

std::string GetKeychainString();
// The settings are written at once: an account whose id is lost cannot be reached again.
void SaveKeychainString(std::string_view value);

// An id is all that a login asks for, so each server gets its own. Until this is called, the id is
// that of the game's own server.
void UseIdOfServer(std::string_view host, int port);
// From now on the id is held in memory only, and the stored one is left as it is.
void UseIdForThisRun(std::string_view id);

// Whether every id among these stored settings is either empty or well-formed.
bool HoldsSoundIds(const Json& settings);

}  // namespace ZRV::Core::UserSpace::KeychainAccess
