#pragma once

class InputField;

// What a player has written, as others may read it. None when it holds a forbidden word, which the player is told.
std::optional<std::string> HarmlessText(const std::string& text);

// A note leaves its field when it is sent. One that is refused comes back, unless something else has been begun.
void GiveBack(InputField& field, const std::string& note);
