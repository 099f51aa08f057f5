// The news of the notice board, which the client reads from its remote configuration.
#include "local_server/world/calendar.h"
#include "local_server/world/content_file.h"
#include "local_server/world/hooks.h"

namespace LocalServer {
namespace {

struct NewsContent {
  struct Item {
    OrderedMap<std::string, std::string> title, content;
    std::string picture;         // A file in www/news/.
    std::string facebook, link;  // Where its buttons lead, such as "/links/discord.html".
    bool opensBoard = false;     // The board opens by itself on the day when this comes.
    FIELDS(title, content, picture, facebook, link, opensBoard)
  };

  static constexpr char kFile[] = "news.json";
  Schedule schedule;
  std::vector<Item> items;
  FIELDS(schedule, items)
};

const OnConfig kPublishNews([](Json& config, DateTime now) {
  const NewsContent& content = ContentOf<NewsContent>();
  Json news = Json::Array{};
  Period edition = content.schedule.Latest(now);
  // The latest three, the newest first.
  for (int i = 0; i < 3 && !content.items.empty(); ++i) {
    const NewsContent::Item& item = content.items[edition.Turn(content.items.size())];
    news.Add(Json::Object{{"Title", WriteJson(item.title)},
                          {"Content", WriteJson(item.content)},
                          {"DisplayDate", edition.start},
                          {"ImageUrl", fmt::format("/news/{}.json", item.picture)},
                          {"FacebookLink", item.facebook},
                          {"GenericLink", item.link},
                          {"ForceDisplay", item.opensBoard && now < edition.start + Days(1)}});
    edition = content.schedule.Numbered(edition.number - 1);
  }
  config.Set("AnnouncementController", Json::Object{{"Enabled", true}, {"Announcements", news}});
});

}  // namespace
}  // namespace LocalServer
