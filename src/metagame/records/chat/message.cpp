#include "metagame/records/chat/message.h"

#include <fmt/format.h>

std::string ChatRoom::RegionalTopic(std::string_view language) {
  return fmt::format("{}/{}", kWorldTopic, language);
}
std::string ChatRoom::ClanTopic(UniqueId clan) {
  return fmt::format("chat/velkrand/room/{}", clan);
}
std::string ChatRoom::ClanWarTopic(std::string_view chatId) {
  return fmt::format("chat/velkrand/room/clanwar/{}", chatId);
}
