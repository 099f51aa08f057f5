#pragma once

#include "events/championship/championship_data.h"

// Asks a player whether he wants to sign up. `text` names the price; with less than that many
// minutes left, the time runs in its place. When the first round ends, the question closes, because
// nobody can join any more.
void AskToSignUp(const std::shared_ptr<ChampionshipData>& championship, const std::string& title,
                 const std::string& text, int minutesToAlert, std::function<void()> signUp);
