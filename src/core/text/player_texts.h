// What players write, made safe for those who read it: no server has to have checked it, and it
// stands among texts of ours.
#pragma once

#include <string>
#include <string_view>

namespace Utils {

// Without characters that nobody sees or that turn the direction, and without more marks than a
// letter can bear. Texts in all scripts stay as they are, and so do line breaks.
std::string CleanText(std::string_view text);
// The same on one line, with single blanks. A name of which nothing is left reads "?".
std::string CleanName(std::string_view name);

enum class NameFault { None, TooShort, TooLong, Unseen, Crowded };
// Why nobody can take this name, be it for himself, a clan or a team.
NameFault FaultOf(std::string_view name);
// Whether one name can be taken for the other. Case does not count, and neither does the script of
// letters that look the same.
bool ReadAlike(std::string_view a, std::string_view b);

// Keeps words that run from right to left from turning what stands beside them.
std::string KeepDirection(std::string text);

}  // namespace Utils
