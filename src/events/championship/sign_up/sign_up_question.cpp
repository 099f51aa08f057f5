/*
 * Builds the question that comes before a sign-up and guards it against the deadline in two
 * places: a component on the popup closes it when the sign-up ends, and the answer checks once
 * more before it calls back.
 */
#include "events/championship/sign_up/sign_up_question.h"

#include "app/overlays.h"
#include "core/text/time_texts.h"
#include "engine/world/component_class.h"
#include "ui/popups/popup.h"

namespace {

void TellThatSignUpIsOver() {
  App::ShowMessage(LocalizationKey("championship.signUpOver").GetLocalized());
}

class SignUpDeadline final : public Component {
 public:
  std::shared_ptr<ChampionshipData> championship;

 private:
  void OnFrame() override {
    if (!championship || championship->Signable()) return;
    // Clearing the pointer makes the later frames return early, so the message appears once.
    championship = nullptr;
    GetComponent<PopUpBuilder>()->Hide();
    TellThatSignUpIsOver();
  }
};

REGISTER_COMPONENT(SignUpDeadline);

}  // namespace

void AskToSignUp(const std::shared_ptr<ChampionshipData>& championship, const std::string& title,
                 const std::string& text, int minutesToAlert, std::function<void()> signUp) {
  const auto yes = [championship, signUp = std::move(signUp)] {
    championship->Signable() ? signUp() : TellThatSignUpIsOver();
  };
  PopUpBuilder& question = PopUp::Build();
  // With a limit of 30, exactly 30 minutes left already bring up the countdown.
  if (championship->TimeToFinishSignUp().TotalMinutes() > minutesToAlert) {
    question.WithNoYes(title, text, yes);
  } else {
    // Takes a function rather than a text, so that the time left can be worked out anew.
    const PopUpLabel timeLeft([championship] {
      return LocalizationKey("championship.late.text")
          .GetLocalized(Utils::FormatTimeSpanShorterTimeLeft(championship->TimeToFinishSignUp()));
    });
    question.WithConfirmation(LocalizationKey("championship.late"), timeLeft, yes);
  }
  question.Object().AddComponent<SignUpDeadline>().championship = championship;
  question.Show();
}
