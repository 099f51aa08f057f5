#pragma once

#include <string>
#include <string_view>

// Where the device keeps the player's private id: among the settings, whose file only its owner can
// read.
namespace ZRV::Core::UserSpace::KeychainAccess {

std::string GetKeychainString();
// The settings are written at once: an account whose id is lost cannot be reached again.
void SaveKeychainString(std::string_view value);

}  // namespace ZRV::Core::UserSpace::KeychainAccess
