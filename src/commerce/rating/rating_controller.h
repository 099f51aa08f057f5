#pragma once

#include <functional>

#include "app/managers.h"

// Shows the rating popup when the player rests at home, and waits for his answer.
class RatingController final : public Component {
 public:
  // `answered` gets true for five stars. It is not called when the menus are left first.
  void AskForReview(bool hardMessage, std::function<void(bool)> answered);

 private:
  Routine AwaitAnswer(std::function<void(bool)> answered);
};
