#pragma once

#include <map>

#include "app/managers.h"
#include "engine/base/ordered_map.h"
#include "engine/canvas/graphics/sprite.h"
#include "engine/storage/asset.h"

// A piece of news that the game's operators publish through the remote configuration.
struct Announcement {
  bool CanShow() const;
  // In the player's language, or else the text "default".
  std::string GetTitle() const;
  std::string GetContent() const;

  OrderedMap<std::string, std::string> Title, Content;  // By language.
  std::optional<DateTime> StartDate, EndDate;
  DateTime DisplayDate;
  std::string ImageUrl, FacebookLink, GenericLink;
  bool ForceDisplay = false;  // It opens the notice board by itself, once.
  FIELDS(Title, Content, StartDate, EndDate, DisplayDate, ImageUrl, FacebookLink, GenericLink,
         ForceDisplay)
};

// Knows the news of the moment and their pictures.
class AnnouncementController final : public Component {
 public:
  // The section "AnnouncementController".
  struct Config {
    bool Enabled = false, ForceDisplay = false;
    std::vector<Announcement> Announcements;
    FIELDS(Enabled, ForceDisplay, Announcements)
  };

  static Config GetConfig();
  std::vector<Announcement> GetAnnouncements() const;
  // Fetches the pictures that are missing, and shows the player what he has to see.
  void UpdateMessage();
  // When the notice board opens by itself, it turns to the news that the player has to see.
  void ShowUrgentNews();

  std::map<std::string, Asset<Sprite>> TextureDict;
  Event<const std::string&, const Asset<Sprite>&> OnDownloadedTexture;

 private:
  void OnCreated() override;
  // The date of the newest that he has to see, and has not.
  std::optional<DateTime> UrgentNews() const;
  Routine GetTexture(std::string address);

  // By address. A picture that did not come is asked for again after the next connect.
  std::vector<std::string> _requested, _failed;
};
