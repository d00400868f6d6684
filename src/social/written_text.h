#pragma once

// What a player has written, as others may read it. None when it holds a forbidden word, which the player is told.
std::optional<std::string> HarmlessText(const std::string& text);
