#pragma once
#include "core/texts/text_enum.h"

// What requests show the player while they run and when they end. Before there is an interface, nothing.
namespace Feedback {

void StartSpinner();
void EndSpinner();  // at once
void Message(TextEnum text);
void Message(const std::string& text);
void Result(int result);  // the server's own text for a failure

}  // namespace Feedback
