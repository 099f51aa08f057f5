#pragma once

#include "events/championship/championship_data.h"

// Asks the player whether he wants to sign up. `text` names the price. If fewer than
// `minutesToAlert` minutes are left, the question shows a countdown instead. It closes when the
// first round ends, because nobody can join any more.
void AskToSignUp(const std::shared_ptr<ChampionshipData>& championship, const std::string& title,
                 const std::string& text, int minutesToAlert, std::function<void()> signUp);
