#pragma once

enum class TextEnum : int;

// What requests show the player when they end. Before there is an interface, nothing.
namespace Feedback {

void Message(TextEnum text);
void Message(const std::string& text);
void Result(int result);  // the server's own text for a failure; nothing when it has not answered
std::string ResultText(int result);
void NoAnswer();     // a popup with a button, unless there is one already
void LateSuccess();  // takes it away: there was an answer after all

}  // namespace Feedback
