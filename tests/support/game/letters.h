#pragma once

#include <algorithm>

#include "social/mail/mail.h"

// How many of the player's letters enclose what `fits`.
inline auto CountLettersWith(auto fits) {
  return std::ranges::count_if(App::MailboxDatas(), [&](const App::NewEmailData& mail) {
    const auto& letter = mail.UserEmailData;
    return letter && letter->annex && fits(*letter->annex);
  });
}
