// The game's pages on the web. They are files in assets/server/www/links/, which the server's host
// of the game data serves; a page there may lead on to wherever the operator likes.
#pragma once

#include <string>
#include <string_view>

namespace App {

// False when the server has no such host. The buttons for links are hidden then.
bool HasLinks();
// The address of a file on that host; empty without one.
std::string PageAddress(std::string_view path);
// Completes an address that the server has sent: "/news/paint.json" is a file on that host.
std::string FullAddress(const std::string& address);
// Opens links/NAME.html in the browser.
void OpenLink(std::string_view name);

}  // namespace App
