/*
 * Defines the calls by which notices reach the device, and a default that merely records them. The
 * display methods append one entry to a shared list, in the order of the calls, and `Clear`
 * empties it. A derived class that overrides a display method leaves no record unless it calls the
 * base version too.
 */
#pragma once

#include <string>
#include <vector>

// The device's own notifications; a service. By itself it shows nothing, and keeps what it was
// asked for. Delays are in whole seconds. The tag names a notification.
class NotificationPlugin {
 public:
  // One recorded request. `call` is the name of the method that was used, and decides how `rest`
  // is to be read.
  struct Scheduled {
    std::string call, tag, title, message;
    int delay = 0;
    // The arguments that have no field of their own: address or name, title and text of a picture,
    // in that order, or the single JSON text of a custom notification.
    std::vector<std::string> rest;
  };

  virtual ~NotificationPlugin() = default;
  virtual void Init(const std::string& projectId, const std::string& appId) {}
  virtual void Clear() { scheduled.clear(); }
  // Entries are not compared by tag: two requests with the same tag both stay in the list until
  // `Clear`.
  virtual void DisplayLater(const std::string& tag, const std::string& title,
                            const std::string& message, int delay) {
    scheduled.push_back({"DisplayLater", tag, title, message, delay, {}});
  }
  virtual void DisplayLaterWithUrlPicture(const std::string& tag, const std::string& title,
                                          const std::string& message, int delay,
                                          const std::string& pictureUrl,
                                          const std::string& pictureTitle,
                                          const std::string& pictureText) {
    scheduled.push_back({"DisplayLaterWithUrlPicture",
                         tag,
                         title,
                         message,
                         delay,
                         {pictureUrl, pictureTitle, pictureText}});
  }
  virtual void DisplayLaterWithLocalPicture(const std::string& tag, const std::string& title,
                                            const std::string& message, int delay,
                                            const std::string& pictureName,
                                            const std::string& pictureTitle,
                                            const std::string& pictureText) {
    scheduled.push_back({"DisplayLaterWithLocalPicture",
                         tag,
                         title,
                         message,
                         delay,
                         {pictureName, pictureTitle, pictureText}});
  }
  // `json` is the text of an `AndroidCustomNotification`.
  virtual void DisplayLaterWithCustomNotification(const std::string& json) {
    // Tag, title and delay stay empty or 0 in the record because they are inside the JSON text.
    scheduled.push_back({"DisplayLaterWithCustomNotification", "", "", "", 0, {json}});
  }

  std::vector<Scheduled> scheduled;
};
