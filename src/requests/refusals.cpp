/*
 * Builds one line for each reason, with the names it applies to, and shows them together. A single
 * line of up to 75 bytes is a passing message; more or longer text opens a popup.
 */
#include "requests/refusals.h"

#include "core/screens/ui_manager.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "requests/feedback.h"

void Refusals::Tell() const {
    constexpr size_t MOST_NAMED = 3, SHORT = 75;
    std::vector<std::string> lines;
    for (const auto& [why, all] : m_byReason) {
        // Five names give three in the list and the number 2 for the rest. The minimum matters
        // because first() must not ask for more than the span holds.
        auto named = std::span(all).first(std::min(all.size(), MOST_NAMED));
        std::string names = fmt::format("{}", fmt::join(named, ", "));
        if (all.size() > MOST_NAMED)
            names = TextManager::GetText(TextEnum::Mail_UserList, names, all.size() - MOST_NAMED);
        lines.push_back(names + ": " + why);
    }
    if (lines.empty()) return;
    // A message that passes by is one line.
    bool isShort = lines.size() == 1 && lines.front().size() <= SHORT;
    isShort ? Feedback::Message(lines.front()) : UIManager::Inst()->Popup_OK(fmt::format("{}", fmt::join(lines, "\n")));
}
