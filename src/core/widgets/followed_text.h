#pragma once

class InputField;

// What a field was filled with, when others may change that while it is open. The field follows them until the player
// has written something else in it.
class FollowedText {
public:
    void Fill(InputField& field, const std::string& text);
    void Follow(InputField& field, const std::string& text);

private:
    std::string m_filled;
};
