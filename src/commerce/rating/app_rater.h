#pragma once

#include <map>
#include <string>
#include <string_view>

#include "app/managers.h"
#include "platform/remote_config/remote_config.h"

// Asks the player to rate the game after certain numbers of battles. The section "AppRater" of the
// remote configuration switches this on. Five stars lead to the store's page, and the server pays a
// reward for that once.
class AppRater final : public Component {
 public:
  struct Config {
    bool Enabled = false;
    bool HardMessage = false;  // Which of the popup's two messages is shown.
    bool InAppRating = false;
    std::map<std::string, std::string> Url;  // The store's address, by a part of the system's name.
    FIELDS(Enabled, HardMessage, InAppRating, Url)

    // The address for this device, or the one under "*"; empty without any.
    std::string GetOSUrl() const;
  };

  static Config GetConfig();
  // Whether the prompt was queued.
  static bool AskForRating(int battles);
  static bool ShouldAskForRating(int battles);
  // Makes the next prompt appear, regardless of the number of battles.
  static void UnlockOnePrompt();
  static void ForgetUnlockedPrompt();

  static bool AcceptedToRate();
  static bool DidNotRate();
  static void OpenAppPage() { App::Get<AppRater>().GoToAppPage(); }
  void GoToAppPage();
  void ContinueToRateURL() { GoToAppPage(); }
  static void GiveReviewReward();

  // The answers of a store's own dialog.
  void AppLikeOptionSelected(std::string_view option);
  void AppReviewOptionSelected(std::string_view option);

 private:
  void OnStart() override;
  static void AskForReview();
  static void OnAnswer(bool accepted);

  // The player whose reward was claimed without an answer, because the connection broke. The claim
  // is repeated after the next connect.
  UniqueId _unpaidPlayer;
};
